#pragma once

#include "slots/titles/common/motion/running_light.h"
#include "slots/titles/neon_encore/bonus_window.h"

namespace tidewheel::neon_encore {

// A cell of the board. Those whose type contains "credit" pay.
class ChaserItem : public Component {
 public:
  void SetUp(int64_t credit);
  TweenSequence Upgrade(int64_t credit);  // it turns around, and then has this one
  void Restore() { GetObject().SetLocalAngles({}); }

  bool Is(std::string_view kind) const { return type.find(kind) != std::string::npos; }
  int Order() const { return order; }  // among the credits of a round; -1: it has none
  int64_t Credit = 0;

 private:
  std::string type;
  int order = -1;
  Ref<Text> _creditTxt;

  BOOST_DESCRIBE_CLASS(ChaserItem, (Component), (), (), (type, order, _creditTxt))
};

// In each round a light runs over the board, and stops on a cell of the kind that the server has named. Then
// the credits rise.
class ZandrellesChaserBonusGame : public ZandrellesBonusWindow {
 private:
  Task<> Play(Json event) override;
  void Restore() override;
  Task<> RunChaserAsync(std::string target);
  TweenSequence UpdateCredit(const Json& credits);
  int64_t CreditOf(const ChaserItem& item, const Json& credits) const;
  double CalculateTime(int step) const;

  std::vector<Ref<ChaserItem>> _items;  // the places of the light
  Ref<legacy::RunningLight> _light;
  Ref<Object> _upgradePanel, _dimmer;
  Ref<Button> _startBtn;
  int _allSteps = 20;
  float _itemDuration = 0.05f, _maxTime = 0.5f;  // seconds

  BOOST_DESCRIBE_CLASS(ZandrellesChaserBonusGame, (ZandrellesBonusWindow), (), (),
                       (_items, _light, _upgradePanel, _dimmer, _startBtn, _allSteps, _itemDuration,
                        _maxTime))
};

// A light runs over a ring of prizes, ever slower, and stops on the one that the server has chosen.
class ZandrellesChaserPrizeBonusGame : public ZandrellesBonusWindow {
 private:
  Task<> Play(Json event) override;
  void Restore() override;

  std::vector<Ref<Text>> _credits;  // on the places of the light
  Ref<legacy::RunningLight> _light;
  Ref<Object> _dimmer;
  int _allSteps = 20;

  BOOST_DESCRIBE_CLASS(ZandrellesChaserPrizeBonusGame, (ZandrellesBonusWindow), (), (),
                       (_credits, _light, _dimmer, _allSteps))
};

}  // namespace tidewheel::neon_encore
