#pragma once

#include "cabinet/io/coin_board.h"
#include "cabinet/service/log_panel.h"

namespace tidewheel::cabinet {

// The service panel of the coin and ticket board: each command by hand, and a log of what the board says.
class ArcadeSinglePlayerTester : public LogPanel {
 protected:
  virtual void ShowFlashAllRow(PanelUi& ui) {}

  Ref<ArcadeIO_Vosk> ArcIO;

 private:
  void Started() override;
  void Panel() override;
  void ShowPortRow(PanelUi& ui);
  void OpenPort();
  void ShowSeatCommands(PanelUi& ui);
  bool ShowPayoutRow(PanelUi& ui, std::string_view term, std::string_view name, int& count);
  void ShowScenicRow(PanelUi& ui);

  int SerialPort = 4, boudarate = 9600;

  int _coins = 1, _tickets = 1, _lamp = 0, _scenicMode = 0;
  bool _paysInRealTime = true;
  DataBack _dataBack;

  BOOST_DESCRIBE_CLASS(ArcadeSinglePlayerTester, (LogPanel), (), (ArcIO), (SerialPort, boudarate))
};

// The same, with a switch that flashes the lamps of seats 0 to 4 in every frame.
class Tester_UsbIO_Vosk : public ArcadeSinglePlayerTester {
 private:
  void ShowFlashAllRow(PanelUi& ui) override;
  void Update() override;

  bool _flashes = false;

  BOOST_DESCRIBE_CLASS(Tester_UsbIO_Vosk, (ArcadeSinglePlayerTester), (), (), ())
};

}  // namespace tidewheel::cabinet
