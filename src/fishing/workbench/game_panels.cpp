/*
 * Tools for trying out a running game. Some act by themselves: GameTestOption writes its values
 * into the game, Test_PlayerAutoLockFish hunts fish with all seats, and
 * Test_FishInstanceAndDestroy sends out copies. The others draw a panel that shows live figures,
 * or does something when its button is clicked. They reach the game through Game() and mostly keep
 * no more state than they need between two clicks or frames.
 */
#include "fishing/workbench/game_panels.h"

#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/panels/panel_ui.h"
#include "engine/task/waits.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"
#include "fishing/game/scene_prelude.h"
#include "fishing/hunts/fish_locker.h"
#include "fishing/shots/gun_lizi_gettor.h"

namespace tidewheel::fishing {

void GameTestOption::Created() {
  Game().ScenePreludeMgr->IsRandomPrelude = Prelude_IsRandom;
  Game().ScenePreludeMgr->PreludeIdxStart = Prelude_StartIdx;
  // Applies the remaining values now, without waiting for the first fixed step.
  FixedUpdate();
}

void GameTestOption::Started() {
  // The cast limits the assignment to the SpawnTables part of the generator; its other state stays
  // as it is.
  if (FishGenerateNew) static_cast<SpawnTables&>(*Game().FishGenerator) = *FishGenerateNew;
}

// Writes the values again at each step, so a change made while the game runs takes effect, and a
// value set elsewhere in the meantime is replaced.
void GameTestOption::FixedUpdate() {
  GameMain& game = Game();
  game.TimeNormalScene = TimeNormalScene;
  // The exchange stores the new speed and returns the old one, so the time scale is set only when
  // the two differ.
  if (std::exchange(game.GameSpeed, GameSpeed) != GameSpeed) Time::SetScale(GameSpeed);
  game.FishGenerator->IsGenerate = FishGenerate_IsEmitFish;
  if (auto* cards = game.GetObject().GetInChildren<GunLiziGettorMain>()) cards->LiziRatio = RatioGet_Lizi;
}

void GameTestOption::Destroyed() {
  // The time scale would otherwise outlive this component.
  if (GameSpeed != 1) Time::SetScale(1);
}

void Test_PlayerAutoLockFish::Started() {
  if (!ModuleGunLocker) ModuleGunLocker = GetObject().GetScene()->FindFirst<Module_GunLocker>();
  ScanAsync().Forget();
}

void Test_PlayerAutoLockFish::Panel() {
  PanelUi ui(*this);
  ui.BoxedColumn([&] {
    ui.Row([&] {
      ui.Label("最小倍率");
      ui.Number(OddsMin, {.name = "OddsMin", .minWidth = 60}, 0);
    });
    ui.Toggle(IsTargetSameTypeBomb, "锁定同类炸弹");
  });
}

// Goes through the kinds in turn and returns the first fish whose position lies in the area of the
// first seat. _nextKind carries on between calls: after a find in kind 3 the next search begins at
// kind 4, so one common kind can't take every turn. One call tries each kind at most once, and
// returns null if there is no seat or nothing fits.
Fish* Test_PlayerAutoLockFish::FindLockableFish() {
  if (Game().Players().empty()) return nullptr;
  const FishGenerator& generator = *Game().FishGenerator;
  const std::vector<Fish*> kinds = generator.Prefab_FishAll();
  for (size_t tried = 0; tried < kinds.size(); ++tried) {
    const Fish& kind = *kinds[_nextKind++ % kinds.size()];
    if (!kind.IsLockable) continue;
    for (Fish* fish : generator.FishOfKind(kind.TypeIndex)) {
      if (Game().Players()[0]->AtScreenArea.Contains(fish->GetObject().Position().XY())) return fish;
    }
  }
  return nullptr;
}

// The order of the tests matters. Without IsTargetSameTypeBomb, a set TargetFish first rules out
// other kinds. Same-type bombs then depend on that switch alone, whatever their odds. Of the rest,
// normal fish need OddsMin, so at 50 one with odds of 49 is left, and special ones pass unless
// they are freeze bombs.
bool Test_PlayerAutoLockFish::IsWorthIt(const Fish& fish) const {
  if (!IsTargetSameTypeBomb && TargetFish && fish.TypeIndex != TargetFish->TypeIndex) return false;
  if (fish.HittableTypeS == "SameTypeBomb") return IsTargetSameTypeBomb;
  return fish.IsNormal() ? fish.Odds >= OddsMin : fish.HittableTypeS != "FreezeBomb";
}

Task<> Test_PlayerAutoLockFish::ScanAsync() {
  for (;;) {
    // Waiting for the lock to end keeps it to one target at a time. A fish that is refused costs
    // one frame, and the next search moves on to another kind.
    if (Fish* fish = FindLockableFish(); fish && IsWorthIt(*fish)) co_await AllPlayerLockAsync(fish);
    co_await NextFrame();
  }
}

Task<> Test_PlayerAutoLockFish::AllPlayerLockAsync(Ref<Fish> fish) {
  // The reference itself is tested first, as the fish may be gone after a wait.
  auto isInReach = [&fish] { return fish && fish->Attackable && fish->swimmer().IsInWorld(); };
  co_await Seconds(0.1);
  // Nothing has been locked yet, so there is nothing to undo on this way out.
  if (!isInReach()) co_return;
  for (const Ref<Player>& seat : Game().Players()) {
    // Both the seat's own locker and the shared gun locker are told; the loop at the end must
    // release the same two and stop the fire.
    seat->GetObject().GetNeeded<Player_FishLocker>().Lock(*fish);
    ModuleGunLocker->LockAt(*seat, *fish);
    seat->GunInst->StopFire();
    seat->GunInst->StartFire();
  }
  while (isInReach()) co_await NextFrame();
  for (const Ref<Player>& seat : Game().Players()) {
    seat->GetObject().GetNeeded<Player_FishLocker>().UnLock();
    ModuleGunLocker->UnLock(*seat);
    seat->GunInst->StopFire();
  }
}

void Test_NumGunFire::Started() {
  Game().EvtPlayerGunFired.Subscribe([this] { ++_shots; }).EndWith(*this);
}

// One button with two meanings, told apart by _countsSince. The first click presses Fire for all
// seats and starts the clock; the second releases the keys and logs.
void Test_NumGunFire::Panel() {
  if (!PanelUi(*this).Button(_countsSince ? "StopCount" : "StartFireCount")) return;
  const int seats = Game().Layout().seats;
  for (int seat = 0; seat < seats; ++seat) Game().EvtInputKey.Raise(seat, YorInputKey::Fire, !_countsSince);
  if (!_countsSince) {
    _countsSince = Time::Now();
    _shots = 0;
    return;
  }
  // Takes the start time and empties it in one go, so that the next click starts a new count.
  const auto elapsed = static_cast<float>(Time::Now() - *std::exchange(_countsSince, {}));
  // Whole shots for each seat, rounded down: 103 shots from 4 seats count as 25, which over 10
  // seconds is logged as 2.5 per second.
  const int64_t average = _shots / seats;
  LogInfo("Test_NumGunFire", "Time = {}    avgFireCount = {}fire per sec = {}", elapsed, average,
          static_cast<float>(average) / elapsed);
}

// The frame for the derived views: it asks Lines() again at each drawing, so they needn't store or
// refresh anything.
void ValueWindow::Panel() {
  PanelUi ui(*this);
  ui.Window(windowRect, _title, [&] {
    for (const std::string& line : Lines()) ui.TextArea(line);
  });
}

std::vector<std::string> Test_ViewCurrentGainRatio::Lines() const {
  // One name for each difficulty, in the order of GainRatios, which must have at least as many
  // entries. A stored difficulty beyond the last name makes at() below throw.
  constexpr std::array levels{"最易", "容易", "困难", "很难", "最难"};
  std::string ratios;
  for (size_t level = 0; level < levels.size(); ++level)
    ratios += fmt::format("{}{}:{:.4f}", level > 0 ? "  " : "", levels[level], Game().Odds.GainRatios[level]);
  int64_t total = 0;
  for (const Ref<Player>& seat : Game().Players()) total += seat->Score();
  return {ratios,
          fmt::format("当前难度{}", levels.at(static_cast<size_t>(Game().BSSetting().GameDifficult_.Val()))),
          fmt::format("当前抽水率{}", Game().Odds.GainRatio()), fmt::format("总分:{}", total)};
}

std::vector<std::string> Test_ViewFishNum::Lines() const { return {std::to_string(Game().NumFishAlive)}; }

void Test_LogFishGenerator::Panel() {
  if (!PanelUi(*this).Button("output fishGenerator data")) return;
  const FishGenerator& generator = *Game().FishGenerator;
  const std::pair<const char*, size_t> sizes[] = {{"totalFishTypeIndexMap =", generator.LivingFish().size()},
                                                  {"FishLockable = ", generator.FishLockable().size()},
                                                  {"LeadersAll = ", generator.LeadersAll().size()},
                                                  {"mUniqueFishToGenerate = ", generator.UniqueFishToCome()},
                                                  {"SameTypeBombs = ", generator.SameTypeBombs().size()}};
  for (const auto& [name, size] : sizes) LogInfo("Test_LogFishGenerator", "{}{}", name, size);
}

void test_TempChangeLanguage::Panel() {
  auto& language = Game().BSSetting().LaguageUsing;
  const bool isChinese = language.Val() == Language::Cn;
  if (!PanelUi(*this).Button(isChinese ? "Language: Cn" : "Language: En")) return;
  // Stored before the event is raised, so a listener that reads the setting finds the new
  // language. Any language but Cn changes to Cn.
  language.SetVal(isChinese ? Language::En : Language::Cn);
  Game().EvtLanguageChange.Raise(language.Val());
}

Task<> Test_FishInstanceAndDestroy::SpawnAsync() {
  // Goes round the set: with three objects the indices run 0, 1, 2, 0. An empty set ends the task.
  for (size_t made = 0; !GoFishSet->SceneObjects.empty(); ++made) {
    co_await Seconds(IntervalGenerate);
    Object& fish = World::Get().Copy(*GoFishSet->SceneObjects[made % GoFishSet->SceneObjects.size()],
                                     &Game().FishGenerator->GetObject());
    // Place and heading are set before Go(), so that the fish starts from here.
    fish.SetPosition(GetObject().Position());
    fish.SetRotation(GetObject().Rotation());
    fish.GetNeeded<Swimmer>().Go();
  }
}

}  // namespace tidewheel::fishing
