#pragma once

#include "slots/reel_set/reel.h"

namespace tidewheel::slots {

// A reel that doesn't roll. A spin empties it; its result waits in a holder above it, and falls as a whole
// column at the first Stop or Snap. It rests when the last symbol has landed. It plays no cascades.
class DroppingReel : public Reel {
 public:
  using Reel::RenderInitial;
  using Reel::SetResult;
  void RenderInitial(const std::vector<std::string>& symbols) override;
  void SetResult(std::vector<std::string> result) override;

  void Stop() override { LetFall(); }
  void Snap() override { LetFall(); }
  void DropSymbols(const std::vector<int>& rows) override;

 private:
  void SetOff() override;
  void RenderFinalMove() override;
  void HoldResult();
  void LetFall();
  std::vector<SymbolCore*> OwnSymbols() const;  // without those that reach in from the left

  Ref<Object> resultHolder;  // beside the strip, as high above it as the symbols fall

  bool _isHolding = false;

  BOOST_DESCRIBE_CLASS(DroppingReel, (Reel), (), (), (resultHolder))
};

}  // namespace tidewheel::slots
