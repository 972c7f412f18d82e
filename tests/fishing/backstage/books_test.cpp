/*
 * Plays a cabinet at random and checks that no point appears or vanishes. Coins and tickets are
 * counted from the board's events, and what the fish take and give is tallied apart. With ten
 * points to a coin, the coins in must equal the coins out, the tickets' worth, the points at the
 * seats and the points lost together. Each turn does one thing, such as inserting coins, cutting
 * the power or calling the operator, then checks the sum and lets time pass. After each restart
 * the events are subscribed to anew.
 */
#include <random>

#include "fishing/backstage/options.h"
#include "fishing/hunts/fish_gather.h"
#include "tests/fishing/backstage/backstage.h"

namespace tidewheel::fishing {
namespace {

// A cabinet in a bad week. Beside it somebody counts what falls in and out, and what the sea takes.
class CabinetBooks : public BackstageTest {
 protected:
  void Begin() {
    Start("cabinet/main");
    Watch();
  }
  // From the first frame on, for that may already pay.
  void Watch() {
    // Ends what was subscribed before a restart, so that nothing is counted twice.
    _watching.Clear();
    auto on = [this](auto& event, auto handler) { event.Subscribe(handler).EndWith(_watching); };
    on(Board().EvtOutCoinReflect, [this](int) { ++_coinsOut; });
    on(Board().EvtOutTicketReflect, [this](int at) { CountTicket(at); });
    // A stake that is gone adds to the tally and a win takes from it, so it falls below zero when
    // the players win more than they lose.
    on(Game().EvtBulletDestroy, [this](Bullet& bullet) { _lost.Add(bullet.Stake); });
    on(Game().Evt_PlayerGainScoreFromFish, [this](Player&, int64_t won, Fish&, Bullet&) { _lost.Add(-won); });
    on(First<FishGather>().EvtPayBonus, [this](Player&, int64_t bonus) { _lost.Add(-bonus); });
    on(Game().EvtFishKilled, [this](Player&, Bullet& bullet, Fish& fish) {
      if (bullet.GetObject().Name() == "SlayerBullet") _lost.Add(-bullet.Score * fish.OddBonus);
    });
    Strike({KeyCode::Space});
  }

  // A full group is worth its coins, and begins with those that cost a point more.
  void CountTicket(int at) {
    const int64_t tickets = Setting().CoinTicketRatio_Ticket.Val(),
                  worth = Setting().CoinTicketRatio_Coin.Val() * 10, place = _tickets[at]++ % tickets;
    // With one coin for three tickets, `worth` is 10: places 0, 1 and 2 get 4, 3 and 3, which
    // makes 10 again.
    _ticketWorth += worth / tickets + (place < worth % tickets);
    ++_ticketsOut;
  }

  void Insert(int64_t coins, int at) {
    _coinsIn += coins;
    Board().Handle({.at = at, .coins = static_cast<uint32_t>(coins)});
    App().Frame();
  }
  // Nothing more reaches the disk, as if the game had been gone by then.
  void CutPower() {
    // Refused before the start, so the game that is ending can't save either. The counts of coins
    // and tickets are not taken back, for what has fallen stays out; the scores on the disk must
    // already allow for it.
    SetDiskRefuses(true);
    Start("cabinet/main");
    SetDiskRefuses(false);
    Watch();
  }
  // Whoever plays on then may lose the power before it takes anything again. What had been ordered before
  // could still fall, so the board has forgotten it.
  void FillDisk() {
    Board().Handle({.plugged = false});
    Board().Handle({.plugged = true});
    SetDiskRefuses(true);
    const int64_t before = _coinsOut + _ticketsOut;
    for (const Ref<Player>& seat : Game().Players()) {
      Press(Key::F, seat->CtrllerIdx);
      Press(Key::B, seat->CtrllerIdx);
    }
    Pass(static_cast<double>(Draw(1, 40)));
    // While the disk refuses to note a payout, none may be made.
    EXPECT_EQ(_coinsOut + _ticketsOut, before);
    Chance(0.5) ? CutPower() : SetDiskRefuses(false);
  }
  void CallOperator() {
    Press(Key::C, cabinet::IPelkControlIO::operatorPanel);
    ASSERT_TRUE(Comes("MainMenu", 120));
    Keys("y");
    if (Chance(0.5)) {
      Board().Handle({.plugged = false});
      Board().Handle({.plugged = true});
      Find("Ratio/Coins")->Get<Ctrl_OptionNum>()->SetNumViewing(Draw(1, 4));
      Find("Ratio/Tickets")->Get<Ctrl_OptionNum>()->SetNumViewing(Draw(1, 20));
    }
    Find("Payout/Value")->Get<Ctrl_OptionText>()->SetViewIdx(static_cast<int>(Draw(0, 3)));
    const auto ratio = [] {
      return std::pair(Setting().CoinTicketRatio_Coin.Val(), Setting().CoinTicketRatio_Ticket.Val());
    };
    const auto before = ratio();
    Choose("Save");
    // Groups of the old ratio end here. If the ratio is the same, a group goes on and its next
    // ticket keeps its place.
    if (ratio() != before) _tickets.clear();
    Choose("Restart");
    ASSERT_TRUE(Until([this] { return !GameMain::IsEditorShutdown() && !Find("Backstage"); }, 5));
    Watch();
  }

  void Live(int64_t coins) {
    // An assertion that fails in CallOperator() leaves that method only, so the loop has to ask.
    while (_coinsIn < coins && !HasFatalFailure()) {
      const int at = Game().Players()[Draw(0, std::ssize(Game().Players()) - 1)]->CtrllerIdx;
      switch (Draw(0, 12)) {
        case 0:
        case 1:
          // Stops at the goal: with 75 of 80 coins in, at most 5 more are drawn.
          Insert(std::min(Draw(1, 20), coins - _coinsIn), at);
          break;
        case 2:
        case 3:
          Press(Key::F, at);
          break;
        case 4:
        case 5:
          Board().Handle({.at = at, .press = Chance(0.7) ? Key::B : Key::Left});
          break;
        case 6:
          Board().Handle({.at = at, .release = Key::B});
          break;
        case 7:
          Board().Handle({.at = at,
                          .hopper = static_cast<uint32_t>(Draw(0, 30)),
                          .dispenser = static_cast<uint32_t>(Draw(0, 99)),
                          .pace = std::array{0.1, 2.0, 14.0, 1e9}[Draw(0, 3)]});
          break;
        case 8:
          Board().Handle({.plugged = Chance(0.7)});
          break;
        case 9:
          Board().Handle({.at = static_cast<int>(Draw(0, 1)), .connected = Chance(0.7)});
          break;
        case 10:
          if (Chance(0.2)) CutPower();
          break;
        case 11:
          if (Chance(0.2)) CallOperator();
          break;
        case 12:
          if (Chance(0.2)) FillDisk();
          break;
      }
      // In points: 3 coins in are 30, which may be 1 coin out, tickets worth 10, 4 at the seats
      // and 6 in the sea.
      ASSERT_EQ(_coinsIn * 10, _coinsOut * 10 + _ticketWorth + AtSeats() + _lost.Val());
      if (!Board().IsOpen()) Board().Handle({.plugged = true});
      Pass(static_cast<double>(Draw(1, 20)) / 10);
      // These two complaints are expected in such a week; another one fails the test.
      for (const std::string& error : TakeErrors())
        EXPECT_THAT(error, testing::AnyOf(testing::HasSubstr("preferences.json"),
                                          testing::HasSubstr("nothing is paid out")));
    }
  }
  int64_t AtSeats() {
    int64_t score = 0;
    // A player's points may lie in any of the three, so leaving one out would break the sum.
    for (auto* each :
         {&Setting().Dat_PlayersScore, &Setting().Dat_PlayersScoreWon, &Setting().Dat_PlayersBulletScore}) {
      for (const auto& seat : *each) score += seat.Val();
    }
    return score;
  }

  // Both ends can be drawn, hence the size less one where an index is wanted.
  int64_t Draw(int64_t least, int64_t most) { return std::uniform_int_distribution(least, most)(_luck); }
  bool Chance(double part) { return std::bernoulli_distribution(part)(_luck); }

  int64_t _coinsIn = 0, _coinsOut = 0, _ticketsOut = 0, _ticketWorth = 0;
  std::map<int, int64_t> _tickets;  // by controller, since the ratio has changed
  // Kept with the scores, for a power cut takes both back to the same moment.
  PersistentData<int64_t> _lost{"LostToTheSea"};
  Subscriptions _watching;
  std::mt19937_64 _luck;
};

// BOOKS=20 COINS=1000 is the long form.
TEST_F(CabinetBooks, WhatCameInIsOutOrAtTheSeatsOrInTheSea) {
  const int seed = Repeats("SEED", 1);
  for (int run = 0; run < Repeats("BOOKS", 1); ++run) {
    SCOPED_TRACE(fmt::format("SEED={}", seed + run));
    // The test draws its luck from this one generator, so the SEED shown with a failure, given
    // with BOOKS=1, repeats the draws of that run.
    _luck.seed(seed + run);
    _watching.Clear();
    ForgetAll();
    _coinsIn = _coinsOut = _ticketsOut = _ticketWorth = 0;
    _tickets.clear();
    SwitchOn(std::array{GunLayoutType::W10, GunLayoutType::S_L6S, GunLayoutType::S_W20S}[Draw(0, 2)]);
    Begin();
    Live(Repeats("COINS", 80));
    // Live() checks before it lets time pass, so what happened in the last turn's time is checked
    // here.
    ASSERT_EQ(_coinsIn * 10, _coinsOut * 10 + _ticketWorth + AtSeats() + _lost.Val());
    const BackStageSetting& kept = Setting();
    // The cabinet's own history must agree with the outside counts, even after power cuts.
    EXPECT_EQ(std::tuple(kept.His_CoinInsert.Val(), kept.His_CoinOut.Val(), kept.His_TicketOut.Val()),
              std::tuple(_coinsIn, _coinsOut, _ticketsOut));
    fmt::print("{} coins in; {} coins and {} tickets out, {} points at the seats, {} in the sea\n", _coinsIn,
               _coinsOut, _ticketsOut, AtSeats(), _lost.Val());
  }
}

}  // namespace
}  // namespace tidewheel::fishing
