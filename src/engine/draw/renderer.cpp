/*
 * Collects what is drawn during a frame into one list, and keeps the materials by name. The Add
 * methods append vertices, items and masks, and some return room that the caller must fill.
 * DrawFrame makes a plan of the list, has the painter carry it out, and empties the list for the
 * next frame. Pointers to vertices hold until more are added, and mask ids until DrawFrame.
 */
#include "engine/draw/renderer.h"

#include <fmt/core.h>

#include <stdexcept>

#include "engine/draw/paper_curl.h"

namespace tidewheel {
namespace {

constexpr std::string_view plain = "void main() { result = texture(picture, uv) * color; }";
// Takes the shape from the picture's alpha and all of the colour from `color`.
constexpr std::string_view solid = "void main() { result = texture(picture, uv).a * color; }";
constexpr std::string_view grey = R"(void main() {
  vec4 c = texture(picture, uv) * color;
  result = vec4(vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), c.a);
})";
// The values of these two: see props/material_values.h.
constexpr std::string_view flowing = R"(uniform vec2 pictureOffset, pictureScale;
uniform vec4 tint;
uniform float glow;
void main() {
  vec2 at = uv * pictureScale + pictureOffset;
  vec4 c = textureGrad(picture, fract(at), dFdx(at), dFdy(at)) * color;
  result = c * vec4(tint.rgb * (1.0 + glow), 1.0) * tint.a;
})";
// Shrinks the sprite within its quad to make room: at a `_Size` of 1.1 it fills 1 / 1.1, about
// 91%. Sixteen samples on a circle of radius (1.1 - 1) / 2 = 0.05 find whether the sprite is near,
// and the outline shows where the sprite itself is clear. Picture gives nothing outside
// `_SpriteUVs`, so neighbours in the same texture don't leak in.
constexpr std::string_view outline = R"(uniform vec4 _SpriteUVs, _Color;
uniform float _Size;
vec4 Picture(vec2 fromMiddle) {
  vec2 at = fromMiddle + 0.5;
  return texture(picture, mix(_SpriteUVs.xy, _SpriteUVs.zw, at)) * float(at == clamp(at, 0.0, 1.0));
}
void main() {
  vec2 at = ((uv - _SpriteUVs.xy) / (_SpriteUVs.zw - _SpriteUVs.xy) - 0.5) * _Size;
  float around = 0.0;
  for (float turn = 0.0; turn < 6.28; turn += 0.3927) {
    around = max(around, Picture(at + vec2(cos(turn), sin(turn)) * (_Size - 1.0) / 2.0).a);
  }
  vec4 own = Picture(at);
  result = own * color + vec4(_Color.rgb, 1.0) * _Color.a * around * (1.0 - own.a) * color.a;
})";
// Cuts out a circle as wide as the picture's shorter side, with an edge about one pixel soft on
// the screen. It measures the whole texture, so uv must span all of it.
constexpr std::string_view round = R"(void main() {
  vec2 size = vec2(textureSize(picture, 0));
  float fromMiddle = length((uv - 0.5) * size) / min(size.x, size.y);
  result = texture(picture, uv) * color * clamp((0.5 - fromMiddle) / fwidth(fromMiddle), 0.0, 1.0);
})";

Material MakeFlowing() {
  Material made(std::make_shared<Shader>("flowing", flowing));
  // Uniforms start at 0, which suits the offset and the glow, but a scale of 0 would spread a
  // single point of the picture over everything.
  made.Set("pictureScale", 1, 1);
  made.Set("tint", Color());
  return made;
}

Material MakeOutline() {
  Material made(std::make_shared<Shader>("outline", outline));
  // The whole picture, until a sprite's own part is set. Its sides must differ, as the shader
  // divides by the distance between them.
  made.Set("_SpriteUVs", 0, 0, 1, 1);
  made.Set("_Color", Color());
  made.Set("_Size", 1.1f);
  return made;
}

// Writes four vertices for each quad, for which there must be room. Corners have no z, so the
// third column of the matrix is left out.
void Place(std::span<const Quad> quads, const Matrix& place, Color32 color, Vertex* vertex) {
  const auto& m = place.m;
  for (const Quad& quad : quads) {
    for (int i = 0; i < 4; i++) {
      Vector2 at = quad.corner[i];
      *vertex++ = {{m[0] * at.x + m[1] * at.y + m[3], m[4] * at.x + m[5] * at.y + m[7],
                    m[8] * at.x + m[9] * at.y + m[11]},
                   quad.uv[i],
                   color};
    }
  }
}

}  // namespace

Renderer::Renderer(const Display& display) : _display(display) {
  auto plainShader = std::make_shared<Shader>("default", plain);
  AddMaterial("default", Material(plainShader));
  AddMaterial("add", Material(plainShader, BlendMode::Add));
  AddMaterial("multiply", Material(plainShader, BlendMode::Multiply));
  // Comes last, as the painter takes the default material, which must have been added by then.
  _painter.emplace(GetMaterial("default"));
}

// Looks among the added materials first, so one added under a built-in name wins. A built-in one
// is made at the first request and then kept, which changes `_materials` even in this const
// method.
std::shared_ptr<const Material> Renderer::GetMaterial(std::string_view name) const {
  if (auto found = _materials.find(name); found != _materials.end()) return found->second;
  // Shaders take long to compile, and many a scene needs none of these.
  for (auto [own, code] : {std::pair("grey", grey), std::pair("round", round), std::pair("solid", solid)}) {
    if (name == own) return _materials[own] = std::make_shared<Material>(std::make_shared<Shader>(own, code));
  }
  for (auto [own, make] : {std::pair("flowing", &MakeFlowing), std::pair("outline", &MakeOutline),
                           std::pair("paper_curl", &MakePaperCurl)}) {
    if (name == own) return _materials[own] = std::make_shared<Material>(make());
  }
  throw std::out_of_range(fmt::format("there is no material {}", name));
}

// Replaces a material of the same name. Whoever already holds the former one keeps it, the
// painter's default included.
void Renderer::AddMaterial(std::string name, Material material) {
  _materials[std::move(name)] = std::make_shared<Material>(std::move(material));
}

Vertex* Renderer::AddVertices(size_t count) {
  size_t needed = _list.vertexCount + count;
  // Grows by half more than is needed, 100 to 150, so that it seldom has to move. Moving
  // invalidates pointers given out before.
  if (needed > _list.vertices.size()) _list.vertices.resize(needed + needed / 2);
  Vertex* first = _list.vertices.data() + _list.vertexCount;
  _list.vertexCount = static_cast<uint32_t>(needed);
  return first;
}

Vertex* Renderer::AddQuads(size_t count, const Paint& paint) {
  uint32_t first = _list.vertexCount, vertices = static_cast<uint32_t>(count * 4);
  if (count == 0) return AddVertices(0);  // an item without any would part those beside it
  DrawList::Item* last = _list.items.empty() ? nullptr : &_list.items.back();
  // Joins the quads to the last item if it has no indices, the same paint, and vertices that end
  // right here. Vertices of a mask in between prevent that. Looking no further back than the last
  // item keeps the order of drawing.
  if (last && last->indexCount == 0 && last->firstVertex + last->vertexCount == first &&
      last->paint == paint) {
    last->vertexCount += vertices;
  } else {
    _list.items.push_back({paint, first, vertices});
  }
  return AddVertices(vertices);
}

void Renderer::AddQuads(std::span<const Quad> quads, const Matrix& place, Color32 color, const Paint& paint) {
  Place(quads, place, color, AddQuads(quads.size(), paint));
}

Vertex* Renderer::AddTriangles(size_t vertexCount, std::span<const uint32_t> indices, const Paint& paint) {
  if (!indices.empty()) {
    // Recorded before the lists grow, since their present sizes are where this item begins.
    // Without indices there is no item, but the caller still gets its vertices to write to.
    _list.items.push_back({paint, _list.vertexCount, static_cast<uint32_t>(vertexCount),
                           static_cast<uint32_t>(_list.indices.size()),
                           static_cast<uint32_t>(indices.size())});
  }
  _list.indices.insert(_list.indices.end(), indices.begin(), indices.end());
  return AddVertices(vertexCount);
}

MaskId Renderer::AddMask(MaskId around, std::span<const Quad> quads, const Matrix& place,
                         const Texture* texture) {
  uint32_t first = _list.vertexCount, vertices = static_cast<uint32_t>(quads.size() * 4);
  Place(quads, place, {}, AddVertices(vertices));
  // The texture is kept as a bare pointer, so it must live until DrawFrame is done.
  _list.masks.push_back({around, texture, first, vertices, quads.size() == 1 && !texture});
  // The size after adding, so ids begin at 1 and 0 names none of these masks.
  return static_cast<MaskId>(_list.masks.size());
}

void Renderer::DrawFrame() {
  _plan.Make(_list, _display.Width(), _display.Height());
  _painter->Paint(_list, _plan);
  _list.views.clear();
  _list.items.clear();
  _list.masks.clear();
  _list.indices.clear();
  // Just the count goes back to 0. The vector keeps its size and old contents for reuse, so
  // vertexCount, not its size, tells how many vertices are valid.
  _list.vertexCount = 0;
}

}  // namespace tidewheel
