/*
 * Ties the game to its cabinet: the size of the display, warning bars and the lamps at the seats.
 * BoardErrorBars gathers three conditions, a missing board, a failed save and HasForgotten, and
 * ShowBars draws the bars anew from them. Ef_HardwareFlashLight lights the lamps at the start and
 * when a board reconnects, and blinks one at a kill. Without ArcIO, board warnings and lamps are
 * left out and the rest goes on.
 */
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
  // Kept before the resize, for Destroyed to put back.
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
  auto saved = [this](bool isSaved) {
    // AskDiskAsync asks for a save every ten seconds, so the bars are rebuilt only when the result
    // differs from the last one.
    if (std::exchange(_isSaved, isSaved) != isSaved) ShowBars();
  };
  Game().BSSetting().EvtSaved.Subscribe(saved).EndWith(*this);
  Game().EvtBackstageCalled.Subscribe([this] { Handle_BackstageCalled(); }).EndWith(*this);
}

// Boards tell of changes only: one that is away from the start says nothing.
void BoardErrorBars::Started() {
  ShowBars();
  AskDiskAsync().Forget();
  // If ArcIO exists but is not open, the board of each screen counts as missing.
  if (!Game().ArcIO || Game().ArcIO->IsOpen()) return;
  for (int board = 0; board < Game().ScreenNumUsing(); ++board)
    Handle_CtrlBoardStateChanged(board, false).Forget();
}

// What seats win and shoot is written in the background, where only the log hears of a full disk.
Task<> BoardErrorBars::AskDiskAsync() {
  for (;;) {
    co_await Seconds(10);
    Game().BSSetting().SaveThisFrame();
  }
}

Task<> BoardErrorBars::Handle_CtrlBoardStateChanged(int board, bool isConnected) {
  // Each change takes effect a second late, on its own: a board gone at 0 s and back at 0.5 s has
  // its bar from 1 s to 1.5 s.
  co_await Seconds(1);
  isConnected ? void(_missing.erase(board)) : void(_missing.insert(board));
  ShowBars();
}

void BoardErrorBars::Handle_BackstageCalled() {
  Game().BSSetting().HasForgotten.SetVal(false);
  Game().BSSetting().SaveThisFrame();
  ShowBars();
}

void BoardErrorBars::ShowBars() {
  for (const Ref<Object>& bar : std::exchange(_bars, {})) bar->Destroy();
  const std::vector<Rect> screens = Game().Screens();
  for (int screen = 0; screen < std::ssize(screens); ++screen) {
    // With a single board, each screen shows the state of board 0.
    const int board = Game().Layout().isSingleControlBoard ? 0 : screen;
    int row = 0;
    // The texts are listed by the number of screens, and name boards from 1. Rows fill without
    // gaps: if the board is there, a failed save takes row 0.
    if (_missing.contains(board))
      ShowBar(screens[screen], row++, LI_BoardNotAvailable.at(screens.size() - 1)->CurrentText(board + 1));
    if (!_isSaved) ShowBar(screens[screen], row++, LI_NotSaved->CurrentText());
    if (Game().BSSetting().HasForgotten.Val()) ShowBar(screens[screen], row, LI_Forgotten->CurrentText());
  }
}

void BoardErrorBars::ShowBar(const Rect& screen, int row, const std::string& words) {
  constexpr float first = -49.5f, step = -99, depth = 0.03f;
  // In the menus row 0 goes to the left and later rows to the right. Two places are enough there,
  // since Handle_BackstageCalled has cleared HasForgotten.
  const Vector2 besideTitle{row == 0 ? -415.f : 415.f, 322};
  std::vector<Ref<Object>> bars;
  if (Game().IsInBackstage) {
    Object& bar = *bars.emplace_back(World::Get().Copy(*Prefab_ErrorBar, &GetObject()));
    bar.SetLocalPosition(AtDepth(screen.Center() + besideTitle, depth));
    bar.SetLocalScale(Evenly(0.55f));
  } else {
    // Rows 0, 1 and 2 lie at -49.5, -148.5 and -247.5.
    bars = Game().CopyForReaders(*Prefab_ErrorBar, GetObject(), {screen},
                                 {0, first + step * static_cast<float>(row), depth});
  }
  for (const Ref<Object>& bar : bars) Ref(bar->GetInChildren<Text>())->SetText(words);
  std::ranges::copy(bars, std::back_inserter(_bars));
}

void Ef_HardwareFlashLight::Started() {
  auto killed = [this](Player& killer, Bullet&, Fish&) { FlashLight(killer.CtrllerIdx); };
  Game().EvtFishKilled.Subscribe(killed).EndWith(*this);
  auto lightAll = [this] {
    // A run still under way is cancelled, so that two do not overlap when boards reconnect in
    // quick succession.
    _lighting.Cancel();
    _lighting = LightAllAsync();
  };
  lightAll();
  if (!Game().ArcIO) return;
  auto changed = [lightAll](int, bool isConnected) {
    if (isConnected) lightAll();
  };
  Game().ArcIO->EvtCtrlBoardStateChanged.Subscribe(changed).EndWith(*this);
}

Task<> Ef_HardwareFlashLight::LightAllAsync() {
  co_await NextFrame();
  for (int controller = 0; controller < Defines::MaxNumPlayer; ++controller) {
    for (int lamp : {0, 1}) SetLamp(controller, lamp, true);
    co_await Seconds(0.1);
  }
}

void Ef_HardwareFlashLight::FlashLight(int controller) {
  // For a controller that is still blinking, insert reports false, so a quick second kill starts
  // no second blink. BlinkLampAsync takes the controller out again at its end.
  if (_blinking.insert(controller).second) BlinkLampAsync(controller).Forget();
}

Task<> Ef_HardwareFlashLight::BlinkLampAsync(int controller) {
  co_await FlashAsync(3, 0.2f, [controller](bool isOff) { SetLamp(controller, 0, !isOff); });
  _blinking.erase(controller);
}

}  // namespace tidewheel::fishing
