#pragma once

#include <vector>

#include "slots/reels/symbol_core.h"

namespace tidewheel::slots {

// One look of a symbol, which is switched on and off by its tags.
class SymbolEffect : public Component {
 public:
  bool HasTag(std::string_view tag) const;
  virtual void Render() {}
  virtual void Stop() {}

 private:
  std::vector<std::string> Tags{"effects"};

  BOOST_DESCRIBE_CLASS(SymbolEffect, (Component), (), (), (Tags))
};

// A picture on a reel, with the looks that are on its own object. It comes out of its pool with "reset"
// rendered, and goes back with all of them stopped.
class Symbol : public SymbolCore {
 public:
  void RenderEffect(std::string_view tag);
  void StopEffect(std::string_view tag);
  void StopAllEffect();

 private:
  void Created() override;
  void Taken() override { RenderEffect("reset"); }
  void Leaving() override { StopAllEffect(); }

  std::vector<Ref<SymbolEffect>> _renderers;

  BOOST_DESCRIBE_CLASS(Symbol, (SymbolCore), (), (), ())
};

}  // namespace tidewheel::slots
