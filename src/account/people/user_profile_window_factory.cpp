/*
 * Opens a profile window, by one name for the player himself and by another for everybody else,
 * and closes the one before it. CloseLast runs before and after the wait, since calls can overlap
 * and each may bring a window.
 */
#include "account/people/user_profile_window_factory.h"

#include "account/people/user_profile_window.h"

namespace tidewheel::account {

Task<> UserProfileWindowFactory::CreateAsync(int64_t userId) {
  CloseLast();
  const char* name = userId == _player.UserId() ? "account/people/own_profile" : "account/people/profile";
  Ref<Object> window = co_await _objects.CreateTaskAsync(name);
  if (!window) co_return;
  CloseLast();  // one that was asked for meanwhile
  _last = window->Get<widgets::CloseAble>();
  if (auto* profile = window->Get<UserProfileWindow>()) profile->Set(userId);
}

void UserProfileWindowFactory::CloseLast() {
  if (_last) _last->Close();
}

}  // namespace tidewheel::account
