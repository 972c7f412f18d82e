/*
 * Lets a fish eat others and grow in worth. The running odds belong to the game, not to the fish:
 * Meet adds each meal to them and ShowOdds copies them to the eater, while a kill sets them back
 * for the next one. Ef_PlayAnimationWhenEatFish follows the meals through EvtBeforeEatFish.
 */
#include "fishing/fish/fish_eater.h"

#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

namespace {

constexpr int hungryOdds = 40, satedOdds = 300;

// What all eaters of a game share. It lies beside the GameMain, and so ends with it.
class EaterOdds : public Component {
 public:
  static int& Now() { return Game().GetObject().GetOrAdd<EaterOdds>()._odds; }

 private:
  int _odds = hungryOdds;

  BOOST_DESCRIBE_CLASS(EaterOdds, (Component), (), (), ())
};

}  // namespace

void FishEx_FishEatter::Created() {
  _fish = GetObject().GetInParents<Fish>();
  _fish->EvtFishKilled.Subscribe([] { EaterOdds::Now() = hungryOdds; }).EndWith(*this);
  GetObject().GetNeeded<Sensor>().Entered.Subscribe([this](Trigger& other) { Meet(other); }).EndWith(*this);
  ShowOdds();
}

void FishEx_FishEatter::Meet(Trigger& other) {
  Fish* meal = other.GetObject().Get<Fish>();
  // The limit is tested before the meal is added, so the sum can pass it: at 290 a meal of 30
  // makes 320, and then eating stops.
  if (!meal || _fish == meal || !meal->Attackable || !_fish->Attackable || EaterOdds::Now() >= satedOdds)
    return;
  if (!IsAmong(*meal, FishCanEat)) return;
  // Raised before Clear, while listeners can still look at the meal; its odds are read before that
  // too.
  EvtBeforeEatFish.Raise(*_fish, *meal);
  EaterOdds::Now() += meal->Odds;
  meal->Clear();
  ShowOdds();
}

void FishEx_FishEatter::ShowOdds() {
  _fish->Odds = EaterOdds::Now();
  if (Text_Odds) Text_Odds->SetText(std::to_string(_fish->Odds));
}

void Ef_PlayAnimationWhenEatFish::Started() {
  auto& mouth = GetObject().GetNeeded<FishEx_FishEatter>();
  Fish& fish = mouth.GetFish();
  if (!fish.Attackable) return;
  SpriteAnimator& look = fish.AniSprite();
  auto swallow = [this, &look] {
    if (IsContPlay || !look.IsPlaying(AnimationToPlayName)) look.Play(AnimationToPlayName);
  };
  // A dead fish's look has gone back to its pool, and may be another's.
  auto swimOn = [&fish, &look] {
    if (fish.Attackable) look.PlayDefault();
  };
  mouth.EvtBeforeEatFish.Subscribe(swallow).EndWith(*this);
  look.Completed.Subscribe(swimOn).EndWith(*this);
}

}  // namespace tidewheel::fishing
