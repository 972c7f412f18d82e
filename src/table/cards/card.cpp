#include "table/cards/card.h"

#include "engine/ui/show_tweens.h"

namespace tidewheel::table {

void Card::Print(CardCode code, const Sprite& face) {
  _code = code;
  _front = face;
  SetIsFaceUp(false);
}

void CardPool::Created() {
  for (int suit = 0; suit < 4; ++suit) {
    for (int rank = 1; rank <= 13; ++rank) {
      auto make = [this, code = CardCode{CardSuit(suit), CardRank(rank)}]() -> Card& {
        Card& card = World::Get().Copy(*cardPrefab, &GetObject());
        card.Print(code, faces.at(code.Index()));
        return card;
      };
      _pools.emplace_back(GetObject(), make, initialSizePerCardPrefab);
    }
  }
}

void CardPool::Despawn(Card& card) {
  _pools.at(card.Code().Index()).Despawn(card);
  card.SetIsFaceUp(false);
}

void FakeCardPool::Created() {
  auto make = [this]() -> FakeCard& { return World::Get().Copy(*fakeCardPrefab, &GetObject()); };
  _pool.emplace(GetObject(), make, initialSize);
}

Card& Shoe::DealCard(CardCode code) {
  Card& card = cardPool->Spawn(code);
  Object& object = card.GetObject();
  object.SetPosition(GetObject().Position());
  object.SetIndex(object.Parent()->Children().size() - 1);
  return card;
}

Tween Shoe::CallBack(Card& card) {
  return card.Move(TweenPosition(&card.GetObject(), GetObject().Position(), 1));
}

}  // namespace tidewheel::table
