#include "fishing/menus/game_bar.h"

#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"
#include "engine/controls/button.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "engine/ui/graphics/image.h"
#include "fishing/game/game_main.h"
#include "fishing/menus/menu_hub.h"
#include "fishing/menus/menu_window.h"
#include "fishing/touch/mobile_interface.h"

namespace tidewheel::fishing {

namespace {

constexpr int lanternKind = 21, sharkKind = 24;

void CountHit(bool isKill) {
  (isKill ? PlayerRecords::HitSum : PlayerRecords::MissHitSum).Add(1);
  (isKill ? PlayerRecords::MissHitSum : PlayerRecords::HitSum).SetVal(0);
}

}  // namespace

void Moudle_scene::Started() {
  Moudle_main::Singlton().EvtGameStart.Subscribe([this] { Handle_GameStart(); }).EndWith(*this);
  Game()
      .EvtFishKilled.Subscribe([this](Player&, Bullet&, Fish& fish) { Handle_FishKill(fish); })
      .EndWith(*this);
  Ref(GetObject().GetScene()->FindFirst<MobileInterface>())
      ->EvtHitFishResult.Subscribe([](bool isKill, Player&, Bullet&, Fish&) { CountHit(isKill); })
      .EndWith(*this);
}

void Moudle_scene::Handle_GameStart() {
  if (_bar) _bar->DestroyNow();
  _bar = World::Get().Copy(*Prefab_Scene, Holder.Get());
  core::GetNeeded<Button>(NeededChild(*_bar, "button/shezhi"))
      .Clicked()
      .Subscribe([this] { Setting_Click(); })
      .EndWith(*this);
  constexpr std::pair<const char*, Event<> Moudle_main::*> windows[] = {
      {"button/bangzhu", &Moudle_main::EvtHelp},
      {"button/chengjiu", &Moudle_main::EvtAchievement},
      {"button/paihang", &Moudle_main::EvtRank},
      {"button/chongzhi", &Moudle_main::EvtShop}};
  for (const auto& [path, event] : windows) {
    const Object* button = _bar->FindChild(path);
    if (!button) continue;
    auto open = [event = event] { Moudle_main::Singlton().Open(Moudle_main::Singlton().*event); };
    core::GetNeeded<Button>(*button).Clicked().Subscribe(open).EndWith(*this);
  }
}

void Moudle_scene::Setting_Click() {
  if (_leaveManager) _leaveManager->Leave();
}

void Moudle_scene::OK_Click() {
  if (go_levelUP) go_levelUP->Destroy();
}

Task<> Moudle_scene::destory_Levelup() {
  co_await Seconds(2);
  OK_Click();
}

void Moudle_scene::Handle_FishKill(const Fish& fish) {
  if (const auto place = Ref_Module_FileRead->PlaceOf(fish.TypeIndex))
    PlayerRecords::GameEveryFish(*place).SetVal(1);
  _hasEveryFish = true;
  for (size_t place = 0; _hasEveryFish && place < Ref_Module_FileRead->Prefab_AllFish.size(); ++place)
    _hasEveryFish = PlayerRecords::GameEveryFish(place).Val() != 0;
  PlayerRecords::GameFishSum.Add(1);
  if (fish.TypeIndex == lanternKind) PlayerRecords::GameLanternSum.Add(1);
  if (fish.TypeIndex == sharkKind) PlayerRecords::GameSharkSum.Add(1);
}

void Moudle_scene::Update() {
  using enum Achieve;
  struct Milestone {
    Achieve achievement;
    int64_t count, goal;
  };
  const int64_t misses = PlayerRecords::MissHitSum.Val(), hits = PlayerRecords::HitSum.Val();
  const int64_t sharks = PlayerRecords::GameSharkSum.Val(), score = MobileInterface::GetPlayerScore();
  const Milestone milestones[] = {{Miss10, misses, 10},
                                  {Miss20, misses, 20},
                                  {Hit10, hits, 10},
                                  {Hit20, hits, 20},
                                  {SharkF, sharks, 1},
                                  {Fish20, PlayerRecords::GameFishSum.Val(), 20},
                                  {Lantern50, PlayerRecords::GameLanternSum.Val(), 50},
                                  {Shark100, sharks, 100},
                                  {EveryFish, _hasEveryFish, 1},
                                  {Gold500, score, 500},
                                  {Gold1000, score, 1000},
                                  {Gold10000, score, 10'000},
                                  {Gold100000, score, 100'000},
                                  {Gold1000000, score, 1'000'000}};
  for (const auto& [achievement, count, goal] : milestones) {
    if (count < goal || PlayerRecords::Earned(achievement).Val()) continue;
    PlayerRecords::Earned(achievement).SetVal(true);
    PopUpAsync(achievement).Forget();
  }
  if (_bar && !Moudle_main::Singlton().IsAtStartScreen()) ShowTitle();
}

void Moudle_scene::ShowTitle() const {
  const Object* badge = _bar->FindChild("称号");
  const int level = PlayerRecords::GameLevel.Val();
  if (badge)
    core::GetNeeded<Image>(*badge).SetSprite(TitleSprites.at(level < 5 ? 0 : std::min(level / 10, 3) + 1));
}

Task<> Moudle_scene::PopUpAsync(Achieve achievement) {
  if (_popUp) _popUp->Destroy();
  const Ref<Object> shown = _popUp = World::Get().Copy(*Prefab_Achievement, Holder.Get());
  Ref(shown->GetInChildren<Text>())
      ->SetText(core::Localized("Fishing/cup_" + std::to_string(static_cast<int>(achievement))));
  co_await Seconds(5);
  if (shown) shown->Destroy();
}

void Lingqu::PointerPressed(const PointerEvent&) {
  if (std::exchange(isLing, true)) return;
  TidyUpAsync().Forget();
  PlayerRecords::First_ReceiveCoin.SetVal(false);
  flycoin->FlyFrom({450, 325, 450}, 100, 0);
  for (const Ref<Object>& piece : ServerTime) piece->SetActive(true);
}

Task<> Lingqu::TidyUpAsync() {
  NeededChild(GetObject(), "Sprite").SetActive(false);
  co_await Seconds(6);
  NeededChild(GetObject(), "FlyingCoin").SetActive(false);
}

}  // namespace tidewheel::fishing
