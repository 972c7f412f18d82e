#pragma once

#include <string>
#include <vector>

#include "engine/object/scene_event.h"
#include "engine/tween/sequence.h"

namespace tidewheel::legacy {

class Reel;
class SymbolPool;

// The tag of everything that symbols play: to complete it ends all of that.
constexpr const char* symbolRendering = "symbol_rendering";

// One look of a symbol: it pulses, turns, lights up. Played by its tags, several at a time.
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

// What a reel does to a symbol that it lays over its strip.
class StickyEffect : public Component {
 public:
  virtual void RenderStickyEffect() = 0;

  BOOST_DESCRIBE_CLASS(StickyEffect, (Component), (), (), ())
};

// A picture on a reel. It comes from a pool and goes back there. Its lowest cell lies on FirstRow; 0 is the
// lowest row that is seen.
class Symbol : public Component {
 public:
  const std::string& Name() const { return name; }
  int Length() const { return length; }  // in cells
  int FirstRow = 0;
  int FirstCol = offReel;  // the reel that owns it
  static constexpr int offReel = 999;
  int StepsToDrop = 0;

  // All looks with this tag, side by side; it plays at once, unless it is put into another sequence.
  TweenSequence RenderEffect(std::string_view tag, const char* id = symbolRendering);
  // Its own look for these, or a blink and a pulse, so many times.
  TweenSequence RenderWinning(int times);
  TweenSequence RenderScatter(int times);
  TweenSequence RenderCollect();
  // Falls by StepsToDrop cells.
  void Drop();

  void PlaceToReel(Symbol* previous);
  SceneEvent<> OnPlacedToReel;
  Symbol* Previous() const { return _previous.Get(); }  // placed just before it
  void SetFloatingBgActive(bool active);

 private:
  friend class SymbolPool;

  std::string name;
  int length = 1;
  float collectEffectDuration = 2;
  Ref<Object> floatingBg, collectEffect;
  Ref<SymbolPool> _pool;
  Ref<Symbol> _previous;

  BOOST_DESCRIBE_CLASS(Symbol, (Component), (), (),
                       (name, length, collectEffectDuration, floatingBg, collectEffect, OnPlacedToReel))
};

}  // namespace tidewheel::legacy
