#include "table/squeeze/paper.h"

#include "engine/json/record.h"
#include "engine/props/material_values.h"
#include "engine/ui/graphics/brush.h"

namespace tidewheel::table {

Json SqueezeFrame::ToFrameData() const {
  return Json::Array({Timestamp, MouseOldPos.x, MouseOldPos.y, MouseCurPos.x, MouseCurPos.y, Offset.x,
                      Offset.y, Offset.z, EulerAngleZ});
}

SqueezeFrame SqueezeFrame::FromFrameData(const Json& data) {
  const auto n = FromJson<std::vector<float>>(data);
  if (n.size() < 9 || !std::ranges::all_of(n, [](float each) { return std::isfinite(each); })) {
    throw JsonError("a squeeze frame has nine numbers");
  }
  return {n[0], {n[1], n[2]}, {n[3], n[4]}, {n[5], n[6], n[7]}, n[8]};
}

void Paper::Created() { _own = OwnMaterial(*this); }

void Paper::SetCardTexture(std::shared_ptr<const Texture> front, std::shared_ptr<const Texture> back) {
  _own->Set("_FrontTex", _front = std::move(front));
  _own->Set("_BackTex", _back = std::move(back));
}

void Paper::Show(const SqueezeFrame& frame) {
  _shown = frame;
  GetObject().SetAngles({0, 0, frame.EulerAngleZ});
}

Vector2 Paper::HalfSize() const { return GetObject().Size() * GetObject().WorldScale().XY() * 0.5f; }

Rect Paper::Bounds() const {
  const Vector2 middle = GetObject().Position().XY(), own = HalfSize();
  const Vector2 turn{std::abs(GetObject().Right().x), std::abs(GetObject().Right().y)};
  const Vector2 half{Dot(own, turn), Dot(own, {turn.y, turn.x})};
  return {middle.x - half.x, middle.y - half.y, half.x * 2, half.y * 2};
}

void Paper::Draw(Brush& brush) {
  const Object& object = GetObject();
  const Vector2 half = HalfSize();
  auto set = [this](std::string_view name, Vector2 value) { _own->Set(name, value.x, value.y); };
  _own->Set("_Sheet", object.Position().x, object.Position().y, half.x, half.y);
  _own->Set("_R", curlRadius);
  set("_Right", object.Right().XY());
  set("_MouseOldPos", _shown.MouseOldPos);
  set("_MouseCurPos", _shown.MouseCurPos);
  set("_Offset", _shown.Offset.XY());
  for (const auto& texture : {_front, _back}) {
    if (texture) texture->WillShow(3);  // as large as a card gets, on a fine screen
  }

  // What is peeled off reaches a card's length beyond any edge.
  const float reach = object.Size().Length() * 1.5f;
  Quad quad{.corner = {{-reach, -reach}, {-reach, reach}, {reach, reach}, {reach, -reach}}};
  for (int i = 0; i < 4; ++i) quad.uv[i] = object.PointToWorld(quad.corner[i]).XY();
  brush.Draw(std::span<const Quad>(&quad, 1), color, nullptr);
}

// The card is cut along the fold. Going round it gives the corners of what is left in their order.
float PeeledPart(const Rect& card, Vector2 origin, Vector2 drag, float curlRadius) {
  const Vector2 way = Normalized(drag - origin), fold = drag - way * curlRadius;
  const float right = card.x + card.width, top = card.y + card.height;
  const Vector2 ring[] = {{card.x, card.y}, {card.x, top}, {right, top}, {right, card.y}, {card.x, card.y}};
  std::vector<Vector2> peeled;
  for (int i = 0; i < 4; ++i) {
    const float from = Dot(ring[i] - fold, way), to = Dot(ring[i + 1] - fold, way);
    if (from < 0) peeled.push_back(ring[i]);
    if ((from < 0) != (to < 0)) peeled.push_back(ring[i] + (ring[i + 1] - ring[i]) * (from / (from - to)));
  }
  float twice = 0;
  for (size_t i = 0; i < peeled.size(); ++i) {
    const Vector2 a = peeled[i], b = peeled[(i + 1) % peeled.size()];
    twice += a.x * b.y - b.x * a.y;
  }
  return std::abs(twice) / 2 / (card.width * card.height);
}

}  // namespace tidewheel::table
