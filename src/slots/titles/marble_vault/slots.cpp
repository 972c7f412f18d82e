/*
 * Folds and unfolds the window between normal play and the free modes, and follows the spin from
 * reel to reel. _activeRows links the two: it is set as a change of mode begins, and from then on
 * tells which rows count. OnReelStop gathers keys and F symbols as the reels stop, and BeforeSpin
 * clears what it gathered, so it has to run ahead of the next spin. Winning lines and scatters go
 * through the same routine, which puts cells on the stage for a while.
 */
#include "slots/titles/marble_vault/slots.h"

#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::marble_vault {

using namespace legacy;

namespace {

constexpr const char* keyRendering = "key_rendering";  // the tag of the keys that are lit
constexpr int keysForBonus = 5;
constexpr float leaning = 30, dimmed = 0.5f;
constexpr int middleReel = 2;

}  // namespace

void DurizOdirOdozevaSlots::Created() {
  Slots::Created();
  SetActive({_fastLineFrame, _fastLineOptionPanelUp, _fastLineOptionPanelDown}, false);
  _fastLineMultiplier->GetObject().SetActive(false);
  SetUpMainGame();
}

// -- The window

void DurizOdirOdozevaSlots::SetUpMainGame() {
  // The same pose that RenderMainGame ends in, without the way there: Complete takes the title
  // straight to its place.
  _activeRows = 4;
  _slots3DUpper->SetLocalAngles({leaning, 0, 0});
  _upperDimmer->SetAlpha(dimmed);
  TurnTitle(0).Complete();
}

TweenSequence DurizOdirOdozevaSlots::RenderMainGame() {
  return MakeSequence()
      .Append({*this,
               [this] {
                 _activeRows = 4;
                 _look->ShowNormal();
                 FireAudioEventSafely("upper_half_down");
               }})
      .Append(TweenRotation(_slots3DUpper, Quaternion::FromAngles({leaning, 0, 0}), 2))
      .Join(TurnTitle(0))
      .Append(TweenAlpha(_upperDimmer, dimmed, 1));
}

// From the main game, the title is chosen while the back of the board is still turned away. mode
// is copied into the step, which may run after the caller's string is gone.
TweenSequence DurizOdirOdozevaSlots::Unfold(const std::string& mode) {
  return MakeSequence()
      .Append({*this,
               [this, mode] {
                 _activeRows = 8;
                 _look->Show(mode);
                 for (const auto& [name, title] : _titles) title->SetActive(name == mode);
               }})
      .Append(TweenAlpha(_upperDimmer, 0, 1))
      .Append([] { FireAudioEventSafely("upper_half_up"); })
      .Append(TweenRotation(_slots3DUpper, Quaternion(), 2))
      .Join(TurnTitle(-180));
}

// The side that is seen changes when the board stands on its edge.
Tween DurizOdirOdozevaSlots::TurnTitle(float degrees) {
  // Exactly one side is active: the front at -89 degrees, the back from -90 on. The angle is also
  // kept in _titleAngle, from where the next turn sets out.
  auto turn = [this](float angle) {
    _titleAngle = angle;
    _titleGroup->SetLocalAngles({angle, 0, 0});
    _titleFront->SetActive(angle > -90);
    _titleBack->SetActive(angle <= -90);
  };
  return TweenValue<float>(
      *this, [this] { return _titleAngle; }, turn, degrees, 2);
}

// -- The spin

void DurizOdirOdozevaSlots::BeforeSpin() {
  Slots::BeforeSpin();
  // Keys that stayed lit after the last spin go out here.
  Tweens::Complete(keyRendering);
  _winningKeys = 0;
  _hasF = false;
}

std::vector<Symbol*> DurizOdirOdozevaSlots::ActiveSymbols(int reel) const {
  return Reels().at(reel)->GetSymbols(0, _activeRows - 1);
}

// Keys light up as they land, and stay lit when there are enough of them.
void DurizOdirOdozevaSlots::OnReelStop(int reel) {
  for (Symbol* each : ActiveSymbols(reel)) {
    if (each->Name().starts_with("S")) {
      ++_winningKeys;
      each->RenderEffect("key", keyRendering);
    } else if (each->Name().starts_with("F") && reel == middleReel) {
      // Kept in a field because the stop of the next reel asks for it too.
      _hasF = true;
    }
  }
  if (_hasF && reel == middleReel) FireAudioEventSafely("fast_line_expectation1");
  if (_hasF && reel == middleReel + 1) FireAudioEventSafely("fast_line_expectation2");
  // The keys are judged only when no reel spins any more. With 4 of them the effects are completed
  // by their tag; with 5 they last until BeforeSpin.
  if (std::ranges::any_of(Reels(), [](const Ref<Reel>& each) { return each->IsSpinning(); })) return;
  if (_winningKeys >= keysForBonus)
    FireAudioEventSafely("dang");
  else
    Tweens::Complete(keyRendering);
}

// -- Wins

Task<> DurizOdirOdozevaSlots::PerformWinningSymbols(Json cells, Json lines) {
  constexpr double seconds = 2;
  const std::vector<Symbol*> symbols = GetSymbols(core::ToIntVector2List(cells));
  ShowOnStage(symbols, lines);
  for (Symbol* each : symbols) each->RenderWinning(untilCompleted);
  co_await Seconds(seconds);
  StopWinRendering();
}

Task<> DurizOdirOdozevaSlots::PerformWinningLines(Json lines, double pays) {
  FireAudioEventSafely("coin_increase");
  // The cells of a line serve twice: as the symbols to show and, in a list of one, as the line
  // itself. Three lines take 6 s before the pays are added.
  for (const Json& line : lines) co_await PerformWinningSymbols(line, Json::Array({line}));
  _gameDataSource->AddRealWinFromPays(pays);
}

}  // namespace tidewheel::marble_vault
