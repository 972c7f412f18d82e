#pragma once

#include "engine/controls/button.h"
#include "engine/particles/particles.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "slots/kit/bonus/coin_pick.h"

// What the coin pick shows. Lists by prize are in the order of JackpotNumber.
namespace tidewheel::legacy {

class TreasureCoin : public Component {
 public:
  void SetFace(const Sprite& face) { coinImage->SetSprite(face); }
  void Reset();  // face down
  void RenderFlip(std::string_view result);
  void RenderAnimation();  // its prize pulses

  SceneEvent<> OnTap;

 private:
  void Created() override;

  Ref<Image> resultSymbol, ResultBG;
  std::vector<Sprite> resultSymbols, resultBGs;  // by prize
  std::vector<Color> effectColors;               // by prize
  std::vector<Ref<Particles>> coinLights;
  Ref<Object> Result, coin;  // its two faces
  Ref<Image> coinImage;
  Ref<Button> coinBtn;

  BOOST_DESCRIBE_CLASS(TreasureCoin, (Component), (OnTap), (),
                       (resultSymbol, ResultBG, resultSymbols, resultBGs, effectColors, coinLights, Result,
                        coin, coinImage, coinBtn))
};

class TreasureCoins : public CoinRow<TreasureCoin> {
 public:
  void Initial();        // all face down, at the top
  TweenSequence Show();  // they fly to their places
  void RenderFlip(int index, std::string_view result);
  void Reset();
  void Hide();

 private:
  Ref<Object> Panel;
  std::vector<Ref<Object>> CoinsDestination;  // for each
  Ref<Object> topPos;
  Sprite face;  // of all coins, in place of their own

  BOOST_DESCRIBE_CLASS(TreasureCoins, (CoinRow<TreasureCoin>), (), (),
                       (Panel, CoinsDestination, topPos, face))
};

// The banner of a jackpot, which comes up from below.
class JackpotResult : public Component {
 public:
  TweenSequence Show(int64_t result);
  void Hide() { GetObject().SetLocalPosition({0, -1200, 0}); }

 private:
  Ref<Text> resultText;  // its icons are the digits and the comma

  BOOST_DESCRIBE_CLASS(JackpotResult, (Component), (), (), (resultText))
};

}  // namespace tidewheel::legacy
