#pragma once

#include "social/data_container.h"
#include "widgets/hints/unread_hint.h"
#include "widgets/lists/list_status.h"

// What shows how a data container is doing.
namespace tidewheel::social {

// Base of the buttons that lead to a source's window. It has the source loaded, and wears its badge. A tap
// opens the window once the source is ready; after a failed load, it asks again.
class DataEntrance : public Component {
 protected:
  virtual IDataContainer& Source() = 0;
  virtual void Open() = 0;

  void Created() override;

 private:
  Ref<Button> button;
  Ref<widgets::UnreadHint> unreadHint;  // may be missing

  BOOST_DESCRIBE_CLASS(DataEntrance, (Component), (), (), (button, unreadHint))
};

// These have the source's count on a badge, and the state of one of its lists on a status, for as long as
// those are there. The status has the source loaded, and again when the player asks for it.
void ShowUnhandledCount(widgets::UnreadHint& badge, const IDataContainer& source);
void ShowListStatus(widgets::ListStatus& status, IDataContainer& source, const ReadOnlyProperty<int>& count);
// That state alone: now, and when it may have changed.
Stream<widgets::ListState> ListStateOf(const IDataContainer& source, const ReadOnlyProperty<int>& count);

}  // namespace tidewheel::social
