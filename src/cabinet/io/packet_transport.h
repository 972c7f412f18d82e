#pragma once

#include <memory>

#include "cabinet/io/line_worker.h"
#include "engine/object/component.h"
#include "engine/stream/event.h"

namespace tidewheel::cabinet {

// Moves packets between the main thread and a device. What has come is handed out once a frame, in order. A
// device that can't be read any more is closed.
class PacketTransport : public Component {
 public:
  Subject<Bytes> HandleRecivePackage;
  // Each opening takes a fresh copy of it to the worker's thread.
  Framing HandleSetupPackage;
  Event<> EvtOpened, EvtClosed;

  // Whether it is open now; what keeps it from that is logged.
  bool Open();
  bool IsOpen() const { return _worker != nullptr; }
  void Close();
  // What is sent while it is closed, or still waits when it closes, is dropped with a warning.
  virtual void Send(Bytes packet);
  // For a simulated device, whose time is the game's: waits for the worker to do all that it can.
  void CatchUp();

 protected:
  // None when the device is not there; throws when it can't be opened.
  virtual std::unique_ptr<LineWorker> Connect() = 0;
  LineWorker* Worker() const { return _worker.get(); }
  bool IsLost() const { return _worker && _worker->HasEnded(); }
  void Update() override;
  void Destroyed() override { Close(); }

 private:
  std::unique_ptr<LineWorker> _worker;
  bool _hasDropped = false;  // since it closed

  BOOST_DESCRIBE_CLASS(PacketTransport, (Component), (), (), ())
};

}  // namespace tidewheel::cabinet
