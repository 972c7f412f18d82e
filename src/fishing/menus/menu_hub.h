#pragma once

#include "engine/object/object.h"
#include "engine/stream/event.h"

namespace tidewheel::fishing {

// What the menus of a phone share: the events by which they open each other, and the backdrop behind them.
class Moudle_main : public Component {
 public:
  // That of the active scene. Throws GoneError when it has none.
  static Moudle_main& Singlton();

  void ShowBackdrop(bool isShown);
  // Behind the backdrop, has that window open.
  void Open(Event<>& window);
  bool IsAtStartScreen() const { return iState == 0; }

  // Says "456" to the test endpoint and waits for an answer, holding up the game. Throws std::runtime_error
  // when that can't be reached.
  void SocketConnect() const;

  int iState = 0;  // 1 once the start screen was left
  Event<> EvtGameStart, EvtBackStart;
  Event<> EvtSceneSelect, EvtHelp, EvtRank, EvtSetting, EvtAchievement, EvtRecharge, EvtShop,
      EvtEveryDayReward;

 private:
  Ref<Object> Prefab_Black;  // may be none
  std::string TestAddress = "127.0.0.1";
  int TestPort = 0;
  Ref<Object> _backdrop;

  BOOST_DESCRIBE_CLASS(Moudle_main, (Component), (SocketConnect), (), (Prefab_Black, TestAddress, TestPort))
};

}  // namespace tidewheel::fishing
