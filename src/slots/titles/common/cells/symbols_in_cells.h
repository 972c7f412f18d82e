#pragma once

#include "slots/legacy/machine/slots.h"

// What titles do to the symbol of one cell. Where there is none, nothing happens.
namespace tidewheel::legacy {

// The tag of the growing of swapped symbols.
constexpr const char* symbolSwapping = "symbol_swapping";

// Switches its animator on, in this state.
void AnimateSymbol(const Slots& machine, core::IntVector2 cell, std::string_view state);
// Over the window and whatever shades it, by the canvas that it has; or back.
void LiftSymbol(const Slots& machine, core::IntVector2 cell, bool isLifted);
// Another grows in its place, for so many seconds; with none it is there at once. The old one goes back to
// the pool as it came from there.
Symbol* SwapSymbol(const Slots& machine, core::IntVector2 cell, std::string_view name, double seconds = 0.5);

// The symbols of an event "red_packet" show what they bring.
TweenSequence RenderRedPacket(const Slots& machine, const Json& event);

// The symbols at these positions play their looks with this tag one after the other, each with so many
// seconds for itself: "addfree", where each brings more free games.
TweenSequence RenderOneByOne(const Slots& machine, const Json& positions, std::string tag,
                             double seconds = 1.5);

}  // namespace tidewheel::legacy
