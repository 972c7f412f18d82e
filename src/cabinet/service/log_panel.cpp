#include "cabinet/service/log_panel.h"

#include <boost/describe/enum_to_string.hpp>

#include "core/text/localize_manager.h"
#include "engine/base/log.h"

namespace tidewheel::cabinet {
namespace {

constexpr int linesInView = 20;

}  // namespace

std::string ServiceText(std::string_view term, std::string_view n, std::string_view m, std::string_view k) {
  return core::Localized(fmt::format("Service/{}", term), {{"{N}", n}, {"{M}", m}, {"{K}", k}});
}

const char* NameOf(PelkCtrlIO_Key key) { return boost::describe::enum_to_string(key, "?"); }

bool SwitchButton(PanelUi& ui, std::string_view term, bool& isOn) {
  if (!ui.Button(ServiceText(term, ServiceText(isOn ? "stop" : "start")))) return false;
  isOn = !isOn;
  return true;
}

bool DataBack::ShowRow(PanelUi& ui, float fieldWidth) {
  bool isSwitched = false;
  ui.Row([&] {
    isSwitched = SwitchButton(ui, "data_back", isOn);
    ui.Label(ServiceText("length_bytes"));
    ui.Number(length, {.name = "DataLength", .minWidth = fieldWidth});
    ui.Label(ServiceText("interval"));
    ui.Number(interval, {.name = "DataInterval", .minWidth = fieldWidth});
  });
  return isSwitched;
}

void LogPanel::DebugLog(std::string line) {
  _lines.push_back(std::move(line));
  _firstShown = static_cast<float>(std::ssize(_lines) - linesInView);
}

void LogPanel::LogSeat(std::string_view term, int seat, uint32_t count) {
  DebugLog(ServiceText(term, std::to_string(seat), std::to_string(count)));
}

void LogPanel::LogKey(int seat, std::string_view key, bool isDown) {
  DebugLog(ServiceText("key", key, ServiceText(isDown ? "pressed" : "released"), std::to_string(seat)));
}

void LogPanel::LogMissingBoard() const {
  LogError(LogName(), "ArcadeSinglePlayerTester {}", ServiceText("no_board"));
}

void LogPanel::ShowSeatRow(PanelUi& ui) {
  ui.BoxedRow([&] {
    ui.Label(ServiceText("seat"));
    ui.Number(PlayerIdx, FieldNamed("Seat"));
  });
}

void LogPanel::ShowClearButton(PanelUi& ui) {
  if (!ui.Button(ServiceText("clear"))) return;
  _lines.clear();
  _firstShown = 0;
}

void LogPanel::ShowLog(PanelUi& ui) {
  constexpr float height = 330;
  const int count = static_cast<int>(_lines.size()), first = std::max(static_cast<int>(_firstShown), 0);
  std::string shown;
  for (int i = first; i < std::min(first + linesInView, count); ++i) shown += _lines[i] + '\n';
  ui.TextArea(shown, {.name = "Log", .minWidth = 500, .minHeight = height});
  if (count > linesInView)
    ui.ScrollBar(_firstShown, 1, 0, static_cast<float>(count - linesInView + 1), {.minHeight = height});
}

}  // namespace tidewheel::cabinet
