#pragma once

#include "cabinet/io/descriptor.h"
#include "engine/object/component.h"
#include "engine/stream/subject.h"

namespace tidewheel::cabinet {

// Tells, while it is shown, when any HID device is plugged in or pulled out.
class WndMsgHook : public Component {
 public:
  static inline Signal Evt_DeviceArrived, Evt_DeviceRemoved;

  std::string folder = "/dev";

 private:
  void Enabled() override;
  void Disabled() override { _watch = {}; }
  void Update() override;

  Descriptor _watch;

  BOOST_DESCRIBE_CLASS(WndMsgHook, (Component), (folder), (), ())
};

}  // namespace tidewheel::cabinet
