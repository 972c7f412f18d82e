/*
 * Plays the free spins of this machine in rounds and strikes its scatters before the lines.
 * ZidAveGame answers the server's events, and keeps the row of waiting rounds in step with them:
 * filled at load and at the beginning, longer on "more_freespin", shorter on "pop_free".
 * ZidAveSlots puts the strikes into the win sequence of a spin, and keeps their task so that the
 * next stop can cancel it.
 */
#include "core/data/json_fields.h"
#include "engine/object/scene_reader.h"
#include "engine/particles/particles.h"
#include "engine/task/waits.h"
#include "slots/framework/common_popups.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/lantern_night/free_stack.h"

namespace tidewheel::lantern_night {
namespace {

// Free spins come in rounds of five, which wait in a row until the server pops them.
class ZidAveGame : public legacy::AdaptLegacySlotGame {
 public:
  void Initialize(const slots::SpinResult& lastRunSpinResult) override {
    AdaptLegacySlotGame::Initialize(lastRunSpinResult);
    // After a reload the row is built anew from the record, so rounds that were still waiting show
    // again.
    freeStack->Initialize(_record->GetAttr("free_stack"));
  }

 private:
  void Started() override {
    auto on = [this](const char* type, auto show) { _events->Register(type, {*this, show}); };
    on("freespin_begin", [this] { return RenderFreeSpinBegin(); });
    on("pop_free", [this] { return RenderPopFree(); });
    on("more_freespin", [this](const Json& event) { return RenderMoreFreeSpin(event); });
    on("freespin_end", [this](const Json& event) { return RenderFreeSpinEnd(event); });
  }

  // Not a coroutine: the sound starts with the call, and the caller awaits the popup's own task.
  Task<> AnnounceRound() {
    core::Utils::AudioManager().PlaySound("dingding");
    return _freeSpinBegin->Create("5");
  }

  Task<> RenderFreeSpinBegin() {
    legacy::FireAudioEventSafely("freespin_start");
    co_await AnnounceRound();
    look->Show(legacy::anyFreeMode);
    co_await freeStack->Add(_record->GetAttr("free_stack"));
    // The fade began before the labels were added; this waits for its full length and a second
    // more before the event counts as shown.
    co_await Seconds(look->FadeSeconds() + 1);
  }

  Task<> RenderPopFree() {
    co_await freeStack->Pop();
    // With two rounds in the row, one is popped and a round is announced; when the last one is
    // popped, nothing is announced.
    if (freeStack->Count() > 0) co_await AnnounceRound();
  }

  Task<> RenderMoreFreeSpin(const Json& event) {
    core::Utils::AudioManager().PlaySound("dingding");
    // The reference is enough here, as Add takes its own copy of the list before this returns.
    return freeStack->Add(event["additional_stack"]);
  }

  // The total is shown while the look is still that of the free spins. Only when the popup is done
  // does the state change and the normal look fade in.
  Task<> RenderFreeSpinEnd(Json event) {
    co_await _freeSpinEnd->Create(core::GetLong(event, "total_win", 0));
    DataSource->UpdateFreeFromSpinResult();
    look->ShowNormal();
    co_await Seconds(look->FadeSeconds());
    legacy::FireAudioEventSafely("freespin_end");
    co_await Seconds(1);
  }

  Ref<ZidAveFreeStack> freeStack;
  Ref<legacy::PlayLook> look;  // fades the backgrounds of the machine and of its reels
  Injected<legacy::GameSessionRecord> _record;
  Injected<net::EventHandleMethodMap> _events;
  Injected<slots::FreeSpinBeginCommonUI::Factory> _freeSpinBegin;
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _freeSpinEnd;

  BOOST_DESCRIBE_CLASS(ZidAveGame, (legacy::AdaptLegacySlotGame), (), (),
                       (freeStack, look, _record, _events, _freeSpinBegin, _freeSpinEnd))
};

// Lightning strikes each scatter before the lines show. Hurried, the lines don't wait for that, and it goes
// on until the next spin.
class ZidAveSlots : public legacy::Slots {
 public:
  void StopWinRendering() override {
    // Cancelled first, or a strike that is still waiting would light its symbol after the base
    // class has cleared the wins.
    _strikes.Cancel();
    Slots::StopWinRendering();
  }

 private:
  Steps CreateSpinRenderTasks() override {
    return {Step(&ZidAveSlots::Next_RenderResult), Step(&ZidAveSlots::RenderWin),
            Step(&ZidAveSlots::Next_RenderSpinFinish)};
  }

  slots::RenderTaskRef RenderWin() {
    const TweenSequence sequence = MakeSequence().SetTag("renderer_slots_spin_if_win");
    if (const Json scatters = Data()["scatters"]; scatters.Size() > 0) {
      // The sequence pauses here until StrikeAsync calls `resume` after its last scatter, so the
      // lines appended below come after the strikes.
      core::AppendCallbackAndPause(sequence, {*this, [this, scatters](core::Resume resume) {
                                                return _strikes = StrikeAsync(scatters, std::move(resume));
                                              }});
      // Without lines nothing else would hold the sequence, so a second is added.
      if (Data()["lines"].Size() == 0) sequence.Wait(1);
    }
    AppendRenderIfWin(sequence);
    return slots::render_task::CreateSpeedUpByComplete(sequence);
  }

  Task<> StrikeAsync(Json scatters, core::Resume resume) {
    const std::vector<legacy::Symbol*> found = GetSymbols(PositionsOf(Json::Array({scatters})));
    const std::vector<Ref<legacy::Symbol>> symbols(found.begin(), found.end());
    // One after the other, since a single effect is moved from symbol to symbol. Each takes the
    // effect's duration and 1 s: three scatters with an effect of 1.5 s take 7.5 s.
    for (const Ref<legacy::Symbol>& symbol : symbols) {
      lighting->GetObject().SetPosition(symbol->GetObject().Position());
      lighting->Play();
      legacy::FireAudioEventSafely("Lighting");
      co_await Seconds(lighting->GetDuration());
      symbol->RenderWinning(legacy::untilCompleted);
      co_await Seconds(1);
    }
    resume();
  }

  Ref<Particles> lighting;
  Task<> _strikes;

  BOOST_DESCRIBE_CLASS(ZidAveSlots, (legacy::Slots), (), (), (lighting))
};

}  // namespace

void AddTypes(Types& types) { types.Add<ZidAveFreeStack, ZidAveFreeStackElement, ZidAveGame, ZidAveSlots>(); }

}  // namespace tidewheel::lantern_night
