#include "cabinet/io/touch_frame.h"

#include "engine/base/log.h"
#include "engine/object/object.h"
#include "engine/task/loop.h"

namespace tidewheel::cabinet {
namespace {

// Reports have no mark at their start. Only silence tells where one begins after a byte was lost.
class TouchFraming {
 public:
  std::vector<Bytes> operator()(std::span<const uint8_t> read) {
    constexpr size_t length = 7, statusAt = 1;
    constexpr uint8_t error = 0xF5;  // in place of the status, which then follows
    const auto now = std::chrono::steady_clock::now();
    if (now - std::exchange(_heard, now) >= std::chrono::milliseconds(50)) _report.clear();
    std::vector<Bytes> reports;
    for (uint8_t byte : read) {
      if (_report.size() != statusAt || byte != error) _report.push_back(byte);
      if (_report.size() == length) reports.push_back(std::exchange(_report, {}));
    }
    return reports;
  }

 private:
  Bytes _report;
  std::chrono::steady_clock::time_point _heard;
};

}  // namespace

void ArcadeIO_InfraedRayTalm::Created() {
  _serial = GetObject().Get<PelkSerial>();
  _serial->HandleSetupPackage = TouchFraming();
  _serial->HandleRecivePackage.Subscribe([this](const Bytes& report) { ProcessDataPackage(report); })
      .EndWith(*this);
}

void ArcadeIO_InfraedRayTalm::Started() {
  Open();
  _serial->AutotoSend({heartbeat}, 100);
}

void ArcadeIO_InfraedRayTalm::ProcessDataPackage(const Bytes& report) {
  if (!(report[1] & 1)) LogWarning("ArcadeIO_InfraedRayTalm", "bad pack.");
  // The even and the odd bits of each ray's number come in bytes of their own.
  const int across = (report[5] & 0x55) | (report[3] & 0xAA),
            down = (report[6] >> 1 & 0x55) | (report[4] & 0xAA);
  const Vector2 place{static_cast<float>((across - 130) / 2 + 1) / static_cast<float>(HoriRayNum + 1),
                      1 - static_cast<float>((down - 2) / 2 + 1) / static_cast<float>(VertRayNum)};
  const bool rests = (place - _lastPlace).Length() <= 0.075f && Time::Real() - _lastTime <= 0.1;
  _lastPlace = place;
  _lastTime = Time::Real();
  if (!rests) HandleTouchScreen.Raise(place.x, place.y);
}

}  // namespace tidewheel::cabinet
