#include "core/data/json_fields.h"
#include "engine/ui/graphics/image.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/twin_stars/jackpot_show.h"
#include "slots/titles/twin_stars/twin_star_slots.h"

namespace tidewheel::twin_stars {

namespace {

int FreeModeOf(const slots::SpinResult& result) { return core::GetInt(result.Game(), "free_mode", 0); }

// Either star. The player chooses one of two kinds of free spins; the strips go by the result that is to
// come, so a spin waits until there is one.
class TwinStarGame : public legacy::AdaptLegacySlotGame {
  void Started() override {
    auto on = [this](const char* type, auto render) {
      _eventMap->Register(type, {*this, std::move(render)});
    };
    on("jackpot", [this](const Json& event) { return _jackpot->RenderJackpot(event); });
    on("freespin_begin", [this](const Json& event) { return RenderFreeSpinBegin(event); });
    on("freespin_end", [this](const Json& event) { return RenderFreeSpinEnd(event); });
  }

  Stream<bool> CanSpinObservable() const override { return DataSource->HasCacheObservable(); }

  void Initialize(const slots::SpinResult& lastRunSpinResult) override {
    AdaptLegacySlotGame::Initialize(lastRunSpinResult);
    _slots->FreeMode = FreeModeOf(lastRunSpinResult);
    RenderCurrentMode(lastRunSpinResult.FreeSpins() > 0 ? _slots->FreeMode : 0);
  }

  Task<> StartSpinAsync() override {
    if (!DataSource->Cache().empty()) {
      const slots::SpinResult& next = *DataSource->Cache().front();
      _slots->FreeMode = FreeModeOf(next);
      if (Json spin = next.FindEvent("spin"); !spin.IsNone())
        _slots->SetNextSpinSymbolWeights(core::ToIntegerList(spin["stack_reels"]));
    }
    _slots->StartSpin();
    co_return;
  }

  Task<> RenderFreeSpinBegin(Json event) {
    core::Utils::AudioManager().PlaySound("dingding");
    co_await _slots->PerformScatter(event["scatters"]);
    legacy::FireAudioEventSafely("freespin_start");
    const int mode = co_await _choice->ChooseAsync();
    legacy::FireAudioEventSafely("freespin_selected");
    RenderCurrentMode(mode);
    _choice->Close();
  }

  Task<> RenderFreeSpinEnd(Json event) {
    co_await _commonView->RenderFreeSpinEnd(std::move(event)).WhenEnded();
    RenderCurrentMode(0);
  }

  void RenderCurrentMode(int mode) {
    bgImage->SetSprite(mode == 0 ? freeBG : normalBG);
    legacy::FireAudioEventSafely(mode == 0 ? "normal_spin" : "free_spin");
  }

  Ref<TwinStarSlots> _slots;
  Ref<TwinStarJackpotShow> _jackpot;
  Ref<legacy::FreeModeChoice> _choice;
  Ref<Image> bgImage;
  Sprite freeBG, normalBG;  // mind the names: the first is for normal play, the second for the free modes
  Injected<net::EventHandleMethodMap> _eventMap;
  Injected<slots::ICommonView> _commonView;

  BOOST_DESCRIBE_CLASS(TwinStarGame, (legacy::AdaptLegacySlotGame), (), (),
                       (_slots, _jackpot, _choice, bgImage, freeBG, normalBG, _eventMap, _commonView))
};

}  // namespace

void AddTypes(Types& types) { types.Add<TwinStarGame, TwinStarJackpotShow, TwinStarSlots>(); }

}  // namespace tidewheel::twin_stars
