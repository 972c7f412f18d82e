#pragma once

#include "engine/ui/assets.h"
#include "slots/framework/bet_manager.h"

// What the player may buy when a bet has ended. The windows are made for each offer; a purchase goes on when
// its window has been closed.
namespace tidewheel::slots {

// A small set of reels in a window.
class IBonusReels {
 public:
  virtual ~IBonusReels() = default;
  struct Symbol {
    std::string name, label;
    Sprite icon;
  };
  virtual void SetSymbols(const std::vector<Symbol>& symbols) = 0;
  virtual void Spin() = 0;
  // Stop it on these symbols, or on any; they end when it stands.
  virtual Task<> StopAsync(std::vector<std::vector<std::string>> layout, std::vector<bool> offset) = 0;
  virtual Task<> AbortSpinAsync() = 0;
};

// One more spin, for a prize on top of the bet's win.
class DoubleWinManager : public IInitializable, public Scoped {
 public:
  // What it has brought; none when the player didn't want it.
  Task<std::optional<net::DoubleWinResultData>> AskDoubleWin();
};

// More free spins, or more rounds. Both give whether the player has bought them.
class ReFreeManager : public Scoped {
 public:
  Task<bool> AskReFree();
};
class ReSpinManager : public Scoped {
 public:
  Task<bool> AskReSpin();
};

}  // namespace tidewheel::slots
