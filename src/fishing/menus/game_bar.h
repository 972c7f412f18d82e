#pragma once

#include "engine/controls/touch/pointer.h"
#include "engine/inject/injected.h"
#include "engine/ui/assets.h"
#include "fishing/game/flying_coins.h"
#include "fishing/menus/player_records.h"
#include "shell/lobby/player.h"
#include "shell/scenes/game_leave_manager.h"

namespace tidewheel::fishing {

// The bar over the game, and the player's counters with the pop-ups of what he achieves.
class Moudle_scene : public Component {
 public:
  // It leads out of the game.
  void Setting_Click();
  void OK_Click();
  Task<> destory_Levelup();

 private:
  void Started() override;
  void Update() override;
  void Handle_GameStart();
  void CountHit(bool isKill);
  void Handle_FishKill(const Fish& fish);
  void AwardCups();
  void ShowTitle() const;
  Task<> PopUpAsync(Achieve achievement);

  Ref<Object> Prefab_Scene;        // the bar: of its buttons only "button/shezhi" is needed
  Ref<Object> Prefab_Achievement;  // its first Text is told what was achieved
  Ref<Object> Holder;              // of both
  Ref<Object> go_levelUP;          // may be none
  Ref<Moudle_FileRead> Ref_Module_FileRead;
  std::vector<Sprite> TitleSprites;  // for the bar's "称号": from the levels 0, 5, 10, 20 and 30 on
  InjectedIfBound<shell::GameLeaveManager> _leaveManager;
  InjectedIfBound<shell::IPlayer> _player;
  Ref<Object> _bar, _popUp;
  bool _hasEveryFish = false;
  bool _hasCounted = true;  // a hit or a kill, since the cups were last awarded
  int64_t _score = 0;       // when they were

  BOOST_DESCRIBE_CLASS(Moudle_scene, (Component), (Setting_Click, OK_Click), (),
                       (Prefab_Scene, Prefab_Achievement, Holder, go_levelUP, Ref_Module_FileRead,
                        TitleSprites, _leaveManager, _player))
};

// A reward on the bar that is collected once. It has a blinking "Sprite", and a "FlyingCoin".
class Lingqu : public Component, public IPointerPress {
 public:
  bool isLing = false;  // it was collected

 private:
  void PointerPressed(const PointerEvent& event) override;
  Task<> TidyUpAsync();

  Ref<FlyingCoinManager> flycoin;
  std::vector<Ref<Object>> ServerTime;  // the pieces of the clock that shows from then on

  BOOST_DESCRIBE_CLASS(Lingqu, (Component), (), (), (flycoin, ServerTime))
};

}  // namespace tidewheel::fishing
