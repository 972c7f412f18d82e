/*
 * Small scene components: pictures that drift, copies of one object, and a window with a guest
 * list. The scene gives them their fields; Started or Created sets them up. Show runs for both
 * opening and closing, and shares one tween between them.
 */
#include "app/demo.h"

#include <fmt/core.h>

#include "engine/base/random.h"
#include "engine/text/text_tags.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/image.h"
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
  Vector2 way = place - room.Center(), most = (Vector2(room.width, room.height) - object.Size()) * 0.5f;
  // The sign comes from the side that was crossed, not from a plain flip. With a room 400 wide and
  // a picture 100 wide, most.x is 150; at 160 a speed of 60 becomes -60, and stays -60 if the next
  // frame still finds it at 155.
  if (std::abs(way.x) > most.x) _velocity.x = -std::copysign(_velocity.x, way.x);
  if (std::abs(way.y) > most.y) _velocity.y = -std::copysign(_velocity.y, way.y);
  object.SetLocalPosition(place);
}

void Flock::Started() {
  Rect room = GetObject().LocalRect();
  for (int i = 0; i < count; ++i) {
    Object& copy = World::Get().Copy(*original, &GetObject());
    copy.SetLocalPosition(
        {Random::Float(room.x, room.x + room.width), Random::Float(room.y, room.y + room.height)});
    // The pictures start over when there are more copies: with three of them, the fourth copy has
    // the first again.
    if (!emoji.empty()) copy.Get<Image>()->SetSprite(Stage::Get().EmojiSprite(emoji[i % emoji.size()]));
    copy.SetActive(true);
  }
}

void GuestBook::Created() {
  for (const std::string& guest : guests) _guests.Add(guest);
  list->SetItems(_guests);
}

void GuestBook::Show(bool open) {
  if (open) GetObject().SetActive(true);
  float size = open ? 1 : 0.8f;
  // A closing move that still runs would otherwise work against this one.
  _move.Kill();
  _move = MakeSequence()
              .Append(TweenScale(GetObject(), Vector3(size, size, 1), open ? 0.3 : 0.15)
                          .SetEase(open ? Ease::Spring : defaultEase))
              .Join(TweenAlpha(GetObject().Get<AlphaGroup>(), open ? 1 : 0, 0.15));
  if (!open) _move.OnComplete([this] { GetObject().SetActive(false); });
}

void GuestBook::Sign() {
  std::string guest = name->GetText();
  if (guest.empty()) return greeting->SetText("Who is there?");
  // Escaped, so that tags in a name show as plain text in the greeting.
  greeting->SetText(fmt::format("Welcome, {}!", EscapeTags(guest)));
  _guests.Insert(0, guest);
  name->SetText("");
}

}  // namespace tidewheel::demo

namespace tidewheel::app {

void AddDemoTypes(Types& types) {
  types.Add<demo::Drifter, demo::Flock, demo::Guest, demo::GuestList, demo::GuestBook>();
}

}  // namespace tidewheel::app
