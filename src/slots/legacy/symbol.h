#pragma once

#include <string>
#include <vector>

#include "engine/object/scene_event.h"
#include "engine/tween/sequence.h"

namespace tidewheel::legacy {

class SymbolPool;

// The tag of everything that symbols play: to complete it ends all of that.
constexpr const char* symbolRendering = "symbol_rendering";
// The rounds, or seconds, of what goes on until that happens.
constexpr int untilCompleted = 999;

// One look of a symbol: it pulses, turns, lights up. Played by its tags.
class SymbolEffect : public Component {
 public:
  bool HasTag(std::string_view tag) const;
  // Not begun yet; none for a change that is done at once.
  virtual TweenSequence Render() = 0;
  // Puts back what it has changed.
  virtual void RenderRestore() {}

 protected:
  std::vector<std::string> Tags{"effects"};
  bool Loop = true;
  float SecondsForOneLoop = 1;

  BOOST_DESCRIBE_CLASS(SymbolEffect, (Component), (), (Tags, Loop, SecondsForOneLoop), ())
};

// What a symbol does when it is laid over a reel that goes on turning.
class StickyEffect : public Component {
 public:
  virtual void RenderStickyEffect() = 0;

  BOOST_DESCRIBE_CLASS(StickyEffect, (Component), (), (), ())
};

// A picture on a reel. It comes from a pool and goes back there.
class Symbol : public Component {
 public:
  const std::string& Name() const { return name; }
  void SetName(std::string value) { name = std::move(value); }  // of a template
  int Length() const { return length; }                         // in cells

  // Where it lies, while it does: the row of its lowest cell, and the reel that has placed it.
  int FirstRow = 0, FirstCol = offReel;
  static constexpr int offReel = 999;
  int StepsToDrop = 0;

  // All looks with this tag, side by side. It plays at once, unless it is put into another sequence; none
  // when there is no such look.
  TweenSequence RenderEffect(std::string_view tag, const char* id = symbolRendering);
  // Its own look for these; without one, it blinks, or pulses, so many times.
  TweenSequence RenderWinning(int times);
  TweenSequence RenderScatter(int times);
  TweenSequence NormalRenderWinning(int times);
  TweenSequence NormalRenderScatter(int times);
  TweenSequence RenderCollect();
  // Falls by StepsToDrop cells.
  void Drop();
  void SetFloatingBgActive(bool active);

  void PlaceToReel(Symbol* previous);
  SceneEvent<> OnPlacedToReel;
  Symbol* Previous() const { return _previous.Get(); }  // the one that was placed just before it

 private:
  friend class SymbolPool;
  void Created() override;
  bool HasEffect(std::string_view tag) const;

  std::string name;  // none: the object's
  int length = 1;
  float collectEffectDuration = 2;
  Ref<Object> floatingBg, collectEffect;

  std::vector<Ref<SymbolEffect>> _effects;
  Ref<SymbolPool> _pool;
  Ref<Symbol> _previous;
  Tween _drop, _look;  // now

  BOOST_DESCRIBE_CLASS(Symbol, (Component), (), (),
                       (name, length, collectEffectDuration, floatingBg, collectEffect, OnPlacedToReel))
};

}  // namespace tidewheel::legacy
