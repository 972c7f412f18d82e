/*
 * Moves the reels up and down and changes their look between normal and free play. Two things
 * drive this: whether the player is at play, and the events that begin and end free spins. All
 * slides go through SlideAsync, which tells a caller whether his slide is still the latest; one
 * that has been overtaken stops there, so only the latest sets _areReelsReady or the background.
 */
#include "slots/titles/coral_party/slots_controller.h"

#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::coral_party {
namespace {

constexpr float shownY = -80, hiddenY = -560, divedY = -500, surfacedY = -77;
constexpr double slideSeconds = 2;

}  // namespace

void NewUnderseaRoundIndicator::Show(int round) {
  // With three lamps, round 2 lights lamps 0 and 1, and round 0 puts all out.
  for (int lamp = 0; lamp < std::ssize(indicators); ++lamp) indicators[lamp]->SetActive(lamp < round);
}

void NewUnderseaSlotsController::Install(Container& scene) {
  RoomSlotsGame::Install(scene);
  scene.BindInstance<slots::IBonusStatus>(*bonus);
  // Its constructor registers the handlers for keys and boxes, so it must exist before their
  // events come.
  scene.Bind<KeyBoxGameManager>().As<slots::ICollectedItems>().AtStart();
}

void NewUnderseaSlotsController::Created() {
  RoomSlotsGame::Created();
  auto on = [this](const char* type, auto show) { _events->Register(type, {*this, show}); };
  on("freespin_begin", [this](const Json& event) { return HideAndShow(RenderMoreFreeSpin(event), true); });
  on("more_freespin", [this](const Json& event) { return RenderMoreFreeSpin(event); });
  on("freespin_end",
     [this](const Json& event) { return HideAndShow(_commonView->RenderFreeSpinEnd(event), false); });
}

void NewUnderseaSlotsController::Initialize(const slots::SpinResult& last) {
  RoomSlotsGame::Initialize(last);
  constantBackground->SetActive(false);
  roundIndicator->Render(last.ReSpinLastRounds());
  // Nobody waits for these slides, so a change can come in the middle of one; the count in
  // SlideAsync settles which of them goes on.
  IsAtPlay()
      .Subscribe(*this, [this](bool isAtPlay) { (isAtPlay ? ShowSlots() : HideSlots()).Forget(); })
      .EndWith(*this);
}

Task<> NewUnderseaSlotsController::RenderMoreFreeSpin(Json event) {
  const slots::Positions scatters = slots->SeenPositions(Json::Array({event["scatters"]}));
  for (slots::Symbol* each : slots::GetUniqueSymbols(scatters, slots->Reels())) each->RenderEffect("winning");
  core::Utils::AudioManager().PlaySound("dingding");
  co_await _freeSpinBegin->Create(event["times"].IsNone() ? "10" : event["times"].Text());
}

// If ShowSlots starts slide 1 and HideSlots slide 2 before that ends, the first compares 1 with 2
// and gets false, the second gets true.
Task<bool> NewUnderseaSlotsController::SlideAsync(float y, double seconds) {
  const int own = ++_slides;
  co_await _slotsMovement.ToY(slots->GetObject(), y, seconds);
  co_return own == _slides;
}

Task<> NewUnderseaSlotsController::ShowSlots() {
  constantBackground->SetActive(true);
  // Asks for the mode now, as free spins may have begun or ended while the reels were down.
  look->Show(_dataSource->IsInFree().Current() ? legacy::anyFreeMode : legacy::normalMode);
  if (co_await SlideAsync(shownY, slideSeconds)) _areReelsReady.Set(true);
}

Task<> NewUnderseaSlotsController::HideSlots() {
  // Before the slide, so that nobody spins on reels that are leaving.
  _areReelsReady.Set(false);
  if (co_await SlideAsync(hiddenY, slideSeconds)) constantBackground->SetActive(false);
}

Task<> NewUnderseaSlotsController::HideAndShow(Task<> banner, bool isFree) {
  // Waits for the end only, so the look changes even if the banner failed.
  co_await banner.WhenEnded();
  co_await IsAtPlay().First([](bool isAtPlay) { return isAtPlay; });
  _areReelsReady.Set(false);
  // If another slide cuts in, the look is left alone here; ShowSlots chooses it when the reels
  // next come up.
  if (!co_await SlideAsync(divedY, slideSeconds)) co_return;
  look->Show(isFree ? legacy::anyFreeMode : legacy::normalMode);
  if (!co_await SlideAsync(divedY, 1)) co_return;  // a rest, which a later slide ends too
  if (co_await SlideAsync(surfacedY, slideSeconds)) _areReelsReady.Set(true);
}

}  // namespace tidewheel::coral_party
