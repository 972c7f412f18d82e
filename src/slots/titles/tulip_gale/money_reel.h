#pragma once

#include "slots/legacy/machine/reel.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/modes/play_look.h"

namespace tidewheel::tulip_gale {

// A single reel of amounts, "A1" to "A8", beside the machine. The higher half comes in free spins only.
class MoneyReel : public Component {
 public:
  void SetStatus(bool isActive);
  void Spin() { reel->Spin(); }
  void SetResult(const Json& result);  // the lowest first; it lands on that
  legacy::Symbol* Centre() const { return reel->GetSymbol(1); }
  Vector3 Place() const { return reel->CellCenter(1); }

 private:
  void Started() override;
  void SetReelMode(bool isFree);

  Ref<legacy::Reel> reel;
  legacy::Objects Dimmer, Indicator;  // seen while it rests, and while it is active
  Injected<legacy::PlayLook> _look;

  BOOST_DESCRIBE_CLASS(MoneyReel, (Component), (), (), (reel, Dimmer, Indicator, _look))
};

}  // namespace tidewheel::tulip_gale
