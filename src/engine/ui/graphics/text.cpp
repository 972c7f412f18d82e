/*
 * Lays a text out only when something it depends on has changed, and keeps the corners for drawing
 * in every frame. GetLayout compares the present setting with the noted one and has the typesetter
 * fill _layout; MakeCorners turns its quads into corners grouped by texture, which Draw sends to
 * the brush. Measuring has caches of its own, so asking for a size leaves the layout alone.
 */
#include "engine/ui/graphics/text.h"

#include "engine/ui/graphics/brush.h"
#include "engine/ui/stage.h"

namespace tidewheel {
namespace {

// Icons stand as high as the text is large, and as wide as they are.
class Icons : public TextSprites {
 public:
  explicit Icons(const SpriteAtlas* atlas) : _atlas(atlas) {}

  std::optional<TextSprite> Find(int number, std::string_view name) const override {
    if (!_atlas) return std::nullopt;
    const std::vector<Sprite>& sprites = _atlas->sprites;
    // A negative number means a search by name. A name that isn't there gives the index just past
    // the end, which the next check turns away along with numbers too large.
    auto found =
        number < 0 ? std::ranges::find(sprites, name, &Sprite::name) - sprites.begin() : ptrdiff_t{number};
    if (found >= std::ssize(sprites)) return std::nullopt;
    const Rect& area = sprites[found].area;
    return TextSprite{static_cast<int>(found), {area.width / area.height, 1}};
  }

 private:
  const SpriteAtlas* _atlas;
};

TextStyle With(const Icons& icons, TextStyle style) {
  style.sprites = &icons;
  return style;
}

// The line that a letter stands in.
const Rect& LineOf(const TextQuad& quad, const TextLayout& layout) {
  // Lines run from the top down and y grows upwards, so the first one whose lower edge isn't above
  // the letter's middle holds it; below them all, the last one serves.
  float middle = quad.place.Center().y;
  auto line =
      std::ranges::find_if(layout.lines, [&](const TextLine& each) { return each.place.y <= middle; });
  return line == layout.lines.end() ? layout.lines.back().place : line->place;
}

void AddQuad(std::vector<Vertex>& corners, const TextQuad& quad, const Rect& source, const Texture& texture,
             Color upper, Color lower) {
  float width = static_cast<float>(texture.Width()), height = static_cast<float>(texture.Height());
  float left = source.x / width, right = (source.x + source.width) / width;
  // The source counts from the top of the texture while y grows upwards in the box, so top goes
  // with endY.
  float top = source.y / height, bottom = (source.y + source.height) / height;
  const Rect& place = quad.place;
  float endX = place.x + place.width, endY = place.y + place.height;
  corners.insert(corners.end(), {{{place.x, place.y}, {left, bottom}, lower},
                                 {{place.x, endY}, {left, top}, upper},
                                 {{endX, endY}, {right, top}, upper},
                                 {{endX, place.y}, {right, bottom}, lower}});
}

}  // namespace

bool Text::HasChanged(Setting& since, Rect box) const {
  TextStyle style = *this;
  // It fades without being set anew.
  style.color = color.WithAlpha(1);
  if (since.text == text && since.style == style && since.icons == icons && since.box == box &&
      since.shade == GetShade())
    return false;
  since.text = text;
  since.style = style;
  since.icons = icons;
  since.box = box;
  since.shade = GetShade();
  return true;
}

Vector2 Text::SizeWithin(float width, Measure& measure) const {
  if (HasChanged(measure.setting, {0, 0, width, 0})) {
    // Only the copy made by With points to named, which ends with this block; the noted style
    // stays without it.
    Icons named(icons.get());
    measure.size = Stage::Get().GetTypesetter().Measure(text, With(named, measure.setting.style), {width, 0});
  }
  return measure.size;
}

Vector2 Text::WantedSize() const { return SizeWithin(wrap ? GetObject().Size().x : 0, _wanted); }

// A wrapping text may be asked for both widths in one frame, and in a shared cache each would push
// out the other.
float Text::WantedWidth() const { return SizeWithin(0, wrap ? _wantedInOneLine : _wanted).x; }

const TextLayout& Text::GetLayout() {
  bool changed = HasChanged(_set, GetObject().LocalRect());
  Typesetter& typesetter = Stage::Get().GetTypesetter();
  if (changed || !typesetter.IsCurrent(_layout)) {
    Icons named(icons.get());
    typesetter.Set(text, With(named, _set.style), _set.box, _layout);
    MakeCorners();
  }
  return _layout;
}

void Text::MakeCorners() {
  _corners.clear();
  _runs.clear();
  for (const TextQuad& quad : _layout.quads) {
    const Sprite* icon = quad.page == TextQuad::kSprite ? &icons->sprites[quad.sprite] : nullptr;
    const Texture* texture = icon ? icon->texture.get() : &Stage::Get().GetGlyphPage(quad.page);
    if (!texture) continue;
    Color upper = quad.color, lower = quad.color;
    if (GetShade() && quad.isLetter) {
      const Rect& line = LineOf(quad, _layout);
      upper = GetShade()->At(quad.place.y + quad.place.height, line);
      lower = GetShade()->At(quad.place.y, line);
    }
    AddQuad(_corners, quad, icon ? icon->area : quad.source, *texture, upper, lower);
    // Neighbours with one texture share a run: three letters, an icon and two letters end at 12,
    // 16 and 24.
    if (_runs.empty() || _runs.back().texture != texture) _runs.push_back({texture, 0});
    _runs.back().end = _corners.size();
  }
}

void Text::Draw(Brush& brush) {
  GetLayout();
  // Only a text that hasn't moved since it was last drawn is aligned to pixels.
  if (std::exchange(_drawnAt, GetObject().PlaceVersion()) == GetObject().PlaceVersion())
    brush.AlignToPixels();
  size_t start = 0;
  for (const Run& run : _runs) {
    // HasChanged leaves alpha out, so it has to come in here.
    brush.Draw(std::span(_corners).subspan(start, run.end - start), Color().WithAlpha(color.a), run.texture);
    start = run.end;
  }
}

}  // namespace tidewheel
