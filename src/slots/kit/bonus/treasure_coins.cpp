/*
 * Animates the coins of a pick and the banner of its jackpot. A round starts with all coins reset,
 * tiny and in one spot; they fly to their places, and each tapped coin then turns over to its
 * prize. The flight is tagged with the row and the flip with its coin, so either can be stopped or
 * completed without the other. This matters because both turn the same object.
 */
#include "slots/kit/bonus/treasure_coins.h"

#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {
namespace {

Vector3 Evenly(float scale) { return {scale, scale, scale}; }

}  // namespace

void TreasureCoin::Created() {
  auto tap = [this] {
    // The button is locked before the event goes out, so the same coin can't be tapped twice
    // before its next Reset.
    coinBtn->SetInteractable(false);
    OnTap.Raise();
  };
  coinBtn->Clicked().Subscribe(tap).EndWith(*this);
}

void TreasureCoin::Reset() {
  // Running tweens are killed first; otherwise they would go on changing the values set below.
  Tweens::Kill(*this);
  GetObject().SetLocalRotation({});
  coinImage->SetColor({});
  coinImage->GetObject().SetLocalScale(Evenly(1));
  coinBtn->SetInteractable(true);
  // The prize is made transparent, because the flip fades it in from there.
  for (const Ref<Image>& each : {resultSymbol, ResultBG}) each->SetColor(Color().WithAlpha(0));
  coin->SetActive(true);
  Result->SetActive(false);
  // The pulse may have been stopped at any size up to 1.2.
  resultSymbol->GetObject().SetLocalScale(Evenly(1));
  resultSymbol->GetObject().SetActive(false);
}

void TreasureCoin::RenderFlip(std::string_view result) {
  const std::optional<size_t> prize = JackpotNumber(result);
  // With an unknown prize the coin still turns over, but shows neither symbol nor background.
  resultSymbol->GetObject().SetActive(prize.has_value());
  ResultBG->SetOn(prize.has_value());
  if (prize) {
    // One number picks from all three lists: "major" is 1 and takes the second symbol, background
    // and light colour. Each list must be that long.
    resultSymbol->SetSprite(resultSymbols.at(*prize));
    ResultBG->SetSprite(resultBGs.at(*prize));
    for (const Ref<Particles>& each : coinLights) each->SetStartColor(effectColors.at(*prize));
  } else {
    LogError("TreasureCoin", "there is no jackpot \"{}\"", result);
  }
  // The front shrinks to 0.8 and swells to 1.2 before the back is shown. Then the front fades out,
  // the back fades in and the coin makes half a turn, all in the same half second. The front is
  // hidden last, once it can't be seen.
  MakeSequence()
      .SetTag(*this)
      .Append(TweenScale(&coinImage->GetObject(), Evenly(0.8f), 0.3))
      .Append(TweenScale(&coinImage->GetObject(), Evenly(1.2f), 0.3))
      .Append(Showing(Result))
      .Append(TweenAlpha(coinImage, 0, 0.5).SetEase(Ease::InQuad))
      .Join(TweenAlpha(ResultBG, 1, 0.5).SetEase(Ease::InQuad))
      .Join(TweenAlpha(resultSymbol, 1, 0.5).SetEase(Ease::InQuad))
      .Join(TweenAngles(&GetObject(), By{Vector3(0, 180, 0)}, 0.5))
      .Append(Hiding(coin));
}

void TreasureCoin::RenderAnimation() {
  TweenScale(&resultSymbol->GetObject(), Evenly(1.2f), 1).SetLoops(4).SetTag(*this);
}

void TreasureCoins::Initial() {
  // This comes first, to end what is left of the last round on each coin before the coins are
  // moved.
  Reset();
  for (const Ref<TreasureCoin>& each : Coins) {
    if (face) each->SetFace(face);
    each->GetObject().SetLocalScale(Evenly(0.01f));
    each->GetObject().SetPosition(topPos->Position());
  }
}

TweenSequence TreasureCoins::Show() {
  TweenSequence flight = MakeSequence().Append(Showing(Panel));
  for (size_t i = 0; i < Coins.size(); ++i) {
    Object& coin = Coins[i]->GetObject();
    // The destinations may have other parents than the coins. The tween works in local
    // coordinates, so each place is converted through the world.
    Vector3 place = coin.Parent()->PointToLocal(CoinsDestination.at(i)->Position());
    // Everything is inserted at 0, so all coins fly in the same second. The 720 degrees are two
    // full turns, after which a coin lies as it did before.
    flight.Insert(0, TweenLocalPosition(coin, place, 1).SetEase(Ease::InOutQuart))
        .Insert(0, TweenAngles(coin, By{Evenly(720)}, 1))
        .Insert(0, TweenScale(coin, Evenly(1), 1));
  }
  return flight.SetTag(*this);
}

void TreasureCoins::RenderFlip(int index, std::string_view result) {
  Tweens::Complete(*this);  // one that still whirls would come to rest on its edge
  Coins.at(index)->RenderFlip(result);
}

void TreasureCoins::Reset() {
  for (const Ref<TreasureCoin>& each : Coins) each->Reset();
}

void TreasureCoins::Hide() {
  Reset();
  Panel->SetActive(false);
}

TweenSequence JackpotResult::Show(int64_t result) {
  resultText->SetText(AmountAsSprites(core::ToThousandFormatString(result)));
  // The banner goes to its parent's origin from wherever it is. It rises only if Hide has put it
  // 1200 below first.
  return MakeSequence().Append(TweenLocalPosition(GetObject(), Vector3(), 0.5).SetEase(Ease::InBounce));
}

}  // namespace tidewheel::legacy
