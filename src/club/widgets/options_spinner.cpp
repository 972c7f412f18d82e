/*
 * Words a number of days, and gives the accessibility spinner its options.
 */
#include "club/widgets/options_spinner.h"

#include "club/club_default_settings.h"
#include "core/text/localize_manager.h"

namespace tidewheel::club {

void ClubGuardSpinner::UpdateDisplay() {
  // 0 takes the same term as 1.
  display->SetText(fmt::format("{} {}", Value(), core::Localized(Value() > 1 ? "Club/days" : "Club/day")));
}

ClubAccessibilitySpinner::ClubAccessibilitySpinner() {
  Options = ClubDefaultSettings::ClubAccessibilityOptions();
}

}  // namespace tidewheel::club
