/*
 * Lets a reel fall instead of roll. HoldResult builds the symbols of the result and hangs them in
 * the holder; LetFall makes sure that all reels held in step have done so and lands them together;
 * RenderFinalMove then moves the symbols to the strip and drops them. _isHolding tells whether the
 * result hangs already.
 */
#include "slots/reel_set/dropping_reel.h"

namespace tidewheel::slots {

void DroppingReel::RenderInitial(const std::vector<std::string>& symbols) {
  ReelCore::SetResult(symbols);
  PlaceResult(0, VisibleRows());
}

void DroppingReel::SetOff() {
  Clear();
  _isHolding = false;
}

void DroppingReel::SetResult(std::vector<std::string> result) {
  ReelCore::SetResult(std::move(result));
  // At rest the result is only stored. During a spin a second result replaces the first, as
  // HoldResult destroys what hangs there.
  if (IsTurning()) HoldResult();
}

std::vector<SymbolCore*> DroppingReel::OwnSymbols() const {
  std::vector<SymbolCore*> symbols = Map().Symbols();
  std::erase_if(symbols, [this](SymbolCore* each) { return each->FirstCol != Index(); });
  return symbols;
}

void DroppingReel::HoldResult() {
  for (SymbolCore* each : OwnSymbols()) DestroySymbol(*each);
  PlaceResult(0, VisibleRows());
  for (SymbolCore* each : OwnSymbols())
    each->GetObject().SetParent(resultHolder.Get(), Object::Keep::LocalPlace);
  _isHolding = true;
}

void DroppingReel::DropSymbols(const std::vector<int>& rows) {
  if (!rows.empty()) LetFall();
}

void DroppingReel::LetFall() {
  if (!IsTurning()) return;
  std::vector<DroppingReel*> reels;
  for (ReelCore* each : InStep()) reels.push_back(&dynamic_cast<DroppingReel&>(*each));
  for (DroppingReel* each : reels) {
    if (!each->_isHolding) each->HoldResult();
  }
  for (DroppingReel* each : reels) each->Land();
}

void DroppingReel::RenderFinalMove() {
  const float cell = symbolPool->LocalCellHeight();
  const float height = resultHolder->LocalPosition().y - movable->LocalPosition().y;
  // Two step times for each cell: 400 units high with cells of 100 and a step of 0.05 s makes 0.4
  // s. The wait keeps that length, and so the moment of FinishSpin, for a reel without symbols of
  // its own.
  TweenSequence fall = MakeSequence().Wait(StepTime() * 2 * height / cell);  // also with none of its own
  for (SymbolCore* each : OwnSymbols()) {
    each->GetObject().SetParent(movable.Get(), Object::Keep::LocalPlace);
    // Adding the height makes up for the change of parent: row 1 starts at 100 + 400 = 500 and
    // falls four cells, to 100.
    each->GetObject().SetLocalPosition({0, static_cast<float>(each->FirstRow) * cell + height, 0});
    fall.Join(each->Drop(height / cell));
  }
  fall.OnComplete({*this, [this] { FinishSpin(); }});
}

}  // namespace tidewheel::slots
