#pragma once

#include <map>

#include "engine/ui/graphics/text.h"
#include "table/cards/card.h"

namespace tidewheel::table {

// The cards of one side. A card is the hand's from the moment that it is dealt, also while it flies.
class BaccaratHand : public Component {
 public:
  // In the order of their slots.
  std::vector<Ref<Card>> Cards() const;
  bool Has(CardCode code, size_t slot, bool isFaceUp) const;
  int Points() const;

  // These take the card from the shoe, in place of one that has the slot. A slot that isn't there throws. The
  // first that is dealt begins the hand anew.
  Tween TakeCard(CardCode code, size_t slot);
  void PlaceCard(CardCode code, size_t slot, bool isFaceUp);
  // As soon as it has landed; then the points are shown.
  Task<> FlipCardAsync(size_t slot);

  // They are the caller's then, and lie where they lay. The points still show.
  std::vector<Ref<Card>> DiscardAllCards();
  // Puts them away at once.
  void Clear();

  void UpdatePoints() { points->SetText(std::to_string(Points())); }
  void ResetPoints() { points->SetText(""); }

 private:
  Card& Draw(CardCode code, size_t slot);
  Ref<Card> CardAt(size_t slot) const { return _cards.contains(slot) ? _cards.at(slot) : Ref<Card>(); }

  Ref<Shoe> shoe;
  std::vector<Ref<Object>> cardSlots;
  Ref<Text> points;
  std::map<size_t, Ref<Card>> _cards;

  BOOST_DESCRIBE_CLASS(BaccaratHand, (Component), (), (), (shoe, cardSlots, points))
};

}  // namespace tidewheel::table
