#pragma once

#include "fishing/base/persistent_data.h"
#include "fishing/game/fish.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

// Who kills a fish of one kind earns a slayer. That swims out from his seat, kills the first slayable fish
// that it touches, and pays him its odds times the score of the earning bullet. Until then it comes again
// after each change of scene and each restart.
class DragonSlayer : public Component {
 public:
  // Unless that of the seat still swims.
  void GenerateDragonSlayer(Player& seat);
  void On_FishExDragonSlayerTouchFish(Fish& touched, Player& owner);

 private:
  void Created() override;
  bool Earns(const Player& killer, const Fish& fish) const;
  int AverageOddsOfSlayable() const;
  void Handle_FishKilled(Player& killer, const Bullet& bullet, const Fish& fish);
  void WeighSlayable() const;
  void GenerateStored();
  void TakeAway(int seat);

  Ref<Fish> Prefab_FishToGenerateDragonSlayer;
  std::vector<Ref<Fish>> Prefab_SlayFish;
  int GenerateRate_SlayFish = 1000;  // their weight among the unique fish
  Ref<Fish> Prefab_DragonSlayer;     // a child of it has the FishEx_DragonSlayer
  Ref<Object> Ef_DragonKilled;       // removes itself
  Ref<Object> PrefabGO_EfBigViewer;
  std::vector<PlayersData<int64_t>> _scores =  // 0: the seat has no slayer
      PlayersData<int64_t>::Numbered("DragonSlayerScores", Defines::MaxNumPlayer);
  std::array<Ref<Fish>, Defines::MaxNumPlayer> _slayers;

  BOOST_DESCRIBE_CLASS(DragonSlayer, (Component), (), (),
                       (Prefab_FishToGenerateDragonSlayer, Prefab_SlayFish, GenerateRate_SlayFish,
                        Prefab_DragonSlayer, Ef_DragonKilled, PrefabGO_EfBigViewer))
};

// The blade of a slayer: it has a Sensor beside it, and a child "TextPlayerId".
class FishEx_DragonSlayer : public Component {
 public:
  Ref<Player> Owner;
  Ref<DragonSlayer> Creator;

 private:
  void Created() override;

  BOOST_DESCRIBE_CLASS(FishEx_DragonSlayer, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
