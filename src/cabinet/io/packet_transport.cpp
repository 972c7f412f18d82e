/*
 * Runs one connection at a time through a LineWorker, and is open just as long as it has one. Open
 * gets it from Connect, Update hands out what it has read, and Close stops it, hands out its last
 * packets and raises EvtClosed. Handlers run inside Update and Close.
 */
#include "cabinet/io/packet_transport.h"

#include "engine/base/log.h"

namespace tidewheel::cabinet {

bool PacketTransport::Open() {
  if (IsOpen()) return true;
  try {
    _worker = Connect();
  } catch (const std::exception& failure) {
    LogWarning(LogName(), "Open Serialport Error. {}", failure.what());
  }
  if (!IsOpen()) return false;
  _hasDropped = false;
  EvtOpened.Raise();
  return true;
}

void PacketTransport::Close() {
  // Taken out first, so that a handler called below finds the transport closed: its Close does
  // nothing and its Send is dropped.
  std::unique_ptr<LineWorker> worker = std::move(_worker);
  if (!worker) return;
  if (size_t unsent = worker->Stop()) LogWarning(LogName(), "closed: {} packets are dropped unsent", unsent);
  std::vector<Bytes> last = worker->TakeReceived();  // a coin that has come counts
  worker.reset();
  for (Bytes& packet : last) HandleRecivePackage.Send(std::move(packet));
  EvtClosed.Raise();
}

void PacketTransport::Send(Bytes packet) {
  if (IsOpen()) return _worker->Send(std::move(packet));
  if (!std::exchange(_hasDropped, true))
    LogWarning(LogName(), "not open: {}is dropped, and all that follows", ByteArrayToString(packet, 2));
}

void PacketTransport::CatchUp() {
  if (IsOpen()) _worker->CatchUp();
}

void PacketTransport::Update() {
  if (!IsOpen()) return;
  // Close hands out what was read before the loss, so nothing is taken here.
  if (IsLost()) {
    LogWarning(LogName(), "the device can't be read any more");
    return Close();
  }
  for (Bytes& packet : _worker->TakeReceived()) HandleRecivePackage.Send(std::move(packet));
}

}  // namespace tidewheel::cabinet
