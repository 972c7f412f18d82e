#pragma once

#include "slots/kit/bus/event_bus.h"
#include "slots/legacy/widget_locator.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/hedgehog_arms/decorate_symbol_collection.h"
#include "slots/titles/hedgehog_arms/reel_effects.h"
#include "slots/titles/hedgehog_arms/symbol_filter.h"

namespace tidewheel::hedgehog_arms {

// Plays what a result tells part by part, in the order in which it stands there, on the game's event bus. So
// "expect_reels" holds reels back only when it comes before "result".
class EffectBeforeResultSlots : public legacy::Slots {
 public:
  legacy::RenderTaskRef RenderSpinAsync(const Json& spinData) override;

 protected:
  void Started() override;
  void BeforeSpin() override;
  void OnReelStop(int reel) override;
  legacy::StopPlan PlanStops() const override;

 private:
  void Expect(int reel);  // this one, if the server does, and no other
  void HandleSpinEnd();
  Task<> RenderSingleResult(Json result);
  Task<> RenderWildReels(Json indices);
  Task<> RenderWildStickys(Json positions);
  Task<> RenderLines(Json lines);
  Task<> RenderCelebrateSymbols(Json event);
  Task<> RenderFreeSpinBegin(Json event);
  void HandleFreeSpinEnd(const Json& event);
  TweenSequence RenderPurpleStickys(const Json& holder);
  void Notify(const std::string& key, std::string_view term, const std::string& number);

  Ref<legacy::PlayLook> look;  // knows whether free spins are on
  Ref<Object> _freeSpinBeginEffect, _freeSpinEndEffect, _wildStickysAnimationGO;
  float _freeSpinBeginEffectDuration = 3, _freeSpinEndEffectDuration = 2;  // seconds
  float _wildStickysAnimationDuration = 1.7f;
  Ref<DecorateSymbolCollection> _wildStickys, _purpleStickys, _celebrateSymbols;
  Ref<ReelEffects> _reelEffects;
  std::string wild = "W", wildReel = "D";  // what lies under a covered cell, and under a covered reel
  float _reelAccelerateInterval = 0.7f;    // seconds more for a reel that is expected
  Injected<legacy::EventBus> _bus;
  Injected<slots::GameDataSource> _dataSource;
  Injected<legacy::GameSessionRecord> _record;
  Injected<legacy::WidgetLocator> _widgets;

  Ref<legacy::Reel> _expected;
  std::vector<int> _accelerateReels;      // of this spin
  std::vector<IntVector4> _adjcentRects;  // the scatters that hang together, from the first reel on

  BOOST_DESCRIBE_CLASS(EffectBeforeResultSlots, (legacy::Slots), (), (),
                       (look, _freeSpinBeginEffect, _freeSpinEndEffect, _wildStickysAnimationGO,
                        _freeSpinBeginEffectDuration, _freeSpinEndEffectDuration,
                        _wildStickysAnimationDuration, _wildStickys, _purpleStickys, _celebrateSymbols,
                        _reelEffects, wild, wildReel, _reelAccelerateInterval, _bus, _dataSource, _record,
                        _widgets))
};

}  // namespace tidewheel::hedgehog_arms
