/*
 * Fills a row of places with multipliers, then turns them one by one into wins. _currentIndex says
 * which place is in turn; it moves on when a sequence reaches Next(), or at once in SetNotWin.
 * Since the place is chosen while a sequence is built, one sequence has to finish before the next
 * is made, or both go to the same place.
 */
#include "slots/titles/firebird_hall/free_collector.h"

#include "core/text/number_text.h"
#include "engine/ui/graphics/alpha_group.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::firebird_hall {

TweenSequence PhoenixHallFreeCollectorSymbol::SetFreeMultiplier(int multiplier) {
  return Turn(_mulText, "×" + std::to_string(multiplier), _mul);
}

TweenSequence PhoenixHallFreeCollectorSymbol::SetWin(int64_t win) {
  return Turn(_winText, core::ToShortNumber(static_cast<double>(win)), _win);
}

// The text changes while its look is still hidden, and the look follows 0.3 seconds later.
TweenSequence PhoenixHallFreeCollectorSymbol::Turn(const Ref<Text>& label, std::string text,
                                                   const Ref<Object>& look) {
  return MakeSequence()
      .Append({*this, [label, text = std::move(text)] { label->SetText(text); }})
      .Wait(0.3)
      .Append({*this, [this, look] { SetState(look); }});
}

void PhoenixHallFreeCollectorSymbol::SetState(const Ref<Object>& look) {
  for (const Ref<Object>& each : {_default, _mul, _win}) legacy::SetActive(each, each == look);
}

// Only fades the place: its multiplier stays visible until Restore.
void PhoenixHallFreeCollectorSymbol::SetNotWin() { GetObject().GetOrAdd<AlphaGroup>().SetAlpha(0.7f); }

void PhoenixHallFreeCollectorSymbol::Restore() {
  SetState(_default);
  GetObject().GetOrAdd<AlphaGroup>().SetAlpha(1);
}

PhoenixHallFreeCollectorSymbol* PhoenixHallFreeCollectorView::InTurn() const {
  return _currentIndex < _symbols.size() ? _symbols[_currentIndex].Get() : nullptr;
}

void PhoenixHallFreeCollectorView::Restore() {
  BeginAgain();
  for (const auto& each : _symbols) each->Restore();
}

TweenSequence PhoenixHallFreeCollectorView::RenderFlipWithMul(int multiplier, Vector3 startPos) {
  PhoenixHallFreeCollectorSymbol* slot = InTurn();
  if (!slot) return {};
  return MakeSequence()
      .Wait(0.2)
      .Append(flight.Fly(_effect, startPos, slot->GetObject().Position()))
      .Join(slot->SetFreeMultiplier(multiplier))
      .Append(Next())
      .Wait(0.2);
}

TweenSequence PhoenixHallFreeCollectorView::RenderWin(int64_t win, Handler<void()> action) {
  PhoenixHallFreeCollectorSymbol* slot = InTurn();
  // With no place left the action still runs, because the caller relies on it to show the final
  // amount.
  if (!slot) return MakeSequence().Append(std::move(action));
  const Vector3 place = slot->GetObject().Position(), label = _endPos->Position();
  return MakeSequence()
      .Wait(0.2)
      .Append(flight.Fly(_effect, place, label))
      .Append(std::move(action))
      .Wait(0.2)
      .Append(flight.Fly(_effect, label, place))
      .Join(slot->SetWin(win))
      .Append(Next());
}

void PhoenixHallFreeCollectorView::SetNotWin() {
  if (PhoenixHallFreeCollectorSymbol* slot = InTurn()) slot->SetNotWin();
  // This may go past the end, which InTurn answers with null.
  ++_currentIndex;
}

// For [3, 5] the first two places show ×3 and ×5 and the rest are empty. The index stays at 0, so
// the next win goes to the ×3.
void PhoenixHallFreeCollectorView::Resume(const Json& remainFreeMul) {
  Restore();
  for (size_t i = 0; i < std::min(_symbols.size(), remainFreeMul.Size()); ++i)
    _symbols[i]->SetFreeMultiplier(FromJson<int>(remainFreeMul[i]));
}

}  // namespace tidewheel::firebird_hall
