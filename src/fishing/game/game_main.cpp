#include "fishing/game/game_main.h"

#include "core/screen/layer_sorter.h"
#include "core/text/number_text.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "fishing/base/plane.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/player.h"
#include "fishing/game/scene_bg_manager.h"
#include "fishing/game/scene_prelude.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {

namespace {

constexpr double pauseAfterSweep = 0.3, preludeCheckInterval = 0.1;

}  // namespace

bool GameMain::IsEditorShutdown() {
  return !_singleton || _singleton->_isQuitting || !_singleton->GetObject().IsActiveInTree();
}

void GameMain::Created() {
  _singleton = this;
  ArcIO = cabinet::IPelkControlIOSinglton::Get();
  _setting = GetObject().GetNeeded<BackStageSetting>();
  _setting->TryNewPersistentDatas();
  _layout = GunLayout::Of(_setting->GunLayoutType_.Val());
  _world = Defines::WorldDimensionUnit;
  _world.x *= static_cast<float>(_layout.screens);
  _world.width *= static_cast<float>(_layout.screens);
  for (int kind = 0; Fish * prefab : FishGenerator->Prefab_FishAll()) prefab->TypeIndex = kind++;
  if (GameSpeed != 1) Time::SetScale(GameSpeed);
}

void GameMain::Started() {
  if (IsAutoStart) StartSoonAsync().Forget();
}

// All of the scene has started by then, and listens.
Task<> GameMain::StartSoonAsync() {
  co_await NextFrame();
  StartGame();
}

void GameMain::Destroyed() {
  _state = State::Idle;
  if (GameSpeed != 1) Time::SetScale(1);
  BSSetting().Save();
}

std::vector<Rect> GameMain::Screens() const {
  std::vector<Rect> screens(_layout.screens, Defines::WorldDimensionUnit);
  for (float x = _world.x; Rect & screen : screens) screen.x = std::exchange(x, x + screen.width);
  return screens;
}

std::vector<Ref<Object>> GameMain::CopyForEachScreen(const Object& prefab, Object& parent,
                                                     float depth) const {
  std::vector<Ref<Object>> copies;
  for (const Rect& screen : Screens()) {
    copies.push_back(World::Get().Copy(prefab, &parent));
    copies.back()->SetPosition(AtDepth(screen.Center(), depth));
  }
  return copies;
}

std::vector<Ref<Object>> GameMain::CopyForReaders(const Object& prefab, Object& parent,
                                                  const std::vector<Rect>& screens, Vector3 place) const {
  std::vector<Ref<Object>> copies;
  for (const Rect& screen : screens) {
    for (const float turn : {0.f, 180.f}) {
      if (turn != 0 && !_layout.isTwoSided) break;
      Object& copy = *copies.emplace_back(World::Get().Copy(prefab, &parent));
      copy.SetLocalPosition(AtDepth(screen.Center() + Turned(place.XY(), turn), place.z));
      copy.SetLocalRotation(AboutZ(turn));
    }
  }
  return copies;
}

Player* GameMain::SeatAt(int idx) const {
  return idx >= 0 && idx < std::ssize(_players) ? _players[idx].Get() : nullptr;
}

std::string GameMain::MoneyText(int64_t score, int64_t betUnit) {
  return core::ToShortNumber(static_cast<double>(score) * static_cast<double>(betUnit));
}

bool GameMain::IsPlayable() const {
  if (IsInBackstage || core::Utils::LayerSorter().CanvasCount() > 0) return false;
  return !NeedsNetwork || !_network || _network->IsReachable();
}

void GameMain::StartGame() {
  if (_state != State::Idle) return;
  _state = State::Normal;
  LogInfo("GameMain", "Start Game Enter");
  MakeSeats();
  Odds.SetDifficulty(_setting->GameDifficult_.Val());
  Odds.SetArena(_setting->ArenaType_.Val());
  _mainLoop = MainLoopAsync();
  EvtMainProcess_StartGame.Raise();
}

void GameMain::MakeSeats() {
  const Object& creators = *Prefab_PlayerCreatorSet.at(static_cast<size_t>(_setting->GunLayoutType_.Val()));
  Object& holder = World::Get().Make("Players", &GetObject());
  _players.resize(_layout.seats);
  for (const Object* creator : creators.Children()) {
    Player& seat = creator->GetNeeded<PlayerCreator>().CreatePlayer(holder);
    _players.at(seat.Idx) = seat;
  }
}

void GameMain::StopForBackstage() {
  _mainLoop.Cancel();
  _state = State::BackStage;
}

Task<> GameMain::MainLoopAsync() {
  EvtMainProcess_FirstEnterScene.Raise();
  for (;;) {
    co_await NormalPeriodAsync();
    co_await ChangeSceneAsync();
  }
}

Task<> GameMain::NormalPeriodAsync() {
  _state = State::Normal;
  SoundMgr->PlayNewBgm();
  FishGenerator->StartFishGenerate();
  const double end = Time::Now() + TimeNormalScene;
  co_await Until([this, end] { return !IsMainProcessPause && Time::Now() >= end; });
}

Task<> GameMain::ChangeSceneAsync() {
  _state = State::BeforeSweeping_WaitBulletClear;
  EvtMainProcess_PrepareChangeScene.Raise();
  LetSeatsPlay(false);
  co_await WaitBulletClearAsync();

  _state = State::Sweeping;
  FishGenerator->StopFishGenerate();
  SoundMgr->StopBgm();
  SceneBGMgr->Sweep();
  co_await Seconds(SceneBGMgr->UseTime + pauseAfterSweep);

  _state = State::Preluding;
  SoundMgr->PlayNewBgm();
  EvtMainProcess_FinishChangeScene.Raise();
  LetSeatsPlay(true);
  bool hasEnded = false;
  Subscription end = ScenePreludeMgr->DoPrelude().Evt_PreludeEnd.Subscribe([&] { hasEnded = true; });
  while (!hasEnded) co_await Seconds(preludeCheckInterval);
  EvtMainProcess_FinishPrelude.Raise();
}

void GameMain::LetSeatsPlay(bool may) {
  for (const Ref<Player>& seat : _players) seat->GunInst->Fireable = seat->CanChangeScore = may;
}

Task<> GameMain::WaitBulletClearAsync() {
  auto hasBullets = [](const Ref<Player>& seat) { return seat->GunInst->NumBulletInWorld > 0; };
  while (std::ranges::any_of(_players, hasBullets)) co_await NextFrame();
}

}  // namespace tidewheel::fishing
