/*
 * Now and then a catch earns a seat a card that turns its gun into a particle gun for a while.
 * GunLiziGettorMain draws at catches and asks the seat's GunLiziGettor, whose task runs from the
 * card's rise to the gun's return to normal. While that task runs, further cards are refused, even
 * if the first is still in flight.
 */
#include "fishing/shots/gun_lizi_gettor.h"

#include "engine/object/world.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/game/fish.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {

namespace {

constexpr float cardRiseSeconds = 0.5f, cardRestSeconds = 0.5f, cardSpeed = 652.8f;

}  // namespace

void GunLiziGettor::GetLiziKaFrom(Vector3 worldPosition) {
  if (!UsingGunLizi()) _using = UseCardAsync(worldPosition.XY());
}

Task<> GunLiziGettor::UseCardAsync(Vector2 from) {
  const Ref<Object> card = World::Get().Copy(*Preafab_TsLiziKa, &GetObject());
  card->SetPosition(AtDepth(from, Defines::GlobleDepth_LiziKa));
  Game().SoundMgr->PlayOneShot(Game().SoundMgr->snd_GetLiziCard);

  const Vector3 start = card->LocalPosition();
  co_await OverTime(cardRiseSeconds,
                    [&](float part) { card->SetLocalPosition(start + Vector3(0, Curve_PopUpY.At(part))); });
  // The curve need not end at 0, and the flight starts from here.
  card->SetLocalPosition(start);
  co_await Seconds(cardRestSeconds);
  // The local origin is the seat, so shrinking start to 0 brings the card home. A way of 1,305.6
  // units takes 2 s.
  co_await OverTime(start.Length() / cardSpeed, [&](float part) {
    card->SetLocalPosition(start * (1 - part));
    card->SetLocalScale(Evenly(Lerp(1, 0.8f, part)));
  });
  card->Destroy();

  Player& seat = GetObject().GetNeeded<Player>();
  seat.ChangeGun(seat.GunInst->GetLevelType(), GunPowerType::Lizi);
  co_await Seconds(TimeGunLizi);
  // The level is read again, as it may have changed meanwhile.
  seat.ChangeGun(seat.GunInst->GetLevelType(), GunPowerType::Normal);
}

void GunLiziGettorMain::Created() {
  auto draw = [this](Player& seat, int64_t, Fish& first, Bullet&) {
    if (!first.IsNormal() || seat.GunInst->GetPowerType() != GunPowerType::Normal) return;
    if (GameOdds::IsHitInOne2(LiziRatio))
      seat.GetObject().GetNeeded<GunLiziGettor>().GetLiziKaFrom(first.GetObject().Position());
  };
  Game().Evt_PlayerGainScoreFromFish.Subscribe(draw).EndWith(*this);
}

}  // namespace tidewheel::fishing
