#pragma once

#include "engine/ui/graphics/image.h"
#include "fishing/game/fish.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

// Where a lock marks a fish, and where locked guns aim.
Vector2 LockPointOf(const Fish& fish);

// Beside a seat: chooses fish, and keeps a marker on them. When its fish dies or leaves, it goes on to the
// next by itself, or unlocks. During a change of scene it is off.
class Player_FishLocker : public Component {
 public:
  // A fish on the seat's screen, of the next lockable kind that has one there. With none, nothing changes.
  Fish* Lock();
  // Wherever that is.
  void Lock(Fish& fish);
  void UnLock();

  Event<Fish&, Player&> EvtRelock;        // it went on by itself
  Event<Fish&, Player&> EvtTargetOnFish;  // the marker has arrived
  Event<> EvtTargetLeaveFish;
  Event<Player&> EvtUnlock;
  bool IsLockable = true;

 private:
  enum class Marker { Free, Gliding, Holding, Returning };

  void Created() override;
  void Update() override;
  bool KeepsTarget() const;
  void GoOn();
  void Begin(Marker state);
  bool GlideTo(Vector2 goal);

  Ref<Object> TsTargeter;
  Ref<Image> Spr_Target, Spr_TargetMoving;
  std::vector<Sprite> TargetSprites, TargetMovingSprites;  // by seat; they go round
  Ref<Player> _seat;
  Ref<Fish> _target;
  size_t _nextKind = 0;
  Marker _state = Marker::Free;
  Vector2 _from;
  float _seconds = 0;  // in this state

  BOOST_DESCRIBE_CLASS(Player_FishLocker, (Component), (), (),
                       (TsTargeter, Spr_Target, Spr_TargetMoving, TargetSprites, TargetMovingSprites))
};

struct FishRelateCard {
  Ref<Fish> Prefab;
  Sprite Picture;
};
BOOST_DESCRIBE_STRUCT(FishRelateCard, (), (Prefab, Picture))

// Beside a locker: a card with the locked fish circles at the seat. For a kind without a picture it keeps the
// last.
class Ef_FishLocker : public Component {
 private:
  void Created() override;
  Task<> CircleAsync();

  std::vector<FishRelateCard> FishAndCard;
  Ref<Object> Card;  // hidden
  Ref<Image> CardPicture;
  Task<> _circling;

  BOOST_DESCRIBE_CLASS(Ef_FishLocker, (Component), (), (), (FishAndCard, Card, CardPicture))
};

}  // namespace tidewheel::fishing
