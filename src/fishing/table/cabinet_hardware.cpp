#include "fishing/table/cabinet_hardware.h"

#include "engine/controls/touch/input.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "fishing/base/plane.h"
#include "fishing/effects/blinking.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {
namespace {

void SetLamp(int controller, int lamp, bool isOn) {
  if (Game().ArcIO) Game().ArcIO->FlashLight(controller, lamp, isOn);
}

}  // namespace

void CabinetDisplay::Created() {
  Display& display = Input::Get().GetDisplay();
  _widthBefore = display.Width();
  _heightBefore = display.Height();
  display.Resize(Defines::ScreenWidthUnit * Game().ScreenNumUsing(), Defines::ScreenHeightUnit);
  display.SetFullscreen(true);
}

void CabinetDisplay::Destroyed() {
  Display& display = Input::Get().GetDisplay();
  display.SetFullscreen(false);
  display.Resize(_widthBefore, _heightBefore);
}

void BoardErrorBars::Created() {
  auto changed = [this](int board, bool isConnected) {
    Handle_CtrlBoardStateChanged(board, isConnected).Forget();
  };
  if (Game().ArcIO) Game().ArcIO->EvtCtrlBoardStateChanged.Subscribe(changed).EndWith(*this);
  Game().BSSetting().EvtSaved.Subscribe([this](bool isSaved) { Handle_Saved(isSaved); }).EndWith(*this);
}

// Boards tell of changes only: one that is away from the start says nothing.
void BoardErrorBars::Started() {
  if (!Game().ArcIO || Game().ArcIO->IsOpen()) return;
  for (int board = 0; board < Game().ScreenNumUsing(); ++board)
    Handle_CtrlBoardStateChanged(board, false).Forget();
}

Object& BoardErrorBars::MakeBar(Vector2 place, const std::string& words) {
  Object& bar = World::Get().Copy(*Prefab_ErrorBar, &GetObject());
  bar.SetPosition(AtDepth(place, 0.03f));
  Ref(bar.GetInChildren<Text>())->SetText(words);
  return bar;
}

void BoardErrorBars::Handle_Saved(bool isSaved) {
  constexpr float height = 70;
  if (isSaved) {
    for (const Ref<Object>& bar : std::exchange(_diskBars, {})) bar->Destroy();
  } else if (_diskBars.empty()) {
    for (const Rect& screen : Game().Screens())
      _diskBars.emplace_back(MakeBar({screen.Center().x, height}, LI_NotSaved->CurrentText()));
  }
}

Task<> BoardErrorBars::Handle_CtrlBoardStateChanged(int board, bool isConnected) {
  co_await Seconds(1);
  if (isConnected) {
    _missing.erase(board);
  } else {
    _missing.insert(board);
  }
  for (const Ref<Object>& bar : std::exchange(_bars, {})) bar->Destroy();
  const std::vector<Rect> screens = Game().Screens();
  for (int screen = 0; screen < std::ssize(screens); ++screen) {
    const int itsBoard = Game().Layout().isSingleControlBoard ? 0 : screen;
    if (!_missing.contains(itsBoard)) continue;
    _bars.emplace_back(MakeBar({screens[screen].Center().x, -49.5f},
                               LI_BoardNotAvailable.at(screens.size() - 1)->CurrentText(itsBoard + 1)));
  }
}

void Ef_HardwareFlashLight::Started() {
  auto killed = [this](Player& killer, Bullet&, Fish&) { FlashLight(killer.CtrllerIdx); };
  Game().EvtFishKilled.Subscribe(killed).EndWith(*this);
  LightAllAsync().Forget();
}

Task<> Ef_HardwareFlashLight::LightAllAsync() {
  co_await NextFrame();
  for (int controller = 0; controller < Defines::MaxNumPlayer; ++controller) {
    for (int lamp : {0, 1}) SetLamp(controller, lamp, true);
    co_await Seconds(0.1);
  }
}

void Ef_HardwareFlashLight::FlashLight(int controller) {
  if (_blinking.insert(controller).second) BlinkLampAsync(controller).Forget();
}

Task<> Ef_HardwareFlashLight::BlinkLampAsync(int controller) {
  co_await FlashAsync(3, 0.2f, [controller](bool isOff) { SetLamp(controller, 0, !isOff); });
  _blinking.erase(controller);
}

}  // namespace tidewheel::fishing
