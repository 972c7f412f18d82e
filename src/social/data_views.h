#pragma once

#include "engine/controls/button.h"
#include "social/data_container.h"
#include "widgets/hints/unread_hint.h"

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

// The badge has the source's count, for as long as it is there.
void ShowUnhandledCount(widgets::UnreadHint& badge, const IDataContainer& source);

}  // namespace tidewheel::social
