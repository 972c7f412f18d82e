/*
 * Two game events become texts on a seat. Created() makes the subscriptions, and an event that
 * passes starts a ShowHintAsync of its own, which nothing waits for, so one seat can have several
 * hints at once. That task keeps its copy of the text from swinging in until it destroys it.
 */
#include "fishing/table/seat_signs.h"

#include "engine/object/world.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/effects/blinking.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

void EF_BulletScoreRecover::Created() {
  constexpr double listensFor = 60;
  // The deadline is worked out once, as the lambda is made, and not anew with each event.
  auto show = [this, end = Time::Now() + listensFor](int seat, int64_t score) {
    if (Time::Now() < end) ShowHintAsync(seat, Li_Hint->CurrentText(score)).Forget();
  };
  Game().EvtBulletScoreStartRecover.Subscribe(show).EndWith(*this);
  auto showCoins = [this](int seat, int64_t score) {
    ShowHintAsync(seat, Li_OtherSlot->CurrentText(score)).Forget();
  };
  Game().EvtCoinFromOtherSlot.Subscribe(showCoins).EndWith(*this);
}

Task<> EF_BulletScoreRecover::ShowHintAsync(int seat, std::string words) {
  if (!Prefab_GOText) co_return;
  const Ref<Text> hint = World::Get().Copy(*Prefab_GOText, &Game().Players().at(seat)->GetObject());
  hint->SetText(words);
  // It swings in about the seat.
  const Vector2 from = LocalPosStart.XY(), to = LocalPosTarget.XY();
  // The shorter way round: from 337 to 2 degrees the difference is -335, which becomes 25. Turn
  // and length are then blended apart, so the path is an arc and not a straight line.
  const float turn = std::remainder(AngleOf(to) - AngleOf(from), 360.f);
  co_await OverTime(0.2f, [&](float part) {
    const Vector2 place = DirectionOf(AngleOf(from) + turn * part) * Lerp(from.Length(), to.Length(), part);
    hint->GetObject().SetLocalPosition(AtDepth(place, Lerp(LocalPosStart.z, LocalPosTarget.z, part)));
  });
  co_await Seconds(6);
  auto setAlpha = [&](float alpha) { hint->SetAlpha(alpha); };
  co_await BlinkAsync(2, 4, setAlpha);
  co_await BlinkAsync(1.5f, 0.5f, setAlpha);
  hint->GetObject().Destroy();
}

}  // namespace tidewheel::fishing
