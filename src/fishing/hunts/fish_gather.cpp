/*
 * Records in a bit mask which kinds each seat has killed and sums up its bonus beside it. A kill
 * sets a bit and raises the events, and the one that completes the set also starts a delayed
 * payment, which clears the seat and so opens its next round. Ef_FishGather turns these events
 * into icons, blinking and prize boards. It has to make its boards before the stored kinds are
 * told, or those would get no icons.
 */
#include "fishing/hunts/fish_gather.h"

#include "core/scene/scene_objects.h"
#include "engine/task/waits.h"
#include "fishing/effects/blinking.h"
#include "fishing/effects/score_signs.h"
#include "fishing/game/bullet.h"
#include "fishing/game/game_main.h"
#include "fishing/game/sound_manager.h"
#include "fishing/hunts/big_board.h"

namespace tidewheel::fishing {
namespace {

constexpr double restAfterSet = 1;  // no seat collects meanwhile

// Kind 3 has the bit 8. Kind 32 would share the bit of kind 0, hence the limit of the set.
uint32_t BitOfKind(int gatherIdx) { return 1u << gatherIdx % 32; }

}  // namespace

void FishGather::Created() {
  GameMain& game = Game();
  for (auto& gathered : _gathered) game.BSSetting().Mend(gathered);
  for (auto& bonus : _bonus) game.BSSetting().Mend(bonus);
  auto harder = [this](Player& killer, Bullet&, Fish& fish, Fish&) {
    // An optional that holds 0 is true as well, so the first kind of the set counts.
    return HitProcessor::OperatorOddFix{.Val = LackedBy(killer, fish) ? OddAdditivePerFish : 0};
  };
  game.Hits.AddFunc_Odd(*this, harder, {});
  auto killed = [this](Player& killer, Bullet& bullet, Fish& fish) {
    Handle_FishKilled(killer, bullet, fish);
  };
  game.EvtFishKilled.Subscribe(killed).EndWith(*this);
  auto clearAll = [this] {
    for (int seat = 0; seat < Defines::MaxNumPlayer; ++seat) ClearSeat(seat);
  };
  game.EvtBGClearAllData_Before.Subscribe(clearAll).EndWith(*this);
}

// Only now, so that its view has heard of the start before.
void FishGather::Started() {
  Game().EvtMainProcess_StartGame.Subscribe([this] { TellStoredKinds(); }).EndWith(*this);
}

void FishGather::TellStoredKinds() {
  for (const Ref<Player>& seat : Game().Players()) {
    if (HasGatheredAll(*seat)) {
      // A complete set in the store has not been paid yet, since paying clears it; no icons are
      // told for it.
      PayLaterAsync(seat).Forget();
      continue;
    }
    for (int kind = 0; kind < CountFishNeedGather(); ++kind) {
      if (HasGathered(*seat, kind)) EvtPlayerGatherFishInited.Raise(*seat, kind);
    }
  }
}

bool FishGather::HasGathered(const Player& seat, int gatherIdx) const {
  return _gathered[seat.Idx].Val() & BitOfKind(gatherIdx);
}

bool FishGather::HasGatheredAll(const Player& seat) const {
  for (int kind = 0; kind < CountFishNeedGather(); ++kind) {
    if (!HasGathered(seat, kind)) return false;
  }
  // The loop passes an empty set, which must not count as complete.
  return CountFishNeedGather() > 0;
}

std::optional<int> FishGather::LackedBy(const Player& seat, const Fish& fish) const {
  for (int kind = 0; kind < CountFishNeedGather(); ++kind) {
    // A kind listed twice fills its places one after the other, with a kill for each.
    if (Prefab_GatherFishAry[kind]->TypeIndex == fish.TypeIndex && !HasGathered(seat, kind)) return kind;
  }
  return {};
}

void FishGather::Handle_FishKilled(Player& killer, const Bullet& bullet, const Fish& fish) {
  const std::optional<int> lacked = LackedBy(killer, fish);
  if (!lacked || Time::Now() < _restsUntil) return;
  // LackedBy has found this bit clear, so adding sets it; adding it twice would carry into the
  // next kind's bit.
  _gathered[killer.Idx].Add(BitOfKind(*lacked));
  // With 10 for each fish, a bullet of score 50 puts 500 aside.
  _bonus[killer.Idx].Add(bullet.Score * OddAdditivePerFish);
  const bool isComplete = HasGatheredAll(killer);
  if (isComplete) {
    PayLaterAsync(killer).Forget();
    // Saves the complete set at once, so that a stop before the payment does not lose it.
    Game().BSSetting().SaveThisFrame();
    _restsUntil = Time::Now() + restAfterSet;
  }
  EvtPlayerGatherFishActive.Raise(killer, *lacked);
  if (isComplete) EvtPlayerGatheredAllFish.Raise(killer);
}

void FishGather::ClearSeat(int seat) {
  _gathered[seat].SetVal(0);
  _bonus[seat].SetVal(0);
}

// Takes the Ref by value, as the task outlives its caller. While it waits the seat lacks nothing,
// so further kills add neither bits nor bonus.
Task<> FishGather::PayLaterAsync(Ref<Player> seat) {
  co_await Until([] { return !Game().IsBooting; });  // or he would miss it
  co_await Seconds(TimeDelayBonus);
  if (!HasGatheredAll(*seat)) co_return;  // the operator has cleared it
  const int64_t bonus = _bonus[seat->Idx].Val();
  ClearSeat(seat->Idx);
  seat->GainScore(bonus);
  Game().BSSetting().SaveThisFrame();
  EvtPayBonus.Raise(*seat, bonus);
}

void Ef_FishGather::Created() {
  _gather = GetObject().GetNeeded<FishGather>();
  auto on = [this](auto& event, auto handler) { event.Subscribe(handler).EndWith(*this); };
  on(Game().EvtMainProcess_StartGame, [this] { MakeBoards(); });
  on(_gather->EvtPlayerGatherFishInited, [this](Player& seat, int kind) { PutIcon(seat, kind); });
  on(_gather->EvtPlayerGatherFishActive,
     [this](Player& seat, int kind) { Evt_PlayerGatherFishActive(seat, kind); });
  on(_gather->EvtPayBonus, [this](Player& seat, int64_t bonus) { Evt_PayBonus(seat, bonus); });
}

void Ef_FishGather::MakeBoards() {
  for (const Ref<Player>& seat : Game().Players()) {
    Object* credits = core::FindSceneObject(seat->GetObject(), "UI_CreditBoard");
    if (!credits) continue;
    Object& board = World::Get().Copy(*PrefabGO_BGGatherView, credits);
    board.SetLocalPosition(LocalPlayerPos_BGGatherView);
    _boards[seat->Idx].object = board;
  }
}

// None for a seat without a board.
Ef_FishGather::Board* Ef_FishGather::PutIcon(Player& seat, int gatherIdx) {
  Board& board = _boards[seat.Idx];
  if (!board.object) return nullptr;
  Image& icon = *board.icons.emplace_back(World::Get().Copy(*PrefabSpr, board.object.Get()));
  icon.SetSprite(Sprites.at(gatherIdx));
  icon.GetObject().SetLocalPosition(LocalPoss.at(gatherIdx));
  return &board;
}

void Ef_FishGather::Evt_PlayerGatherFishActive(Player& seat, int gatherIdx) {
  constexpr float newIconSeconds = 5;
  Board* board = PutIcon(seat, gatherIdx);
  if (!board) return;
  // PutIcon has already added the new icon: in a set of 3 the third makes the count 3 and takes
  // the other branch.
  if (std::ssize(board->icons) < _gather->CountFishNeedGather()) {
    BlinkIconsAsync({board->icons.back()}, newIconSeconds, false).Forget();
  } else {
    // Emptying the board now leaves it free for the next round, while the task keeps the old icons
    // until they are removed.
    BlinkIconsAsync(std::exchange(board->icons, {}), _gather->TimeDelayBonus, true).Forget();
  }
}

Task<> Ef_FishGather::BlinkIconsAsync(std::vector<Ref<Image>> icons, float seconds, bool thenRemove) {
  constexpr float dips = 6;
  co_await BlinkAsync(seconds, dips, [&](float alpha) {
    // An icon may go while it blinks: a new one does so for 5 seconds, and a completed set removes
    // it after TimeDelayBonus, which is 4 by default.
    std::erase(icons, nullptr);
    for (const Ref<Image>& icon : icons) icon->SetAlpha(alpha);
  });
  if (!thenRemove) co_return;
  for (const Ref<Image>& icon : icons) icon->GetObject().Destroy();
}

void Ef_FishGather::Evt_PayBonus(Player& seat, int64_t bonus) {
  ShowBigBoardsAsync(*PrefabGO_EfBigViewer, GetObject(), seat, bonus).Forget();
  if (!PrefabGO_EfBackground) return;
  Game().SoundMgr->PlayOneShot(Snd_GetPrize);
  const PrizePanel panel{.prefab = PrefabGO_EfBackground,
                         .fromHeight = -192,
                         .toHeight = 192,
                         .depth = seat.GetObject().Position().z - 72.96f,
                         .holdSeconds = Duration_FinishPad,
                         .toTheRight = 147.84f};
  ShowPrizePanel(panel, seat.GetObject(), std::to_string(bonus)).Forget();
}

}  // namespace tidewheel::fishing
