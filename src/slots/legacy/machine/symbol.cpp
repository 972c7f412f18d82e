/*
 * Plays the looks of a symbol by tag: its own effects where it has them, else a plain blink or
 * pulse. The latest look for a win or scatter is kept in _look, which is completed when the symbol
 * leaves; so each plain look puts the symbol right in its OnComplete.
 */
#include "slots/legacy/machine/symbol.h"

#include <algorithm>

#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

bool SymbolEffect::HasTag(std::string_view tag) const { return std::ranges::find(Tags, tag) != Tags.end(); }

void Symbol::Created() {
  // Gathered just once: an effect that is added to the object later isn't played.
  for (SymbolEffect* each : GetObject().GetAll<SymbolEffect>()) _effects.emplace_back(each);
  SymbolCore::Created();
}

void Symbol::Retaken() {
  RenderEffect("reset");
  RenderEffect("clear_floating");
}

bool Symbol::HasEffect(std::string_view tag) const {
  return std::ranges::any_of(_effects, [&](const Ref<SymbolEffect>& each) { return each->HasTag(tag); });
}

TweenSequence Symbol::RenderEffect(std::string_view tag, std::string_view id) {
  if (!HasEffect(tag)) return {};
  TweenSequence all = MakeSequence().SetTag(id);
  for (const Ref<SymbolEffect>& each : _effects) {
    // All start at 0, so the whole lasts as long as the longest.
    if (each->HasTag(tag)) all.Insert(0, each->Render());
  }
  return all;
}

TweenSequence Symbol::RenderWinning(int times, std::string_view id) {
  // The number of times counts only for the plain blink; an effect goes by its own length.
  TweenSequence look = HasEffect("winning") ? RenderEffect("winning", id) : NormalRenderWinning(times, id);
  _look = look;
  return look;
}

TweenSequence Symbol::RenderScatter(int times, std::string_view id) {
  TweenSequence look = HasEffect("scatter") ? RenderEffect("scatter", id) : NormalRenderScatter(times, id);
  _look = look;
  return look;
}

TweenSequence Symbol::NormalRenderWinning(int times, std::string_view id) {
  Ref<Object> object = &GetObject();
  // The waits make 1 second a round, so 3 times take 3 seconds. Completed while hidden, the symbol
  // is shown again.
  return MakeSequence()
      .SetTag(id)
      .Wait(0.1)
      .Append(Hiding(object))
      .Wait(0.5)
      .Append(Showing(object))
      .Wait(0.4)
      .SetLoops(times)
      .OnComplete(Showing(object));
}

TweenSequence Symbol::NormalRenderScatter(int times, std::string_view id) {
  Ref<Object> object = &GetObject();
  // The rounds end at scale 1, so the scale from before the pulse is noted here and put back at
  // the end.
  return MakeSequence()
      .SetTag(id)
      .Append(TweenScale(object, Vector3(1.5f, 1.5f, 1.5f), 0.5))
      .Append(TweenScale(object, Vector3(1, 1, 1), 0.5))
      .SetLoops(times)
      .OnComplete([object, scale = object->LocalScale()] {
        if (object) object->SetLocalScale(scale);
      });
}

TweenSequence Symbol::RenderCollect() {
  // It has no tag and isn't kept in _look, so completing either of them doesn't end it.
  return MakeSequence()
      .Append(Showing(collectEffect))
      .Wait(collectEffectDuration)
      .Append(Hiding(collectEffect));
}

void Symbol::PlaceToReel(Symbol* previous) {
  // Set before the event, so that listeners can already ask for Previous.
  _previous = previous;
  OnPlacedToReel.Raise();
}

}  // namespace tidewheel::legacy
