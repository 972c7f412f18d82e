/*
 * Lets the player stake a win on dice, over and over, and corrects the game's shown win by the
 * outcome. PlayAsync shows the offer, then PlayTableAsync loops: RollDice shakes the dice and
 * awaits a bet, the bet controller has them thrown, and DisplayResult shows the faces and adds to
 * the strip. The stake goes through that loop as a plain number, replaced by each result that
 * arrives. However PlayAsync ends, its guard runs Close, which puts the panels back.
 */
#include "slots/titles/fenlight_heroes/dice_game.h"

#include "core/data/amounts.h"
#include "core/data/json_fields.h"
#include "core/scene/running_number.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::fenlight_heroes {

namespace {

void PlaySound(std::string_view name) { core::Utils::AudioManager().PlaySound(name); }

// Goes only as far as the shorter list, so surplus dice keep what they show. An unknown face is
// logged and leaves its die with the old picture.
void ShowFaces(const std::vector<Ref<Image>>& dice, const std::map<std::string, Sprite>& pictures,
               const Json& faces) {
  for (size_t die = 0; die < std::min(dice.size(), faces.Size()); ++die) {
    const std::string face = faces[die].Text();
    if (auto found = pictures.find(face); found != pictures.end()) {
      dice[die]->SetSprite(found->second);
      dice[die]->GetObject().SetActive(true);  // the small ones show the last throw, once there is one
    } else {
      LogError("MarshHeroesDiceGame", "there is no picture for the face \"{}\"", face);
    }
  }
}

}  // namespace

// -- The bets

Task<std::optional<std::string>> MarshHeroesDiceGameBetCtr::BetAsync(Ref<Button> close) {
  const slots::PutBack locked(*this, [this] { legacy::SetActive(_hintEffects, false); });
  legacy::SetActive(_hintEffects, true);
  // The order counts: index 3 means the close button, and 0 to 2 pick the name from the array
  // below. A tap on _small gives 1, and so "small".
  const std::vector<Ref<Button>> buttons{_big, _small, _push, close};
  const size_t tapped = *co_await slots::TapOrTimeOutAsync(buttons);
  if (tapped == 3) co_return std::nullopt;
  _betCoins->SetLocalPosition(buttons[tapped]->GetObject().LocalPosition());
  _betCoins->SetActive(true);
  constexpr const char* names[] = {"big", "small", "push"};
  co_return names[tapped];
}

Task<std::optional<DiceThrow>> MarshHeroesDiceGameBetCtr::ThrowAsync(std::string bet) {
  // The list is used in a circle: three test throws give the indexes 0, 1, 2, 0. The check for an
  // empty one also keeps the remainder from dividing by zero.
  if (_isFake && IsLogInfoOn() && !_test.empty()) {
    co_await Seconds(2);
    co_return _test[_currentIndex++ % _test.size()];
  }
  // Until then, the server doesn't know of the win. When it can't be told, the player is asked what to do.
  co_await _session->ConfirmingTask().WhenEnded();
  auto thrown = co_await net::AskAsync<DiceThrow>(*_httpClient,
                                                  {.api = "marsh_heroes_dice_machine/spin",
                                                   .httpMethod = "PUT",
                                                   .parameters = {{"bet", std::move(bet)}},
                                                   .isBusy = true,
                                                   .isSentOnce = true,
                                                   .tellsOfRefusal = false},
                                                  "marsh_heroes_dice_game", net::Quietly());
  if (!thrown) _inventory->SyncItems().Forget();  // he may have won all the same, and is told what he has
  co_return thrown;
}

void MarshHeroesDiceGameBetCtr::Restore() { _betCoins->SetActive(false); }

// -- The results

void MarshHeroesDiceResultDisplayContainer::Render(const std::string& result) {
  constexpr int most = 12;  // that have room
  auto found = _dictionary.find(result);
  if (found == _dictionary.end())
    return LogError("MarshHeroesDiceGame", "there is no picture for the result \"{}\"", result);
  // Old entries aren't removed; the whole strip moves left by one width instead. With a width of
  // 50, the thirteenth entry goes to x = 600 while the container shifts by -50, so it appears
  // where the twelfth was, at 550.
  if (_count >= most) TweenLocalX(_container, By{-_width}, 0.5);
  Object& entry = World::Get().Copy(*found->second, _container.Get());
  entry.SetLocalPosition({_width * static_cast<float>(_count++), 0, 0});
  entry.SetActive(true);
  TweenLocalX(entry.Children().front(), 0.f, 0.5);
}

// -- The game

Task<> MarshHeroesDiceGame::PlayAsync(Json offer) {
  const slots::PutBack closed(*this, [this] { Close(); });
  const int64_t stake = core::GetLongAttr(offer, "total_win");
  for (const Ref<Text>& each : {_totalWin, _totalWin1}) each->SetText(core::ToThousandFormatString(stake));
  if (!co_await IsAcceptedAsync()) co_return;
  // Takes the stake out of the shown win and puts in what has become of it: a win of 500 with a
  // stake of 200 that grows to 400 becomes 700, or 300 if the stake is lost.
  ShowWin(core::Sum(core::Difference(_game->Win(), stake), co_await PlayTableAsync(stake)));
  legacy::RaiseBonusOrFreeSelected();
}

// The bet still pays what it has won before: the server tells of the difference by an event of its own.
void MarshHeroesDiceGame::ShowWin(int64_t win) {
  const int64_t paid = _game->PendingWin();
  _game->SetPendingWin(win);
  _game->SetWin(win);
  _game->SetPendingWin(paid);
}

Task<bool> MarshHeroesDiceGame::IsAcceptedAsync() {
  _selectPanel->SetActive(true);
  const Subscription clock = _remainTimeObserver->SetObserverTimeWithDescription(_delayInterval);
  const auto tapped =
      co_await slots::TapOrTimeOutAsync({_startDiceBtn, _skipDiceBtn, _skipDiceBtn2}, _delayInterval);
  _remainTimeObserver->Reset();
  _selectPanel->SetActive(false);
  // Index 0 is the start button. The skip buttons give 1 or 2, and a time-out gives an empty
  // optional, which doesn't equal 0 either, so all of these decline.
  co_return tapped == 0;
}

Task<int64_t> MarshHeroesDiceGame::PlayTableAsync(int64_t stake) {
  _gamePanel->SetActive(true);
  PlaySound("dice_bg");
  if (co_await slots::TapOrTimeOutAsync({_closeBtn}, 1)) co_return stake;
  while (const std::optional<std::string> bet = co_await RollDice()) {
    legacy::RaiseBonusOrFreeSelected();
    // The player can't leave while a throw is under way, as its result decides the stake.
    _closeBtn->GetObject().SetActive(false);
    const std::optional<DiceThrow> thrown = co_await _betCtr->ThrowAsync(*bet);
    if (thrown) {
      stake = thrown->win;
      co_await DisplayResult(*thrown);
      if (stake == 0 || thrown->dice_end) co_return stake;
    } else {
      _dialogFactory->CreateOk(core::Localized("Games/marsh_heroes_dice_error"));
      _betCtr->Restore();
    }
    _closeBtn->GetObject().SetActive(true);
  }
  co_return stake;
}

// What the player bets on the dice, which are shaken first; none if he leaves.
Task<std::optional<std::string>> MarshHeroesDiceGame::RollDice() {
  _diceAnim->SetTrigger("roll");
  if (co_await slots::TapOrTimeOutAsync({_closeBtn}, 2.5)) co_return std::nullopt;
  PlaySound("dice_start");
  // Sounds once if the bet is still awaited after 5 seconds. The guard below kills it when
  // BetAsync is done, with a bet or without.
  const Tween reminder = MakeSequence().Wait(5).Append({*this, [] { PlaySound("wait_bet"); }});
  const slots::PutBack quiet([reminder] { reminder.Kill(); });
  co_return co_await _betCtr->BetAsync(_closeBtn);
}

Task<> MarshHeroesDiceGame::DisplayResult(DiceThrow thrown) {
  int64_t sum = 0;
  // The sum picks the sound below: faces 3 and 4 play "dice_7".
  for (Json face : thrown.result) sum += core::ToLong(face);
  ShowFaces(_bigDice, _bigDiceMap, thrown.result);
  _diceAnim->SetTrigger("open");
  co_await Seconds(1.5);
  ShowFaces(_miniDice, _miniDiceMap, thrown.result);
  _displayContainer->Render(thrown.last_result);
  PlaySound("dice_" + std::to_string(sum));
  co_await Seconds(1.5);
  _betCtr->Restore();
  if (thrown.win == 0) {
    PlaySound("dice_lose");
    _totalWin->SetText("0");
    co_await Seconds(1);
    co_return;
  }
  PlaySound("dice_win");
  const TweenSequence count = core::RenderRunningNumber(_totalWin, thrown.win);
  // After the last throw the table closes on return, so the count has to finish first. Otherwise
  // it runs on while the loop goes ahead with the next roll.
  if (thrown.dice_end) {
    co_await count;
    co_await Seconds(1);
  }
  _diceAnim->SetTrigger("idle");
}

void MarshHeroesDiceGame::Close() {
  core::Utils::AudioManager().StopPlay("dice_bg");
  _remainTimeObserver->Reset();
  _selectPanel->SetActive(false);
  _gamePanel->SetActive(false);
  // PlayTableAsync hides this button for each throw and returns with it hidden after the last one,
  // so it must be shown again for the next visit.
  _closeBtn->GetObject().SetActive(true);
  _betCtr->Restore();
}

}  // namespace tidewheel::fenlight_heroes
