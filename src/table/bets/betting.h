#pragma once

#include "account/current_user_info.h"
#include "account/money/current_user_balance.h"
#include "net/channel/action_cable_game_client.h"
#include "net/events/event_handle_method_map.h"
#include "slots/room/seat.h"
#include "table/bets/bet_area.h"

namespace tidewheel::table {

// Asks the server for the player's bets. Nothing is spent or shown until it has placed them.
class BetController : public Component {
 public:
  void InitBetInfo(std::vector<int64_t> bets) { chipBox->InitChips(std::move(bets)); }
  void EnableBet();
  void DisableBet();

  void Bet(const std::string& areaName);
  // One of these at a time: their buttons wait for the answer.
  void ReBet() { BetPacked("same"); }
  void DoubleBet() { BetPacked("double"); }

 private:
  void Started() override;
  void OpenAreas();
  void BetPacked(std::string_view mode);
  void OpenPacked();

  Ref<BetAreasController> betAreasController;
  Ref<ChipBox> chipBox;
  Ref<Object> noChip;                      // what says that he has to choose one
  std::vector<Ref<Button>> packedButtons;  // to repeat and to double
  Injected<net::ActionCableGameClient> _channel;
  Injected<net::EventHandleMethodMap> _events;
  Injected<account::CurrentUserInfo> _user;
  bool _canBet = false;
  Subscription _packedLimit;          // while an answer is awaited
  bool _hasLostPackedAnswer = false;  // perhaps, with the line

  BOOST_DESCRIBE_CLASS(BetController, (Component), (ReBet, DoubleBet), (),
                       (betAreasController, chipBox, noChip, packedButtons, _channel, _events, _user))
};

// Hands the table's chip values to the tray and the pool.
class BetInitializer : public Component {
 private:
  void Created() override;

  Ref<BetController> betController;
  Ref<ChipPool> chipPool;
  Injected<net::EventHandleMethodMap> _events;
  std::vector<int64_t> _values;

  BOOST_DESCRIBE_CLASS(BetInitializer, (Component), (), (), (betController, chipPool, _events))
};

// Shows everybody's bets as chips, which are its children. The player's own are paid as they leave his seat,
// if he can pay them.
class BetRenderer : public Component {
 public:
  // In place of all that lies on the areas, at once and for nothing: [{"seat_index", "bets"}].
  void ShowExactly(const Json& betsOfSeats);

 private:
  void Created() override;
  bool ComesWithSync(const Json& bet) const;
  void Pay(const Json& bettor, int64_t chips);
  void RenderBet(const Json& bettor, const std::string& side, int64_t value);
  slots::Seat& SeatOf(const Json& bettor) const;
  Chip& Lay(const slots::Seat& seat, BetArea& area, int64_t value);

  Ref<ChipPool> chipPool;
  Ref<slots::Seats> seats;
  Ref<BetAreasController> betAreasController;
  Injected<net::EventHandleMethodMap> _events;
  Injected<account::CurrentUserInfo> _user;
  Injected<account::CurrentUserBalance> _balance;

  BOOST_DESCRIBE_CLASS(BetRenderer, (Component), (), (),
                       (chipPool, seats, betAreasController, _events, _user, _balance))
};

}  // namespace tidewheel::table
