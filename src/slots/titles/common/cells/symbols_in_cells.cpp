/*
 * Reaches the symbol in a cell to animate, lift or swap it, and plays the looks of several symbols
 * together or in turn. The functions for one cell find their component through PartOfSymbol, which
 * gives null for an empty cell, so callers have to test it. The two that take many positions
 * return a sequence, by which an event can wait for them.
 */
#include "slots/titles/common/cells/symbols_in_cells.h"

#include "core/data/json_fields.h"
#include "engine/animate/animator.h"
#include "engine/ui/canvas.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

namespace {

template <class Part>
Part* PartOfSymbol(const Slots& machine, core::IntVector2 cell) {
  Symbol* symbol = machine.GetSymbol(cell.x, cell.y);
  return symbol ? symbol->GetObject().Get<Part>() : nullptr;
}

}  // namespace

void AnimateSymbol(const Slots& machine, core::IntVector2 cell, std::string_view state) {
  auto* animator = PartOfSymbol<Animator>(machine, cell);
  if (!animator) return;
  animator->SetOn(true);
  animator->Play(state);
}

void LiftSymbol(const Slots& machine, core::IntVector2 cell, bool isLifted) {
  if (auto* canvas = PartOfSymbol<Canvas>(machine, cell)) canvas->SetOwnOrder(isLifted);
}

Symbol* SwapSymbol(const Slots& machine, core::IntVector2 cell, std::string_view name, double seconds) {
  Reel* reel = machine.FindReel(cell);
  if (!reel) return nullptr;
  if (!reel->Pool().Knows(name)) {
    LogError("SwapSymbol", "there is no symbol \"{}\"", name);
    name = reel->GetSymbol(cell.y) ? std::string_view(reel->GetSymbol(cell.y)->Name()) : name;
  }
  // This and the animator's reset come before DestroySymbol, since a symbol that is still lifted
  // or animated would go into the pool like that and come out so elsewhere.
  LiftSymbol(machine, cell, false);
  if (auto* animator = PartOfSymbol<Animator>(machine, cell)) {
    animator->PutBack();
    animator->SetOn(false);
  }
  reel->DestroySymbol(cell.y);
  Symbol* symbol = reel->TryPlaceSymbol(cell.y, name, true);
  // Null comes back if nothing could be placed; callers have to expect that.
  if (!symbol || seconds <= 0) return symbol;
  symbol->GetObject().SetLocalScale({0.1f, 0.1f, 1});
  TweenScale(&symbol->GetObject(), Vector3(1, 1, 1), seconds).SetTag(symbolSwapping);
  return symbol;
}

TweenSequence RenderRedPacket(const Slots& machine, const Json& event) {
  for (Symbol* each : machine.GetSymbols(core::ToIntVector2List(event["positions"]))) {
    each->RenderEffect("collect");
    FireAudioEventSafely("tip");
  }
  // The looks have all been started by the loop, so this wait is for all of them together.
  return MakeSequence().Wait(1.5);
}

TweenSequence RenderOneByOne(const Slots& machine, const Json& positions, std::string tag, double seconds) {
  TweenSequence sequence = MakeSequence();
  // Each symbol is tested again when its turn comes, as it may be gone by then. Three symbols at
  // 1.5 seconds start at 0, 1.5 and 3, and the sequence ends at 4.5.
  for (Ref<Symbol> each : machine.GetSymbols(core::ToIntVector2List(positions))) {
    sequence
        .Append([each, tag] {
          if (each) each->RenderEffect(tag);
        })
        .Wait(seconds);
  }
  return sequence;
}

}  // namespace tidewheel::legacy
