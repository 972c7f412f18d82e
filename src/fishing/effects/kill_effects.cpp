/*
 * Turns kills, bomb wins and freezes into effects on the sea and at the seats. Most of the
 * components subscribe to an event of the game when they are created, and EndWith ties the
 * subscription to their own life; the same-type bomb listens to its own fish instead, and the ring
 * simply starts by itself. What must last for a time runs as a forgotten task, so several can
 * overlap, and the prize panels and freeze numbers share members of their component across those
 * tasks.
 */
#include "fishing/effects/kill_effects.h"

#include "engine/object/world.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/effects/score_signs.h"
#include "fishing/effects/small_effects.h"
#include "fishing/game/bullet.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/game/scene_bg_manager.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {

void Ef_FishDieEffectAdditive::Created() {
  auto goOff = [this](Player&, Bullet&, Fish& fish) {
    // The search goes on after a match, so a fish named in two sets sets off both effects and two
    // shakes.
    for (const EffectToFishSet& set : EffectSet) {
      if (!IsAmong(fish, set.Prefab_FishAffect)) continue;
      ShakeBG();
      DropEffect(*set.TriggerEffect, fish.GetObject());
    }
  };
  Game().EvtFishKilled.Subscribe(goOff).EndWith(*this);
}

void Ef_FishDieEffectAdditive::ShakeBG() {
  const Object* ground = Game().SceneBGMgr->CurrentBG();
  if (!ground) return;
  Object& holder = MakeForAWhile("_tempBGShake", 1.1f);
  holder.SetPosition({0, 0, Defines::GlobleDepth_TempSceneShake});
  // Three levels: the holder gives the depth, the shaker moves by its clip, and the copied ground
  // lies at the shaker's origin and so moves with it.
  Object& shaker = World::Get().Copy(Ani_SceneBGShaker->GetObject(), &holder);
  World::Get().Copy(*ground, &shaker).SetLocalPosition({});
}

Task<> Ef_DieCircleEmit::SpreadAsync() {
  std::vector<Ref<Object>> ring;
  for (int i = 0; i < NumGenerate; ++i) {
    ring.push_back(World::Get().Copy(*Prefab_ToEmitObj, &GetObject()));
    // Spread evenly over the full turn: with 8 objects they point 45 degrees apart.
    ring.back()->SetRotation(AboutZ(360 * static_cast<float>(i) / static_cast<float>(NumGenerate)));
  }
  co_await OverTime(MoveTime, [&](float part) {
    for (const Ref<Object>& each : ring) {
      // The centre is read anew at each step, so the ring follows this object. With the defaults
      // an object is 576 units out at half time and 1152 at the end, while its scale goes from 0.2
      // to 1.2.
      each->SetPosition(GetObject().Position() + each->Right() * (MoveSpeed * MoveTime * part));
      each->SetLocalScale(Evenly(part + 0.2f));
    }
  });
  GetObject().Destroy();
}

void Ef_KillBlueShark::Created() {
  constexpr float afterBomb = 1.5f;
  auto fishKilled = [this](Player& killer, Bullet& bullet, Fish& fish) {
    if (IsAmong(fish, NormalFishPrefabView))
      ShowAsync(bullet.MoneyText(bullet.Score * fish.Odds * bullet.FishOddsMulti), killer,
                fish.TimeDieAnimation, false)
          .Forget();
  };
  auto bomb = [this](bool isArea) {
    return [this, isArea](Player& killer, int64_t score, Bullet& bullet) {
      ShowAsync(bullet.MoneyText(score), killer, afterBomb, isArea).Forget();
    };
  };
  Game().EvtFishKilled.Subscribe(fishKilled).EndWith(*this);
  Game().EvtFishBombKilled.Subscribe(bomb(true)).EndWith(*this);
  Game().EvtSameTypeBombKiled.Subscribe(bomb(false)).EndWith(*this);
}

Task<> Ef_KillBlueShark::ShowAsync(std::string amount, Ref<Player> killer, float delay, bool isAreaFishBomb) {
  // A count for each seat, not a flag: if two area bombs overlap, the end of the first leaves 1,
  // and other panels stay blocked until the second ends too.
  int& bombPanels = _bombPanels.at(killer->Idx);
  // Checked before the delay only, so a panel that has passed here is still shown if an area bomb
  // follows while it waits.
  if (!isAreaFishBomb && bombPanels > 0) co_return;
  bombPanels += isAreaFishBomb;
  co_await Seconds(delay);
  Game().SoundMgr->PlayOneShot(Snd_GetPrize);
  // Each lies before the last, for eleven in a row.
  const float depth = Defines::GlobleDepth_Prize - 0.5f * static_cast<float>(++_panels % 11);
  const PrizePanel panel{.prefab = GO_EfBackground,
                         .fromHeight = -192,
                         .toHeight = LocalHeight,
                         .depth = depth,
                         .holdSeconds = Duration};
  co_await ShowPrizePanel(panel, killer->GetObject(), std::move(amount));
  // Must match the addition above, or the seat would never get an ordinary panel again.
  bombPanels -= isAreaFishBomb;
}

void Ef_PlayerKillLockFish::Created() {
  Game()
      .EvtKillLockingFish.Subscribe([this](Player& seat) { DropEffect(*Prefab_Effect, seat.GetObject()); })
      .EndWith(*this);
}

void Ef_SameTypeBombDie::Created() {
  // The component has to sit on the same object as the bomb's Fish, whose own event it follows.
  Fish& bomb = GetObject().GetNeeded<Fish>();
  bomb.EvtFishKilled.Subscribe([this, &bomb] { DrawLines(bomb); }).EndWith(*this);
}

void Ef_SameTypeBombDie::DrawLines(const Fish& bomb) const {
  Object& holder = MakeForAWhile("goSameTypeBombDie", 2);
  const Vector2 from = GetObject().Position().XY();
  for (const Ref<Fish>& kind : bomb.Prefab_SameTypeBombAffect) {
    for (const Fish* fish : Game().FishGenerator->FishOfKind(kind->TypeIndex)) {
      // Leaves both loops at once, as the limit is for all kinds together.
      if (std::ssize(holder.Children()) > MaxInstanceEffectLine) return;
      const Vector2 way = fish->GetObject().Position().XY() - from;
      Object& line = World::Get().Copy(*Prefab_EffectLine, &holder);
      // The width is a fixed share, the height is the distance: with a template made one unit
      // long, a fish 300 away gives a line of 300.
      const Vector2 scale =
          line.LocalScale().XY() * ScaleToUnit.XY() * Vector2{EffectWidthScale, way.Length()};
      line.SetLocalScale({scale.x, scale.y, 1});
      line.SetRotation(UpToRotation(way));
      // The offset is scaled like the line and then turned with it. The 90 comes off because the
      // line lies along its up axis: a fish straight above is at 90 degrees, and needs no turn.
      line.SetPosition(AtDepth(from + Turned(PositionOffset.XY() * scale, AngleOf(way) - 90),
                               Defines::GlobleDepth_BombParticle));
    }
  }
}

void Ef_FreezeBombCountDown::Created() {
  Game().EvtFreezeBombActive.Subscribe([this] { CountDownAsync().Forget(); }).EndWith(*this);
}

Task<> Ef_FreezeBombCountDown::CountDownAsync() {
  // Those of an earlier freeze serve this one too.
  for (size_t seat = _numbers.size(); seat < Game().Players().size(); ++seat) {
    // Only seats without a number get one, so a second freeze adds none while the first still
    // counts.
    _numbers.push_back(World::Get().Copy(*Prefab_TextCountDown, &Game().Players()[seat]->GetObject()));
    _numbers.back()->GetObject().SetLocalPosition(LocalPos_CountDownNum);
  }
  for (int left = Defines::FreezeBombTime; left > 0; --left) {
    for (const Ref<Text>& number : _numbers) number->SetText(std::to_string(left));
    co_await Seconds(1);
  }
  // The member is emptied before the numbers go, so a countdown still running finds an empty list
  // and not destroyed texts, and the next freeze makes new ones.
  for (const Ref<Text>& number : std::exchange(_numbers, {})) number->GetObject().Destroy();
}

}  // namespace tidewheel::fishing
