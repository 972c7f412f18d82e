#pragma once

#include "engine/object/curve.h"
#include "engine/ui/graphics/text.h"
#include "fishing/game/fish.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

struct ScaleData {
  Ref<Fish> Fish_;
  float Scale = 1;
};
BOOST_DESCRIBE_STRUCT(ScaleData, (), (Fish_, Scale))

// What a fish has paid rises from it, upright for the seat that caught it.
class PopupDigitFishDie : public Component {
 private:
  void Created() override;
  Task<> Popup(std::string amount, Vector2 from, Ref<Object> seat, int typeIndex);

  Ref<Text> Prefab_Digit;
  float Duration = 1;
  Curve Curve_OffsetY, Curve_Alpha;  // from 0 to 1
  std::vector<ScaleData> ScaleDatas;

  BOOST_DESCRIBE_CLASS(PopupDigitFishDie, (Component), (), (),
                       (Prefab_Digit, Duration, Curve_OffsetY, Curve_Alpha, ScaleDatas))
};

// A sign stands above each seat whose score has reached the limit.
class Ef_ScoreUpMax : public Component {
 private:
  void Created() override;
  void Handle_ScoreChanged(Player& seat, int64_t score);

  Ref<Object> Prefab_AniScoreMax;
  std::array<Ref<Object>, Defines::MaxNumPlayer> _signs;

  BOOST_DESCRIBE_CLASS(Ef_ScoreUpMax, (Component), (), (), (Prefab_AniScoreMax))
};

// A panel with a win comes up from behind a seat, stays a while with its amount rocking, and fades. The first
// Image and the first Text of the template are panel and amount.
struct PrizePanel {
  Ref<Object> prefab;
  float fromHeight, toHeight;  // above the seat
  float depth;
  float holdSeconds;
  float toTheRight = 0;
};
Task<> ShowPrizePanel(PrizePanel panel, Ref<Object> seat, std::string amount);

}  // namespace tidewheel::fishing
