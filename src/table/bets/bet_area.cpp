#include "table/bets/bet_area.h"

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/tween/sequence.h"

namespace tidewheel::table {

Vector3 BetArea::RandomPoint() const {
  const Rect box = landing->LocalRect();
  return landing->PointToWorld({box.x + Random::Float(0, box.width), box.y + Random::Float(0, box.height)});
}

void BetArea::Take(Chip& chip) {
  _chips.emplace_back(&chip);
  ShowTotals();
}

void BetArea::ShowTotals() {
  int64_t all = 0, mine = 0;
  for (const Ref<Chip>& chip : _chips) {
    all += chip->Value();
    if (chip->Owner && chip->Owner.Get() == _currentPlayer->Myself.Current().Get()) mine += chip->Value();
  }
  totalBets->SetText(std::to_string(all));
  myBet->SetText(std::to_string(mine));
}

Tween BetArea::Pulse() {
  _pulse.Complete();
  return _pulse = MakeSequence()
                      .Append(TweenScale(&GetObject(), Vector3(1.2f, 1.2f, 1), 1))
                      .Join(TweenAlpha(light, 1.f, 1))
                      .SetLoops(2, LoopKind::BackAndForth);
}

void BetAreasController::Created() {
  for (const Ref<BetArea>& area : betAreas) {
    auto bet = [this, side = area->Name()] {
      LogInfo("BetAreasController", "On bet {}", side);
      _bets.Send(side);
    };
    area->GetButton().Clicked().Subscribe(bet).EndWith(*this);
  }
}

BetArea& BetAreasController::Named(std::string_view side) const {
  for (const Ref<BetArea>& area : betAreas) {
    if (area->Name() == side) return *area;
  }
  throw std::out_of_range("there is no side " + std::string(side));
}

void BetAreasController::SetAreasInteractable(bool interactable) {
  for (const Ref<BetArea>& area : betAreas) area->GetButton().SetInteractable(interactable);
}

int64_t BetAreasController::CountChips() const {
  int64_t count = 0;
  for (const Ref<BetArea>& area : betAreas) count += std::ssize(area->Chips());
  return count;
}

std::vector<Ref<Chip>> BetAreasController::DiscardAllChips() {
  std::vector<Ref<Chip>> all;
  for (const Ref<BetArea>& area : betAreas)
    std::ranges::move(area->DiscardAllChips(), std::back_inserter(all));
  return all;
}

void BetAreasController::ShowTotals() {
  for (const Ref<BetArea>& area : betAreas) area->ShowTotals();
}

}  // namespace tidewheel::table
