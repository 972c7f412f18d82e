/*
 * Carries whole groups of fish over the world by moving their parent object, while the fish keep
 * their places in it. Move is the one step they share, and a freeze halts it. Two of the preludes
 * hand their shoals to CrossAsync, which removes each one past the far edge; the third moves
 * copies in Update and leaves the end to the fish. The road adds fish that swim by themselves,
 * wait at the roadside and are released after the crossing.
 */
#include "fishing/preludes/shoals.h"

#include "engine/object/world.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void ShoalFormation::Move(Object& shoal) const {
  if (!_isFrozen) shoal.SetPosition(shoal.Position() + shoal.Right() * (Speed * FrameTime()));
}

Task<> ShoalFormation::CrossAsync(std::vector<Ref<Object>> shoals) {
  const float edge = Game().WorldDimension().width / 2;
  while (!shoals.empty()) {
    for (const Ref<Object>& shoal : shoals) {
      Move(*shoal);
      // Measured along the way it goes: a shoal that heads left and is at x = -900 is 900 ahead.
      const float ahead = shoal->Right().x > 0 ? shoal->Position().x : -shoal->Position().x;
      if (ahead <= edge) continue;
      for (Fish* fish : shoal->GetAllInChildren<Fish>()) fish->Clear();
      shoal->Destroy();
    }
    co_await NextFrame();
    // Erasing waits until the loop over the list is done, since it would upset the iteration
    // there.
    std::erase_if(shoals, [](const Ref<Object>& shoal) { return !shoal; });
  }
}

void ScenePrelude_Transition::SetUp() {
  for (const EmitData& data : EmitDatas) {
    Object& shoal = *data.TsShoalOfFish;
    // The first start place serves one screen, the second two.
    shoal.SetLocalPosition(data.TsPosStart.at(Game().ScreenNumUsing() - 1)->LocalPosition());
    data.LastFishEnterWorld->EvtFishGenerated.Subscribe([this] { ++_shoalsComplete; }).EndWith(*this);
    if (!IsDepthAdvanceAuto) continue;
    // The first child keeps its depth and each next one gets a step less, so a shoal needs at
    // least one child here. It must happen before the markers become fish, which take over their
    // local place.
    for (float depth = shoal.Children().front()->LocalPosition().z; Object * fish : shoal.Children()) {
      fish->SetLocalPosition(AtDepth(fish->LocalPosition().XY(), depth));
      depth -= Defines::OffsetAdv_FishGlobleDepth;
    }
  }
}

Task<> ScenePrelude_Transition::RunAsync() {
  // This runs beside the crossing, and the first of the two to finish ends the prelude. There is
  // no time limit.
  EndWhenCaughtAsync().Forget();
  std::vector<Ref<Object>> shoals;
  for (const EmitData& data : EmitDatas) shoals.push_back(data.TsShoalOfFish);
  co_await CrossAsync(shoals);
}

Task<> ScenePrelude_Transition::EndWhenCaughtAsync() {
  while (_shoalsComplete < EmitDatas.size()) co_await NextFrame();
  // Only now does an empty sea mean that all were caught; earlier there may just be a gap before
  // the next fish comes.
  co_await EmptySeaAsync();
  EndPrelude();
}

void ScenePrelude_TransitionX::SetUp() {
  for (const Ref<Object>& shoal : TsShoalOfFish) {
    for (const Rect& screen : Game().Screens()) {
      _drifting.push_back(World::Get().Copy(*shoal, &GetObject()));
      _drifting.back()->SetPosition(shoal->Position() + screen.Center());
    }
    // The originals serve only as templates. They are switched off after the copying, so that the
    // copies are made from active ones.
    shoal->SetActive(false);
  }
}

void ScenePrelude_TransitionX::Update() {
  for (const Ref<Object>& shoal : _drifting) Move(*shoal);
}

void ScenePrelude_Road::SetUp() {
  GetObject().SetPosition(AtDepth(GetObject().Position().XY(), Defines::GlobleDepth_FishBase));
  const Vector3 toEdge{Game().WorldDimension().width / 2, 0};
  // In a world 1920 wide the first shoal moves 960 to the left, and the second as far to the
  // right.
  TsLineFish.at(0)->SetPosition(TsLineFish.at(0)->Position() - toEdge);
  TsLineFish.at(1)->SetPosition(TsLineFish.at(1)->Position() + toEdge);
}

Task<> ScenePrelude_Road::RunAsync() {
  LineRoadAsync().Forget();
  co_await CrossAsync(TsLineFish);
  // Set before the fish are let go: it ends the lining of the road, and keeps stop timers that
  // still run from halting a fish again.
  _isReleased = true;
  for (const Ref<Swimmer>& swimmer : _roadside) {
    if (!swimmer) continue;
    swimmer->GetObject().Add<FishDimenSetWhenEnterWorld>();
    // Different speeds break up the rows as they leave.
    swimmer->Speed *= Random::Float(0.9f, 1.5f);
    swimmer->Go();
  }
  co_await EmptySeaAsync();
}

Task<> ScenePrelude_Road::LineRoadAsync() {
  constexpr int fishOfOneSide = 160;
  const Rect world = Game().WorldDimension();
  const float speed = Prefab_FishCompositeRoad->swimmer().Speed;
  for (int pair = 0; pair < fishOfOneSide && !_isReleased; ++pair) {
    for (float side : {1.f, -1.f}) {
      // Both fish of a pair share a depth, and each pair lies a step before the last.
      const Vector3 from{RandomWithin(world.width / 2 - RoadToLeftRightSpace),
                         side * (world.height / 2 + RoadFishStartOffsetY),
                         -Defines::OffsetAdv_FishGlobleDepth * static_cast<float>(pair)};
      Swimmer& swimmer =
          SendFish(*Prefab_FishCompositeRoad, speed, GetObject().PointToWorld(from), side * -90).swimmer();
      swimmer.SetLiveDimension(10);
      _roadside.push_back(swimmer);
      // Distance by speed gives the time to swim: 384 at a speed of 96 takes 4 seconds. The small
      // spread in distance keeps the rows from being quite straight.
      StopAfterAsync(swimmer, Random::Float(RoadFishSwimDistance, RoadFishSwimDistanceMax) / speed).Forget();
    }
    co_await Seconds(Random::Float(0, 0.05f));
  }
}

Task<> ScenePrelude_Road::StopAfterAsync(Ref<Swimmer> swimmer, float seconds) {
  co_await Seconds(seconds);
  // A fish stopped after the release would stay where it is, and the sea wouldn't empty.
  if (swimmer && !_isReleased) swimmer->StopImm();
}

}  // namespace tidewheel::fishing
