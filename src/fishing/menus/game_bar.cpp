/*
 * Puts up the bar when a game starts and turns the results of shots into the counters of
 * PlayerRecords. The events only count and set _hasCounted; Update then checks the goals once for
 * the whole frame, and only if something was counted or the score has changed. What is earned is
 * stored in PlayerRecords, so a cup pops up once and not again in later games. Lingqu stands apart
 * from this and handles the tap on its reward.
 */
#include "fishing/menus/game_bar.h"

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

}  // namespace

void Moudle_scene::Started() {
  Moudle_main::Singlton().EvtGameStart.Subscribe([this] { Handle_GameStart(); }).EndWith(*this);
  Game()
      .EvtFishKilled.Subscribe([this](Player&, Bullet&, Fish& fish) { Handle_FishKill(fish); })
      .EndWith(*this);
  Ref(GetObject().GetScene()->FindFirst<MobileInterface>())
      ->EvtHitFishResult.Subscribe([this](bool isKill, Player&, Bullet&, Fish&) { CountHit(isKill); })
      .EndWith(*this);
}

void Moudle_scene::Handle_GameStart() {
  // A second game start would otherwise leave the former bar beside the new one.
  if (_bar) _bar->DestroyNow();
  _bar = World::Get().Copy(*Prefab_Scene, Holder.Get());
  ShowTitle();
  NeededChild(*_bar, "button/shezhi")
      .GetNeeded<Button>()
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
    // Copies the pointer to the event, since the lambda outlives both the loop and the local
    // array.
    auto open = [event = event] { Moudle_main::Singlton().Open(Moudle_main::Singlton().*event); };
    button->GetNeeded<Button>().Clicked().Subscribe(open).EndWith(*this);
  }
}

void Moudle_scene::Setting_Click() {
  if (_leaveManager) _leaveManager->Leave();
}

void Moudle_scene::OK_Click() {
  if (go_levelUP) go_levelUP->Destroy();
}

// Does the same as OK_Click, two seconds later. If that came first, go_levelUP is gone by then and
// nothing happens.
Task<> Moudle_scene::destory_Levelup() {
  co_await Seconds(2);
  OK_Click();
}

// A hit that doesn't kill counts as a miss. Each result ends the other streak: after nine misses a
// kill sets MissHitSum to 0 and HitSum to 1, so Miss10 takes ten misses without a kill between.
void Moudle_scene::CountHit(bool isKill) {
  _hasCounted = true;
  (isKill ? PlayerRecords::HitSum : PlayerRecords::MissHitSum).Add(1);
  (isKill ? PlayerRecords::MissHitSum : PlayerRecords::HitSum).SetVal(0);
}

void Moudle_scene::Handle_FishKill(const Fish& fish) {
  _hasCounted = true;
  // A kind that isn't in the list has no place to mark, but still counts in GameFishSum below.
  if (const auto place = Ref_Module_FileRead->PlaceOf(fish.TypeIndex))
    PlayerRecords::GameEveryFish(*place).SetVal(1);
  _hasEveryFish = true;
  // Stops at the first kind that wasn't caught yet.
  for (size_t place = 0; _hasEveryFish && place < Ref_Module_FileRead->Prefab_AllFish.size(); ++place)
    _hasEveryFish = PlayerRecords::GameEveryFish(place).Val() != 0;
  PlayerRecords::GameFishSum.Add(1);
  if (fish.TypeIndex == lanternKind) PlayerRecords::GameLanternSum.Add(1);
  if (fish.TypeIndex == sharkKind) PlayerRecords::GameSharkSum.Add(1);
}

// The app sets the score from the balance, and no event of the game tells of that.
void Moudle_scene::Update() {
  const int64_t score = MobileInterface::GetPlayerScore();
  // _hasCounted begins as true, so the first frame also checks what earlier runs have stored.
  if (!_hasCounted && score == _score) return;
  _hasCounted = false;
  _score = score;
  AwardCups();
}

void Moudle_scene::AwardCups() {
  using enum Achieve;
  auto award = [this](Achieve achievement, bool isReached) {
    if (!isReached || PlayerRecords::Earned(achievement).Val()) return;
    // Stored before the pop-up, so that the next pass finds it earned and doesn't show it again.
    PlayerRecords::Earned(achievement).SetVal(true);
    PopUpAsync(achievement).Forget();
  };
  const int misses = PlayerRecords::MissHitSum.Val(), hits = PlayerRecords::HitSum.Val();
  const int sharks = PlayerRecords::GameSharkSum.Val();
  award(Miss10, misses >= 10);
  award(Miss20, misses >= 20);
  award(Hit10, hits >= 10);
  award(Hit20, hits >= 20);
  award(SharkF, sharks >= 1);
  award(Fish20, PlayerRecords::GameFishSum.Val() >= 20);
  award(Lantern50, PlayerRecords::GameLanternSum.Val() >= 50);
  award(Shark100, sharks >= 100);
  award(EveryFish, _hasEveryFish);
  // The goals are in money, not in score: with a BetUnit of 1000, a score of 500 reaches the
  // 500'000 of Gold500.
  for (auto [achievement, goal] : PlayerRecords::moneyCups)
    award(achievement, _score * Game().BetUnit >= goal);

  // A new level has been celebrated elsewhere.
  if (_player) PlayerRecords::GameLevel.SetVal(_player->Level());
  // Goes by the stored level, so without a _player the last known one counts.
  for (auto [achievement, goal] : PlayerRecords::levelCups) {
    if (PlayerRecords::GameLevel.Val() >= goal) PlayerRecords::Earned(achievement).SetVal(true);
  }
}

void Moudle_scene::ShowTitle() const {
  const Object* badge = _bar->FindChild("称号");
  const int level = PlayerRecords::GameLevel.Val();
  // Levels below 5 take sprite 0, 5 to 9 take 1, 10 to 19 take 2, 20 to 29 take 3, and all from 30
  // on take 4.
  if (badge)
    badge->GetNeeded<Image>().SetSprite(TitleSprites.at(level < 5 ? 0 : std::min(level / 10, 3) + 1));
}

Task<> Moudle_scene::PopUpAsync(Achieve achievement) {
  if (_popUp) _popUp->Destroy();
  // Keeps its own reference, because _popUp may belong to a later cup when the wait is over. When
  // one pass awards several cups, each replaces the one before.
  const Ref<Object> shown = _popUp = World::Get().Copy(*Prefab_Achievement, Holder.Get());
  Ref(shown->GetInChildren<Text>())
      ->SetText(core::Localized("Fishing/cup_" + std::to_string(static_cast<int>(achievement))));
  co_await Seconds(5);
  if (shown) shown->Destroy();
}

void Lingqu::PointerPressed(const PointerEvent&) {
  // Only the first tap gets past this.
  if (std::exchange(isLing, true)) return;
  TidyUpAsync().Forget();
  PlayerRecords::First_ReceiveCoin.SetVal(false);
  flycoin->FlyFrom({450, 325, 450}, 100, 0);
  for (const Ref<Object>& piece : ServerTime) piece->SetActive(true);
}

Task<> Lingqu::TidyUpAsync() {
  NeededChild(GetObject(), "Sprite").SetActive(false);
  // The "FlyingCoin" stays active for this long, as the coins are sent off only after this task
  // was started.
  co_await Seconds(6);
  NeededChild(GetObject(), "FlyingCoin").SetActive(false);
}

}  // namespace tidewheel::fishing
