#pragma once

#include "engine/json/record.h"
#include "shell/bridges/qr/camera.h"

namespace tidewheel::shell {

// For machines without a camera: it sees a table, and perhaps a QR code on it.
class SimulatedCamera : public ICamera, public Scoped {
 public:
  struct Manner {
    bool isAllowed = true;
    std::string code;  // its text
  };
  void Set(const Manner& manner);

  Task<bool> StartAsync() override { co_return _isOn = _isAllowed; }
  void Stop() override { _isOn = _isTorchOn = false; }
  Pixels TakePicture() override { return _picture; }
  void SetTorch(bool on) override { _isTorchOn = on; }

  bool IsOn() const { return _isOn; }
  bool IsTorchOn() const { return _isTorchOn; }

 private:
  Pixels _picture = Draw({});
  static Pixels Draw(const std::string& code);

  bool _isAllowed = true, _isOn = false, _isTorchOn = false;
};
BOOST_DESCRIBE_STRUCT(SimulatedCamera::Manner, (), (isAllowed, code))

}  // namespace tidewheel::shell
