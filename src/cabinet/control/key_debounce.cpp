#include "cabinet/control/key_debounce.h"

#include "engine/object/object.h"
#include "engine/task/loop.h"

namespace tidewheel::cabinet {

void PelkUsbHid_Plugin_ClearShakeDel::Created() {
  _board = GetObject().Get<PelkUsbHid_HardScan>();
  _board->FuncHSThread_AddKeyPress = [this](int controller, auto key, bool isDown) {
    _watched.try_emplace({controller, key}, Watch{isDown, isDown, Time::Real()}).first->second.last = isDown;
    return false;
  };
  _board->Evt_HSThread_FrameStart.Subscribe([this] { ReportSettled(); }).EndWith(*this);
}

void PelkUsbHid_Plugin_ClearShakeDel::Destroyed() {
  if (_board) _board->FuncHSThread_AddKeyPress = nullptr;
}

void PelkUsbHid_Plugin_ClearShakeDel::ReportSettled() {
  std::erase_if(_watched, [this](const auto& each) {
    auto& [key, watch] = each;
    if ((Time::Real() - watch.since) * 1000 <= TimeIgnoreInputMS) return false;
    if (watch.last == watch.first) _board->AddInputPackage({key.first, key.second, watch.last});
    return true;
  });
}

}  // namespace tidewheel::cabinet
