#include "cabinet/control/simulated_control_board.h"

#include "engine/controls/touch/input.h"

namespace tidewheel::cabinet {
namespace {

constexpr std::string_view memoryFile = "simulated/control_board.memory";

}  // namespace

SimulatedControlBoard::SimulatedControlBoard()
    : _coins(
          NumCtrller, [this](int at) { EvtOutCoinReflect.Raise(at); },
          [this](int at, uint32_t) { EvtLackCoin.Raise(at); }),
      _tickets(
          NumCtrller, [this](int at) { EvtOutTicketReflect.Raise(at); },
          [this](int at, uint32_t) { EvtLackTicket.Raise(at); }) {}

bool SimulatedControlBoard::Open() {
  if (_isOpen || !isPlugged) return _isOpen;
  if (_folders) _memory = _folders->data.Read(memoryFile).value_or("");
  _memory.resize(memorySize);
  _isOpen = true;
  _missing.clear();
  EvtOpened.Raise();
  TellConnected(true);
  return true;
}

void SimulatedControlBoard::Close() {
  if (!_isOpen) return;
  _isOpen = false;
  ForgetUnreachable();
  _lit.clear();
  _requests.clear();
  RecivePackages();
  TellConnected(false);
  EvtClosed.Raise();
}

void SimulatedControlBoard::TellConnected(bool isConnected) {
  for (int board = 0; board < NumControlBoard; ++board) EvtCtrlBoardStateChanged.Raise(board, isConnected);
}

void SimulatedControlBoard::ForgetUnreachable() {
  for (const auto& [controller, key] : std::set(_held)) {
    if (!IsReachable(controller)) SetKey(controller, key, false);  // or guns fire on
  }
  for (int at = 0; at < NumCtrller; ++at) {
    if (IsReachable(at)) continue;
    _coins.ForgetOrder(at);
    _tickets.ForgetOrder(at);
  }
}

void SimulatedControlBoard::Connect(int board, bool isConnected) {
  const bool isChange = isConnected ? _missing.erase(board) > 0 : _missing.insert(board).second;
  if (!isChange) return;
  ForgetUnreachable();
  EvtCtrlBoardStateChanged.Raise(board, isConnected);
}

void SimulatedControlBoard::Handle(const Handling& handling) {
  if (handling.plugged) {
    isPlugged = *handling.plugged;
    isPlugged ? void(Open()) : Close();
  }
  _coins.Change(handling.at, handling.hopper, handling.pace);
  _tickets.Change(handling.at, handling.dispenser, handling.pace);
  if (!_isOpen) return;
  if (handling.connected) Connect(handling.at, *handling.connected);
  if (handling.coins > 0) EvtInsertCoin.Raise(handling.coins, handling.at);
  if (handling.press) SetKey(handling.at, *handling.press, true);
  if (handling.release) SetKey(handling.at, *handling.release, false);
  RecivePackages();
}

void SimulatedControlBoard::SetKey(int controller, PelkCtrlIO_Key key, bool isDown) {
  bool isChange = isDown ? _held.insert({controller, key}).second : _held.erase({controller, key}) > 0;
  auto input = static_cast<InputCmd>(key);
  if (isChange && (!FuncHSThread_AddKeyPress || FuncHSThread_AddKeyPress(controller, input, isDown)))
    AddInputPackage({controller, input, isDown});
}

void SimulatedControlBoard::AddInputPackage(const InputPack_Key& key) {
  _reports.push_back(
      [this, key] { EvtKey.Raise(key.CtrllerIdx, static_cast<PelkCtrlIO_Key>(key.Key_), key.DownOrUp); });
}

void SimulatedControlBoard::Update() {
  Evt_HSThread_FrameStart.Send();
  ReadKeyboard();
  _coins.Run(Time::RealDelta());
  _tickets.Run(Time::RealDelta());
  if (!_requests.empty()) ServeRequest();
  RecivePackages();
}

void SimulatedControlBoard::ReadKeyboard() {
  if (!KeyboardController) return;
  const Input& input = Input::Get();
  if (input.WentDown(KeyCode::Digit5)) Handle({.at = *KeyboardController, .coins = 1});
  if (input.WentDown(KeyCode::Digit9)) Handle({.at = operatorPanel, .press = PelkCtrlIO_Key::C});
  if (input.WentUp(KeyCode::Digit9)) Handle({.at = operatorPanel, .release = PelkCtrlIO_Key::C});
}

void SimulatedControlBoard::RecivePackages() {
  while (!_reports.empty()) {
    std::function<void()> raise = std::move(_reports.front());
    _reports.pop_front();
    raise();
  }
}

void SimulatedControlBoard::OutCoin(uint32_t num, int controller) {
  if (IsReachable(controller)) _coins.Order(controller, num);
}

void SimulatedControlBoard::OutTicket(uint32_t num, int controller) {
  if (IsReachable(controller)) _tickets.Order(controller, num);
}

void SimulatedControlBoard::FlashLight(int controller, int lamp, bool isOn) {
  if (_isOpen && isOn) {
    _lit.insert({controller, lamp});
  } else {
    _lit.erase({controller, lamp});
  }
}

void SimulatedControlBoard::RequestReadWrite(bool isWrite, uint32_t address, uint8_t length,
                                             const Bytes& data) {
  if (_isOpen) _requests.push_back({isWrite, address, length, 0, data});
}

bool SimulatedControlBoard::Read_Block(uint32_t address, uint8_t length, Bytes& bytes) {
  bytes.clear();
  if (!_isOpen) return false;
  while (!_requests.empty()) ServeRequest();
  ResultReadWrite result = Serve({.Address = address, .DataLength = length});
  bytes = result.Data;
  return result.IsReadOf(address);
}

void SimulatedControlBoard::ServeRequest() {
  ResultReadWrite request = std::move(_requests.front());
  _requests.pop_front();
  _reports.push_back([this, result = Serve(std::move(request))] { EvtResultReadWrite.Send(result); });
}

ResultReadWrite SimulatedControlBoard::Serve(ResultReadWrite request) {
  const Bytes given = std::exchange(request.Data, {});
  const size_t length = request.DataLength;
  if (request.Address + length > memorySize || (request.IsWrite && given.size() < length)) return request;
  auto place = _memory.begin() + request.Address;
  if (request.IsWrite) {
    std::copy_n(given.begin(), length, place);
    if (_folders) _folders->data.Write(memoryFile, _memory);
  } else {
    request.Data.assign(place, place + request.DataLength);
  }
  request.ResultCode = 1;
  return request;
}

}  // namespace tidewheel::cabinet
