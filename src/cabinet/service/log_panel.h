#pragma once

#include "cabinet/control/control_io.h"
#include "engine/panels/panel_ui.h"

namespace tidewheel::cabinet {

// A text of the service panels in the technician's language, with values for its "{N}", "{M}" and "{K}".
std::string ServiceText(std::string_view term, std::string_view n = {}, std::string_view m = {},
                        std::string_view k = {});
// A button whose label says what a click does now, "…[start]" or "…[stop]". The click flips the flag.
bool SwitchButton(PanelUi& ui, std::string_view term, bool& isOn);

// What a board is asked to send back, to try the line under load.
struct DataBack {
  uint8_t length = 1, interval = 10;  // bytes, milliseconds
  bool isOn = false;

  // Says whether it was switched.
  bool ShowRow(PanelUi& ui, float fieldWidth);
};

// Base of the panels that log what a board says. The log is never trimmed, and shows its newest lines.
class LogPanel : public Component {
 public:
  void DebugLog(std::string line);

 protected:
  // Logs a text with the number of a seat, and perhaps a count.
  void LogSeat(std::string_view term, int seat, uint32_t count = 1);
  void LogKey(int seat, std::string_view key, bool isDown);
  void LogMissingBoard() const;

  PanelPlace FieldNamed(std::string_view name) const { return {.name = name, .minWidth = TextAreaMinWidth}; }
  void ShowSeatRow(PanelUi& ui);
  void ShowClearButton(PanelUi& ui);
  void ShowLog(PanelUi& ui);

  Ref<PanelSkin> Skin;
  float TextAreaMinWidth = 50;
  int PlayerIdx = 0;  // where commands go

 private:
  std::vector<std::string> _lines;
  float _firstShown = 0;

  BOOST_DESCRIBE_CLASS(LogPanel, (Component), (), (Skin, TextAreaMinWidth, PlayerIdx), ())
};

const char* NameOf(PelkCtrlIO_Key key);

}  // namespace tidewheel::cabinet
