#include "cabinet/service/control_board_panels.h"

#include "cabinet/control/simulated_control_board.h"

namespace tidewheel::cabinet {
namespace {

// As it is written on the cabinet.
std::string KeyCaption(PelkCtrlIO_Key key) {
  using enum PelkCtrlIO_Key;
  if (key == A) return ServiceText("key_advance");
  if (key == B || key == F) return ServiceText("key_fire");
  if (key == C) return ServiceText("key_score_down");
  return key == D ? ServiceText("key_score_up") : NameOf(key);
}

}  // namespace

bool ControlBoardPanel::Listen() {
  if (!ArcIO) ArcIO = GetObject().Get<PelkUsbHid_HardScan>();
  if (!ArcIO) {
    LogMissingBoard();
    return false;
  }
  ArcIO->EvtKey
      .Subscribe([this](int at, PelkCtrlIO_Key key, bool isDown) {
        LogKey(at, at == IPelkControlIO::operatorPanel ? NameOf(key) : KeyCaption(key), isDown);
      })
      .EndWith(*this);
  ArcIO->EvtCtrlBoardStateChanged
      .Subscribe([this](int board, bool isThere) { LogSeat(isThere ? "connected" : "disconnected", board); })
      .EndWith(*this);
  LogEach(ArcIO->EvtOutCoinReflect, "coin_paid");
  LogEach(ArcIO->EvtOutTicketReflect, "ticket_paid");
  ArcIO->EvtInsertCoin.Subscribe([this](uint32_t, int at) { LogSeat("coin_in", at); }).EndWith(*this);
  return true;
}

void ControlBoardPanel::LogEach(Event<int>& event, const char* term) {
  event.Subscribe([this, term](int at) { LogSeat(term, at); }).EndWith(*this);
}

void PelkMCUEditor::Started() {
  if (!Listen()) return;
  LogEach(ArcIO->EvtLackCoin, "no_coins");
  LogEach(ArcIO->EvtLackTicket, "no_tickets");
  LogWhetherOpen();
}

void PelkMCUEditor::Panel() {
  PanelUi ui(*this, Skin.Get());
  ui.Row([&] {
    ui.Space(20);
    ui.Column([&] { ShowClearButton(ui); });
    ShowLog(ui);
  });
}

void Tester_PelkUsbHidHardScan::Started() {
  if (!Listen()) return;
  ArcIO->EvtResultReadWrite.Subscribe([this](const ResultReadWrite& result) { LogResult(result); })
      .EndWith(*this);
  ArcIO->Open();
  LogWhetherOpen();
}

void Tester_PelkUsbHidHardScan::LogResult(const ResultReadWrite& result) {
  if (!_showsResults) return;
  DebugLog(fmt::format(fmt::runtime(ServiceText("memory_result")),
                       ServiceText(result.IsWrite ? "write" : "read"), result.Address, result.DataLength,
                       result.ResultCode,
                       result.Data.empty() ? ServiceText("no_data") : ByteArrayToString(result.Data)));
}

void Tester_PelkUsbHidHardScan::Panel() {
  PanelUi ui(*this, Skin.Get());
  ui.Row([&] {
    ui.Column([&] {
      ui.BoxedColumn([&] {
        if (dynamic_cast<SimulatedControlBoard*>(ArcIO.Get())) ui.Label(ServiceText("simulated"));
        ShowSeatRow(ui);
        if (ui.Button(ServiceText("pay_coin")) && ArcIO) ArcIO->OutCoin(PlayerIdx);
        if (ui.Button(ServiceText("pay_ticket")) && ArcIO) ArcIO->OutTicket(PlayerIdx);
        ShowLampRow(ui);
        ui.BoxedColumn([&] { ShowMemory(ui); });
      });
      ui.Space(20);
      ShowClearButton(ui);
    });
    ShowLog(ui);
  });
}

void Tester_PelkUsbHidHardScan::ShowLampRow(PanelUi& ui) {
  bool* isLit = PlayerIdx >= 0 && PlayerIdx < std::ssize(_isLit) ? &_isLit[PlayerIdx] : nullptr;
  ui.Row([&] {
    if (ui.Button(ServiceText(isLit && *isLit ? "lamp_off" : "lamp_on")) && isLit && ArcIO) {
      *isLit = !*isLit;
      ArcIO->FlashLight(PlayerIdx, _lamp, *isLit);
    }
    ui.Label(ServiceText("lamp", "1"));
    ui.Number(_lamp, FieldNamed("Lamp"));
  });
}

void Tester_PelkUsbHidHardScan::ShowMemory(PanelUi& ui) {
  bool reads = false, writes = false;
  ui.Row([&] {
    reads = ui.Button(ServiceText("read"));
    writes = ui.Button(ServiceText("write"));
    ui.Label(ServiceText("address"));
    ui.Number(_address, FieldNamed("Address"));
    ui.Label(ServiceText("length"));
    ui.Number(_length, FieldNamed("Length"));
    ui.Toggle(_showsResults, ServiceText("show"));
  });
  ui.Row([&] {
    ui.Label(ServiceText("write_count"));
    ui.Number(_writes, FieldNamed("Writes"));
    ui.Label(ServiceText("data"));
    ui.Number(_data, {.name = "Data", .minWidth = std::max(TextAreaMinWidth, 180.f)});
  });
  if (!ArcIO) return;
  for (int i = 0; writes && i < _writes; ++i)
    ArcIO->RequestReadWrite(true, _address, _length, ToLittleEndian(_data, _length));
  if (reads) ArcIO->RequestReadWrite(false, _address, _length, {});
}

}  // namespace tidewheel::cabinet
