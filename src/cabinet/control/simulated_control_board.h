#pragma once

#include <deque>
#include <set>

#include "cabinet/control/handling.h"
#include "cabinet/control/hard_scan.h"
#include "cabinet/control/hoppers.h"
#include "engine/inject/injected.h"
#include "engine/platform/folder.h"

namespace tidewheel::cabinet {

// A control board for machines that have none. It opens when it starts and when it is plugged in, and scans
// once a frame, in which it also serves one request of its memory. That lies in the data folder.
//
// At a keyboard, 5 drops a coin and 9 is key C of the operator's panel.
class SimulatedControlBoard : public PelkUsbHid_HardScan {
 public:
  static constexpr size_t memorySize = 8192;

  SimulatedControlBoard();

  // Keys and coins are reported inside this call.
  void Handle(const Handling& handling);
  bool IsLit(int controller, int lamp) const { return _lit.contains({controller, lamp}); }
  std::optional<int> KeyboardController = 0;  // where the keyboard's coins fall; none: it is not read

  void OutCoin(uint32_t num, int controller) override;
  void OutTicket(uint32_t num, int controller) override;
  void FlashLight(int controller, int lamp, bool isOn) override;
  void RequestReadWrite(bool isWrite, uint32_t address, uint8_t length, const Bytes& data) override;
  bool Read_Block(uint32_t address, uint8_t length, Bytes& bytes) override;
  bool Open() override;
  bool IsOpen() const override { return _isOpen; }
  void Close() override;
  void RecivePackages() override;
  void AddInputPackage(const InputPack_Key& key) override;

 private:
  void Started() override { Open(); }
  void Update() override;
  void ReadKeyboard();
  void SetKey(int controller, PelkCtrlIO_Key key, bool isDown);
  void TellConnected(bool isConnected);
  void ForgetUnreachable();  // its held keys and its orders
  void Connect(int board, bool isConnected);
  bool IsReachable(int controller) const { return _isOpen && !_missing.contains(BoardOf(controller)); }
  void ServeRequest();
  ResultReadWrite Serve(ResultReadWrite request);

  bool isPlugged = true;

  InjectedIfBound<AppFolders> _folders;
  bool _isOpen = false;
  std::set<int> _missing;  // of the chained boards
  Hoppers _coins, _tickets;
  std::set<std::pair<int, int>> _lit;
  std::set<std::pair<int, PelkCtrlIO_Key>> _held;
  std::string _memory;
  std::deque<ResultReadWrite> _requests;
  std::deque<std::function<void()>> _reports;  // each raises its event

  BOOST_DESCRIBE_CLASS(SimulatedControlBoard, (PelkUsbHid_HardScan), (), (), (isPlugged, _folders))
};

}  // namespace tidewheel::cabinet
