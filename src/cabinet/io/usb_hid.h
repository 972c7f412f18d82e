#pragma once

#include "cabinet/io/hid_devices.h"
#include "cabinet/io/packet_transport.h"

namespace tidewheel::cabinet {

// Packets to and from a USB HID device, each in a report of its own. It opens when it starts and when the
// device is plugged in, for which the scene needs a WndMsgHook. Without ids, its devices are those of a
// component beside it, if there is one.
class PelkUsbHid : public PacketTransport {
 public:
  // One that doesn't fit into a report is dropped with an error.
  void Send(Bytes packet) override;
  bool IsSimulated() const { return SimulatedDevices() != nullptr; }

  int PID = 0, VID = 0;

 private:
  void Started() override;
  void Update() override;
  std::unique_ptr<LineWorker> Connect() override;
  IHidDevices* SimulatedDevices() const;
  IHidDevices& Devices() { return IsSimulated() ? *SimulatedDevices() : _kernel; }
  void Handle_Device_Arrival();
  void Handle_Device_RemoveComplete();

  KernelHidDevices _kernel;
  size_t _reportLength = 0;
  bool _wasOpened = false;  // since it was plugged in: if it is closed now, that is wanted

  BOOST_DESCRIBE_CLASS(PelkUsbHid, (PacketTransport), (PID, VID), (), ())
};

}  // namespace tidewheel::cabinet
