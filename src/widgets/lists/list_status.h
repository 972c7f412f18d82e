#pragma once

#include "core/data/asked.h"
#include "engine/controls/button.h"

namespace tidewheel::widgets {

// Lies over a list, and says why there is nothing in it: it is empty, or its data are on their way, or have
// failed to come.
class ListStatus : public Component {
 public:
  // So much is in the list now.
  void ShowCount(int count);
  // That, and each change.
  void Follow(const ReadOnlyProperty<int>& count);

  // Has the list's data asked for: now, when the player wants another try, and when what was told is out of
  // date. In place of what it has followed before.
  void Follow(core::AskedData& data);
  void Follow(core::AskedData& data, const ReadOnlyProperty<int>& count);
  // The same, and has each value shown: at once if it is fresh. `show` fills the list, and tells its count.
  // Who has shown something else before empties the list.
  template <class T, class Show>
  void Follow(core::Asked<T>& data, Show show) {
    _values = data.Latest().Subscribe(*this, std::move(show));
    Follow(data);
  }

  // It follows nothing any more, and says nothing.
  void Hide();

 private:
  void Update();

  Ref<Object> loading, empty, failed;
  Ref<Button> retry;
  int _count = 0;
  core::AskedData::Fetch _fetch = core::AskedData::Fetch::None;
  Subscription _counting, _values;
  Subscriptions _data;

  BOOST_DESCRIBE_CLASS(ListStatus, (Component), (), (), (loading, empty, failed, retry))
};

}  // namespace tidewheel::widgets
