#pragma once

#include <vector>

#include "engine/stream/subscription.h"
#include "engine/ui/canvas.h"

namespace tidewheel::core {

// The windows that are open, each in its own order, so that the latest lies on top.
class LayerSorter : public Scoped {
 public:
  // How many are open now.
  int CanvasCount() const;

  // Puts a window, which has a canvas, over all others: the first gets the order 50, each later one 50 more
  // than the top.
  void Push(Object& window);
  void Remove(Object& window);
  // Pushes it, and removes it when the handle goes.
  Subscription Set(Object& window);

 private:
  std::vector<Ref<Canvas>> _canvases;  // the top one is the last
};

}  // namespace tidewheel::core
