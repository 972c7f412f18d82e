/*
 * Plays a slot title whose free games lengthen the runs of wilds. DuduzAdizirGame handles three
 * events and, before a spin, reads "next" from the current result, shows the tips and hands the
 * wild number to DuduzAdizirSlots, whose BeforeSpin turns it into a hint for the strips. The
 * number outlives a spin, so both the beginning and the end of free games put it back to 0.
 * PlayLook carries the mode by which the tips pick their flashes.
 */
#include "core/data/json_fields.h"
#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/machine/suspense_slots.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/win_frames.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::acacia_pride {

using namespace legacy;

namespace {

// Its wilds come in stacks, and lions that fill a reel roar.
class DuduzAdizirSlots : public SuspenseSlots {
 public:
  // The strips draw wilds in runs of so many, or one more; with 0 as they usually do.
  void SetWildNamber(int number) { _wildNumber = number; }

 private:
  void BeforeSpin() override {
    // RenderWinning only switches lions on, so those of the last win are put out here.
    SetActive(_animationReels, false);
    SuspenseSlots::BeforeSpin();
    // A number of 3 is passed as {3, 5}, the end not included. With 0 no hint is added to what the
    // base prepared.
    if (_wildNumber > 0)
      _look->HintOnStrips({{.reels = {1, 2, 3, 4}, .runs = {{"W", {_wildNumber, _wildNumber + 2}}}}});
  }

  void RenderWinning(const Json& lines) override {
    FireAudioEventSafely("coin_increase");
    SuspenseSlots::RenderWinning(lines);
    for (const Json& block : Data()["merge_symbols"]) {
      // The column of a cell picks the lion: (2,0), (2,1) and (2,2) all switch on the one at index
      // 2. A column without a lion is passed over.
      for (core::IntVector2 cell : core::ToIntVector2List(block["A1"]))
        if (cell.x >= 0 && cell.x < std::ssize(_animationReels)) SetActive(_animationReels[cell.x], true);
    }
    if (Data()["merge_symbols"].Size() > 0) FireAudioEventSafely("lionroar");
  }

  std::vector<Ref<Object>> _animationReels;  // a lion over each
  Injected<PlayLook> _look;
  int _wildNumber = 0;

  BOOST_DESCRIBE_CLASS(DuduzAdizirSlots, (SuspenseSlots), (), (), (_animationReels, _look))
};

// Falls down before a reel, with a flash in the colour of the free games, and tells by how much its wilds
// grow.
class LionsWildAddTip : public Component {
 public:
  void Show(int count) {
    GetObject().SetActive(true);
    _addNumberText->SetText(fmt::format("+{}", count));
    // A count of 3 lights the first three diamonds and puts out the rest, so none stays from a
    // higher count. Beyond the number of diamonds only the text tells the real count.
    for (int i = 0; i < std::ssize(_diamonds); ++i) SetActive(_diamonds[i], i < count);
    if (const Objects* flashes = OfMode(_lightnings, _look->Mode().Current()))
      SetActive(flashes->at(Random::Int(0, static_cast<int>(flashes->size()))), true);
    FireAudioEventSafely("lightning");
  }
  void Hide() {
    // Goes through the flashes of every mode, as the mode may have changed since Show picked one.
    for (const auto& [mode, flashes] : _lightnings) SetActive(flashes, false);
    GetObject().SetActive(false);
  }

 private:
  Ref<Text> _addNumberText;
  Objects _diamonds;
  ByMode<Objects> _lightnings;
  Injected<PlayLook> _look;

  BOOST_DESCRIBE_CLASS(LionsWildAddTip, (Component), (), (), (_addNumberText, _diamonds, _lightnings, _look))
};

// The player chooses one of three kinds of free games, in which wilds grow from spin to spin.
class DuduzAdizirGame : public AdaptLegacySlotGame {
  void Started() override {
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    on("freespin_begin", [this](const Json& event) { return RenderFreeSpinBegin(event); });
    on("more_freespin", [this](const Json& event) { return RenderMoreFreeSpin(event); });
    on("freespin_end", [this](const Json& event) { return RenderFreeSpinEnd(event); });
  }

  void Initialize(const slots::SpinResult& lastRunSpinResult) override {
    AdaptLegacySlotGame::Initialize(lastRunSpinResult);
    _slots->SetWildNamber(core::GetInt(lastRunSpinResult.Game()["next"], "wild_number", 0));
  }

  Task<> StartSpinAsync() override {
    // The tips are awaited first, so the new wild number is set before the reels start. Without
    // "next" the number stays as it was.
    if (const Json next = DataSource->SpinResult().Game()["next"]; !next.IsNone()) co_await WildAdd(next);
    _slots->StartSpin();
  }

  Task<> WildAdd(Json next) {
    // Hides the tips together when this scope ends, after the last wait. Until then those already
    // shown stay: four tips would take 4 × 0.7 = 2.8 seconds.
    const slots::PutBack hidden(*this, [this] {
      for (const Ref<LionsWildAddTip>& each : _tips) each->Hide();
    });
    _slots->SetWildNamber(core::GetInt(next, "wild_number", 0));
    for (const Ref<LionsWildAddTip>& each : _tips) {
      each->Show(core::GetInt(next, "add_index", 0));
      co_await Seconds(0.7);
    }
  }

  // The event is taken by value because the coroutine reads it again after a wait, when the
  // caller's reference may be gone.
  Task<> RenderFreeSpinBegin(Json event) {
    if (event["scatters"].Size() > 0) {
      _slots->RenderScatter(event["scatters"]);
      core::Utils::AudioManager().PlaySound("dingding");
      co_await Seconds(2);
    }
    _slots->SetWildNamber(0);
    co_await _choice->RenderAsync(event);
  }

  Task<> RenderMoreFreeSpin(Json event) {
    if (event["scatters"].Size() > 0) _slots->RenderScatter(event["scatters"]);
    core::Utils::AudioManager().PlaySound("dingding");
    co_await _moreFeaturePanel.Show(core::GetLongAttr(event, "times"));
    co_await Seconds(1);
    DataSource->UpdateFreeFromSpinResult();
  }

  Task<> RenderFreeSpinEnd(Json event) {
    {
      // The inner block ends before the free games are updated below, so the panel is closed by
      // then, while the look turns normal with the panel still up.
      const slots::PutBack closed(*this, [this] { _resultPanel->GetObject().SetActive(false); });
      _resultPanel->GetObject().SetActive(true);
      _resultPanel->Show(core::GetLongAttr(event, "total_win"));
      co_await Seconds(3);
      _slots->SetWildNamber(0);
      _look->ShowNormal();
    }
    DataSource->UpdateFreeFromSpinResult();
    co_await Seconds(1);
  }

  Ref<DuduzAdizirSlots> _slots;
  Ref<FreeModeChoice> _choice;
  Ref<PlayLook> _look;
  std::vector<Ref<LionsWildAddTip>> _tips;
  Ref<WinningFrameController> _resultPanel;
  CountingPanel _moreFeaturePanel;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(DuduzAdizirGame, (AdaptLegacySlotGame), (), (),
                       (_slots, _choice, _look, _tips, _resultPanel, _moreFeaturePanel, _events))
};

}  // namespace

void AddTypes(Types& types) { types.Add<DuduzAdizirGame, DuduzAdizirSlots, LionsWildAddTip>(); }

}  // namespace tidewheel::acacia_pride
