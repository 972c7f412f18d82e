#pragma once

#include "engine/content/catalog.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel {

// While there are faults in the content, says so on the screen, over all else. Needs nothing of the content
// itself, and lets fingers through.
class FaultView : public Scoped {
 public:
  explicit FaultView(const Catalog& catalog);
  ~FaultView() override { Hide(); }

 private:
  void Show();
  void Hide();

  Ref<Object> _shown;
  Ref<Text> _text;
  Subscription _changes;
};

}  // namespace tidewheel
