#pragma once

#include "engine/ui/assets.h"
#include "fishing/game/bullet.h"
#include "widgets/looks/value_views.h"

namespace tidewheel::fishing {

// The net for bullets up to a score.
struct WebScoreScaleRatio {
  int64_t StartScore = 0;
  float Scale = 1, PositionScale = 1, BubbleScale = 1;
  Sprite NameSprite;          // may be none
  Ref<Object> PrefabWeb;      // the Image of each piece
  Ref<Object> PrefabWebBoom;  // the whole: its pieces, and its bubbles
};
BOOST_DESCRIBE_STRUCT(WebScoreScaleRatio, (),
                      (StartScore, Scale, PositionScale, BubbleScale, NameSprite, PrefabWeb, PrefabWebBoom))

// The nets of one kind of gun.
class WebDatas : public Component {
 public:
  std::vector<WebScoreScaleRatio> _WebDatas;  // by rising score

  BOOST_DESCRIBE_CLASS(WebDatas, (Component), (_WebDatas), (), ())
};

// A piece of a net: it grows, and jitters while it fades.
class Ef_WebBoom : public Component {
 public:
  Task<> OpenAsync(const WebScoreScaleRatio& row);

  Color ColorInitialize;

 private:
  float TimeWebScaleUp = 0.1f, TimeShake = 0.3f;
  float TimeFadeOut = 0.3f;  // the last of those two
  float RangeShake = 6, IntervalShake = 0.07f;

  BOOST_DESCRIBE_CLASS(Ef_WebBoom, (Component), (ColorInitialize), (),
                       (TimeWebScaleUp, TimeShake, TimeFadeOut, RangeShake, IntervalShake))
};

// On the root of a net: bubbles swell about it, one after the other.
class Ef_WebBubble : public Component {
 public:
  Task<> BubbleAsync(float scale);

 private:
  Task<> SwellAsync(float scale, float depth);

  Ref<Graphic> Prefab_Bubble;
  int NumGenerate = 3;
  float InttervalBubble = 0.075f, TimeOneBubble = 0.15f;
  float AlphaStart = 0.3f;

  BOOST_DESCRIBE_CLASS(Ef_WebBubble, (Component), (), (),
                       (Prefab_Bubble, NumGenerate, InttervalBubble, TimeOneBubble, AlphaStart))
};

// Opens a net where a bullet ends. The net goes with its last piece and its last bubble.
class Ef_WebGenerate : public Component {
 private:
  void Created() override;
  void Handle_BulletDestroy(const Bullet& bullet);
  Task<> CreateWeb(const Bullet& bullet, const WebScoreScaleRatio& row);

  Ref<WebDatas> Prefab_WebDataNormal, Prefab_WebDataLizi;
  Ref<widgets::ColorSet> Prefab_WebColorNormal;  // by seat; nets that pay double keep their own colour

  BOOST_DESCRIBE_CLASS(Ef_WebGenerate, (Component), (), (),
                       (Prefab_WebDataNormal, Prefab_WebDataLizi, Prefab_WebColorNormal))
};

}  // namespace tidewheel::fishing
