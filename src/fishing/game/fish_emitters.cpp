/*
 * Lets out a group behind a bare Swimmer that has no Fish, so it is neither counted nor caught.
 * MakeLeader announces it to the game; MakeFollower copies the prefab and strips its AI, so that a
 * following one can take over. The flock is let out within one call, while the queue runs as a
 * task over many frames and can be cancelled.
 */
#include "fishing/game/fish_emitters.h"

#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "fishing/base/plane.h"
#include "fishing/game/fish_ai.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

namespace {

Swimmer& MakeLeader(const Fish& like) {
  Object& object = World::Get().Make("Leader_" + like.GetObject().Name(), &Game().FishGenerator->GetObject());
  auto& leader = object.Add<Swimmer>();
  like.swimmer().CopyDataTo(leader);
  Game().EvtLeaderInstance.Raise(leader);
  object.Add<DestroyWhenSwimmerOut>();
  return leader;
}

Fish& MakeFollower(const Fish& prefab) {
  Fish& fish = World::Get().Copy(prefab, &Game().FishGenerator->GetObject());
  fish.ClearAI();
  return fish;
}

}  // namespace

void FishEmitter_Flock::Generate() {
  Swimmer& leader = MakeLeader(*Prefab_Fish);
  Release(leader);
  // The number drawn includes the leader: 4 gives 3 fish.
  for (int64_t left = Random::Int(NumMin, NumMax + 1) - 1; left > 0; --left) {
    Fish& fish = MakeFollower(*Prefab_Fish);
    fish.GetObject().Add<FishAI_Flock>().SetLeader(leader);
    Release(fish.swimmer());
  }
  GetObject().Destroy();
}

void FishEmitter_Flock::Release(Swimmer& swimmer) const {
  swimmer.GetObject().Add<FishDimenSetWhenEnterWorld>();
  swimmer.SetLiveDimension(Radius / swimmer.BoundCircleRadius * 2);
  // The disc is smaller by the swimmer's own circle, so that this lies wholly within the cloud.
  const Vector2 place = GetObject().Position().XY() + RandomInDisc(Radius - swimmer.BoundCircleRadius);
  Game().FishGenerator->SendOff(swimmer, place, GetObject().Right().XY());
}

void FishEmitter_Queue::Created() {
  auto stop = [this] {
    // The task works on this emitter, so it is stopped before that is destroyed.
    _releasing.Cancel();
    GetObject().Destroy();
  };
  Game().EvtStopGenerateFish.Subscribe(stop).EndWith(*this);
}

Task<> FishEmitter_Queue::ReleaseAsync() {
  const int64_t count = Random::Int(NumMin, NumMax + 1);
  co_await NextFrame();
  const Ref<Swimmer> leader = MakeLeader(*Prefab_Fish);
  Release(*leader);

  const float gap = Distance + 2 * leader->BoundCircleRadius;
  Ref<Fish> before;
  for (int place = 1; place <= count; ++place) {
    // The wait makes the gap: 153.6 at a speed of 192 is 0.8 s. The third fish then gets a
    // DistanceToLeader of 460.8 and turns 2.4 s after the leader.
    co_await Seconds(gap / Fish_Speed);
    if (!leader) break;
    Fish& fish = MakeFollower(*Prefab_Fish);
    // A cleared fish has given back its look, and AniSprite would fetch it a new one; hence the
    // test of Attackable.
    if (before && before->Attackable) fish.AniSprite().PlayDefault(before->AniSprite().ClipTime());
    auto& follow = fish.GetObject().Add<FishAI_Follow>();
    follow.SetTarget(*leader);
    follow.DistanceToLeader = gap * static_cast<float>(place);
    Release(fish.swimmer());
    before = fish;
  }

  // Only now may the leader turn: all are there to follow.
  co_await NextFrame();
  if (leader) {
    Wandering& wandering = leader->GetObject().Add<FishAI_FreeSwimSingle>();
    wandering = {Fish_RotateAngleRndRange, Fish_RotateInterval, Fish_RotateIntervalRndRange};
  }
  GetObject().Destroy();
}

void FishEmitter_Queue::Release(Swimmer& swimmer) const {
  swimmer.Speed = Fish_Speed;
  swimmer.RotateSpd = Fish_RotateSpd;
  Game().FishGenerator->SendOff(swimmer, GetObject().Position().XY(), GetObject().Right().XY());
}

}  // namespace tidewheel::fishing
