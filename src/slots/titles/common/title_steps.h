#pragma once

#include "slots/framework/common_popups.h"
#include "slots/legacy/machine/slots.h"

// Steps that several titles have in their events.
namespace tidewheel::legacy {

// The common announcement of a bonus game, with the pauses before and after it.
Task<> AnnounceBonusAsync(Ref<slots::BonusGameCommonUI::Factory> announcement);

// The symbols at these positions play their looks with this tag one after the other, each with so many
// seconds for itself: "addfree", where each brings more free games.
TweenSequence RenderOneByOne(const Slots& machine, const Json& positions, std::string tag,
                             double seconds = 1.5);

}  // namespace tidewheel::legacy
