#pragma once

#include "slots/legacy/record.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/rounds/hold_spin_slots.h"

namespace tidewheel::tower_of_hours {

// In free spins its three middle reels are one big reel. Results name the cells of its symbols "A1[3x3]_0" to
// "A1[3x3]_2" on each of the three. What is held there, they tell by the lowest cell of the first.
class BigReelRiduradevEdezSlots : public legacy::RiduradevEdezSlots {
 public:
  // The middle reels show other symbols then.
  void SetInBigReelGame(bool inBigReelGame);

 protected:
  void Started() override;
  slots::Layout GetReplacedResultSymbols(slots::Layout grid) const override;
  void RenderWinningPositions(const slots::Positions& positions) override;  // one frame for a big symbol

 private:
  std::vector<std::string> DrawSymbols(bool areBig) const;

  Ref<legacy::ReelLocker> locker;
  Ref<legacy::SymbolPool> MegaSymbolPool, NormalSymbolPool;             // of the middle reels
  legacy::Objects _middleAreaForgroundObjs, _middleAreaBackgroundObjs;  // without the big reel, and with it
  std::vector<std::string> _middleInitialSymbols{"A1", "A2", "A3", "A4", "B1", "B2", "B3", "B4"};
  Injected<legacy::GameSessionRecord> _record;

  bool _inBigReelGame = false;

  BOOST_DESCRIBE_CLASS(BigReelRiduradevEdezSlots, (legacy::RiduradevEdezSlots), (), (),
                       (locker, MegaSymbolPool, NormalSymbolPool, _middleAreaForgroundObjs,
                        _middleAreaBackgroundObjs, _middleInitialSymbols, _record))
};

}  // namespace tidewheel::tower_of_hours
