/*
 * Loads a profile by its id and shows it on the panel that fits its kind. ShowAsync sets the id at
 * once, waits for the data, then switches the panels and fills the one for the type that came,
 * UserInfo or CustomerServiceInfo. Both kinds share ShowHeader, a template that needs only an
 * avatar, a nickname and a nationality.
 */
#include "account/people/user_profile_window.h"

namespace tidewheel::account {

Task<> UserProfileWindow::ShowAsync(int64_t userId) {
  header->SetId(userId);
  // Nobody waits for the answer any more once the window has closed.
  auto profile = co_await _users->GetUserAsync(userId, GetScope().Token());
  // Without a profile both panels stay as they were, and only the id has been set.
  if (!profile) co_return;
  const auto* user = std::get_if<UserInfo>(&*profile);
  const auto* service = std::get_if<CustomerServiceInfo>(&*profile);
  // get_if gives null for a type that the variant doesn't hold, so at most one of the two panels
  // is switched on.
  playerPanel->GetObject().SetActive(user);
  customerServicePanel->GetObject().SetActive(service);
  if (user) ShowUser(*user);
  if (service) ShowCustomerService(*service);
}

void UserProfileWindow::ShowUser(const UserInfo& user) {
  ShowHeader(user);
  playerPanel->SetLevel(user.level);
  playerPanel->SetGem(user.gem);
  playerPanel->SetSlogan(user.slogan);
  currencyRepresentView->SetCurrency(user.box, user.chip, static_cast<double>(user.coin));
  TellParts(GetObject(), user);
  playerPanel->SetReplays(user.replays, user);
}

void UserProfileWindow::ShowCustomerService(const CustomerServiceInfo& info) {
  ShowHeader(info);
  customerServicePanel->SetData(info);
}

template <class Info>
void UserProfileWindow::ShowHeader(const Info& info) {
  header->SetAvatar(info.avatar);
  header->SetNickname(info.nickname);
  header->SetNationality(info.nationality);
}

}  // namespace tidewheel::account
