#pragma once

#include "table/bets/betting.h"
#include "table/squeeze/card_squeeze_controller.h"

namespace tidewheel::table {

// What a seat has won, as it rises from there.
class BonusText : public Component {
 public:
  void SetText(const std::string& value) { text->SetText(value); }
  Tween DoFade(double seconds) {
    return TweenAlpha(Ref<Graphic>(text.Get()), 0.f, seconds).SetEase(Ease::InCubic);
  }

 private:
  Ref<Text> text;

  BOOST_DESCRIBE_CLASS(BonusText, (Component), (), (), (text))
};

// Shows a round once betting has closed: the cards, who has won, the settlement. Chips are collected where it
// stands. It moves no money.
class BaccaratDealer : public Component {
 public:
  // At once, whatever was going on. Where just these cards lie there already, that goes on: a flight, a
  // squeeze, a settlement.
  void ShowExactly(const Json& cards);

 private:
  // What lay on the table when a settlement began. It is the settlement's alone: the next round may begin
  // around it.
  struct Takings {
    std::vector<Ref<Chip>> chips;
    std::vector<Ref<Card>> cards;
    std::vector<Ref<Object>> labels;
  };

  void Created() override;
  BaccaratHand& HandOf(const Json& event) const { return IsOfPlayerHand(event) ? *player : *banker; }
  void ClearTableNow();
  void BeginRound();
  Tween DealCard(const Json& event);
  Task<> RenderWinningAsync(Json event);
  Task<> SettleAccountsAsync(Json event);
  Tween TakeAllChips(const Takings& takings);
  Tween SendBonus(const Json& bonus, Takings& takings);
  void PutChipsAway(Takings& takings);
  void PutAway(Takings& takings);

  Ref<Shoe> shoe;
  Ref<BetAreasController> betAreasController;
  Ref<BaccaratHand> player, banker;
  Ref<slots::Seats> seats;
  Ref<ChipPool> chipPool;
  Ref<CardSqueezeController> squeeze;
  Ref<BonusText> bonusTextPrefab;
  Injected<net::EventHandleMethodMap> _events;
  Signal _cleared;

  BOOST_DESCRIBE_CLASS(BaccaratDealer, (Component), (), (),
                       (shoe, betAreasController, player, banker, seats, chipPool, squeeze, bonusTextPrefab,
                        _events))
};

}  // namespace tidewheel::table
