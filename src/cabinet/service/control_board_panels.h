#pragma once

#include <array>

#include "cabinet/control/hard_scan.h"
#include "cabinet/service/log_panel.h"

namespace tidewheel::cabinet {

// Base of the panels that log a control board: the one that the scene names, or the one beside them.
class ControlBoardPanel : public LogPanel {
 protected:
  // Says whether there is a board.
  bool Listen();
  void LogEach(Event<int>& event, const char* term);
  void LogWhetherOpen() { DebugLog(ServiceText(ArcIO->IsOpen() ? "opened" : "not_opened")); }

  Ref<PelkUsbHid_HardScan> ArcIO;

  BOOST_DESCRIBE_CLASS(ControlBoardPanel, (LogPanel), (), (ArcIO), ())
};

// Only logs: keys, coins, payouts, what is lacking, and boards that come and go.
class PelkMCUEditor : public ControlBoardPanel {
 private:
  void Started() override;
  void Panel() override;

  BOOST_DESCRIBE_CLASS(PelkMCUEditor, (ControlBoardPanel), (), (), ())
};

// The service panel of the control board: payouts, lamps, and its memory by address.
class Tester_PelkUsbHidHardScan : public ControlBoardPanel {
 private:
  void Started() override;
  void Panel() override;
  void ShowLampRow(PanelUi& ui);
  void ShowMemory(PanelUi& ui);
  void LogResult(const ResultReadWrite& result);

  int _lamp = 0;
  std::array<bool, 30> _isLit{};  // as last sent, for each controller
  uint32_t _address = 0;
  uint8_t _length = 4;
  uint64_t _data = 0;
  int _writes = 1;  // for each click
  bool _showsResults = false;

  BOOST_DESCRIBE_CLASS(Tester_PelkUsbHidHardScan, (ControlBoardPanel), (), (), ())
};

}  // namespace tidewheel::cabinet
