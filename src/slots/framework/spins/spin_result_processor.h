#pragma once

#include <string>
#include <vector>

#include "engine/inject/injected.h"
#include "engine/object/component.h"
#include "slots/framework/spins/spin_result.h"

namespace tidewheel::slots {

// Turns the amounts of a result, which are those at the standard bet, into those at the player's: the ones
// that all titles have, and the ones that this title names in its scene.
class SpinResultProcessor {
 public:
  // From now on also this one, in each event of the type that its way begins with. It leads through objects
  // and lists: "battle.rounds[].win". Only whole numbers are amounts: other prizes are named, or multiply.
  void Add(std::string way) { _own.push_back(std::move(way)); }

  // In place, once for each result. `pendingWin` is what the bet has won before it.
  void Process(SpinResult& result, int64_t bet, int64_t pendingWin) const;

 private:
  std::vector<std::string> _own;
};

// In the scene of a title: the amounts of its own events, {"amounts": ["battle.win[]", "wheel.prizes[]"]}.
class ConvertedAmounts : public Component {
  void Started() override {
    for (const std::string& way : amounts) _processor->Add(way);
  }

  std::vector<std::string> amounts;
  Injected<SpinResultProcessor> _processor;

  BOOST_DESCRIBE_CLASS(ConvertedAmounts, (Component), (), (), (amounts, _processor))
};

}  // namespace tidewheel::slots
