#pragma once

#include <bitset>

#include "cabinet/control/control_io.h"
#include "cabinet/io/coin_frames.h"
#include "cabinet/io/usb_hid.h"

namespace tidewheel::cabinet {

// The driver of the coin and ticket board, on the PelkUsbHid beside it: six seats, each with sixteen keys, a
// coin slot, a hopper, a ticket dispenser and lamps. What names another seat or key, either way, is dropped
// with a warning.
class ArcadeIO_Vosk : public Component {
 public:
  using Key = PelkCtrlIO_Key;
  enum class ButtomLightMode {
    AwalyOff,
    AwalyOn,
    Flash,
    OffWhenClick,
    OnWhenClick,
    OffWhenClickFlash,
    OnWhenClickFlash
  };
  enum class ScenicLightMode { Off, On, FlashA, TraceA, FlashB, TraceB };

  // Each with a count and the seat. A lack counts what is left unpaid.
  Event<uint32_t, int> HandlerInsertCoin, HandlerOutCoinReflect, HandlerOutTicketReflect;
  Event<uint32_t, int> HandlerLackCoin, HandlerLackTicket;
  Event<int, Key, bool> HandlerKey;            // seat, key, whether it went down
  Event<Key, bool> HandlerBackGroundKeyEvent;  // of the operator
  Event<bool, bool> HandlerStateCheck;         // whether the USB part is good, and the board

  bool Open() { return _transport && _transport->Open(); }
  // Until Open, or until the board is plugged in anew.
  void Close();
  bool IsSimulated() const { return _transport && _transport->IsSimulated(); }
  bool GetKeyState(int seat, Key key) const;

  // Each piece that is paid is echoed.
  void OutCoin(uint32_t num, int seat);
  void OutTicket(uint32_t num, int seat);
  void ResponCoin(int seat);
  void ResponTicket(int seat);
  void SetRealTimeOutBounty(bool isOn);
  void ClearLackBountyData();

  void FlashButtomLight(int seat);
  void SetButtomLight(int seat, int lamp, ButtomLightMode mode);
  void SetScenicLight(ScenicLightMode mode);

  void CheckState();
  // The board is to send so many bytes every so many milliseconds, or to stop that.
  void RequestDataBack(uint8_t length, uint8_t interval, bool isOn);

 private:
  void Created() override;
  void Started() override { Open(); }
  void Send(Bytes frame);
  void SendForSeat(coin_frames::Command command, int seat, std::optional<uint32_t> count = {});
  void OnRecivePackage(const Bytes& frame);

  Ref<PelkUsbHid> _transport;
  std::bitset<coin_frames::keys> _held[coin_frames::seats];

  BOOST_DESCRIBE_CLASS(ArcadeIO_Vosk, (Component), (), (), ())
};

}  // namespace tidewheel::cabinet
