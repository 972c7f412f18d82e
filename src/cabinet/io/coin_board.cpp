#include "cabinet/io/coin_board.h"

#include "engine/base/log.h"
#include "engine/object/object.h"

namespace tidewheel::cabinet {
namespace {

using coin_frames::Command;
using coin_frames::LongCommand;
using coin_frames::ShortCommand;

bool BoardHas(const char* what, int number, int count) {
  if (number >= 0 && number < count) return true;
  LogWarning("ArcadeIO_Murn", "the board has no {} {}: dropped", what, number);
  return false;
}
bool IsBoardSeat(int seat) { return BoardHas("seat", seat, coin_frames::seats); }
bool IsBoardKey(int key) { return BoardHas("key", key, coin_frames::keys); }

}  // namespace

void ArcadeIO_Vosk::Created() {
  _transport = GetObject().Get<PelkUsbHid>();
  if (!_transport) return;
  _transport->HandleSetupPackage = coin_frames::Assembler();
  _transport->HandleRecivePackage.Subscribe([this](const Bytes& frame) { OnRecivePackage(frame); })
      .EndWith(*this);
  _transport->EvtOpened.Subscribe([this] { std::ranges::fill(_held, 0); }).EndWith(*this);
}

void ArcadeIO_Vosk::Close() {
  if (_transport) _transport->Close();
}

bool ArcadeIO_Vosk::GetKeyState(int seat, Key key) const {
  return IsBoardSeat(seat) && _held[seat].test(static_cast<size_t>(key));
}

void ArcadeIO_Vosk::Send(Bytes frame) {
  if (_transport) _transport->Send(std::move(frame));
}

void ArcadeIO_Vosk::SendForSeat(Command command, int seat, std::optional<uint32_t> count) {
  if (IsBoardSeat(seat))
    Send(LongCommand(command, count ? coin_frames::SeatAndCount(seat, *count) : ToLittleEndian(seat, 1)));
}

void ArcadeIO_Vosk::OutCoin(uint32_t num, int seat) { SendForSeat(Command::OutCoin, seat, num); }
void ArcadeIO_Vosk::OutTicket(uint32_t num, int seat) { SendForSeat(Command::OutTicket, seat, num); }
void ArcadeIO_Vosk::ResponCoin(int seat) { SendForSeat(Command::ResponCoin, seat); }
void ArcadeIO_Vosk::ResponTicket(int seat) { SendForSeat(Command::ResponTicket, seat); }
void ArcadeIO_Vosk::FlashButtomLight(int seat) { SendForSeat(Command::FlashButtomLight, seat); }
void ArcadeIO_Vosk::CheckState() { Send(LongCommand(Command::CheckState, {})); }
void ArcadeIO_Vosk::ClearLackBountyData() { Send(ShortCommand(Command::ClearLackBountyData, 0, 0)); }

void ArcadeIO_Vosk::RequestDataBack(uint8_t length, uint8_t interval, bool isOn) {
  Send(LongCommand(Command::RequestDataBack, {length, interval, isOn}));
}

void ArcadeIO_Vosk::SetButtomLight(int seat, int lamp, ButtomLightMode mode) {
  if (IsBoardSeat(seat))
    Send(ShortCommand(Command::SetButtomLight, 1 << seat, lamp + 16 * static_cast<int>(mode)));
}

void ArcadeIO_Vosk::SetRealTimeOutBounty(bool isOn) {
  Send(ShortCommand(Command::SetRealTimeOutBounty, 0, isOn));
}

void ArcadeIO_Vosk::SetScenicLight(ScenicLightMode mode) {
  Send(ShortCommand(Command::SetScenicLight, static_cast<uint8_t>(mode), 0));
}

void ArcadeIO_Vosk::OnRecivePackage(const Bytes& frame) {
  using enum coin_frames::Report;
  const std::span payload(frame.begin() + coin_frames::headSize, frame.end() - 1);
  auto hasSeat = [&](size_t length) { return payload.size() >= length && IsBoardSeat(payload[0]); };
  auto tellPiece = [&](Event<uint32_t, int>& event) {
    if (hasSeat(1)) event.Raise(1, payload[0]);
  };
  auto tellLack = [&](Event<uint32_t, int>& event) {
    if (hasSeat(5)) event.Raise(FromLittleEndian(payload.subspan(1, 4)), payload[0]);
  };
  switch (static_cast<coin_frames::Report>(frame[2])) {
    case InsertCoin:
      return tellPiece(HandlerInsertCoin);
    case CoinPaid:
      return tellPiece(HandlerOutCoinReflect);
    case TicketPaid:
      return tellPiece(HandlerOutTicketReflect);
    case LackCoin:
      return tellLack(HandlerLackCoin);
    case LackTicket:
      return tellLack(HandlerLackTicket);
    case SeatKey:
      if (!hasSeat(3) || !IsBoardKey(payload[1])) return;
      _held[payload[0]][payload[1]] = payload[2] == 1;
      return HandlerKey.Raise(payload[0], static_cast<Key>(payload[1]), payload[2] == 1);
    case BackGroundKey:
      if (payload.size() < 2 || !IsBoardKey(payload[0])) return;
      return HandlerBackGroundKeyEvent.Raise(static_cast<Key>(payload[0]), payload[1] == 1);
    case State:
      if (payload.size() >= 2) HandlerStateCheck.Raise(payload[0] == 1, payload[1] == 1);
  }
}

}  // namespace tidewheel::cabinet
