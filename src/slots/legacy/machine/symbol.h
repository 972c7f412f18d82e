#pragma once

#include <string>
#include <vector>

#include "engine/object/scene_event.h"
#include "engine/tween/sequence.h"
#include "slots/reels/symbol_core.h"

namespace tidewheel::legacy {

// The tag of everything that symbols play: to complete it ends all of that.
constexpr const char* symbolRendering = "symbol_rendering";
// The rounds, or seconds, of what goes on until that happens.
constexpr int untilCompleted = 999;

// One look of a symbol: it pulses, turns, lights up. Played by its tags.
class SymbolEffect : public Component {
 public:
  bool HasTag(std::string_view tag) const;
  // Not begun yet; none for a change that is done at once. Played by its tags, it gets no data.
  virtual TweenSequence Render(const Json& data = {}) = 0;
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

// A picture on a reel, with looks that are played by their tags.
class Symbol : public slots::SymbolCore {
 public:
  // All looks with this tag, side by side. It plays at once, unless it is put into another sequence; none
  // when there is no such look.
  TweenSequence RenderEffect(std::string_view tag, std::string_view id = symbolRendering);
  // Its own look for these; without one, it blinks, or pulses, so many times.
  TweenSequence RenderWinning(int times, std::string_view id = symbolRendering);
  TweenSequence RenderScatter(int times, std::string_view id = symbolRendering);
  TweenSequence NormalRenderWinning(int times, std::string_view id = symbolRendering);
  TweenSequence NormalRenderScatter(int times, std::string_view id = symbolRendering);
  TweenSequence RenderCollect();

  void PlaceToReel(Symbol* previous);
  SceneEvent<> OnPlacedToReel;
  Symbol* Previous() const { return _previous.Get(); }  // the one that was placed just before it

 private:
  void Created() override;
  void Taken() override { RenderEffect("reset"); }
  void Leaving() override { _look.Complete(); }
  void Retaken() override;
  bool HasEffect(std::string_view tag) const;

  float collectEffectDuration = 2;
  Ref<Object> collectEffect;

  std::vector<Ref<SymbolEffect>> _effects;
  Ref<Symbol> _previous;
  Tween _look;  // now

  BOOST_DESCRIBE_CLASS(Symbol, (slots::SymbolCore), (), (),
                       (collectEffectDuration, collectEffect, OnPlacedToReel))
};

}  // namespace tidewheel::legacy
