#include "table/cards/hand.h"

#include "engine/tween/sequence.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::table {

std::vector<Ref<Card>> BaccaratHand::Cards() const {
  std::vector<Ref<Card>> cards;
  for (const auto& [slot, card] : _cards) cards.push_back(card);
  return cards;
}

bool BaccaratHand::Has(CardCode code, size_t slot, bool isFaceUp) const {
  const Ref<Card> card = CardAt(slot);
  return card && card->Code().Index() == code.Index() && card->IsFaceUp() == isFaceUp;
}

int BaccaratHand::Points() const {
  int sum = 0;
  for (const auto& [slot, card] : _cards) {
    if (card->IsFaceUp() && card->Code().rank <= CardRank::Nine) sum += static_cast<int>(card->Code().rank);
  }
  return sum % 10;
}

Card& BaccaratHand::Draw(CardCode code, size_t slot) {
  if (slot >= cardSlots.size()) throw std::out_of_range("a hand has no slot " + std::to_string(slot));
  Card& card = shoe->DealCard(code);
  if (Ref<Card> before = std::exchange(_cards[slot], &card)) shoe->PutAway(*before);
  return card;
}

Tween BaccaratHand::TakeCard(CardCode code, size_t slot) {
  if (slot == 0) Clear();
  Card& card = Draw(code, slot);
  return card.Move(
      MakeSequence()
          .Append(TweenAngles(&card.GetObject(), By{Vector3(0, 0, 360)}, 0.5))
          .Join(TweenPosition(&card.GetObject(), cardSlots[slot]->Position(), 1).SetEase(Ease::OutCubic)));
}

void BaccaratHand::PlaceCard(CardCode code, size_t slot, bool isFaceUp) {
  Card& card = Draw(code, slot);
  card.GetObject().SetPosition(cardSlots[slot]->Position());
  card.SetIsFaceUp(isFaceUp);
  if (isFaceUp) UpdatePoints();
}

Task<> BaccaratHand::FlipCardAsync(size_t slot) {
  if (Ref<Card> card = CardAt(slot)) {
    co_await card->Motion();
    if (CardAt(slot).Get() != card.Get()) co_return;  // the table was cleared meanwhile
    card->SetIsFaceUp(true);
    card->Move(TweenScale(&card->GetObject(), Between{Vector3(0.3f, 1.15f, 1), Vector3(1, 1, 1)}, 0.2));
  }
  UpdatePoints();
}

std::vector<Ref<Card>> BaccaratHand::DiscardAllCards() {
  std::vector<Ref<Card>> cards = Cards();
  _cards.clear();
  return cards;
}

void BaccaratHand::Clear() {
  for (const Ref<Card>& card : DiscardAllCards()) shoe->PutAway(*card);
  ResetPoints();
}

}  // namespace tidewheel::table
