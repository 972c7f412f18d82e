#pragma once

#include "engine/ui/graphics/text.h"
#include "fishing/table/language_item.h"

// What all seats show for a while. One of each stands in the scene.
namespace tidewheel::fishing {

// The seconds that are left of a freeze. The end of one takes away the numbers of a later one too, as it
// thaws the sea.
class Ef_FreezeBombCountDown : public Component {
 private:
  void Created() override;
  Task<> CountDownAsync();

  Vector3 LocalPos_CountDownNum{215.04f, 11.52f, -11.52f};
  Ref<Text> Prefab_TextCountDown;
  std::vector<Ref<Text>> _numbers;

  BOOST_DESCRIBE_CLASS(Ef_FreezeBombCountDown, (Component), (), (),
                       (LocalPos_CountDownNum, Prefab_TextCountDown))
};

// In the first minute, tells a seat what it gets back for bullets that never landed.
class EF_BulletScoreRecover : public Component {
 private:
  void Created() override;
  Task<> ShowHintAsync(int seat, int64_t score);

  Ref<Text> Prefab_GOText;  // may be none
  Vector3 LocalPosStart{218.88f, -93.42f, -3.84f}, LocalPosTarget{218.88f, 9.49f, -3.84f};
  Ref<LanguageItem> Li_Hint;  // {0} is the score

  BOOST_DESCRIBE_CLASS(EF_BulletScoreRecover, (Component), (), (),
                       (Prefab_GOText, LocalPosStart, LocalPosTarget, Li_Hint))
};

}  // namespace tidewheel::fishing
