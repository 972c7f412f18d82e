#include "widgets/lists/list_status.h"

#include "engine/object/object.h"

namespace tidewheel::widgets {

void ListStatus::Show(ListState state) {
  loading->SetActive(state == ListState::Loading);
  failed->SetActive(state == ListState::Failed);
  empty->SetActive(state == ListState::Empty);
}

Subscription ListStatus::Follow(const ReadOnlyProperty<int>& count) {
  return count.Values().Subscribe(*this, [this](int items) { ShowCount(items); });
}

}  // namespace tidewheel::widgets
