#pragma once

#include "engine/ui/graphics/image.h"
#include "table/base/codes.h"
#include "table/base/pool.h"

namespace tidewheel::table {

class Card : public Piece {
 public:
  // Makes it this card, face down.
  void Print(CardCode code, const Sprite& face);
  CardCode Code() const { return _code; }

  std::shared_ptr<const Texture> FrontTexture() const { return _front.texture; }
  std::shared_ptr<const Texture> BackTexture() const { return back.texture; }

  bool IsFaceUp() const { return image->GetSprite() == _front; }
  void SetIsFaceUp(bool isUp) { image->SetSprite(isUp ? _front : back); }

 private:
  Sprite back;
  Ref<Image> image;
  Sprite _front;
  CardCode _code;

  BOOST_DESCRIBE_CLASS(Card, (Piece), (), (), (back, image))
};

// Cards are its children, also while they are out.
class CardPool : public Component {
 public:
  Card& Spawn(CardCode code) { return _pools.at(code.Index()).Spawn(); }
  void Despawn(Card& card);

 private:
  void Created() override;

  Ref<Card> cardPrefab;
  std::vector<Sprite> faces;  // by CardCode::Index
  int initialSizePerCardPrefab = 1;
  std::vector<Pool<Card>> _pools;

  BOOST_DESCRIBE_CLASS(CardPool, (Component), (), (), (cardPrefab, faces, initialSizePerCardPrefab))
};

// A card that has only a back.
class FakeCard : public Piece {
 private:
  Ref<Image> background;

  BOOST_DESCRIBE_CLASS(FakeCard, (Piece), (), (), (background))
};

class FakeCardPool : public Component {
 public:
  FakeCard& Spawn() { return _pool->Spawn(); }
  void Despawn(FakeCard& card) { _pool->Despawn(card); }

 private:
  void Created() override;

  Ref<FakeCard> fakeCardPrefab;
  int initialSize = 0;
  std::optional<Pool<FakeCard>> _pool;

  BOOST_DESCRIBE_CLASS(FakeCardPool, (Component), (), (), (fakeCardPrefab, initialSize))
};

// Where cards come from, and go back to.
class Shoe : public Component {
 public:
  // Face down, and over all others.
  Card& DealCard(CardCode code);
  // Slides it here; it is still out then.
  Tween CallBack(Card& card);
  void PutAway(Card& card) { cardPool->Despawn(card); }

 private:
  Ref<CardPool> cardPool;

  BOOST_DESCRIBE_CLASS(Shoe, (Component), (), (), (cardPool))
};

}  // namespace tidewheel::table
