/*
 * Runs three slot machines in one scene, of which one is active at a time, and the bonus windows
 * that take their place for a while. The "mode" of a spin result picks the machine: StartSpinAsync
 * hands it to ChangeSlots, which swaps machines behind a cover if the mode is new, and only then
 * starts the spin. Events reach RenderBonus, RenderBonusGame and EndHearts through the handlers
 * that Started registers. Show keeps the active object, _legacySlots and the common view on the
 * same machine, while _currentMode remembers the mode last changed to.
 */
#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/framework/wins/win_shows.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/common_view.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/neon_encore/bottle_bonus.h"
#include "slots/titles/neon_encore/chaser_bonus.h"
#include "slots/titles/neon_encore/equalizer_slots.h"
#include "slots/titles/neon_encore/heart_slots.h"
#include "slots/titles/neon_encore/wheel_bonus.h"

namespace tidewheel::neon_encore {

using namespace legacy;

namespace {

// Three machines in one place. Each result says on which of them it is played.
class ZandrellesGame : public AdaptLegacySlotGame, public slots::ISuperWinRenderer {
 public:
  // StartSpinAsync reads the mode from the result before it starts the reels, so the result has to
  // be there first.
  bool WaitsForResult() const override { return true; }
  void Initialize(const slots::SpinResult& lastRunSpinResult) override;
  Task<> StartSpinAsync() override;

  Task<> RenderMegaWin(int64_t win) override { co_await _superWin->ShowMega(win); }
  Task<> RenderBigWin(int64_t win) override { co_await _superWin->ShowBig(win); }

 private:
  void Started() override;
  // Set on all three machines, as ChangeSlots may bring another one forward after the setting was
  // made.
  void SetSkipIdleSpinning(bool skips) override {
    for (Slots* each : Machines()) each->SkipIdleSpinning = skips;
  }
  void SetAutoSnap(bool snaps) override {
    for (Slots* each : Machines()) each->AutoSnap = snaps;
  }
  std::vector<Slots*> Machines() const { return {&*_normalSlots, &*_specialSlots, &*_heartSlots}; }

  Task<> ChangeSlots(std::string mode, Json data);
  void Show(Slots& machine);
  // The event comes by value: a coroutine keeps its own copy while it is suspended, where a
  // reference could outlive what it points to.
  Task<> RenderBonus(Ref<ZandrellesBonusWindow> window, Json event);
  Task<> RenderBonusGame(Json event);
  Task<> EndHearts();

  Ref<ZandrellesSlots> _normalSlots;
  Ref<ZandrellesEqualizerSlots> _specialSlots;
  Ref<ZandrellesHeartSlots> _heartSlots;
  Ref<Object> _transitionObj;  // covers the change from one to another
  Ref<AlphaGroup> _slotsCanvasGroup;
  Ref<ZandrellesBonusWindow> _zandrellesChaserBonusGame;
  std::map<std::string, Ref<ZandrellesBonusWindow>> _bonusGames;  // by "game_name"
  Ref<ZandrellesSuperWin> _superWin;
  std::string _currentMode = "normal";
  Injected<net::EventHandleMethodMap> _eventHandle;
  Injected<CommonView> _commonView;

  BOOST_DESCRIBE_CLASS(ZandrellesGame, (AdaptLegacySlotGame), (), (),
                       (_normalSlots, _specialSlots, _heartSlots, _transitionObj, _slotsCanvasGroup,
                        _zandrellesChaserBonusGame, _bonusGames, _superWin, _eventHandle, _commonView))
};

void ZandrellesGame::Started() {
  auto on = [this](const char* type, auto render) {
    _eventHandle->Register(type, {*this, std::move(render)});
  };
  on("chaser_bonus", [this](const Json& event) { return RenderBonus(_zandrellesChaserBonusGame, event); });
  on("bonus_game", [this](const Json& event) { return RenderBonusGame(event); });
  on("heart_total_win", [this] { return EndHearts(); });
}

// Reels are laid out while they are seen.
void ZandrellesGame::Initialize(const slots::SpinResult& lastRunSpinResult) {
  for (Slots* each : Machines()) each->RenderInitial({});
  // Hearts are restored only if the last result was theirs and free games still go on. This comes
  // before Show, which makes the heart machine inactive.
  if (lastRunSpinResult.Data()["mode"].Text() == "heart" && DataSource->IsInFree().Current())
    _heartSlots->Initialize(lastRunSpinResult);
  // The normal machine comes first even while heart games go on. _currentMode is still "normal"
  // then, so the next result with "heart" goes through the whole change.
  Show(*_normalSlots);
}

void ZandrellesGame::Show(Slots& machine) {
  for (Slots* each : Machines()) each->GetObject().SetActive(each == &machine);
  _legacySlots = &machine;
  _commonView->SetSlots(&machine);
}

Task<> ZandrellesGame::StartSpinAsync() {
  const Json next = DataSource->SpinResult().Data();
  // The first event of the result is what the equalizer begins with; the other modes don't read
  // it.
  co_await ChangeSlots(core::GetStringAttr(next, "mode"), next["events"][0]);
  // The introduction stays for two seconds more, and is gone before the reels turn.
  if (_legacySlots == _heartSlots && _heartSlots->IsStarted()) {
    co_await Seconds(2);
    _heartSlots->HideIntroduction();
  }
  Machine().StartSpin();
}

Task<> ZandrellesGame::ChangeSlots(std::string mode, Json data) {
  const bool isEqualizer = mode == "equalizer", changes = mode != _currentMode;
  if (changes) {
    // Made before the cover is shown, so that the cover is hidden again when this block is left,
    // after the new machine's beginning or the short wait.
    const slots::PutBack uncovered(*this, Hiding(_transitionObj));
    SetActive(_transitionObj, true);
    // The cover gets this time to come up before the machines are swapped beneath it.
    co_await Seconds(0.8);
    _currentMode = mode;
    // A mode that is neither "equalizer" nor "normal" leads to the hearts, an empty one too.
    Show(isEqualizer ? *_specialSlots : mode == "normal" ? *_normalSlots : static_cast<Slots&>(*_heartSlots));
    if (isEqualizer) {
      // The flag is false for an equalizer that has just come up, and true below for one that was
      // already there.
      co_await _specialSlots->RenderBeginEqualizer(data, false);
    } else {
      co_await Seconds(0.2);
    }
  } else if (isEqualizer) {
    co_await _specialSlots->RenderBeginEqualizer(data, true);
  }
  // Fired at each spin, whether the mode has changed or not.
  FireAudioEventSafely(mode);
}

Task<> ZandrellesGame::RenderBonus(Ref<ZandrellesBonusWindow> window, Json event) {
  const slots::PutBack seen(*this, [this] { _slotsCanvasGroup->SetAlpha(1); });
  // Only the alpha goes to 0. The current machine's object stays active behind the window.
  _slotsCanvasGroup->SetAlpha(0);
  co_await window->Render(event);
}

Task<> ZandrellesGame::RenderBonusGame(Json event) {
  const std::string name = core::GetStringAttr(event, "game_name");
  // The heart machine is restored whether or not a window goes by this name. A name without a
  // window shows nothing and is not logged.
  if (name == "heart") _heartSlots->Restore();
  if (auto window = _bonusGames.find(name); window != _bonusGames.end())
    co_await RenderBonus(window->second, event);
}

// These free games have an end of their own.
Task<> ZandrellesGame::EndHearts() {
  co_await _superWin->ShowHeartWin(DataSource->PendingWin());
  FireAudioEventSafely("normal_spin");
}

}  // namespace

void AddTypes(Types& types) {
  types.Add<AudioVisualization, ChaserItem, HeartFlyer, HeartLock, WealthBottle>();
  types.Add<ZandrellesBottleBonusGame, ZandrellesChaserBonusGame, ZandrellesChaserPrizeBonusGame,
            ZandrellesWheelBonusGame>();
  types.Add<ZandrellesEqualizerSlots, ZandrellesGame, ZandrellesHeartSlots, ZandrellesSlots,
            ZandrellesSymbolVideoEffect, ZandrellesVideoPlayer>();
}

}  // namespace tidewheel::neon_encore
