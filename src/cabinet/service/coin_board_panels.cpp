#include "cabinet/service/coin_board_panels.h"

#include "cabinet/io/serial.h"
#include "engine/base/log.h"

namespace tidewheel::cabinet {

void ArcadeSinglePlayerTester::Started() {
  if (!ArcIO) return LogMissingBoard();
  ArcIO->HandlerKey
      .Subscribe([this](int seat, PelkCtrlIO_Key key, bool isDown) { LogKey(seat, NameOf(key), isDown); })
      .EndWith(*this);
  ArcIO->HandlerBackGroundKeyEvent
      .Subscribe([this](PelkCtrlIO_Key key, bool isDown) {
        DebugLog(ServiceText("operator_key", NameOf(key), ServiceText(isDown ? "pressed" : "released")));
      })
      .EndWith(*this);
  auto log = [this](Event<uint32_t, int>& event, const char* term) {
    event.Subscribe([this, term](uint32_t count, int seat) { LogSeat(term, seat, count); }).EndWith(*this);
  };
  log(ArcIO->HandlerOutCoinReflect, "coins_paid");
  log(ArcIO->HandlerOutTicketReflect, "tickets_paid");
  log(ArcIO->HandlerLackCoin, "coins_lacking");
  log(ArcIO->HandlerLackTicket, "tickets_lacking");
  DebugLog(ServiceText("opens_by_itself"));
}

void ArcadeSinglePlayerTester::Panel() {
  PanelUi ui(*this, Skin.Get());
  ui.Row([&] {
    ui.Column([&] {
      ShowPortRow(ui);
      ui.Space(20);
      ui.BoxedColumn([&] { ShowSeatCommands(ui); });
      ui.Space(20);
      ShowScenicRow(ui);
      ShowClearButton(ui);
    });
    ui.TextArea("", {.minWidth = 750, .minHeight = 390});
  });
  ui.Row([&] { ShowLog(ui); });
}

void ArcadeSinglePlayerTester::ShowPortRow(PanelUi& ui) {
  ui.BoxedRow([&] {
    ui.Label(ServiceText("port"));
    ui.Number(SerialPort, FieldNamed("Port"));
    ui.Number(boudarate, FieldNamed("BaudRate"));
    if (ui.Button(ServiceText("open")) && ArcIO) OpenPort();
    if (ui.Button(ServiceText("close")) && ArcIO) ArcIO->Close();
    if (ArcIO && ArcIO->IsSimulated()) ui.Label(ServiceText("simulated"));
  });
}

void ArcadeSinglePlayerTester::OpenPort() {
  if (auto* serial = GetObject().Get<PelkSerial>()) {
    serial->PortName = fmt::format("COM{}", SerialPort);
    serial->BaudRate = boudarate;
  } else {
    DebugLog(ServiceText("no_serial"));
  }
  DebugLog(ServiceText(ArcIO->Open() ? "opened" : "not_opened"));
}

void ArcadeSinglePlayerTester::ShowSeatCommands(PanelUi& ui) {
  ShowSeatRow(ui);
  if (ShowPayoutRow(ui, "pay_coins", "Coins", _coins) && ArcIO) ArcIO->OutCoin(_coins, PlayerIdx);
  if (ShowPayoutRow(ui, "pay_tickets", "Tickets", _tickets) && ArcIO) ArcIO->OutTicket(_tickets, PlayerIdx);
  if (ui.Toggle(_paysInRealTime, ServiceText("real_time")) && ArcIO)
    ArcIO->SetRealTimeOutBounty(_paysInRealTime);
  if (ui.Button(ServiceText("coin_response")) && ArcIO) ArcIO->ResponCoin(PlayerIdx);
  if (ui.Button(ServiceText("ticket_response")) && ArcIO) ArcIO->ResponTicket(PlayerIdx);
  ui.Row([&] {
    if (ui.Button(ServiceText("flash")) && ArcIO) ArcIO->FlashButtomLight(_lamp);
    ui.Label(ServiceText("lamp", "5"));
    ui.Number(_lamp, FieldNamed("Lamp"));
  });
  ShowFlashAllRow(ui);
  if (_dataBack.ShowRow(ui, TextAreaMinWidth) && ArcIO)
    ArcIO->RequestDataBack(_dataBack.length, _dataBack.interval, _dataBack.isOn);
}

bool ArcadeSinglePlayerTester::ShowPayoutRow(PanelUi& ui, std::string_view term, std::string_view name,
                                             int& count) {
  bool isOrdered = false;
  ui.Row([&] {
    int written = count;
    if (ui.Number(written, FieldNamed(name)) && written >= 0) count = written;
    isOrdered = ui.Button(ServiceText(term));
  });
  return isOrdered;
}

void ArcadeSinglePlayerTester::ShowScenicRow(PanelUi& ui) {
  ui.BoxedRow([&] {
    ui.Label(ServiceText("scenic_mode"));
    ui.Number(_scenicMode, FieldNamed("ScenicMode"));
    if (ui.Button(ServiceText("set")) && ArcIO)
      ArcIO->SetScenicLight(static_cast<ArcadeIO_Vosk::ScenicLightMode>(_scenicMode));
  });
}

void Tester_UsbIO_Vosk::ShowFlashAllRow(PanelUi& ui) { SwitchButton(ui, "flash_all", _flashes); }

void Tester_UsbIO_Vosk::Update() {
  if (!_flashes || !ArcIO) return;
  for (int seat = 0; seat <= 4; ++seat) ArcIO->FlashButtomLight(seat);
  LogInfo("Tester_UsbIO_Vosk", "flashing");
}

}  // namespace tidewheel::cabinet
