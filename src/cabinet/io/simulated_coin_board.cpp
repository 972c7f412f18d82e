/*
 * Plays a coin board at one end of a socket pair, whose other end the worker of PelkUsbHid reads
 * and writes. Reports go out through Tell and Write. Commands come in through Update, which has
 * Obey pass the orders to the hoppers and then runs these; their callbacks tell what is paid or
 * lacking. CatchUp lets the worker's thread do its part before the main thread goes on.
 */
#include "cabinet/io/simulated_coin_board.h"

#include <sys/socket.h>

#include "cabinet/io/device_watch.h"
#include "engine/object/object.h"
#include "engine/task/loop.h"

namespace tidewheel::cabinet {
namespace {

using coin_frames::Report;
using coin_frames::SeatAndCount;

constexpr size_t reportBytes = 64, mostHeard = 100;

}  // namespace

SimulatedCoinBoard::SimulatedCoinBoard()
    : _coins(
          coin_frames::seats, [this](int at) { Tell(Report::CoinPaid, ToLittleEndian(at, 1)); },
          [this](int at, uint32_t unpaid) { Tell(Report::LackCoin, SeatAndCount(at, unpaid)); }),
      _tickets(
          coin_frames::seats, [this](int at) { Tell(Report::TicketPaid, ToLittleEndian(at, 1)); },
          [this](int at, uint32_t unpaid) { Tell(Report::LackTicket, SeatAndCount(at, unpaid)); }) {}

HidDevice SimulatedCoinBoard::OpenDevice(const std::string& path) {
  int ends[] = {-1, -1};
  // SOCK_SEQPACKET keeps each send as a message of its own, so that one read gets one report.
  socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_NONBLOCK | SOCK_CLOEXEC, 0, ends);
  _line = {ends[0], "no line to the simulated board"};
  return {{ends[1], path}, {.outputLength = 1 + reportBytes}};
}

void SimulatedCoinBoard::Handle(const Handling& handling) {
  if (handling.plugged) SetPlugged(*handling.plugged);
  _coins.Change(handling.at, handling.hopper, handling.pace);
  _tickets.Change(handling.at, handling.dispenser, handling.pace);
  for (uint32_t i = 0; i < handling.coins; ++i) Tell(Report::InsertCoin, ToLittleEndian(handling.at, 1));
  if (handling.press) TellKey(handling.at, *handling.press, true);
  if (handling.release) TellKey(handling.at, *handling.release, false);
}

void SimulatedCoinBoard::SetPlugged(bool plugged) {
  // The flag changes before the events go out, as PelkUsbHid asks FindDevicePath when it handles
  // them.
  if (std::exchange(isPlugged, plugged) == plugged) return;
  if (plugged) return WndMsgHook::Evt_DeviceArrived.Send();
  WndMsgHook::Evt_DeviceRemoved.Send();
  _line = {};
  _coins.ForgetOrders();
  _tickets.ForgetOrders();
}

void SimulatedCoinBoard::TellKey(int at, PelkCtrlIO_Key key, bool isDown) {
  const auto number = static_cast<uint8_t>(key);
  if (at == IPelkControlIO::operatorPanel) return Tell(Report::BackGroundKey, {number, isDown});
  Tell(Report::SeatKey, {static_cast<uint8_t>(at), number, isDown});
}

void SimulatedCoinBoard::Tell(Report report, const Bytes& payload) {
  Bytes frame = coin_frames::EventFrame(report, payload);
  frame.resize(reportBytes);
  Write(frame);
}

void SimulatedCoinBoard::Write(std::span<const uint8_t> bytes) {
  while (!bytes.empty()) {
    // 150 bytes go out as 64, 64 and 22. Without MSG_NOSIGNAL, a closed other end would raise
    // SIGPIPE and end the process.
    ssize_t sent = send(_line.Number(), bytes.data(), std::min(bytes.size(), reportBytes), MSG_NOSIGNAL);
    if (sent < 0 && errno != EAGAIN) return;  // nobody has it open
    // The socket is full. The worker empties it, and the same bytes are tried again.
    if (sent < 0) CatchUp();
    if (sent > 0) bytes = bytes.subspan(sent);
  }
  CatchUp();
}

// The fast clock would leave the transport's thread behind.
void SimulatedCoinBoard::CatchUp() {
  if (auto* transport = GetObject().Get<PelkUsbHid>()) transport->CatchUp();
}

void SimulatedCoinBoard::Update() {
  // Packets sent since the last frame may still wait in the worker; this brings them to the socket
  // before the loop reads.
  CatchUp();
  Bytes report(1 + reportBytes);
  // PelkUsbHid pads each report to all 65 bytes, so nothing of the one before stays in the buffer.
  while (read(_line.Number(), report.data(), report.size()) > 0) {
    if (_heard.size() == mostHeard) _heard.pop_front();
    Obey(_heard.emplace_back(report));
  }
  _coins.Run(Time::RealDelta());
  _tickets.Run(Time::RealDelta());
}

// Lamps and switches change nothing that it could tell.
void SimulatedCoinBoard::Obey(const Bytes& report) {
  using enum coin_frames::Command;
  // The frame follows the report's number. In an order, the payload is the seat and a count of
  // four bytes: 2, 5, 0, 0, 0 orders 5 pieces at seat 2.
  const auto frame = std::span(report).subspan(1), payload = frame.subspan(coin_frames::headSize);
  if (frame[0] != coin_frames::commandStart || frame[1] != 0) return;
  const auto command = static_cast<coin_frames::Command>(frame[2]);
  const auto count = static_cast<uint32_t>(FromLittleEndian(payload.subspan(1, 4)));
  if (command == OutCoin) _coins.Order(payload[0], count);
  if (command == OutTicket) _tickets.Order(payload[0], count);
  if (command == CheckState) Tell(Report::State, {1, 1});
}

}  // namespace tidewheel::cabinet
