/*
 * Puts a player's gem count, shortened by ToShortNumber, and his slogan on the panel; both setters
 * only forward to text helpers.
 */
#include "account/people/user_profile_panel_player.h"

#include "core/scene/scene_objects.h"
#include "core/text/number_text.h"

namespace tidewheel::account {

void UserProfilePanel_Player::SetGem(int64_t amount) {
  gem->SetText(core::ToShortNumber(static_cast<double>(amount)));
}

void UserProfilePanel_Player::SetSlogan(const std::string& text) { core::SetTextAndVisible(*slogan, text); }

}  // namespace tidewheel::account
