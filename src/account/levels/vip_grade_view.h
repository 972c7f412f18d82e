#pragma once

#include <optional>
#include <string>

#include "account/levels/current_user_vip.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::account {

// The badge of a VIP grade, and its name.
class VipGradeView : public Component {
 public:
  void Set(Vip grade);
  // A level under the name of this term: as a whole, or one of its steps.
  void Set(int level, std::optional<int> subLevel, const std::string& nameTerm);

  Ref<Image> icon;
  Ref<Text> name;  // may be missing

 private:
  std::shared_ptr<const SpriteAtlas> badges;  // "vip_3" for a level; "vip_3_1", if any, for one of its steps

  BOOST_DESCRIBE_CLASS(VipGradeView, (Component), (icon, name), (), (badges))
};

}  // namespace tidewheel::account
