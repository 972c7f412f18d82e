#pragma once

#include "engine/controls/button.h"

namespace tidewheel::widgets {

// A window, on the canvas that it lies on. It shows over those that are open, and goes when its button is
// pressed.
class CloseAble : public Component {
 public:
  void Close();

  // Ends when it is closed; cancelled when it goes otherwise, with its scene.
  Task<> OnCloseAsync() const { return _closed.GetTask(); }
  // Runs this when it is closed, not when it goes otherwise.
  void OnClose(Handler<void()> run);

  Ref<Button> close;  // may be missing

 private:
  void Created() override;
  void Destroyed() override { _closed.Cancel(); }

  Completion<> _closed;

  BOOST_DESCRIBE_CLASS(CloseAble, (Component), (Close, close), (), ())
};

}  // namespace tidewheel::widgets
