/*
 * Pays out a catch as a row of coins that fly to the manager's own origin. FlyAsync picks their
 * size and number, lets them go one after another and returns them to the pool together.
 * FlytoPosZero starts a flight without waiting for it and returns its length in seconds, from
 * which FlyAsync works out when the last coin is there.
 */
#include "fishing/game/flying_coins.h"

#include "engine/task/routines.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/base/pool.h"
#include "fishing/game/game_main.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {

namespace {

constexpr float coinOvershoot = 0.1f;  // seconds
constexpr float coinRunUp = 38.4f;     // a row begins so far behind the place of the catch
constexpr int bigCoinsFrom = 10, oddsOfBigCoin = 5, mostCoins = 11;

}  // namespace

float FlyingCoin::FlytoPosZero(const Curve& scale) {
  const Vector3 from = GetObject().LocalPosition();
  const float seconds = from.XY().Length() / FlySpeed + coinOvershoot;
  // From (300, 400) at 1000 a second it takes 0.5 + 0.1 s and covers 600, so it ends 100 beyond
  // the middle.
  const Vector3 way = Normalized(from.XY()) * (-FlySpeed * seconds);
  auto step = [this, from, way, scale](float part) {
    GetObject().SetLocalPosition(from + way * part);
    GetObject().SetLocalScale(Evenly(scale.At(part)));
  };
  GetRoutines().Start({*this, [=] { return OverTime(seconds, step); }}).Forget();
  return seconds;
}

Task<> FlyingCoinManager::FlyAsync(Vector3 worldPosition, int oddsTotal, float delay) {
  if (oddsTotal <= 0) co_return;
  const bool areBig = oddsTotal >= bigCoinsFrom;
  // One big coin for each 5 begun: 10 gives 2, 23 gives 5, and from 51 on it stays at 11.
  const int count = areBig ? std::min((oddsTotal - 1) / oddsOfBigCoin + 1, mostCoins) : oddsTotal;
  co_await Seconds(delay);
  const SoundManager& sounds = *Game().SoundMgr;
  sounds.PlayOneShot(areBig ? sounds.snd_Gold : sounds.snd_Coin);

  const Vector2 spacing{AppearOffsetX, AppearOffsetY};
  Vector2 place =
      GetObject().PointToLocal(worldPosition).XY() - spacing * (static_cast<float>(count - 1) / 2);
  place = place + Normalized(place) * coinRunUp;
  std::vector<Ref<Object>> row;
  double lastArrival = 0;
  for (; std::ssize(row) < count; place = place + spacing) {
    FlyingCoin& coin = Pool_GameObj::GetObj(areBig ? *Prefab_GoldBig : *Prefab_Gold, &GetObject());
    coin.FlySpeed = FlySpeed;
    coin.GetObject().SetLocalPosition(place);
    // A later coin may start nearer and arrive sooner, so the latest arrival counts, not that of
    // the last coin.
    lastArrival = std::max(lastArrival, Time::Now() + coin.FlytoPosZero(Curve_Scale));
    row.push_back(coin.GetObject());
    co_await Seconds(AppearInterval);
  }
  co_await Seconds(lastArrival - Time::Now());
  for (const Ref<Object>& coin : row) Pool_GameObj::RecycleGO(*coin);
}

}  // namespace tidewheel::fishing
