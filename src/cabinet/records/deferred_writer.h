#pragma once

#include <deque>
#include <functional>

#include "engine/object/component.h"

namespace tidewheel::cabinet {

// Writes that can wait: they are carried out, in order, when the app pauses or resumes, and when the scene
// ends in which the first was asked for. One that fails is logged, and the others go on.
class PersistentDataCoroWriter : public Component {
 public:
  static void CommitWriteRequest(std::function<void()> write);
  static void SaveAllRequestImm();

 private:
  void AppPaused(bool paused) override { SaveAllRequestImm(); }
  void Destroyed() override { SaveAllRequestImm(); }

  static inline std::deque<std::function<void()>> _waiting;

  BOOST_DESCRIBE_CLASS(PersistentDataCoroWriter, (Component), (), (), ())
};

}  // namespace tidewheel::cabinet
