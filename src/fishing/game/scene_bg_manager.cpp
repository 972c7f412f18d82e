/*
 * Fills the screens with a background and replaces it, either at once or behind a moving wave.
 * Both ways share CurrentBGIdx and _currentBG, and a sweep does nothing until NewBG has made a
 * first background. During a sweep the old and the new one exist together, the new one cut off by
 * a masked curtain that grows with the wave. Only when the wave has arrived does the new one
 * become _currentBG.
 */
#include "fishing/game/scene_bg_manager.h"

#include "engine/object/world.h"
#include "engine/ui/graphics/mask.h"
#include "fishing/base/over_time.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {

namespace {

// Just behind the wave, so that what comes covers the old fish too.
constexpr float curtainDepth = Defines::GlobleDepth_SceneSweeper + 1;
constexpr float waveFadeSeconds = 1;

}  // namespace

void SceneBGManager::Started() {
  auto begin = [this] {
    if (IsNewBGWhenStartGame) NewBG();
  };
  Game().EvtMainProcess_StartGame.Subscribe(begin).EndWith(*this);
}

Object& SceneBGManager::CreateBG(const Object& prefab) {
  Object& background = World::Get().Make("BG", &GetObject());
  background.SetPosition({0, 0, Defines::GlobleDepth_SceneBackground});
  Game().CopyForEachScreen(prefab, background, Defines::GlobleDepth_SceneBackground);
  return background;
}

void SceneBGManager::NewBG(int bgIdx) {
  const auto count = static_cast<int>(Prefab_BackGrounds.size());
  if (count == 0) return;
  // With 5 backgrounds, index 7 gives 2. The check for an empty list above keeps the modulo from
  // dividing by 0.
  CurrentBGIdx = bgIdx < 0 ? static_cast<int>(Random::Int(0, count)) : bgIdx % count;
  if (_currentBG) _currentBG->Destroy();
  _currentBG = CreateBG(*Prefab_BackGrounds[CurrentBGIdx]);
  // The surface is made once and stays through later changes of background.
  if (!_surface && Prefab_Wave) _surface = World::Get().Copy(*Prefab_Wave, &GetObject());
}

Task<> SceneBGManager::SweepAsync() {
  if (!_currentBG) co_return;
  GameMain& game = Game();
  game.SoundMgr->PlayOneShot(game.SoundMgr->snd_Spindrift);
  // Has to move on before MakeFront, which takes the background from this index.
  CurrentBGIdx = (CurrentBGIdx + 1) % static_cast<int>(Prefab_BackGrounds.size());

  const float left = game.WorldDimension().x, right = -left;
  // Takes the world to be centred on x = 0. If it begins at -960, a single front runs from 960 to
  // -960; with more screens, two start at 960 and -960 and meet at 0.
  std::vector<Front> fronts{MakeFront(right, game.ScreenNumUsing() == 1 ? left : 0)};
  if (game.ScreenNumUsing() > 1) fronts.push_back(MakeFront(left, 0));
  co_await OverTime(UseTime, [&](float part) {
    for (const Front& front : fronts) Move(front, part);
  });

  // Until now the curtain has hidden the old fish. They must go before the background returns to
  // its own depth, or they would show again.
  game.FishGenerator->KillAllImmediate();
  std::exchange(_currentBG, fronts.front().background)->Destroy();
  // Takes it out of its curtain, which is destroyed below with all that is still in it. One
  // background is enough, as it has a copy for each screen; that of a second front goes with its
  // curtain.
  _currentBG->SetParent(&GetObject());
  _currentBG->SetPosition({0, 0, Defines::GlobleDepth_SceneBackground});
  for (const Front& front : fronts) front.curtain->Destroy();
  co_await OverTime(waveFadeSeconds, [&](float part) {
    for (const Front& front : fronts) SetAlphaBelow(*front.wave, 1 - part);
  });
  for (const Front& front : fronts) front.wave->Destroy();
}

SceneBGManager::Front SceneBGManager::MakeFront(float from, float to) {
  Object& wave = World::Get().Copy(*Prefab_TsSweeper, &GetObject());
  wave.SetRotation(RightToRotation({to - from, 0}));

  // It grows from the edge where the wave has begun, and what lies in it stays where it is.
  Object& curtain = World::Get().Make("Curtain", &GetObject());
  // The pivot is the edge that stays put: a wave going left starts at the right, so the box is
  // held by its right edge.
  curtain.SetBox({.pivot = {from > to ? 1.f : 0.f, 0.5f}, .position = {from, 0}});
  curtain.Add<Mask>();
  Object& background = CreateBG(*Prefab_BackGrounds[CurrentBGIdx]);
  background.SetParent(&curtain);
  background.SetPosition({0, 0, curtainDepth});
  return {wave, curtain, background, from, to};
}

void SceneBGManager::Move(const Front& front, float part) {
  const float x = Lerp(front.from, front.to, part);
  front.wave->SetPosition({x, 0, Defines::GlobleDepth_SceneSweeper});
  // From 960 to -960, half way is x = 0, and the curtain is 960 wide.
  front.curtain->SetSize({std::abs(x - front.from), Game().WorldDimension().height});
}

}  // namespace tidewheel::fishing
