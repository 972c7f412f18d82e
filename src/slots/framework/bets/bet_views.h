#pragma once

#include "engine/controls/button.h"
#include "engine/controls/toggle.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "slots/framework/bets/bet_manager.h"
#include "widgets/hints/tool_tip.h"

namespace tidewheel::slots {

// The bet, red when it can't be played, and the buttons that change it. A grey one says why it does nothing.
class BetView : public Component {
 private:
  void Started() override;
  void Step(const Ref<Button>& button, bool (BetManager::*step)(), widgets::TipType tip, const char* refusal);

  Ref<Text> bet;
  Ref<Button> increase, decrease, setMax;
  Ref<AlphaGroup> group;
  Injected<widgets::ToolTip::Factory> _toolTipFactory;
  Injected<BetManager> _betManager;
  Ref<widgets::ToolTip> _tip;  // the latest

  BOOST_DESCRIBE_CLASS(BetView, (Component), (), (),
                       (bet, increase, decrease, setMax, group, _toolTipFactory, _betManager))
};

// Shown in the games of one currency only.
class BetTypeVisibleView : public Component {
 private:
  void Started() override { GetObject().SetActive(_betManager->BetType() == type); }

  net::CurrencyType type = net::CurrencyType::Gem;
  Injected<BetManager> _betManager;

  BOOST_DESCRIBE_CLASS(BetTypeVisibleView, (Component), (), (), (type, _betManager))
};

// Lets the player choose a boost for his wins, which his bet costs as many times more.
class BoostSelectView : public Component {
 public:
  struct BoostButton {
    Ref<Toggle> boostToggle;
    double boostValue = 1;
  };

 private:
  void Created() override;

  Ref<AlphaGroup> canvasGroup;
  std::vector<BoostButton> boosts;
  Injected<GameDataSource> _gameDataSource;

  BOOST_DESCRIBE_CLASS(BoostSelectView, (Component), (), (), (canvasGroup, boosts, _gameDataSource))
};
BOOST_DESCRIBE_STRUCT(BoostSelectView::BoostButton, (), (boostToggle, boostValue))

}  // namespace tidewheel::slots
