/*
 * Shows the windows for the daily reward, the recharge and the shop when Moudle_main raises their
 * events. The last two share OptionWindow, where a click on an option selects and enlarges it.
 * Confirming a recharge leads on to the shop by event and leaves the backdrop to it; the other
 * ways out remove the backdrop.
 */
#include "fishing/menus/coin_windows.h"

#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/menus/menu_hub.h"
#include "fishing/menus/player_records.h"
#include "fishing/touch/mobile_interface.h"

namespace tidewheel::fishing {

void Module_Registration::Started() {
  Moudle_main::Singlton().EvtEveryDayReward.Subscribe([this] { Handle_Registration(); }).EndWith(*this);
}

void Module_Registration::Handle_Registration() {
  const Object& window =
      _window.Show(*this, *Prefab_Registration, {{"button/queding", [this] { queding_Click(); }}});
  const auto day = static_cast<float>(PlayerRecords::EveryRewardDays.Val());
  // Day 1 puts the sprite at -365 and day 7 at 361.
  NeededChild(window, "Sprite").SetLocalPosition({day * 121 - 486, -18, -1});
}

void Module_Registration::queding_Click() {
  constexpr int64_t sendgold[] = {50, 60, 80, 100, 120, 150, 180};
  _window.Hide();
  const int day = PlayerRecords::EveryRewardDays.Val();
  // Clearing the flag in the test keeps a second click from paying again. Day 3 pays 80; a day
  // outside 1 to 7 pays nothing.
  if (std::exchange(News->bEveryDayReward, false) && day >= 1 && day <= std::ssize(sendgold))
    MobileInterface::ChangePlayerScore(sendgold[day - 1]);
  Moudle_main::Singlton().ShowBackdrop(false);
}

void OptionWindow::Show(const Object& prefab, std::vector<MenuWindow::Action> actions) {
  actions.push_back({"fanhui", [this] { Back_Click(); }});
  for (size_t option = 0; option < _options.size(); ++option) {
    auto choose = [this, option] {
      ShrinkAll();
      _selected = option;
      _highlight = HighlightAsync(option);
    };
    actions.push_back({_options[option], choose});
  }
  _window.Show(*this, prefab, actions);
}

void OptionWindow::ShrinkAll() {
  // A highlight still running would enlarge its option again after the reset.
  _highlight.Cancel();
  for (const std::string& option : _options)
    NeededChild(*_window.Get(), option).SetLocalScale(Evenly(_restScale));
}

Task<> OptionWindow::HighlightAsync(size_t option) {
  Object& chosen = NeededChild(*_window.Get(), _options[option]);
  // From a rest scale of 1, a part of 0.5 gives 1.1 and the end 1.2.
  co_await OverTime(0.2f, [&](float part) { chosen.SetLocalScale(Evenly(_restScale + 0.2f * part)); });
}

void OptionWindow::Back_Click() {
  ShrinkAll();
  _selected.reset();
  Hide();
  Moudle_main::Singlton().ShowBackdrop(false);
}

void Module_Recharge::Started() {
  Moudle_main::Singlton().EvtRecharge.Subscribe([this] { Handle_GameRecharge(); }).EndWith(*this);
}

void Module_Recharge::Handle_GameRecharge() {
  Show(*Prefab_Recharge, {{"确定", [this] { OK_Click(); }}});
}

void Module_Recharge::OK_Click() {
  ShrinkAll();
  // Without a choice the window stays open; with one, it is forgotten for the next time.
  if (!std::exchange(_selected, {})) return;
  Hide();
  Moudle_main::Singlton().EvtShop.Raise();
}

void shop::Started() {
  Moudle_main::Singlton().EvtShop.Subscribe([this] { Handle_Shop(); }).EndWith(*this);
}

void shop::Handle_Shop() {
  // The recharge window has left the backdrop on, so it goes here when there is no shop to show.
  if (!go_shop) return Moudle_main::Singlton().ShowBackdrop(false);
  Show(*go_shop, {{"goumai", [this] { Buy_Click(); }}});
}

void shop::Buy_Click() {
  ShrinkAll();
  if (!_selected) return;
  Hide();
  Moudle_main::Singlton().ShowBackdrop(false);
}

}  // namespace tidewheel::fishing
