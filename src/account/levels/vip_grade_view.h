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
  Ref<Image> step;  // lies over the icon; it and the name may be missing
  Ref<Text> name;

 private:
  std::shared_ptr<const SpriteAtlas> badges;  // "vip_3" for a level, "step_0" for the first step of any

  BOOST_DESCRIBE_CLASS(VipGradeView, (Component), (icon, step, name), (), (badges))
};

}  // namespace tidewheel::account
