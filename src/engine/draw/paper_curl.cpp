#include "engine/draw/paper_curl.h"

namespace tidewheel {
namespace {

// Each pixel asks which points of the sheet lie over it: one on the table or the lower half of the roll, and
// one on its upper half or beyond.
constexpr std::string_view paperCurl = R"(
uniform sampler2D _FrontTex, _BackTex;
uniform vec4 _Sheet;
uniform vec2 _Right, _MouseOldPos, _MouseCurPos, _Offset;
uniform float _R;
const float pi = 3.14159265;

vec4 side(sampler2D of, vec2 point, float mirror) {
  vec2 from = point - _Sheet.xy;
  vec2 own = vec2(dot(from, _Right) * mirror, dot(from, vec2(_Right.y, -_Right.x))) / _Sheet.zw;
  return textureLod(of, own * 0.5 + 0.5, 0.0) * step(max(abs(own.x), abs(own.y)), 1.0);
}

void main() {
  vec2 point = uv - _Offset, pull = _MouseCurPos - _MouseOldPos;
  if (length(pull) < 0.001) {
    result = side(_BackTex, point, 1.0) * color;
    return;
  }
  vec2 way = normalize(pull);
  float ahead = dot(point - _MouseCurPos, way);
  if (ahead < -_R) discard;
  float angle = asin(clamp(-ahead / _R, 0.0, 1.0));
  vec2 axis = point - way * ahead, beyond = way * max(ahead, 0.0);
  vec2 upper = axis - way * (pi - angle) * _R - beyond;
  vec4 back = side(_BackTex, axis - way * angle * _R + beyond, 1.0), face = side(_FrontTex, upper, -1.0);
  back.rgb *= mix(0.5, 1.0, cos(angle)) * (1.0 - 0.35 * side(_FrontTex, upper + way * 0.08, -1.0).a);
  face.rgb *= mix(0.6, 1.0, cos(angle));
  result = (face + back * (1.0 - face.a)) * color;
})";

}  // namespace

Material MakePaperCurl() { return Material(std::make_shared<Shader>("paper_curl", paperCurl)); }

}  // namespace tidewheel
