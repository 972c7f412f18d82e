#pragma once

#include "cabinet/io/serial.h"
#include "engine/base/math.h"

namespace tidewheel::cabinet {

// The driver of an infrared touch frame: a grid of rays before the screen, on the PelkSerial beside it. It
// opens the line when it starts, and keeps the frame awake.
class ArcadeIO_InfraedRayTalm : public Component {
 public:
  // x and y, in parts of the frame from its lower left corner. A finger that rests is told once.
  Event<float, float> HandleTouchScreen;

  bool Open() { return _serial->Open(); }
  void SendHeartPack() { _serial->Send({heartbeat}); }
  void StopMCU() { _serial->Send({0x91}); }
  void ResetMCU() { _serial->Send({0xF0}); }

  int HoriRayNum = 40, VertRayNum = 23;

 private:
  static constexpr uint8_t heartbeat = 0x90;

  void Created() override;
  void Started() override;
  void ProcessDataPackage(const Bytes& report);

  Ref<PelkSerial> _serial;
  Vector2 _lastPlace;
  double _lastTime = 0;

  BOOST_DESCRIBE_CLASS(ArcadeIO_InfraedRayTalm, (Component), (HoriRayNum, VertRayNum), (), ())
};

}  // namespace tidewheel::cabinet
