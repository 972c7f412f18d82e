#pragma once

#include "engine/ui/graphics/image.h"
#include "fishing/base/persistent_data.h"
#include "fishing/game/fish.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

// Each seat collects a set of kinds. One that it still lacks is harder to kill, and what that has cost comes
// back as a bonus when the set is complete. What a seat has collected is kept from run to run, until the
// bonus is paid.
class FishGather : public Component {
 public:
  int CountFishNeedGather() const { return static_cast<int>(Prefab_GatherFishAry.size()); }

  // With the place of the kind in the set: those that a seat has when the game starts, and each new one.
  Event<Player&, int> EvtPlayerGatherFishInited, EvtPlayerGatherFishActive;
  Event<Player&> EvtPlayerGatheredAllFish;
  Event<Player&, int64_t> EvtPayBonus;
  float TimeDelayBonus = 4;

 private:
  void Created() override;
  void Started() override;
  void TellStoredKinds();
  bool HasGathered(const Player& seat, int gatherIdx) const;
  bool HasGatheredAll(const Player& seat) const;
  std::optional<int> LackedBy(const Player& seat, const Fish& fish) const;
  void Handle_FishKilled(Player& killer, const Bullet& bullet, const Fish& fish);
  void ClearSeat(int seat);
  Task<> PayLaterAsync(Ref<Player> seat);

  std::vector<Ref<Fish>> Prefab_GatherFishAry;  // at most 32
  int OddAdditivePerFish = 10;
  std::vector<PlayersData<uint32_t>> _gathered =  // a bit for each kind
      PlayersData<uint32_t>::Numbered("PlayerGatheredFishRecs", Defines::MaxNumPlayer);
  std::vector<PlayersData<int64_t>> _bonus =
      PlayersData<int64_t>::Numbered("PlayerGatheredScore", Defines::MaxNumPlayer);
  double _restsUntil = 0;

  BOOST_DESCRIBE_CLASS(FishGather, (Component), (TimeDelayBonus), (),
                       (Prefab_GatherFishAry, OddAdditivePerFish))
};

// Behind a FishGather on its object: shows at each seat what that has collected, and its bonus.
class Ef_FishGather : public Component {
 private:
  struct Board {
    Ref<Object> object;
    std::vector<Ref<Image>> icons;
  };

  void Created() override;
  void MakeBoards();
  Board* PutIcon(Player& seat, int gatherIdx);
  void Evt_PlayerGatherFishActive(Player& seat, int gatherIdx);
  void Evt_PayBonus(Player& seat, int64_t bonus);
  Task<> BlinkIconsAsync(std::vector<Ref<Image>> icons, float seconds, bool thenRemove);

  Ref<Image> PrefabSpr;
  std::vector<Sprite> Sprites;  // these two by the place in the set
  std::vector<Vector3> LocalPoss;
  Ref<Object> PrefabGO_BGGatherView;
  Vector3 LocalPlayerPos_BGGatherView{148.41f, 29.32f, -34.56f};  // in the seat's "UI_CreditBoard"
  float Duration_FinishPad = 5;
  Ref<Object> PrefabGO_EfBackground;  // the panel at the seat; may be none
  Ref<Object> PrefabGO_EfBigViewer;
  std::string Snd_GetPrize;
  Ref<FishGather> _gather;
  std::array<Board, Defines::MaxNumPlayer> _boards;

  BOOST_DESCRIBE_CLASS(Ef_FishGather, (Component), (), (),
                       (PrefabSpr, Sprites, LocalPoss, PrefabGO_BGGatherView, LocalPlayerPos_BGGatherView,
                        Duration_FinishPad, PrefabGO_EfBackground, PrefabGO_EfBigViewer, Snd_GetPrize))
};

}  // namespace tidewheel::fishing
