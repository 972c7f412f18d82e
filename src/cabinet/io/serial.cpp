/*
 * Opens a port as a raw serial line and gives it to a LineWorker. Connect finds the path, locks
 * the device and sets it up; a step that fails throws, which PacketTransport::Open logs. The
 * repeat is kept here as well as in the worker, so it can be set while the port is closed and
 * holds for later openings.
 */
#include "cabinet/io/serial.h"

#include <fcntl.h>
#include <sys/file.h>
#include <termios.h>

#include <charconv>
#include <cstdlib>

namespace tidewheel::cabinet {
namespace {

speed_t SpeedOf(int baudRate) {
  constexpr std::pair<int, speed_t> speeds[] = {
      {300, B300},       {600, B600},       {1200, B1200},    {2400, B2400},   {4800, B4800},
      {9600, B9600},     {19200, B19200},   {38400, B38400},  {57600, B57600}, {115200, B115200},
      {230400, B230400}, {460800, B460800}, {921600, B921600}};
  for (auto [rate, speed] : speeds) {
    if (rate == baudRate) return speed;
  }
  throw std::invalid_argument("no line has " + std::to_string(baudRate) + " baud");
}

}  // namespace

std::string SerialDevicePath(const std::string& portName) {
  if (portName.find('/') != portName.npos) return portName;
  if (const char* elsewhere = std::getenv(("TIDEWHEEL_" + portName).c_str())) return elsewhere;
  int number = 0;
  const char* end = portName.data() + portName.size();
  // The number must reach the end of the name, so COM4x is refused. COM alone, or a number too
  // large for an int, leaves 0 and fails the last test.
  if (!portName.starts_with("COM") || std::from_chars(portName.data() + 3, end, number).ptr != end ||
      number < 1)
    throw std::invalid_argument("there is no port \"" + portName + "\"");
  return "/dev/ttyS" + std::to_string(number - 1);
}

std::unique_ptr<LineWorker> PelkSerial::Connect() {
  const std::string path = SerialDevicePath(PortName);
  Descriptor port(open(path.c_str(), O_RDWR | O_NOCTTY | O_NONBLOCK | O_CLOEXEC), path);
  auto check = [&](int result) {
    if (result < 0) throw std::system_error(errno, std::generic_category(), path);
  };
  // Fails at once if the port is locked, rather than wait. It keeps out only those who lock it
  // too.
  check(flock(port.Number(), LOCK_EX | LOCK_NB));
  termios settings{};
  check(tcgetattr(port.Number(), &settings));
  cfmakeraw(&settings);
  // cfmakeraw sets 8 bits without parity and clears IXON but not IXOFF, with which the driver
  // would put flow control bytes of its own among the packets.
  settings.c_iflag &= ~IXOFF;
  settings.c_cflag = (settings.c_cflag & ~(CSTOPB | CRTSCTS)) | CLOCAL | CREAD;
  check(cfsetspeed(&settings, SpeedOf(BaudRate)));
  check(tcsetattr(port.Number(), TCSANOW, &settings));
  check(tcflush(port.Number(), TCIOFLUSH));  // what is left from before

  auto worker = std::make_unique<LineWorker>(std::move(port), HandleSetupPackage);
  worker->SetRepeat(_repeat);
  return worker;
}

void PelkSerial::AutotoSend(Bytes packet, int interval) {
  // The pace that the devices are used to: beats that count as 3 ms and take a little longer, until they come
  // to more than the interval.
  constexpr std::chrono::microseconds beat(3180);
  _repeat.reset();
  // For 100 this is 34 beats, or 108.12 ms; for 0 it is one beat. A negative interval leaves none.
  if (interval >= 0) _repeat = {std::move(packet), (interval / 3 + 1) * beat};
  if (IsOpen()) Worker()->SetRepeat(_repeat);
}

}  // namespace tidewheel::cabinet
