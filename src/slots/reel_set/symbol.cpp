/*
 * Passes a tag on to the effects of a symbol: all that carry it are switched, and a tag that none
 * carries does nothing.
 */
#include "slots/reel_set/symbol.h"

#include <algorithm>

namespace tidewheel::slots {

bool SymbolEffect::HasTag(std::string_view tag) const { return std::ranges::find(Tags, tag) != Tags.end(); }

void Symbol::Created() {
  SymbolCore::Created();
  // Collected once, so an effect that is added to the object later isn't switched.
  for (SymbolEffect* each : GetObject().GetAll<SymbolEffect>()) _renderers.emplace_back(each);
}

void Symbol::RenderEffect(std::string_view tag) {
  for (const Ref<SymbolEffect>& each : _renderers) {
    if (each->HasTag(tag)) each->Render();
  }
}

void Symbol::StopEffect(std::string_view tag) {
  for (const Ref<SymbolEffect>& each : _renderers) {
    if (each->HasTag(tag)) each->Stop();
  }
}

void Symbol::StopAllEffect() {
  for (const Ref<SymbolEffect>& each : _renderers) each->Stop();
}

}  // namespace tidewheel::slots
