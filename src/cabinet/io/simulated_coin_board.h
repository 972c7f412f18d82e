#pragma once

#include <deque>

#include "cabinet/control/handling.h"
#include "cabinet/control/hoppers.h"
#include "cabinet/io/coin_frames.h"
#include "cabinet/io/usb_hid.h"

namespace tidewheel::cabinet {

// A coin and ticket board for machines that have none, at the other end of the PelkUsbHid beside it. It pays
// what its hoppers and dispensers hold, with an echo for each piece, and then tells what it lacks.
class SimulatedCoinBoard : public Component, public IHidDevices {
 public:
  SimulatedCoinBoard();

  void Handle(const Handling& handling);
  // Any bytes, in as many reports as they need; the last is as short as they leave it.
  void Write(std::span<const uint8_t> bytes);
  // The last reports that it has read, the oldest first.
  const std::deque<Bytes>& Heard() const { return _heard; }

  std::string FindDevicePath(int vendor, int product) override { return isPlugged ? "simulated" : ""; }
  HidDevice OpenDevice(const std::string& path) override;

 private:
  void Update() override;
  void SetPlugged(bool plugged);
  void Tell(coin_frames::Report report, const Bytes& payload);
  void TellKey(int at, PelkCtrlIO_Key key, bool isDown);
  void Obey(const Bytes& report);
  void CatchUp();

  bool isPlugged = true;

  Descriptor _line;
  Hoppers _coins, _tickets;
  std::deque<Bytes> _heard;

  BOOST_DESCRIBE_CLASS(SimulatedCoinBoard, (Component), (), (), (isPlugged))
};

}  // namespace tidewheel::cabinet
