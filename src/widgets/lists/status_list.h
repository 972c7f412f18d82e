#pragma once

#include "engine/lists/recycling_list_view.h"
#include "widgets/lists/list_status.h"

namespace tidewheel::widgets {

// A list that says so when it is empty. `List` may also be a FeedView.
template <class T, class List = RecyclingListView<T>>
class StatusList : public List {
 public:
  void Follow(const ObservableList<T>& items) {
    this->SetItems(items);
    status->Follow(items.Count());
  }

 protected:
  Ref<ListStatus> status;

 private:
  BOOST_DESCRIBE_CLASS(StatusList, (List), (), (status), ())
};

}  // namespace tidewheel::widgets
