#pragma once

#include "account/items/inventory_data_source.h"
#include "engine/animate/animator.h"
#include "net/calls/server_calls.h"
#include "shell/dialogs/dialog_window.h"
#include "slots/framework/game_data_source.h"
#include "slots/legacy/scenery/showing.h"
#include "widgets/time/count_down.h"

namespace tidewheel::fenlight_heroes {

// What the server tells of one throw.
struct DiceThrow {
  Json result;              // the faces
  std::string last_result;  // what they count as: "big", "small" or "push"
  int64_t win = 0;          // that is at stake now; 0: it is lost
  bool dice_end = false;    // it was the last one
};
BOOST_DESCRIBE_STRUCT(DiceThrow, (), (result, last_result, win, dice_end))

// The three things to bet on, and the call that has the dice thrown.
class MarshHeroesDiceGameBetCtr : public Component {
 public:
  // Which of them the player taps; none if he closes the table instead.
  Task<std::optional<std::string>> BetAsync(Ref<Button> close);
  // None when there is no result, for whatever reason: then it is for the player to decide what he does next.
  Task<std::optional<DiceThrow>> ThrowAsync(std::string bet);
  void Restore();

 private:
  Ref<Button> _big, _small, _push;
  legacy::Objects _hintEffects;  // seen while a bet is awaited
  Ref<Object> _betCoins;         // lie on the chosen one
  bool _isFake = false;          // where developers log: throws these, in turn, and asks no server
  std::vector<DiceThrow> _test;
  size_t _currentIndex = 0;
  Injected<net::EventQueueHttpClient> _httpClient;
  Injected<net::GameSyncService> _session;
  Injected<account::InventoryDataSource> _inventory;

  BOOST_DESCRIBE_CLASS(MarshHeroesDiceGameBetCtr, (Component), (), (),
                       (_big, _small, _push, _hintEffects, _betCoins, _isFake, _test, _httpClient, _session,
                        _inventory))
};

// A strip with the last results.
class MarshHeroesDiceResultDisplayContainer : public Component {
 public:
  void Render(const std::string& result);

 private:
  std::map<std::string, Ref<Object>> _dictionary;  // what stands for each; its first child slides in
  Ref<Object> _container;
  float _width = 0;  // of an entry
  int _count = 0;

  BOOST_DESCRIBE_CLASS(MarshHeroesDiceResultDisplayContainer, (Component), (), (),
                       (_dictionary, _container, _width))
};

// The player may gamble what he has won on two dice, again and again until he leaves or loses. The server
// throws them and keeps the money.
class MarshHeroesDiceGame : public Component {
 public:
  // Ends when the table is closed, or wasn't wanted.
  Task<> PlayAsync(Json offer);

 private:
  Task<bool> IsAcceptedAsync();
  // What has become of the stake when he leaves.
  Task<int64_t> PlayTableAsync(int64_t stake);
  void ShowWin(int64_t win);
  Task<std::optional<std::string>> RollDice();
  Task<> DisplayResult(DiceThrow thrown);
  void Close();

  Ref<Button> _closeBtn, _startDiceBtn, _skipDiceBtn, _skipDiceBtn2;
  Ref<MarshHeroesDiceGameBetCtr> _betCtr;
  Ref<MarshHeroesDiceResultDisplayContainer> _displayContainer;
  Ref<Text> _totalWin, _totalWin1;  // on the table, and on the offer
  Ref<Object> _selectPanel, _gamePanel;
  Ref<Animator> _diceAnim;
  Ref<widgets::RemainTimeObserver> _remainTimeObserver;
  int _delayInterval = 10;  // seconds that the offer waits
  std::vector<Ref<Image>> _miniDice, _bigDice;
  std::map<std::string, Sprite> _miniDiceMap, _bigDiceMap;  // by face
  Injected<shell::DialogWindow::Factory> _dialogFactory;
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(MarshHeroesDiceGame, (Component), (), (),
                       (_closeBtn, _startDiceBtn, _skipDiceBtn, _skipDiceBtn2, _betCtr, _displayContainer,
                        _totalWin, _totalWin1, _selectPanel, _gamePanel, _diceAnim, _remainTimeObserver,
                        _delayInterval, _miniDice, _bigDice, _miniDiceMap, _bigDiceMap, _dialogFactory,
                        _game))
};

}  // namespace tidewheel::fenlight_heroes
