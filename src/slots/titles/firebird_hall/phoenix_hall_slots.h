#pragma once

#include "engine/controls/button.h"
#include "slots/titles/common/rounds/sticky_slots.h"
#include "slots/titles/firebird_hall/free_collector.h"

namespace tidewheel::firebird_hall {

// Symbols with a number stay during hold and spin. Each then brings a free spin, whose win it multiplies.
class PhoenixHallSlots : public legacy::StickyRoundSlots {
 protected:
  Steps CreateSpinRenderTasks() override;
  void ClearHeld() override;
  void AppendRenderIfWin(const TweenSequence& sequence) override;

 private:
  legacy::RenderTaskRef Next_RenderHoldSpin();
  Task<> RenderHoldSpin();
  Task<> RenderHoldSpinOnce(int round);
  Task<> RenderCollectFree();
  void Hold(const Json& cells);
  void SetHoldSpinIndicator(int spins);
  void SetCollected(int count);
  void AppendFreeWin(const TweenSequence& sequence, int64_t win);

  Ref<Button> _startRespinBtn;
  Ref<Object> _holdSpinPanel, _holdSpinHintPanel;  // the prompt, and how many respins are left
  Ref<Text> _holdSpinHintText;
  Ref<Object> _collectorPanel;  // how many symbols are held
  Ref<Text> _collectorTxt;
  int _initHoldSpinRemainsCount = 3;
  Ref<PhoenixHallFreeCollectorView> _freeCollectorPanel;
  Ref<Text> _freeWin;
  Injected<slots::GameDataSource> _dataSource;
  std::vector<Ref<legacy::Symbol>> _stickySymbols;  // the copies that are held
  int _collected = 0;

  BOOST_DESCRIBE_CLASS(PhoenixHallSlots, (StickyRoundSlots), (), (),
                       (_startRespinBtn, _holdSpinPanel, _holdSpinHintPanel, _holdSpinHintText,
                        _collectorPanel, _collectorTxt, _initHoldSpinRemainsCount, _freeCollectorPanel,
                        _freeWin, _dataSource))
};

}  // namespace tidewheel::firebird_hall
