#pragma once

#include <functional>

#include "slots/kit/message_notifier.h"
#include "slots/titles/common/rounds/sticky_slots.h"

namespace tidewheel::legacy {

// Hold and spin: a counter tells how many symbols are held, the notice "freeSpinIndicator" how many respins
// are left, and blocks of "merge_symbols" become one. What the rounds win is shown by an event of the title.
class RiduradevEdezSlots : public StickyWinSlots {
 public:
  std::function<TweenSequence()> BeforeStickyRounds;  // plays between the result and the first round

  void SetResult(const Layout& result) override { Slots::SetResult(GetReplacedResultSymbols(result)); }

 protected:
  void Started() override;
  void BeforeSpin() override;
  Steps CreateSpinRenderTasks() override;
  TweenSequence RenderRespin(int round) override;

  // Nothing shows as a win during the rounds.
  void RenderWinning(const Json& lines) override;
  void RenderWinningPositions(const slots::Positions& positions) override;
  void RenderAllWinningSymbols() override;

  // What the reels land on, with something plain beneath each held symbol.
  virtual Layout GetReplacedResultSymbols(Layout grid) const;
  TweenSequence RenderMergeSymbol(const Json& blocks);  // none without any

  slots::Positions _roundsStickySymbolPosList;  // all that are held
  bool inSticky = false;
  std::vector<std::string> replaceSymbolsForReels{"B3", "B3", "B3", "B3", "B3"};  // beneath held symbols

 private:
  TweenSequence RenderFeatureStart();
  TweenSequence RenderRound(int round);
  void SetInSticky(bool isIn);
  void Merge(const slots::Positions& cells);
  Symbol* HeldSymbol(core::IntVector2 cell) const;
  int RespinsLeft(int round) const;  // with that of this round
  MessageNotifier& Indicator() const { return _widgets->Resolve<MessageNotifier>("freeSpinIndicator"); }
  void SetFreeSpinIndicator(int count);

  int _riduradevEdezFirstFreeSpinCount = 3;
  Ref<Object> _collectedHintGO;
  Ref<Text> _collectNumberText;
  float MergeSymbolDuration = 0.5f;
  Injected<WidgetLocator> _widgets;

  BOOST_DESCRIBE_CLASS(RiduradevEdezSlots, (StickyWinSlots), (), (replaceSymbolsForReels),
                       (_riduradevEdezFirstFreeSpinCount, _collectedHintGO, _collectNumberText,
                        MergeSymbolDuration, _widgets))
};

}  // namespace tidewheel::legacy
