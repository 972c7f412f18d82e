#pragma once

#include "engine/ui/graphics/text.h"
#include "fishing/table/language_item.h"

namespace tidewheel::fishing {

// Tells a seat what it gets without having won it: in the first minute, for bullets that never landed; and
// from a coin slot whose seat isn't in play.
class EF_BulletScoreRecover : public Component {
 private:
  void Created() override;
  Task<> ShowHintAsync(int seat, std::string words);

  Ref<Text> Prefab_GOText;  // may be none
  Vector3 LocalPosStart{218.88f, -93.42f, -3.84f}, LocalPosTarget{218.88f, 9.49f, -3.84f};
  Ref<LanguageItem> Li_Hint, Li_OtherSlot;  // {0} is the score

  BOOST_DESCRIBE_CLASS(EF_BulletScoreRecover, (Component), (), (),
                       (Prefab_GOText, LocalPosStart, LocalPosTarget, Li_Hint, Li_OtherSlot))
};

}  // namespace tidewheel::fishing
