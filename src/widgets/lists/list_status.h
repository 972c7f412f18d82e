#pragma once

#include "engine/controls/button.h"
#include "engine/stream/property.h"

namespace tidewheel::widgets {

enum class ListState { Loading, Failed, Empty, Filled };

// Lies over a list, and says why there is nothing in it.
class ListStatus : public Component {
 public:
  void Show(ListState state);
  // Of a list that has been loaded.
  void ShowCount(int count) { Show(count > 0 ? ListState::Filled : ListState::Empty); }
  // The same with each change, for as long as the handle is kept.
  Subscription Follow(const ReadOnlyProperty<int>& count);

  // After a failure, the player wants another try.
  SceneEvent<>& Retried() { return retry->Clicked(); }

 private:
  Ref<Object> loading, empty, failed;
  Ref<Button> retry;

  BOOST_DESCRIBE_CLASS(ListStatus, (Component), (), (), (loading, empty, failed, retry))
};

}  // namespace tidewheel::widgets
