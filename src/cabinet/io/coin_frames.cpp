#include "cabinet/io/coin_frames.h"

#include <utility>

#include "engine/base/log.h"

namespace tidewheel::cabinet::coin_frames {
namespace {

Bytes LongFrame(uint8_t start, uint8_t code, const Bytes& payload) {
  Bytes frame{start, 0, code, static_cast<uint8_t>(payload.size() >> 8),
              static_cast<uint8_t>(payload.size())};
  frame.insert(frame.end(), payload.begin(), payload.end());
  frame.push_back(code);
  return frame;
}

}  // namespace

Bytes LongCommand(Command command, const Bytes& payload) {
  return LongFrame(commandStart, static_cast<uint8_t>(command), payload);
}

Bytes EventFrame(Report report, const Bytes& payload) {
  return LongFrame(eventStart, static_cast<uint8_t>(report), payload);
}

Bytes ShortCommand(Command command, uint8_t a, uint8_t b) {
  const auto code = static_cast<uint8_t>(command), sum = static_cast<uint8_t>(code + a + b);
  return {commandStart, code, a, b, sum, static_cast<uint8_t>(sum + 1)};
}

Bytes SeatAndCount(int seat, uint32_t count) {
  return ToLittleEndian(uint64_t{count} << 8 | static_cast<uint8_t>(seat), 5);
}

std::vector<Bytes> Assembler::operator()(std::span<const uint8_t> read) {
  std::vector<Bytes> frames;
  for (uint8_t byte : read) {
    if (_frame.empty() && byte != eventStart) continue;
    _frame.push_back(byte);
    if (_frame.size() < headSize) continue;
    const size_t length = _frame[3] << 8 | _frame[4];
    if (length > 256) {
      Drop(_toldLength, "PackSetupingLen > 256,pack may wrong!");
    } else if (_frame.size() <= headSize + length) {
      continue;
    } else if (byte != (_frame[1] ^ _frame[2])) {
      Drop(_toldCheck, "Wrong package appear in PackageSetup!");
    } else {
      frames.push_back(std::exchange(_frame, {}));
      _toldLength = _toldCheck = false;
    }
  }
  return frames;
}

void Assembler::Drop(bool& isTold, const char* why) {
  _frame.clear();
  if (!std::exchange(isTold, true)) LogWarning("ArcadeIO_Murn", "{}", why);
}

}  // namespace tidewheel::cabinet::coin_frames
