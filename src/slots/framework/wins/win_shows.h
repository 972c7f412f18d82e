#pragma once

#include "engine/task/task.h"

// What a title may show in its own way.
namespace tidewheel::slots {

// A win so many times the bet that it gets a show of its own. Each ends with it.
class ISuperWinRenderer {
 public:
  virtual ~ISuperWinRenderer() = default;
  virtual Task<> RenderMegaWin(int64_t win) = 0;
  virtual Task<> RenderBigWin(int64_t win) = 0;
};

// The level that a result's win was boosted to, 0 for none. Before the win itself.
class IWinBoostRenderer {
 public:
  virtual ~IWinBoostRenderer() = default;
  virtual Task<> RenderWinBoost(int winBoost) = 0;
};

}  // namespace tidewheel::slots
