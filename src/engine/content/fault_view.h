#pragma once

#include "engine/object/content_fault.h"
#include "engine/object/object.h"
#include "engine/stream/observable_list.h"
#include "engine/ui/text.h"

namespace tidewheel {

// While there are faults, says so on the screen, over all else. Needs nothing of the content itself, and lets
// fingers through.
class FaultView {
 public:
  explicit FaultView(const ObservableList<ContentFault>& faults);
  ~FaultView() { Hide(); }

 private:
  void Show();
  void Hide();

  Ref<Object> _shown;
  Ref<Text> _text;
  Subscription _changes;
};

}  // namespace tidewheel
