#include "app/demo.h"

#include <fmt/core.h>

#include "engine/base/random.h"
#include "engine/text/text_tags.h"
#include "engine/ui/image.h"
#include "engine/ui/show_tweens.h"
#include "engine/ui/stage.h"

namespace tidewheel::demo {

void Drifter::Started() {
  Quaternion direction = Quaternion::FromAxis({0, 0, 1}, Random::Float(0, 360));
  _velocity = (direction * Vector3(speed, 0)).XY();
}

void Drifter::Update() {
  Object& object = GetObject();
  Rect room = object.Parent()->LocalRect();
  Vector2 place = object.LocalPosition().XY() + _velocity * static_cast<float>(Time::Delta());
  if (place.x < room.x || place.x > room.x + room.width)
    _velocity.x = std::copysign(_velocity.x, room.Center().x - place.x);
  if (place.y < room.y || place.y > room.y + room.height)
    _velocity.y = std::copysign(_velocity.y, room.Center().y - place.y);
  object.SetLocalPosition(place);
}

void Flock::Started() {
  Rect room = GetObject().LocalRect();
  for (int i = 0; i < count; ++i) {
    Object& copy = World::Get().Copy(*original, &GetObject());
    copy.SetLocalPosition(
        {Random::Float(room.x, room.x + room.width), Random::Float(room.y, room.y + room.height)});
    if (!emoji.empty()) copy.Get<Image>()->SetSprite(Stage::Get().EmojiSprite(emoji[i % emoji.size()]));
    copy.SetActive(true);
  }
}

void GuestBook::Open() {
  GetObject().SetActive(true);
  GetObject().SetLocalScale({0.8f, 0.8f, 1});
  _move = TweenScale(GetObject(), Vector3(1, 1, 1), 0.25).SetEase(Ease::Spring);
}

void GuestBook::Close() {
  _move.Kill();
  GetObject().SetActive(false);
}

void GuestBook::Greet() {
  greeting->SetText(name->GetText().empty() ? "Who is there?"
                                            : fmt::format("Welcome, {}!", EscapeTags(name->GetText())));
}

}  // namespace tidewheel::demo

namespace tidewheel::app {

void AddDemoTypes(Types& types) { types.Add<demo::Drifter, demo::Flock, demo::GuestBook>(); }

}  // namespace tidewheel::app
