#pragma once

#include <functional>

#include "cabinet/control/control_io.h"
#include "engine/object/component.h"

namespace tidewheel::cabinet {

// The driver of the control board. The frames that the real board speaks are not known, so this one never
// opens and reports nothing; a board that works derives from it.
class PelkUsbHid_HardScan : public Component, public IPelkControlIO {
 public:
  static constexpr int NumCtrller = 20;

  // A controller's inputs. Those that are keys have the number of their PelkCtrlIO_Key.
  enum class InputCmd { Up, Down, Left, Right, BtnA, BtnB, BtnC, BtnD, InCoin, BtnE, OutTicket, OutCoin };
  struct InputPack_Key {
    int CtrllerIdx;
    InputCmd Key_;
    bool DownOrUp;
  };

  // For plug-ins. The first is asked at each change of a key, which is reported only when it says so; the
  // second comes before each scan; with the third they report a key themselves.
  std::function<bool(int controller, InputCmd key, bool isDown)> FuncHSThread_AddKeyPress;
  Signal Evt_HSThread_FrameStart;
  virtual void AddInputPackage(const InputPack_Key& key) {}

  void OutCoin(uint32_t num, int controller) override {}
  void OutCoin(int controller) { OutCoin(1, controller); }
  void OutTicket(uint32_t num, int controller) override {}
  void OutTicket(int controller) { OutTicket(1, controller); }
  void FlashLight(int controller, int lamp, bool isOn) override {}
  void RequestReadWrite(bool isWrite, uint32_t address, uint8_t length, const Bytes& data) override {}
  bool Read_Block(uint32_t address, uint8_t length, Bytes& bytes) override {
    bytes.clear();
    return false;
  }
  bool Open() override { return false; }
  bool IsOpen() const override { return false; }
  virtual void Close() {}
  void RecivePackages() override {}

  int PID = 0, VID = 0;
  int NumControlBoard = 1;  // chained behind the one plug

  BOOST_DESCRIBE_CLASS(PelkUsbHid_HardScan, (Component), (PID, VID, NumControlBoard), (), ())
};

}  // namespace tidewheel::cabinet
