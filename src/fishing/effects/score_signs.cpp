/*
 * Shows amounts of money and the sign for a full score. Digits rise from a killed fish and are
 * kept in sight by HalfSizeOf and PlaceFor; the sign over a seat comes and goes with its score;
 * and ShowPrizePanel runs the whole life of a panel for its callers. Digits come from a pool and
 * return to it, while signs and panels are copied and destroyed.
 */
#include "fishing/effects/score_signs.h"

#include <numbers>

#include "engine/object/world.h"
#include "engine/ui/graphics/image.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/base/pool.h"
#include "fishing/effects/small_effects.h"
#include "fishing/game/bullet.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {
namespace {

// Half of what it takes up in the sea.
Vector2 HalfSizeOf(const Text& text) {
  const Object& object = text.GetObject();
  const Vector2 size = text.WantedSize();
  const Vector3 scale = object.WorldScale();
  // The half sides of the upright box around the text, however it is turned: 100 by 20 at a right
  // angle gives 10 and 50.
  const Vector3 right = object.Right() * (size.x * scale.x / 2), up = object.Up() * (size.y * scale.y / 2);
  const Rect& sea = Game().WorldDimension();
  // Without this limit a long text would give the clamp in PlaceFor a lower bound above its upper
  // one, which std::clamp does not allow.
  return {std::min(std::abs(right.x) + std::abs(up.x), sea.width / 2),
          std::min(std::abs(right.y) + std::abs(up.y), sea.height / 2)};
}

// The nearest place for the middle of a text where all of it is in sight, and all that the seat has. One that
// is too long stays in the middle.
Vector2 PlaceFor(Vector2 half, Vector2 wanted, const Object& seat) {
  const Rect& sea = Game().WorldDimension();
  Vector2 place{std::clamp(wanted.x, sea.x + half.x, sea.x + sea.width - half.x),
                std::clamp(wanted.y, sea.y + half.y, sea.y + sea.height - half.y)};
  if (const Object* board = seat.FindChild("UI_CreditBoard/Board")) {
    const Vector2 middle = board->Position().XY(), apart = place - middle,
                  reach = half + board->Size() * 0.5f;
    // They overlap only if they are too close on both axes. The text then moves up or down just
    // far enough to touch the board, towards the middle of the sea: from a board at -300 with a
    // reach of 60 it goes to -240.
    if (std::abs(apart.x) < reach.x && std::abs(apart.y) < reach.y)
      place.y = middle.y + (middle.y < 0 ? reach.y : -reach.y);
  }
  return place;
}

}  // namespace

void PopupDigitFishDie::Created() {
  auto show = [this](Player& killer, Bullet& bullet, Fish& fish) {
    const int64_t score = fish.OddBonus * bullet.Score;
    if (score != 0 && fish.HittableTypeS != "AreaBomb")
      Popup(bullet.MoneyText(score), fish.GetObject().Position().XY(), killer.GetObject(), fish.TypeIndex)
          .Forget();
  };
  Game().EvtFishKilled.Subscribe(show).EndWith(*this);
}

Task<> PopupDigitFishDie::Popup(std::string amount, Vector2 from, Ref<Object> seat, int typeIndex) {
  const Ref<Text> digits = Pool_GameObj::GetObj(*Prefab_Digit, seat.Get());
  digits->SetText(amount);
  for (const ScaleData& data : ScaleDatas) {
    if (data.Fish_->TypeIndex == typeIndex) digits->GetObject().SetLocalScale(Evenly(data.Scale));
  }
  // Measured once, and only after the text and scale are set, as both change the size.
  const Vector2 half = HalfSizeOf(*digits);
  co_await OverTime(Duration, [&](float part) {
    // The curve moves the wanted place, and PlaceFor corrects it at each step, so digits near an
    // edge stop there while the curve goes on.
    const Vector2 wanted{from.x, from.y + Curve_OffsetY.At(part)};
    digits->GetObject().SetPosition(
        AtDepth(PlaceFor(half, wanted, *seat), Defines::GlobleDepth_DieFishPopDigit));
    digits->SetAlpha(Curve_Alpha.At(part));
  });
  Pool_GameObj::RecycleGO(digits->GetObject());
}

void Ef_ScoreUpMax::Created() {
  // Seats may already have the full score when the game starts, and the other event tells only of
  // changes.
  auto begin = [this] {
    for (const Ref<Player>& seat : Game().Players()) Handle_ScoreChanged(*seat, seat->Score());
  };
  Game().EvtMainProcess_StartGame.Subscribe(begin).EndWith(*this);
  auto follow = [this](Player& seat, int64_t score, int64_t) { Handle_ScoreChanged(seat, score); };
  Game().EvtPlayerScoreChanged.Subscribe(follow).EndWith(*this);
}

void Ef_ScoreUpMax::Handle_ScoreChanged(Player& seat, int64_t score) {
  Ref<Object>& sign = _signs.at(seat.Idx);
  const bool isReached = score >= Game().NumScoreUpMax;
  if (isReached && !sign) sign = MakeSignAbove(seat.GetObject(), *Prefab_AniScoreMax);
  // The slot is cleared as the sign goes, so reaching the limit again makes a new one. While the
  // score stays on one side of the limit, neither line does anything.
  if (!isReached && sign) std::exchange(sign, nullptr)->Destroy();
}

// The arguments are taken by value, as they are needed after the caller's own may have gone.
Task<> ShowPrizePanel(PrizePanel panel, Ref<Object> seat, std::string amount) {
  constexpr float slide = 0.2f, fade = 0.2f, rockSeconds = 0.27f, rockAngle = 8;
  const Ref<Object> shown = World::Get().Copy(*panel.prefab, seat.Get());
  const Ref<Image> plate = shown->GetInChildren<Image>();
  const Ref<Text> text = shown->GetInChildren<Text>();
  text->SetText(amount);
  const float life = slide + panel.holdSeconds + fade;
  co_await OverTime(life, [&](float part) {
    // Above 1 until the last 0.2 seconds, hence the cap; 0.1 before the end it is 0.5.
    const float age = life * part, alpha = std::min((life - age) / fade, 1.f);
    shown->SetLocalPosition(
        {panel.toTheRight, Lerp(panel.fromHeight, panel.toHeight, std::min(age / slide, 1.f))});
    const float depth = age < slide ? Defines::GlobleDepth_LiziKa : panel.depth;  // first behind the gun
    // Has to follow the local position, as it reads back the place that gives and replaces only
    // the depth.
    shown->SetPosition(AtDepth(shown->Position().XY(), depth));
    // Rocks to one side only, from 0 to 8 degrees at 0.27 seconds and back to 0 at 0.54.
    text->GetObject().SetLocalRotation(
        AboutZ(rockAngle * (1 - std::cos(std::numbers::pi_v<float> * age / rockSeconds)) / 2));
    plate->SetAlpha(alpha);
    text->SetAlpha(alpha);
  });
  shown->Destroy();
}

}  // namespace tidewheel::fishing
