#pragma once

#include <string>

#include "engine/json/json.h"
#include "slots/framework/spins/render_task.h"

namespace tidewheel::slots {

// What shows one state of a title: its main reels, a bonus round. A title with several swaps them.
class IGameStateRenderer {
 public:
  virtual ~IGameStateRenderer() = default;
  virtual std::string Name() const = 0;
  virtual void SetActive(bool active) = 0;
  virtual void Destroy() = 0;
  virtual void RenderInitial(const Json& data) = 0;
  // Ends when the spin has begun.
  virtual Task<> StartRender() = 0;
  // What an event "spin" looks like.
  virtual RenderTaskRef RenderResult(const Json& data) = 0;
};

}  // namespace tidewheel::slots
