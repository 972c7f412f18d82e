/*
 * Lays points from its object to the target, then shifts and redraws them each frame until
 * leftTime is over; onStart sets up the points and times that Update uses.
 */
#include "fishing/hunts/thunder.h"

#include "engine/controls/touch/input.h"
#include "fishing/base/plane.h"

namespace tidewheel::fishing {

void thunder::onStart() {
  const Vector3 from = GetObject().Position(), way = targetPoint->Position() - from;
  const float distance = way.Length();
  // Distance 4 gives 4 points, 7 gives 7, and 10 gives 10.
  const int count = distance <= 4 ? 4 : distance < 10 ? 7 : 10;
  _points.clear();
  for (int i = 1; i <= count; ++i)
    _points.push_back(from + way * (static_cast<float>(i) / static_cast<float>(count)));
  _noise = distance / 100;
  _struckAt = Time::Now();
}

void thunder::Update() {
  if (Input::Get().WentDown(KeyCode::Space)) onStart();
  Line& line = GetObject().GetNeeded<Line>();
  if (Time::Now() - _struckAt >= leftTime) return line.SetColors(hideColor, hideColor);

  // The first and the last point stay in place; for the others the shifts add up from frame to
  // frame.
  for (size_t i = 1; i + 1 < _points.size(); ++i)
    _points[i] = _points[i] + Vector3(RandomWithin(_noise), RandomWithin(_noise));
  std::vector<Vector3> drawn;
  for (Vector3 point : _points) drawn.push_back(GetObject().PointToLocal(point));
  line.SetPoints(std::move(drawn));
  const Color color = RandomBool() ? showColor : hideColor;
  line.SetColors(color, color);
}

}  // namespace tidewheel::fishing
