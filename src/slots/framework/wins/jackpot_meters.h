#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "slots/framework/game_data_source.h"

namespace tidewheel::slots {

// Prizes that are a fixed multiple of the bet, and follow it.
class JackpotValueSetter : public Component {
 public:
  struct JackpotConfig {
    Ref<Text> _valueTxt;
    int _multiple = 0;
    bool withUnit = false;  // the short form: 1.5K
  };
  // What doesn't fit a number is a fixed, very large one.
  static int64_t CalculateWithCheckOverflow(int64_t bet, int multiple);

 private:
  void Started() override;
  void Refresh(int64_t bet);

  std::vector<JackpotConfig> _jackpot;
  bool withUnit = false;  // for all of them
  Injected<GameDataSource> _gameDataSource;

  BOOST_DESCRIBE_CLASS(JackpotValueSetter, (Component), (), (), (_jackpot, withUnit, _gameDataSource))
};
BOOST_DESCRIBE_STRUCT(JackpotValueSetter::JackpotConfig, (), (_valueTxt, _multiple, withUnit))

}  // namespace tidewheel::slots
