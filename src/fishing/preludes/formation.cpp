/*
 * Runs the life of a formation: Go prepares it, then starts its script and, if there is a limit, a
 * clock beside it. Whichever finishes first ends the prelude. The script makes its fish here as
 * children of the formation, without their own steering. The other two components pass a freeze on
 * to a prelude, and swap a marker for a real fish when it comes near the world.
 */
#include "fishing/preludes/formation.h"

#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void Formation::Go() {
  SetUp();
  RunToEndAsync().Forget();
  if (TimeLimit > 0) LimitTimeAsync().Forget();
}

Task<> Formation::RunToEndAsync() {
  co_await NextFrame();
  co_await RunAsync();
  EndPrelude();
}

Task<> Formation::LimitTimeAsync() {
  co_await Seconds(TimeLimit);
  EndPrelude();
}

void Formation::EndPrelude() {
  // The flag is set before the event is raised, so a listener that ends the prelude again, or the
  // script or clock that comes second, finds nothing to do.
  if (std::exchange(_isEnded, true)) return;
  Evt_PreludeEnd.Raise();
  Game().FishGenerator->KillAllImmediate();
  GetObject().Destroy();
}

Task<> Formation::EmptySeaAsync() {
  while (Game().NumFishAlive > 0) co_await NextFrame();
}

// If there are never more than two fish alive at once, this doesn't end, and only the time limit
// can end the prelude.
Task<> Formation::FilledAndEmptySeaAsync() {
  while (Game().NumFishAlive <= 2) co_await NextFrame();
  co_await EmptySeaAsync();
}

Fish& Formation::MakeFish(const Fish& prefab, float speed) {
  Fish& fish = World::Get().Copy(prefab, &GetObject());
  fish.ClearAI();
  fish.swimmer().Speed = speed;
  return fish;
}

Fish& Formation::SendFish(const Fish& prefab, float speed, Vector3 from, float angle) {
  Fish& fish = MakeFish(prefab, speed);
  fish.GetObject().SetPosition(from);
  fish.GetObject().SetRotation(AboutZ(angle));
  fish.swimmer().Go();
  return fish;
}

void ScenePreludeEx_Freeezebomb::Created() {
  const Ref<ScenePrelude> prelude = GetObject().Get<ScenePrelude>();
  // Without a prelude on the same object there is nobody to tell, so nothing is subscribed.
  if (!prelude) return;
  Game().EvtFreezeBombActive.Subscribe([prelude] { prelude->Pause(); }).EndWith(*this);
  Game().EvtFreezeBombDeactive.Subscribe([prelude] { prelude->Resume(); }).EndWith(*this);
}

void FishGenerateWhenEnterWorld::Started() {
  // A radius of 50 and a scale of 3 widen the world by 150.
  _bornArea = Grown(Game().WorldDimension(), Prefab_Fish->swimmer().BoundCircleRadius * BornDimScaleE);
}

void FishGenerateWhenEnterWorld::Update() {
  Object& marker = GetObject();
  if (!_bornArea.Contains(marker.Position().XY())) return;
  // The fish gets the marker's parent, so it moves on with the shoal, and the marker's local
  // place, rotation and scale below fit it unchanged.
  Fish& fish = World::Get().Copy(*Prefab_Fish, marker.Parent());
  if (IsClearAI) fish.ClearAI();
  fish.swimmer().SetLiveDimension(10000);  // it can't leave before it has been there
  fish.AniSprite().PlayDefault(Time::Now());
  Object& object = fish.GetObject();
  object.Add<FishDimenSetWhenEnterWorld>();
  object.SetLocalPosition(marker.LocalPosition());
  object.SetLocalRotation(marker.LocalRotation());
  object.SetLocalScale(marker.LocalScale());
  marker.Call("Msg_FishGenerateWhenEnterWorld_Generated", Ref(fish));
  EvtFishGenerated.Raise(fish);
  // The marker goes last, since the message and the event above are both sent through it.
  marker.Destroy();
}

}  // namespace tidewheel::fishing
