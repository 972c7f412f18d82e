#pragma once

#include "slots/kit/scatter_slots.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/common/panels/counting_panel.h"

namespace tidewheel::gold_reels {

// Five reels that pay, and behind each a golden one. The second half of its reels are those.
class OceanDoorsSlots : public legacy::TreasureSlots {
 public:
  // Gold rises before the column, and sinks again. One that isn't there is logged, and takes no time.
  TweenSequence Shine(int column) const;

 private:
  void BeforeSpin() override;
  TweenSequence RenderBeforeResult() override;
  Steps CreateSpinRenderTasks() override;
  legacy::RenderTaskRef Next_RenderIfLuckyReel();
  legacy::RenderTaskRef Next_RenderIfMerge();
  TweenSequence Merge(const slots::Positions& cells);
  void TurnToGold(int column);

  legacy::CountingPanel _luckyForecast;
  std::vector<Ref<Object>> goldReelEffects;  // for each column, with a clip of 1.7 s
  std::vector<std::string> goldBlock;        // what a column is when it is all gold, the lowest first
  Ref<Object> mergeEffect;                   // what merged symbols become: a template
  Injected<legacy::GameSessionRecord> _record;
  Injected<legacy::PlayLook> _look;
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(OceanDoorsSlots, (legacy::TreasureSlots), (), (),
                       (_luckyForecast, goldReelEffects, goldBlock, mergeEffect, _record, _look, _game))
};

}  // namespace tidewheel::gold_reels
