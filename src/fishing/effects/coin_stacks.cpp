/*
 * Shows each seat's winnings as piles of coins, driven by three events of the game. Where wins
 * aren't paid at once, each win becomes a request: Update turns waiting requests into pooled
 * stacks, up to a limit, and RetireAsync removes them in order, oldest first, and moves the rest
 * up. Apart from these, a seat has at most one immediate stack, which shows the score it is still
 * owed and goes when that is 0.
 */
#include "fishing/effects/coin_stacks.h"

#include "core/text/text_length.h"
#include "engine/object/world.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/base/pool.h"
#include "fishing/game/bullet.h"
#include "fishing/game/fish.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

namespace {

CoinStackManager& StacksOf(const Player& seat) { return seat.Ef_CoinStack->GetNeeded<CoinStackManager>(); }

}  // namespace

void CoinPile::SetCoins(int64_t coins) {
  // The picture is full at 30 coins: 15 fill half of it, and more than 30 look the same as 30.
  Rd_PileCoin->SetFillAmount(std::min(static_cast<float>(coins) / 30, 1.f));
}

void CoinPile::ShowAmount(const std::string& amount, float height) {
  Text_CoinNum->SetText(amount);
  Text_CoinNum->GetObject().SetLocalPosition({0, height * OneCoinHeight, -0.05f});
  Text_CoinNum->GetObject().SetActive(true);
  Object& plate = SliSpr_CoinNumBG->GetObject();
  // Half the plate's height for each character and one more as a margin: "1250" gives a width of
  // 2.5 heights. Bytes would count a character outside ASCII more than once.
  const float places = static_cast<float>(core::Utf16Length(amount)) + 1;
  plate.SetSize({plate.Size().y * places / 2, plate.Size().y});
}

Task<> CoinStack::PileUp(std::string amount, int64_t stackHeight, bool isRed) {
  // A stack from the pool is still at alpha 0 from its last FadeOut, and shows its old amount.
  SetAlphaBelow(GetObject(), 1);
  HideAmount();
  Ani_PileTopCoin->SetActive(true);
  const auto height = static_cast<float>(stackHeight);
  co_await OverTime(height * PileUpOneCoinElapse, [&](float part) {
    // Whole coins only, so the pile grows in steps; the last call, with 1, brings it to the full
    // height.
    const float coins = std::floor(height * part);
    SetCoins(static_cast<int64_t>(coins));
    Ani_PileTopCoin->SetLocalPosition({0, (coins + 0.02f) * OneCoinHeight, -0.01f});
  });
  Ani_PileTopCoin->SetActive(false);
  SliSpr_CoinNumBG->SetSprite(isRed ? CoinStackDigitBG_Red : CoinStackDigitBG_Green);
  ShowAmount(amount, height + 0.25f);
  co_await Seconds(PileUpViewTime);
}

Task<> CoinStack::FadeOut() {
  co_await OverTime(TimeDisappear, [this](float part) { SetAlphaBelow(GetObject(), 1 - part); });
}

void CoinStackImm::SetNum(int64_t numScore) {
  GetObject().SetActive(numScore > 0);
  // The curve is read in thousands: a score of 2500 looks up 2.5.
  const int64_t coins = std::lround(CoinNumToPileNumCurve.At(static_cast<float>(numScore) / 1000));
  SetCoins(coins);
  ShowAmount(std::to_string(numScore), static_cast<float>(coins) + 0.02f);
}

// The last entry in table order whose two thresholds are both reached decides, even if an earlier
// one is higher, so the order of the tables matters.
int64_t CoinStackManager::GetCoinStackHeight(int64_t fishOdd, int64_t gunScore) const {
  int64_t height = 1;
  for (const CoinStackHeightData& row : CoinStackHeightDatas) {
    for (const ScoreRelateCoin& entry : row.Relate) {
      if (row.FishOdd <= fishOdd && entry.GunScore <= gunScore) height = entry.CoinStackHeight;
    }
  }
  // In the other style a height of 7 becomes 3, and one of 1 stays 1 instead of vanishing.
  return std::max<int64_t>(IsHeightStyle ? height : height / 2, 1);
}

void CoinStackManager::RequestViewOneStack(int64_t coinNum, int64_t fishOdd, int64_t gunScore,
                                           int64_t betUnit) {
  if (coinNum > 0)
    _waiting.push_back({GameMain::MoneyText(coinNum, betUnit), GetCoinStackHeight(fishOdd, gunScore)});
}

void CoinStackManager::Update() {
  // Starts at most one stack in a frame. A stack that is fading still counts towards the limit.
  if (_waiting.empty() || std::ssize(_shown) >= NumCoinStackLimit) return;
  const Request request = std::move(_waiting.front());
  _waiting.pop_front();
  // Each lies before the last. In a long run of wins that begins anew, or they would leave the seat behind.
  const float depth =
      _shown.empty() ? 0 : std::fmod(_shown.back().stack->GetObject().LocalPosition().z - 0.1f, 50.f);
  CoinStack& stack = Pool_GameObj::GetObj(*Prefab_coinStack, &GetObject());
  // The size before the push is the new stack's place: the first lies at 0, the second one width
  // to the left.
  stack.GetObject().SetLocalPosition({-OneStackWidth * static_cast<float>(_shown.size()), 0, depth});
  // The piling task is kept with its stack, so that RetireAsync can wait for its end. The colours
  // alternate from stack to stack.
  _shown.push_back(
      {stack, stack.PileUp(request.amount, request.height, std::exchange(_isNextRed, !_isNextRed))});
  // The retiring task ends when no stack is left, so the first one after a pause has to start it
  // again.
  if (!_retiring.IsRunning()) _retiring = RetireAsync();
}

Task<> CoinStackManager::RetireAsync() {
  for (;;) {
    const Shown head = _shown.front();
    // Later stacks pile up meanwhile, so this returns at once for one that is already done.
    co_await head.piling;
    co_await head.stack->FadeOut();
    Pool_GameObj::RecycleGO(head.stack->GetObject());
    _shown.pop_front();
    if (_shown.empty()) co_return;
    // As the part goes from 0 to 1, the new head moves from -1 width to 0 and the next from -2 to
    // -1. The list is read anew in each frame, so a stack added during the move joins in.
    co_await OverTime(TimeMoveUse, [this](float part) {
      for (float place = 1; const Shown& each : _shown) {
        Object& stack = each.stack->GetObject();
        stack.SetLocalPosition({OneStackWidth * (part - place++), 0, stack.LocalPosition().z});
      }
    });
  }
}

void CoinStackManager::OneStack_SetNum(int64_t num) {
  if (num == 0) {
    // The reference is cleared along with the destruction, so a later score makes a new stack.
    if (_immediate) std::exchange(_immediate, nullptr)->GetObject().Destroy();
    return;
  }
  if (!_immediate) _immediate = World::Get().Copy(*Prefab_coinStackImm, &GetObject());
  _immediate->SetNum(num);
}

void Ef_CoinStack::Created() {
  auto begin = [] {
    // The scores owed are stored, so those from an earlier run are shown again at the start.
    for (const Ref<Player>& seat : Game().Players())
      StacksOf(*seat).OneStack_SetNum(Game().BSSetting().Dat_PlayersScoreWon[seat->Idx].Val());
  };
  auto won = [](Player& seat, int64_t score, Fish& first, Bullet& bullet) {
    if (Game().BSSetting().PaysAtOnce()) return;
    // Where the first fish isn't a normal one, the odds are taken from the win itself: 500 from a
    // bullet of 10 counts as 50. A bullet with score 0 would divide by zero.
    const int64_t bombOdds = bullet.Score != 0 ? score / bullet.Score : 0;
    StacksOf(seat).RequestViewOneStack(score, first.IsNormal() ? first.Odds : bombOdds, bullet.Score,
                                       bullet.BetUnit);
  };
  auto owed = [](Player& seat, int64_t score) { StacksOf(seat).OneStack_SetNum(score); };
  Game().EvtMainProcess_StartGame.Subscribe(begin).EndWith(*this);
  Game().Evt_PlayerGainScoreFromFish.Subscribe(won).EndWith(*this);
  Game().EvtPlayerWonScoreChanged.Subscribe(owed).EndWith(*this);
}

}  // namespace tidewheel::fishing
