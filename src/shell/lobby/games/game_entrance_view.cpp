/*
 * Shows one game in the lobby and decides what a click on it does. SetName binds the view to the
 * game's info; while the view is enabled, UpdateStage draws the stage that the server time gives,
 * and runs again when the info changes or a countdown ends. SetOpen notes in _hint the bubble that
 * tells why the game is closed, and Click reads it.
 */
#include "shell/lobby/games/game_entrance_view.h"

#include "core/scene/sequences.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "widgets/time/time_left.h"

namespace tidewheel::shell {

void GameEntranceView::Created() {
  for (const Ref<AlphaGroup>& hint : {subscribeBubble, levelBubble}) hint->GetObject().SetActive(false);
  subscribeButton->SetActive(static_cast<bool>(_store));
  entrance->Clicked().Subscribe([this] { Click(); }).EndWith(*this);
}

void GameEntranceView::SetName(const std::string& name) {
  auto game = _games->GetLobbyGameInfo(name);
  if (game == _game) return;  // the lobby around it has changed
  // Ends what still follows the old game before _game changes. A view that isn't running takes up
  // the new one in Enabled later.
  Disabled();
  _game = std::move(game);
  if (IsRunning()) Enabled();
}

void GameEntranceView::Enabled() {
  if (!_game) return;
  _changes = _game->Changed.Subscribe(*this, [this] { UpdateStage(); });
  UpdateStage();
}

void GameEntranceView::Disabled() {
  _changes.End();
  _hinting.End();
  _stage.Clear();
}

// The limits are tested in this order, and each is exclusive. With 100, 200 and 300, the time 150
// is Preview, 200 is Public and 300 is Normal; a limit of 0 skips its stage.
GameEntranceView::Stage GameEntranceView::CurrentStage() const {
  int64_t now = core::Utils::ServerTime().Now();
  if (now < _game->coming_until) return Stage::ComingSoon;
  if (now < _game->experience_until) return Stage::Preview;
  return now < _game->public_until ? Stage::Public : Stage::Normal;
}

void GameEntranceView::UpdateStage() {
  // What the last stage subscribed must end first, or its callbacks would go on calling SetOpen
  // with the wrong hint.
  _hinting.End();
  _stage.Clear();
  Stage stage = CurrentStage();
  int level = _game->level_locked_until;
  comingSoon->SetActive(stage == Stage::ComingSoon);
  subscribeIcon->SetActive(stage == Stage::Preview);
  countdown->SetActive(stage == Stage::Preview || stage == Stage::Public);
  levelIcon->SetActive(stage == Stage::Normal && level > 0);
  vipLockView->SetLockUntil(_game->vip_locked_until);

  switch (stage) {
    case Stage::ComingSoon:
      SetOpen(false, {});
      return ShowCountDown(comingSoonText, _game->coming_until);
    case Stage::Preview: {
      subscribeGemCost->SetText(core::ToThousandFormatString(_game->experience_gem));
      // Without a store nobody counts as a subscriber, so only paid_for_unlock_exp can open the
      // preview.
      Stream<bool> isSubscriber = _store ? _store->IsSubscriberObservable() : Single(false);
      isSubscriber
          .Subscribe(*this, [this](bool is) { SetOpen(is || _game->paid_for_unlock_exp, subscribeBubble); })
          .EndWith(_stage);
      return ShowCountDown(countdownText, _game->experience_until);
    }
    case Stage::Public:
      SetOpen(true, {});
      return ShowCountDown(countdownText, _game->public_until);
    case Stage::Normal:
      levelText->SetText(std::to_string(level));
      levelGemCost->SetText(core::ToThousandFormatString(_game->unlock_gem));
      // The lock is worked out anew whenever the level is reported, so the game opens in place
      // when the player reaches it.
      _player->LevelObservable()
          .Subscribe(*this, [this] { SetOpen(!_manager->IsLevelLock(*_game), levelBubble); })
          .EndWith(_stage);
  }
}

// A closed game gives downloadView an empty scene, which makes its HandleClick pass, so a click
// comes to the hint and not to a download. Without a hint no lock is shown either, as for a game
// that is coming soon.
void GameEntranceView::SetOpen(bool isOpen, const Ref<AlphaGroup>& hint) {
  if (isOpen) _hinting.End();
  _hint = isOpen ? nullptr : hint;
  lockIcon->SetActive(!isOpen && hint);
  downloadView->SetScene(isOpen ? _game->name : "");
}

void GameEntranceView::ShowCountDown(const Ref<Text>& text, int64_t endTime) {
  widgets::ShowTimeLeft(core::Utils::ServerTime().ObserveCountDown(endTime), text, widgets::TimeForm::Full,
                        [this] { UpdateStage(); })
      .EndWith(_stage);
}

void GameEntranceView::Click() {
  _nodes->CancelScrollToGame();
  if (!_game || vipLockView->HandleClick() || downloadView->HandleClick()) return;
  // Must precede the test of _hint: a game that is coming soon has none, and would otherwise be
  // taken for an open one.
  if (CurrentStage() == Stage::ComingSoon) return ShowComingSoonAsync().Forget();
  if (!_hint) return clickWhenAvailable.Raise(_game->name);
  std::string level = std::to_string(_game->level_locked_until);
  levelHint->SetText(core::Localized("play_before_level_N", {{"{N}", level}}));
  ++_hints;
  // The bubble is captured by value, since SetOpen may replace _hint while the lobby still
  // scrolls.
  _hinting = _nodes->ScrollToGame(GetObject(), {*this, [hint = _hint](CancelToken token) {
                                                  return core::ShowBubbleAsync(hint, std::move(token));
                                                }});
}

Task<> GameEntranceView::ShowComingSoonAsync() {
  // Kept across the co_await, during which SetName may give the view another game.
  const auto game = _game;
  Ref<NodeView> window = co_await _factory->CreateTaskAsync<NodeView>("lobby/coming_soon");
  if (window) {
    ShowNode(window->GetObject(), game->name);
    // The window closes itself when the game comes out; if it couldn't be made, a plain dialog
    // takes its place.
    widgets::CountDownTo(game->coming_until, {}, {*window, [window] { window->GetObject().Destroy(); }})
        .EndWith(*window);
  } else {
    _dialogs->CreateOk(core::Localized("coming_soon"));
  }
}

void GameEntranceView::OnClick_Subscribe() {
  if (_store) _store->OpenStore();
}
void GameEntranceView::OnClick_UnlockSubscribe() { _manager->PayPreview(*_game); }
void GameEntranceView::OnClick_UnlockLevel() { _manager->PayNormal(*_game); }

}  // namespace tidewheel::shell
