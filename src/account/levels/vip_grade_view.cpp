#include "account/levels/vip_grade_view.h"

#include "core/helper.h"
#include "core/text/localize_manager.h"

namespace tidewheel::account {

void VipGradeView::Set(Vip grade) {
  // Who is no VIP yet is on no step.
  Set(grade.Level, grade.Level > 0 ? std::optional(grade.SubLevel) : std::nullopt,
      fmt::format("v2_vip_{}", grade.Level));
}

void VipGradeView::Set(int level, std::optional<int> subLevel, const std::string& nameTerm) {
  auto show = [](Image& image, const Sprite* sprite) {
    if (sprite) image.SetSprite(*sprite);
    image.GetObject().SetActive(sprite);
  };
  show(*icon, badges->Find(fmt::format("vip_{}", level)));
  if (step) show(*step, subLevel ? badges->Find(fmt::format("step_{}", *subLevel)) : nullptr);
  if (name) name->SetText(core::Localized(nameTerm) + (subLevel ? " " + core::RomaText(*subLevel + 1) : ""));
}

}  // namespace tidewheel::account
