/*
 * Plays two bonus games in which a light runs over places and stops on one that fits the event.
 * The first repeats for each target: the cells get their credits, the player starts the round or
 * the wait runs out, and RunChaserAsync() picks a matching cell at random and pays what it holds.
 * The second runs once and pays the event's own "win". In both, the way is made before the light
 * runs, and the lambda given to Run() times its steps.
 */
#include "slots/titles/neon_encore/chaser_bonus.h"

#include "core/data/collections.h"
#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::neon_encore {

using namespace legacy;

namespace {

constexpr double longestWait = 5;   // seconds for the player to begin a round
constexpr float bannerAway = -900;  // below the window

}  // namespace

void ChaserItem::SetUp(int64_t credit) {
  Credit = credit;
  if (_creditTxt) _creditTxt->SetText(core::ToShortNumber(static_cast<double>(credit)));
}

TweenSequence ChaserItem::Upgrade(int64_t credit) {
  // At 0.5 s the eased turn has done 1 - 0.5² = 0.75 of 360°, so the cell is edge-on at 270° when
  // its number changes.
  return MakeSequence()
      .Append(TweenAngles(GetObject(), By{Vector3(0, 360, 0)}, 1).SetEase(Ease::OutQuad))
      .Insert(0.5, {*this, [this, credit] { SetUp(credit); }});
}

Task<> ZandrellesChaserBonusGame::Play(Json event) {
  const std::vector<std::string> targets = core::ToStringList(event["result"]);
  for (size_t round = 0; round < targets.size(); ++round) {
    const Json credits = event["credits_config"][round];
    if (round > 0) {
      co_await UpdateCredit(credits);
    } else {
      for (const Ref<ChaserItem>& each : _items) each->SetUp(CreditOf(*each, credits));
    }
    co_await slots::TapOrTimeOutAsync({_startBtn}, longestWait);
    co_await RunChaserAsync(targets[round]);
  }
}

Task<> ZandrellesChaserBonusGame::RunChaserAsync(std::string target) {
  std::vector<int> winners;
  auto isWinner = [&](int place) { return _items[place]->Is(target); };
  for (int i = 0; i < std::ssize(_items); ++i) {
    if (isWinner(i)) winners.push_back(i);
  }
  // With several matching cells any of them may be the end; without one it is -1, the way loses
  // its last place and nothing is paid.
  const int end = winners.empty() ? -1 : core::RandomItem(winners);
  SetActive(_dimmer, true);
  const double grown = 0.15 + _itemDuration;
  std::vector<int> way = WayAtRandom(_light->PlaceCount(), _allSteps - 1, end, isWinner);
  if (end < 0) way.pop_back();
  co_await _light->Run(way, [&](int step, int steps) {
    return step < steps ? LightStep{CalculateTime(step), grown} : LightStep{CalculateTime(step - 1), 0.5};
  });
  // Credit is already at the player's bet, through CreditOf(), so it isn't converted again. A cell
  // of another kind adds nothing.
  if (end >= 0 && _items[end]->Is("credit")) _gameDataSource->AddWin(_items[end]->Credit);
  _light->PutOut();
  SetActive(_dimmer, false);
}

// It sets off and arrives slowly.
double ZandrellesChaserBonusGame::CalculateTime(int step) const {
  // With 20 steps and 0.5 s, steps 1, 2 and 3 give 0.5, 0.25 and 0.17 s, steps 4 to 16 give 0.01
  // s, and 17 to 19 mirror the start. At either end max() prevents a division by zero.
  const int nearestEnd = std::min(step, _allSteps - step);
  return nearestEnd > 3 ? 0.01 : _maxTime / std::max(1, nearestEnd);
}

TweenSequence ZandrellesChaserBonusGame::UpdateCredit(const Json& credits) {
  const TweenSequence rising = MakeSequence();
  for (const Ref<ChaserItem>& each : _items) {
    // All are inserted at 0, so the cells turn together while the banner is up.
    if (each->Order() >= 0) rising.Insert(0, each->Upgrade(CreditOf(*each, credits)));
  }
  return MakeSequence()
      .Append(TweenLocalY(_upgradePanel, 0.f, 0.5).SetEase(Ease::InOutCubic))
      .Wait(0.1)
      .Append(rising)
      .Append(TweenLocalY(_upgradePanel, bannerAway, 0.5).SetEase(Ease::InOutCubic));
}

int64_t ZandrellesChaserBonusGame::CreditOf(const ChaserItem& item, const Json& credits) const {
  // An order past the list counts as 0: with three credits, order 3 has none.
  const bool has = item.Order() >= 0 && item.Order() < static_cast<int>(credits.Size());
  return has ? _gameDataSource->GetRealWin(core::ToLong(credits[item.Order()])) : 0;
}

void ZandrellesChaserBonusGame::Restore() {
  _light->PutOut();
  SetActive(_dimmer, false);
  _upgradePanel->SetLocalPosition({0, bannerAway, 0});
  for (const Ref<ChaserItem>& each : _items) each->Restore();
}

Task<> ZandrellesChaserPrizeBonusGame::Play(Json event) {
  const std::vector<int64_t> credits = core::ToLongList(event["credits"]);
  for (size_t i = 0; i < std::min(credits.size(), _credits.size()); ++i)
    _credits[i]->SetText(core::ToThousandFormatString(_gameDataSource->GetRealWin(credits[i])));
  co_await Seconds(3);
  SetActive(_dimmer, true);
  const double unit = 0.3 / _allSteps;
  const std::vector<int> way =
      WayAtRandom(_light->PlaceCount(), _allSteps - 1, core::GetIntegerAttr(event, "result"));
  co_await _light->Run(way, [&](int step, int steps) {
    // With 20 steps the unit is 0.015 s, so step 1 gets 0.015 s and step 10 gets 0.15 s. A way of
    // one step would end with 0 s, hence the 0.2.
    if (step < steps) return LightStep{unit * step, 0.2};
    return LightStep{steps > 1 ? unit * (steps - 1) : 0.2, 0.1};
  });
  _gameDataSource->AddWin(RealWin(event, "win"));
  co_await Seconds(2);
}

void ZandrellesChaserPrizeBonusGame::Restore() {
  _light->PutOut();
  SetActive(_dimmer, false);
}

}  // namespace tidewheel::neon_encore
