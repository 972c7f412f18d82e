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
  // and lists: "battle.rounds[].win".
  void Add(std::string way) { _amounts.push_back(std::move(way)); }
  // The same where amounts stand among other prizes, which are named, or multiply: only whole numbers are
  // amounts there.
  void AddPrizes(std::string way) { _prizes.push_back(std::move(way)); }

  // In place, once for each result. `pendingWin` is what the bet has won before it.
  void Process(SpinResult& result, int64_t bet, int64_t pendingWin) const;

 private:
  std::vector<std::string> _amounts, _prizes;
};

// In the scene of a title: the amounts of its own events, {"amounts": ["battle.win[]"]}, and the lists that
// have other prizes too, {"prizes": ["wheel.sectors[]"]}.
class ConvertedAmounts : public Component {
  void Started() override {
    for (const std::string& way : amounts) _processor->Add(way);
    for (const std::string& way : prizes) _processor->AddPrizes(way);
  }

  std::vector<std::string> amounts, prizes;
  Injected<SpinResultProcessor> _processor;

  BOOST_DESCRIBE_CLASS(ConvertedAmounts, (Component), (), (), (amounts, prizes, _processor))
};

}  // namespace tidewheel::slots
