#include "table/dealer.h"

#include "core/text/number_text.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/tween/sequence.h"

namespace tidewheel::table {

void BaccaratDealer::Created() {
  auto flip = [this](const Json& event) { return HandOf(event).FlipCardAsync(NeededNumber(event, "slot")); };
  _events->Register("render_deal_card", {*this, [this](const Json& event) { return DealCard(event); }});
  _events->Register("render_flip_card", {*this, flip});
  _events->Register("render_winners",
                    {*this, [this](const Json& event) { return RenderWinningAsync(event); }});
  _events->Register("render_settle_accounts",
                    {*this, [this](const Json& event) { return SettleAccountsAsync(event); }});
  _events->AddOnStart("render_baccarat_match_status", {*this, [this](const Json& event) {
                                                         if (event["status"] == "betting") BeginRound();
                                                       }});
}

// Cards that still lie there are of a round whose settlement never came.
void BaccaratDealer::BeginRound() {
  if (player->Cards().empty() && banker->Cards().empty()) return;
  ClearTableNow();
  Takings left{.chips = betAreasController->DiscardAllChips()};
  PutChipsAway(left);
}

Tween BaccaratDealer::DealCard(const Json& event) {
  core::Utils::AudioManager().PlaySound("card");
  return HandOf(event).TakeCard(CardCode::Read(NeededNumber(event, "card")), NeededNumber(event, "slot"));
}

Task<> BaccaratDealer::RenderWinningAsync(Json event) {
  const RoundResult result(FromJson<int>(Needed(event, "sides")));
  Tween pulse;  // all are equally long
  for (std::string_view side : result.WinningSides()) pulse = betAreasController->Named(side).Pulse();
  core::Utils::AudioManager().PlaySound("winners");
  co_await pulse;
}

Task<> BaccaratDealer::SettleAccountsAsync(Json event) {
  squeeze->EndSqueeze();
  Takings takings{.chips = betAreasController->DiscardAllChips(), .cards = player->DiscardAllCards()};
  std::ranges::move(banker->DiscardAllCards(), std::back_inserter(takings.cards));
  bool isOver = false;
  const Subscription onClear = _cleared.Subscribe([&] {
    isOver = true;
    PutAway(takings);
  });

  co_await TakeAllChips(takings);
  if (isOver) co_return;
  PutChipsAway(takings);

  co_await SendBonus(event["bonus"], takings);
  if (isOver) co_return;

  Tween slide;
  for (const Ref<Card>& card : takings.cards) slide = shoe->CallBack(*card);
  co_await slide;
  if (isOver) co_return;
  PutAway(takings);
  for (const Ref<BaccaratHand>& hand : {player, banker}) {
    if (std::ranges::none_of(hand->Cards(), [](const Ref<Card>& card) { return card->IsFaceUp(); }))
      hand->ResetPoints();
  }
}

Tween BaccaratDealer::TakeAllChips(const Takings& takings) {
  for (const Ref<Chip>& chip : takings.chips) {
    chip->Move(MakeSequence()
                   .Append(TweenPosition(&chip->GetObject(), GetObject().Position(), 0.8))
                   .Join(TweenAlpha(Ref<AlphaGroup>(&chip->Look()), 0.f, 0.8).SetEase(Ease::InQuad)));
  }
  return MakeSequence().Wait(0.8);
}

Tween BaccaratDealer::SendBonus(const Json& bonus, Takings& takings) {
  Tween rise;
  for (Json entry : bonus) {
    // No entry may fail here: the cards have still to go.
    const Json place = entry["seat_index"], win = entry["win"];
    if (place.Kind() != JsonKind::Integer || win.Kind() != JsonKind::Integer) continue;
    const auto index = static_cast<size_t>(place.Integer());
    if (index >= seats->AllSeats().size() || !seats->AllSeats()[index]) continue;
    BonusText& label = World::Get().Copy(*bonusTextPrefab, &GetObject());
    label.GetObject().SetPosition(seats->AllSeats()[index]->GetObject().Position());
    label.SetText("+" + core::ToThousandFormatString(win.Integer()));
    takings.labels.emplace_back(&label.GetObject());
    rise = MakeSequence().Append(TweenLocalY(&label.GetObject(), By{20.f}, 2)).Join(label.DoFade(2));
  }
  if (rise.IsActive()) core::Utils::AudioManager().PlaySound("coins");
  return rise;
}

void BaccaratDealer::PutChipsAway(Takings& takings) {
  for (const Ref<Chip>& chip : std::exchange(takings.chips, {})) chipPool->Despawn(*chip);
  betAreasController->ShowTotals();
}

void BaccaratDealer::PutAway(Takings& takings) {
  PutChipsAway(takings);
  for (const Ref<Object>& label : std::exchange(takings.labels, {})) label->Destroy();
  // Last: the settlement waits for a card, and may end with it.
  Shoe& home = *shoe;
  for (const Ref<Card>& card : std::exchange(takings.cards, {})) home.PutAway(*card);
}

void BaccaratDealer::ShowExactly(const Json& cards) {
  auto with = [this](const Json& card, auto operation) {
    return (HandOf(card).*operation)(CardCode::Read(NeededNumber(card, "card")), NeededNumber(card, "slot"),
                                     card["is_flipped"] == Json(true));
  };
  size_t known = 0;
  for (Json card : cards) known += with(card, &BaccaratHand::Has);
  if (known == cards.Size() && known == player->Cards().size() + banker->Cards().size()) return;
  ClearTableNow();
  for (Json card : cards) with(card, &BaccaratHand::PlaceCard);
}

void BaccaratDealer::ClearTableNow() {
  _cleared.Send();
  squeeze->EndSqueeze();
  player->Clear();
  banker->Clear();
}

}  // namespace tidewheel::table
