/*
 * Opens and closes a HID device as it is plugged in and out, and fits packets to its reports.
 * _wasOpened stays true when the game itself closes the device, so that an arrival, which may be
 * another device's, doesn't open it again. Loss or removal resets it.
 */
#include "cabinet/io/usb_hid.h"

#include "cabinet/io/device_watch.h"
#include "engine/base/log.h"
#include "engine/object/object.h"

namespace tidewheel::cabinet {

void PelkUsbHid::Started() {
  WndMsgHook::Evt_DeviceArrived.Subscribe([this] { Handle_Device_Arrival(); }).EndWith(*this);
  WndMsgHook::Evt_DeviceRemoved.Subscribe([this] { Handle_Device_RemoveComplete(); }).EndWith(*this);
  Open();
}

IHidDevices* PelkUsbHid::SimulatedDevices() const {
  return VID == 0 && PID == 0 ? GetObject().Get<IHidDevices>() : nullptr;
}

std::unique_ptr<LineWorker> PelkUsbHid::Connect() {
  std::string path = Devices().FindDevicePath(VID, PID);
  if (path.empty()) return nullptr;
  HidDevice device = Devices().OpenDevice(path);
  _reportLength = device.reports.outputLength;
  _wasOpened = true;
  Framing framing = HandleSetupPackage;
  // An empty framing must stay empty: wrapped, it would look set and throw when called.
  if (framing && device.reports.areNumbered)
    framing = [framing](std::span<const uint8_t> report) { return framing(report.subspan(1)); };
  return std::make_unique<LineWorker>(std::move(device.descriptor), std::move(framing));
}

void PelkUsbHid::Send(Bytes packet) {
  if (IsOpen()) {
    if (packet.size() >= _reportLength)
      return LogError("HidUsb", "{}doesn't fit into a report", ByteArrayToString(packet, 2));
    // The first byte is the report's number, 0 for none. With a report length of 65, a packet can
    // have 64 bytes.
    packet.insert(packet.begin(), 0);
    packet.resize(_reportLength);
  }
  PacketTransport::Send(std::move(packet));
}

void PelkUsbHid::Update() {
  // This must come before the base's Update, which closes a lost device; after that IsLost is
  // false.
  if (IsLost()) _wasOpened = false;
  PacketTransport::Update();
}

void PelkUsbHid::Handle_Device_Arrival() {
  if (!_wasOpened) Open();
}

void PelkUsbHid::Handle_Device_RemoveComplete() {
  // It may be back already, plugged in again before this frame.
  CatchUp();
  // The event may be for another device. A lost one is closed even if its path is back, since its
  // worker can't read any more.
  if (!IsLost() && !Devices().FindDevicePath(VID, PID).empty()) return;
  _wasOpened = false;
  Close();
}

}  // namespace tidewheel::cabinet
