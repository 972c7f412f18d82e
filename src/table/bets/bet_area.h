#pragma once

#include "slots/room/current_player_controller.h"
#include "table/bets/chips.h"

namespace tidewheel::table {

// One side that can be bet on, beside its button.
class BetArea : public Component {
 public:
  const std::string& Name() const { return betAreaName; }
  Button& GetButton() const { return *GetObject().Get<Button>(); }
  // Somewhere on it, in the world.
  Vector3 RandomPoint() const;

  const std::vector<Ref<Chip>>& Chips() const { return _chips; }
  void Take(Chip& chip);
  // They are the caller's then. The totals count them until they are shown anew.
  std::vector<Ref<Chip>> DiscardAllChips() { return std::exchange(_chips, {}); }
  void ShowTotals();

  // Grows and shrinks again, in two seconds.
  Tween Pulse();

 private:
  std::string betAreaName;
  Ref<Text> myBet, totalBets;
  Ref<Object> landing;  // the box for the middles of its chips
  Ref<Graphic> light;   // shines while it pulses
  Injected<slots::CurrentPlayerController> _currentPlayer;
  std::vector<Ref<Chip>> _chips;
  Tween _pulse;

  BOOST_DESCRIBE_CLASS(BetArea, (Component), (), (),
                       (betAreaName, myBet, totalBets, landing, light, _currentPlayer))
};

class BetAreasController : public Component {
 public:
  // The name of the side that was tapped.
  const Subject<std::string>& OnBet() const { return _bets; }
  // Throws when there is none.
  BetArea& Named(std::string_view side) const;
  void SetAreasInteractable(bool interactable);

  const std::vector<Ref<BetArea>>& Areas() const { return betAreas; }
  int64_t CountChips() const;
  // As each area's.
  std::vector<Ref<Chip>> DiscardAllChips();
  void ShowTotals();

 private:
  void Created() override;

  std::vector<Ref<BetArea>> betAreas;
  Subject<std::string> _bets;

  BOOST_DESCRIBE_CLASS(BetAreasController, (Component), (), (), (betAreas))
};

}  // namespace tidewheel::table
