#include "account/levels/vip_grade_view.h"

#include "core/helper.h"
#include "core/text/localize_manager.h"
#include "engine/base/log.h"

namespace tidewheel::account {

void VipGradeView::Set(Vip grade) {
  // Who is no VIP yet is on no step.
  Set(grade.Level, grade.Level > 0 ? std::optional(grade.SubLevel) : std::nullopt,
      fmt::format("v2_vip_{}", grade.Level));
}

void VipGradeView::Set(int level, std::optional<int> subLevel, const std::string& nameTerm) {
  const Sprite* badge = subLevel ? badges->Find(fmt::format("vip_{}_{}", level, *subLevel)) : nullptr;
  if (!badge) badge = badges->Find(fmt::format("vip_{}", level));
  if (badge) icon->SetSprite(*badge);
  icon->GetObject().SetActive(badge);
  if (name) name->SetText(core::Localized(nameTerm) + (subLevel ? " " + core::RomaText(*subLevel + 1) : ""));
}

}  // namespace tidewheel::account
