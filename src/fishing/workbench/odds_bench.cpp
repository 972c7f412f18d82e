/*
 * Tries out the game's odds by brute force: a trial is repeated many times, and its rate or total
 * is logged for comparison with the expected figure. Successes() and RateOf() do the repeating,
 * the tests supply the trial as a lambda, and Say() keeps the last result and logs it.
 * Test_FundWin() draws its result instead, and OneBulletGetScore() works out a single shot.
 */
#include "fishing/workbench/odds_bench.h"

#include <numeric>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/object/world.h"
#include "engine/panels/panel_ui.h"
#include "engine/ui/graphics/image.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

namespace {

template <class Trial>
int64_t Successes(int trials, Trial succeeds) {
  // Adds up what the trial returns. A bool counts as 0 or 1, but a trial may also return an
  // amount, and then this is a sum.
  int64_t count = 0;
  while (trials-- > 0) count += succeeds();
  return count;
}

template <class Trial>
float RateOf(int trials, Trial succeeds) {
  // For trials that return amounts this is their average. trials must be above 0.
  return static_cast<float>(Successes(trials, succeeds)) / static_cast<float>(trials);
}

int CoinStep() { return Random::Int(0, 2) == 0 ? 1 : -1; }

}  // namespace

void Test_Probability::Panel() {
  if (PanelUi(*this).Button("Test_PropAndFreque")) Test_PropAndFreque();
}

void Test_Probability::Say(std::string line) {
  _lastLine = std::move(line);
  LogInfo("Test_Probability", "{}", _lastLine);
}

void Test_Probability::Test_PropAndFreque() {
  Say(fmt::format("hit rate = {}", RateOf(1000, [] { return GameOdds::IsHitInOne2(0.1f); })));
}

void Test_Probability::Test_GameOddsFunction_IsHitInOne() {
  // In ten million trials this chance should give about 2,062 hits.
  constexpr float chance = 0.0002061856f;
  Say(fmt::format("tarHItRate = {}   realHitRate = {}", chance,
                  RateOf(10'000'000, [&odds = Game().Odds] { return odds.IsHitInOne(chance); })));
}

void Test_Probability::Test_HitRatioBias() {
  // How far 1000 draws stray from the expected 100 hits, in either direction: 93 hits count as 7,
  // 108 as 8. RateOf() then averages that distance.
  auto bias = [] { return std::abs(Successes(1000, [] { return Random::Int(0, 10'000) < 1000; }) - 100); };
  Say(fmt::format("biasAvg = {}", RateOf(10'000, bias)));
}

void Test_Probability::Test_FundWin() {
  // Takes the squares of the last run away with their parent.
  if (_walk) _walk->Destroy();
  _walk = World::Get().Make("GosPot", &GetObject());
  for (int step = 0, gain = 0; step < 10'000; ++step) {
    gain += CoinStep();
    // Draws each tenth step only: 10,000 steps give 1,000 squares, at x from 1 to 1000, with the
    // gain as height.
    if (step % 10 != 0) continue;
    Object& square = World::Get().Make("Pot", _walk.Get());
    square.SetSize({1, 1});
    square.SetPosition({static_cast<float>(step / 10 + 1), static_cast<float>(gain)});
    square.Add<Image>().SetTakesPointer(false);
  }
}

void Test_Probability::Test_FundWinAwaysWin() {
  constexpr int walks = 10'000;
  // Each walk ends at +10 or -10. With a fair coin both are equally likely, so about half should
  // win.
  const int64_t wins = Successes(walks, [] {
    int gain = 0;
    while (std::abs(gain) < 10) gain += CoinStep();
    return gain > 0;
  });
  Say(fmt::format("numWinFund={}   numWinTime={}   numLoseTime={}", walks, wins, walks - wins));
}

void Test_Probability::Test_FishDieRatio() {
  constexpr int shots = 10'000'000;
  // The stake is 100 * 10,000,000 = 1,000,000,000. If 980,000,000 came back, the house would have
  // won 20,000,000, and 30,000,000 of the first 50,000,000 would be left.
  constexpr int64_t score = 100, used = score * shots, atFirst = 50'000'000;
  constexpr FishOddsData others[] = {{0, 50}};
  const int64_t got = Successes(shots, [&, &odds = Game().Odds] {
    int64_t won = 0;
    for (const FishOddsData& killed : odds.OneBulletKillFish({0, 2}, others)) won += killed.Odds * score;
    return won;
  });
  Say(fmt::format("scoreUsed = {:d}  scoreGetted =  {:d}  SceneWin =  {:d}  ScoreHaving = {:d}", used, got,
                  used - got, atFirst + got - used));
}

void Test_Probability::Test_WinProperation() {
  auto doubles = [] {
    int fund = 100;
    // A play costs 1 and a win pays 100, hence +99. After 100 plays the fund is 100 times the
    // number of wins, so more than 199 means at least two wins. At a true chance of 0.01 that is
    // about 0.264.
    for (int play = 0; play < 100 && fund > 0; ++play) fund += GameOdds::IsHitInOne2(0.01f) ? 99 : -1;
    return fund > 199;
  };
  Say(fmt::format("p = {}", RateOf(10'000, doubles)));
}

void Test_Probability::TestId() {
  // Shows the wrap to eight bits: 255 is followed by 0, and 299 gives 43.
  for (int id = 251; id < 300; ++id) Say(std::to_string(static_cast<uint8_t>(id)));
}

// Shares the expected return between the first fish and the others, which can die only if the
// first does. For odds {2, 2} and a full return of 1, the first dies with 6 / 16 = 0.375 and
// brings 0.75; the other then dies with 0.25 / 0.75 = 1/3 and brings the missing 0.25. With a
// single fish the chance is the return divided by its odds, and the loop with its division by all
// - first never runs. An empty list throws at at(0).
int Test_Probability::OneBulletGetScore(int bulletScore, const std::vector<int>& odds) {
  GameOdds& luck = Game().Odds;
  const auto first = static_cast<float>(odds.at(0)), all = std::accumulate(odds.begin(), odds.end(), 0.f);
  const float returned = 1 - luck.GainRatio(), chance = returned * (first + all) / (2 * all * first);
  if (!luck.IsHitInOne(chance)) return 0;
  int won = odds[0];
  for (size_t other = 1; other < odds.size(); ++other) {
    if (luck.IsHitInOne((returned - chance * first) / (chance * (all - first)))) won += odds[other];
  }
  return won * bulletScore;
}

}  // namespace tidewheel::fishing
