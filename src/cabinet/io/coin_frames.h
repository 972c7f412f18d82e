#pragma once

#include "cabinet/control/bytes.h"

// What the coin and ticket board speaks.
//
//   long command   FA 00 command length(2) payload check     the length's high byte first
//   event          FB any event  length(2) payload check     the check is byte 1 XOR byte 2
//   short command  FA command a b sum sum+1
namespace tidewheel::cabinet::coin_frames {

constexpr int seats = 6, keys = 16;
constexpr uint8_t commandStart = 0xFA, eventStart = 0xFB;
constexpr size_t headSize = 5;

// clang-format off
enum class Command : uint8_t {
  OutCoin = 0x11, OutTicket = 0x21, ResponCoin = 0x31, ResponTicket = 0x41, FlashButtomLight = 0x51,
  CheckState = 0x71, RequestDataBack = 0x72,
  // The short ones:
  SetButtomLight = 0xAA, SetRealTimeOutBounty = 0xBB, SetScenicLight = 0xCC, ClearLackBountyData = 0xCD,
};
enum class Report : uint8_t {
  InsertCoin = 0x11, SeatKey = 0x21, CoinPaid = 0x51, TicketPaid = 0x61, LackCoin = 0x32, LackTicket = 0x42,
  BackGroundKey = 0xC3, State = 0x71,
};
// clang-format on

Bytes LongCommand(Command command, const Bytes& payload);
Bytes ShortCommand(Command command, uint8_t a, uint8_t b);
Bytes EventFrame(Report report, const Bytes& payload);
// The payload of orders and of lacks: the seat, then four bytes of count, the lowest first.
Bytes SeatAndCount(int seat, uint32_t count);

// Finds the event frames in what is read, and gives those whose check is right, whole.
class Assembler {
 public:
  std::vector<Bytes> operator()(std::span<const uint8_t> read);

 private:
  void Drop(bool& isTold, const char* why);

  Bytes _frame;
  bool _toldLength = false, _toldCheck = false;  // since the last good frame
};

}  // namespace tidewheel::cabinet::coin_frames
