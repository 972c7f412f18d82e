#pragma once

#include "cabinet/io/packet_transport.h"

namespace tidewheel::cabinet {

// The device of a port: "COM4" is /dev/ttyS3, and a name with a slash is a path. A variable of the
// environment can point a name elsewhere: TIDEWHEEL_COM4=/dev/ttyUSB0. Throws for all other names.
std::string SerialDevicePath(const std::string& portName);

// Packets to and from a device on a serial line: 8 data bits, no parity, one stop bit. The device's driver
// opens it.
class PelkSerial : public PacketTransport {
 public:
  // Repeats one packet whenever it is open, a little more than so many milliseconds apart; with -1, none.
  void AutotoSend(Bytes packet, int interval);

  std::string PortName = "COM1";
  int BaudRate = 9600;
  int BytesPerPackage = 7;  // for the device's driver

 private:
  std::unique_ptr<LineWorker> Connect() override;

  std::optional<LineWorker::Repeat> _repeat;

  BOOST_DESCRIBE_CLASS(PelkSerial, (PacketTransport), (PortName, BaudRate, BytesPerPackage), (), ())
};

}  // namespace tidewheel::cabinet
