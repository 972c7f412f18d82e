/*
 * Runs the free spins of heaven and earth, and passes wins and bonus games on to the slots and the
 * panels. Started registers a coroutine for each type of event. _left has the free spins that wait
 * in the two banks: it is read from the session record, lowered before a spin and drawn by
 * ShowBanks. The mode of _look says which bank is in play, so a change of mode draws both again.
 * When free spins begin or are added, the game is updated from the spin result first, and then the
 * bank is read anew.
 */
#include <array>

#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/framework/game_manager.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/cloud_terraces/bonus_games.h"
#include "slots/titles/cloud_terraces/heaven_earth_slots.h"
#include "slots/titles/common/cells/win_frames.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::cloud_terraces {

namespace {

// What there is once for heaven and once for earth.
struct SkyOrLand {
  Ref<Object> bank, lastSpin;  // how many free spins wait, or a hint at the last one
  Ref<Text> left;
  Ref<Object> intro;
  Ref<Object> won;  // how many the scatters bring
  Ref<Text> times;
  Ref<Object> more;  // seen on that where there are some already
};
BOOST_DESCRIBE_STRUCT(SkyOrLand, (), (bank, lastSpin, left, intro, won, times, more))

// Free spins in heaven and on earth are saved in banks of their own: when one is empty, play goes on with the
// other.
class HeavenEarthGame : public Component {
  void Started() override {
    // The methods take the event by value, so that each coroutine has its own across its waits.
    auto on = [this](const char* type, Task<> (HeavenEarthGame::*render)(Json)) {
      _events->Register(type, {*this, [this, render](const Json& event) { return (this->*render)(event); }});
    };
    on("lines", &HeavenEarthGame::RenderLines);
    on("freespin_begin", &HeavenEarthGame::RenderFreeSpinBegin);
    on("freespin_add", &HeavenEarthGame::RenderFreeSpinAdd);
    // Both endings share a method. What it does depends on whether the event has a "free_mode",
    // not on its type.
    on("feature_freespin_end", &HeavenEarthGame::RenderFreeSpinEnd);
    on("freespin_end", &HeavenEarthGame::RenderFreeSpinEnd);
    on("bonus_game", &HeavenEarthGame::RenderBonusGame);
    on("special_bonus_game", &HeavenEarthGame::RenderSuperBonusGame);
    _manager->BeforeSpinStart().Subscribe(*this, [this] { SpendFreeSpin(); }).EndWith(*this);
    for (size_t i = 0; i < _left.size(); ++i) LoadBank(i);
    _look->Mode().Values().Subscribe([this](const std::string&) { ShowBanks(); }).EndWith(*this);
  }

  // Which of the two has the free spins that are played; another number in normal play.
  size_t Current() const { return KindOf(_look->Mode().Current()); }
  // Mode "1" is 0, heaven, and "2" is 1, earth. Anything else gives 2, which is past the end of
  // _left, so the number has to be tested before it is used as an index.
  static size_t KindOf(const std::string& mode) { return mode == "1" ? 0 : mode == "2" ? 1 : 2; }

  void LoadBank(size_t kind) {
    const Json stored = _record->GetAttr("heaven_earth_free_spin_times");
    // A kind that isn't one of the two, or that the record has no entry for, leaves the counts as
    // they are.
    if (kind < std::min(_left.size(), stored.Size())) _left[kind] = FromJson<int>(stored[kind]);
    ShowBanks();
  }
  void SpendFreeSpin() {
    // In normal play Current is 2 and no bank pays. A bank that is already at 0 stays there.
    if (const size_t kind = Current(); kind < _left.size() && _left[kind] > 0) --_left[kind];
    ShowBanks();
  }
  void ShowBanks() {
    for (size_t i = 0; i < _left.size(); ++i) ShowBank(i, _left[i]);
  }
  void ShowBank(size_t kind, int left) {
    const SkyOrLand& its = kinds.at(kind);
    // The count is lowered before the spin, so 0 in the bank in play means that its last spin is
    // running. With one left, SpendFreeSpin makes it 0 and the bank stays up with the hint, while
    // the other bank at 0 is hidden.
    const bool isLast = left == 0 && kind == Current();
    legacy::SetActive(its.bank, left > 0 || isLast);
    legacy::SetActive(its.lastSpin, isLast);
    its.left->SetText(left > 0 ? legacy::AmountAsSprites(std::to_string(left)) : "");
  }

  Task<> RenderLines(Json event) {
    co_await _fastSpin->RunAsync(slots::render_task::CreateSpeedUpByComplete(_slots->RenderWin(event)));
  }

  Task<> RenderFreeSpinBegin(Json event) {
    const std::string mode = event["free_mode"].Text();
    // Another mode has no intro, but the steps after this block run for it too.
    if (const size_t kind = KindOf(mode); kind < kinds.size()) {
      const Ref<Object> intro = kinds[kind].intro;
      // Hides the intro as well, for the case that the task ends before the line below that does
      // so.
      const slots::PutBack after(*this, [intro] {
        legacy::SetActive(intro, false);
        legacy::FireAudioEventSafely("bgm_fade_in");
      });
      legacy::FireAudioEventSafely("bgm_fade_out");
      co_await Seconds(0.1);
      legacy::FireAudioEventSafely(kind == 0 ? "heaven_freespin_begin" : "earth_freespin_begin");
      legacy::SetActive(intro, true);
      co_await Seconds(2);
      legacy::SetActive(intro, false);
      co_await Seconds(0.5);
    }
    _game->UpdateFreeFromSpinResult();
    // Read before the mode changes. The other way round, the change would draw the old count, and
    // an old 0 in the mode now in play would look like the last spin.
    LoadBank(KindOf(mode));
    _look->Show(mode);
  }

  Task<> RenderFreeSpinAdd(Json event) {
    const size_t kind = KindOf(event["free_mode"].Text());
    // Everything below needs the entry of the kind, so unlike at the beginning of free spins an
    // unknown one ends it here.
    if (kind >= kinds.size()) {
      LogError("HeavenEarthGame", "free spins of an unknown kind: {}", event.Text());
      co_return;
    }
    const int times = core::GetIntegerAttr(event, "times");
    const SkyOrLand& its = kinds[kind];
    const Ref<Object> banner = its.won;
    const slots::PutBack after(*this, [banner] {
      legacy::SetActive(banner, false);
      legacy::FireAudioEventSafely("bgm_fade_in");
    });
    legacy::FireAudioEventSafely("bgm_fade_out");
    co_await Seconds(0.1);
    core::Utils::AudioManager().PlaySound("dingding");
    // The lines of the win may still be lighting up in turn, and they would go on doing so during
    // the scatters.
    _slots->StopWinRendering();
    co_await _slots->RenderScatter(event["feature_pos"]);
    _slots->StopWinRendering();

    legacy::FireAudioEventSafely(kind == 0 ? "heaven_freespin" : "earth_freespin");
    its.times->SetText(legacy::AmountAsSprites(std::to_string(times)));
    // _left still has the count from before these spins, because LoadBank comes later. Above 0
    // they are added to some that wait already.
    legacy::SetActive(its.more, _left[kind] > 0);
    legacy::SetActive(banner, true);
    co_await Seconds(2.5);
    // This is only drawn, not stored. With 3 left and 5 won the bank shows 8, while _left stays 3
    // until LoadBank reads the record.
    ShowBank(kind, _left[kind] + times);
    co_await Seconds(0.5);
    _game->UpdateFreeFromSpinResult();
    LoadBank(kind);
    co_await Seconds(1);
  }

  // Play goes on in the other mode, if the event names one.
  Task<> RenderFreeSpinEnd(Json event) {
    // Here only the mode changes. The total win and the return to the normal look belong to the
    // ending that names no mode.
    if (core::ContainsKey(event, "free_mode")) {
      const std::string mode = event["free_mode"].Text();
      // Normal play is "0" in the event. The modes "1" and "2" are passed on as they are.
      _look->Show(mode == "0" ? legacy::normalMode : mode);
      co_return;
    }
    const slots::PutBack after(*this, [this] {
      _winningFrame->GetObject().SetActive(false);
      _look->ShowNormal();
    });
    _winningFrame->GetObject().SetActive(true);
    _winningFrame->Show(_game->PendingWin());
    legacy::FireAudioEventSafely("freespin_end");
    _game->UpdateFreeFromSpinResult();
    co_await Seconds(3);
  }

  Task<> RenderBonusGame(Json event) {
    co_await _bonusGame->RenderAsync(event);
    co_await Seconds(0.8);
  }

  // This panel leaves the music to its caller, whereas the one with two sides fades it out and in
  // itself.
  Task<> RenderSuperBonusGame(Json event) {
    // The action touches nothing but sounds, so it isn't tied to this component as the others are.
    const slots::PutBack after([] {
      legacy::StopAudioEventSafely("special_bonus");
      legacy::FireAudioEventSafely("bgm_fade_in");
    });
    legacy::FireAudioEventSafely("bgm_fade_out");
    co_await Seconds(0.1);
    legacy::FireAudioEventSafely("special_bonus");
    co_await _specialBonusGame->RenderAsync(event);
    co_await Seconds(0.8);
  }

  std::vector<SkyOrLand> kinds;  // heaven, earth
  Ref<legacy::PlayLook> _look;
  Ref<HeavenEarthSlots> _slots;
  Ref<HeavenEarthBonusGame> _bonusGame;
  Ref<HeavenEarthSpecialBonusGame> _specialBonusGame;
  Ref<legacy::RaduZuzurWinningFrameController> _winningFrame;
  Injected<legacy::GameSessionRecord> _record;
  Injected<slots::GameDataSource> _game;
  Injected<slots::GameManager> _manager;
  Injected<slots::IFastSpinManager> _fastSpin;
  Injected<net::EventHandleMethodMap> _events;
  // Has the same order as kinds, so one index serves for both.
  std::array<int, 2> _left{};  // free spins, of each kind

  BOOST_DESCRIBE_CLASS(HeavenEarthGame, (Component), (), (),
                       (kinds, _look, _slots, _bonusGame, _specialBonusGame, _winningFrame, _record, _game,
                        _manager, _fastSpin, _events))
};

}  // namespace

// HeavenEarthGame is in the unnamed namespace above, so it can be named only in this file.
void AddTypes(Types& types) {
  types.Add<HeavenEarthSlots, HeavenEarthGame>();
  types.Add<HeavenEarthBonusGame, HeavenEarthSpecialBonusGame>();
}

}  // namespace tidewheel::cloud_terraces
