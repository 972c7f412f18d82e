#pragma once

#include "slots/kit/bonus/decided_pick.h"
#include "slots/reel_set/game_state_renderer.h"
#include "slots/titles/dragon_playhouse/nest_parts.h"

namespace tidewheel::dragon_playhouse {

// Coins are picked in three stages. A dragon raises the multiplier and grants one more pick. Once the player
// has let 10 s pass, further ones are made for him, a second apart, until he picks again.
class DragonNestCoinPickGame : public Component {
 public:
  // Plays {"multiplier_sequence", "result"} in the colour of that egg.
  Task<> Render(Json data, int selection);

 private:
  Task<> FlyInAsync();
  Task<> PickAllAsync();

  std::vector<Ref<DragonNestCoin>> coins;
  Ref<Text> restOfPickHint;  // its icons: 0 to 6, and the sign between two of them
  Ref<MultiplierTextController> multiplierController;
  Ref<RollController> rollController;

  legacy::DecidedPick _pick;
  bool _doAutoFlip = false;

  BOOST_DESCRIBE_CLASS(DragonNestCoinPickGame, (Component), (), (),
                       (coins, restOfPickHint, multiplierController, rollController))
};

// The state "dragon_nest". The player chooses an egg, or after 10 s one is chosen for him; the spin that
// follows is a pick of coins.
class ZuvDragonNestGame : public Component, public slots::IGameStateRenderer {
 public:
  std::string Name() const override { return "dragon_nest"; }
  void SetActive(bool active) override { GetObject().SetActive(active); }
  void Destroy() override { GetObject().Destroy(); }
  // Without data there is nothing to choose.
  void RenderInitial(const Json& initialData) override;
  // Ends when the server has accepted the egg, which may have been before.
  Task<> StartRender() override;
  slots::RenderTaskRef RenderResult(const Json& result) override;

 private:
  Task<> ChooseAsync();
  void Mark(int egg);  // as the one that is chosen
  Task<> RenderAsync(Json result);

  Ref<Object> eggs;
  std::vector<Ref<DragonNestEgg>> dragonEggs;
  Ref<DragonNestCoinPickGame> coinPickGame;
  Ref<RollController> rollController;
  Injected<IStakes> _stakes;

  int _selection = -1;
  Task<> _choice;

  BOOST_DESCRIBE_CLASS(ZuvDragonNestGame, (Component), (), (),
                       (eggs, dragonEggs, coinPickGame, rollController, _stakes))
};

}  // namespace tidewheel::dragon_playhouse
