#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>

#include "cabinet/control/bytes.h"
#include "engine/stream/event.h"

namespace tidewheel::cabinet {

enum class PelkCtrlIO_Key { Up, Down, Left, Right, A, B, C, D, E, F, G, H, I, J, K, L };
BOOST_DESCRIBE_ENUM(PelkCtrlIO_Key, Up, Down, Left, Right, A, B, C, D, E, F, G, H, I, J, K, L)

// How a read or write of the board's memory has ended.
struct ResultReadWrite {
  bool IsWrite = false;
  uint32_t Address = 0;
  uint8_t DataLength = 0, ResultCode = 0;
  Bytes Data;  // what was read

  bool IsSuccess() const { return ResultCode == 1; }
  bool IsReadOf(uint32_t address) const { return !IsWrite && IsSuccess() && Address == address; }
};

// A cabinet's control board as the game and the record stores see it. Keys, coin slots, hoppers and lamps
// belong to controllers, one for each seat. Events come on the main thread; echoes and results after the call
// that asks for them. What is asked of a closed board, or is not done when it closes, is forgotten.
class IPelkControlIO {
 public:
  static constexpr int operatorPanel = 21;  // the controller that the operator's keys come from
  // The number of the chained board that this controller is at.
  static constexpr int BoardOf(int controller) { return controller / 10; }

  virtual ~IPelkControlIO() = default;

  Event<int, PelkCtrlIO_Key, bool> EvtKey;            // controller, key, whether it went down
  Event<uint32_t, int> EvtInsertCoin;                 // count, controller
  Event<int> EvtOutCoinReflect, EvtOutTicketReflect;  // one piece was paid at this controller
  Event<int> EvtLackCoin, EvtLackTicket;              // it has no more
  Event<int, bool> EvtCtrlBoardStateChanged;          // one of the chained boards, whether it is connected
  Event<> EvtOpened, EvtClosed;
  Subject<ResultReadWrite> EvtResultReadWrite;  // in the order of the requests

  virtual void OutCoin(uint32_t num, int controller) = 0;
  virtual void OutTicket(uint32_t num, int controller) = 0;
  // Each has lamps 0 and 1.
  virtual void FlashLight(int controller, int lamp, bool isOn) = 0;

  // Of the memory that outlives a power cut.
  virtual void RequestReadWrite(bool isWrite, uint32_t address, uint8_t length, const Bytes& data) = 0;
  // Waits for the bytes, behind all that was requested before. False leaves them empty.
  virtual bool Read_Block(uint32_t address, uint8_t length, Bytes& bytes) = 0;

  virtual bool Open() = 0;
  virtual bool IsOpen() const = 0;
  // Raises the events that have come. Boards do so by themselves in each frame.
  virtual void RecivePackages() = 0;
};

struct IPelkControlIOSinglton {
  // The first board in the scenes, for as long as it is there; none when they have none.
  static IPelkControlIO* Get();
};

}  // namespace tidewheel::cabinet
