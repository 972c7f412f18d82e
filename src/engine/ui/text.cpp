/*
 * Typesets a text and draws it as textured quads, with glyphs and icons mixed. The work is kept
 * until something that it depends on changes: HasChanged compares the text with a stored Setting,
 * one for measuring and one for drawing. GetLayout renews the layout and then the corners and runs
 * made from it, which Draw hands to the brush.
 */
#include "engine/ui/text.h"

#include "engine/ui/brush.h"
#include "engine/ui/stage.h"

namespace tidewheel {
namespace {

// Icons stand as high as the text is large, and as wide as they are.
class Icons : public TextSprites {
 public:
  explicit Icons(const SpriteAtlas& atlas) : _sprites(atlas.sprites) {}

  std::optional<TextSprite> Find(int number, std::string_view name) const override {
    // A negative number means a search by name; a name that isn't found gives the size of the
    // list, and so no sprite.
    auto found =
        number < 0 ? std::ranges::find(_sprites, name, &Sprite::name) - _sprites.begin() : ptrdiff_t{number};
    if (found >= std::ssize(_sprites)) return std::nullopt;
    const Rect& area = _sprites[found].area;
    // The height is 1, so an area of 64 by 32 pixels becomes 2 wide.
    return TextSprite{static_cast<int>(found), {area.width / area.height, 1}};
  }

 private:
  const std::vector<Sprite>& _sprites;
};

void AddQuad(std::vector<Vertex>& corners, const TextQuad& quad, const Rect& source, const Texture& texture) {
  float width = static_cast<float>(texture.Width()), height = static_cast<float>(texture.Height());
  // Sources count pixels from the top, places go upwards, so the lower corners take the bottom of
  // the source.
  float left = source.x / width, right = (source.x + source.width) / width;
  float top = source.y / height, bottom = (source.y + source.height) / height;
  const Rect& place = quad.place;
  float endX = place.x + place.width, endY = place.y + place.height;
  Color32 color = quad.color;
  corners.insert(corners.end(), {{{place.x, place.y}, {left, bottom}, color},
                                 {{place.x, endY}, {left, top}, color},
                                 {{endX, endY}, {right, top}, color},
                                 {{endX, place.y}, {right, bottom}, color}});
}

}  // namespace

// Also stores the new values, so a caller that gets true has to do the work: the next call would
// return false.
bool Text::HasChanged(Setting& since, Rect box) const {
  TextStyle style = *this;
  // It fades without being set anew.
  style.color = color.WithAlpha(1);
  if (since.text == text && since.style == style && since.icons == icons && since.box == box) return false;
  since.text = text;
  since.style = style;
  since.icons = icons;
  since.box = box;
  return true;
}

void Text::Set(const Setting& setting, TextLayout& layout) const {
  TextStyle style = setting.style;
  std::optional<Icons> named;
  // The pointer goes only into a local copy of the style, because the icons end with this call.
  if (icons) style.sprites = &named.emplace(*icons);
  Stage::Get().GetTypesetter().Set(text, style, setting.box, layout);
}

Vector2 Text::WantedSize() const {
  // Without wrapping the width counts as 0, so a resized object isn't measured again.
  if (HasChanged(_measured, {0, 0, wrap ? GetObject().Size().x : 0, 0})) {
    static TextLayout layout;
    Set(_measured, layout);
    _wantedSize = layout.size;
  }
  return _wantedSize;
}

const TextLayout& Text::GetLayout() {
  bool changed = HasChanged(_set, GetObject().LocalRect());
  // A layout can also go out of date in the typesetter while the text stays the same.
  if (changed || !Stage::Get().GetTypesetter().IsCurrent(_layout)) {
    Set(_set, _layout);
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
    AddQuad(_corners, quad, icon ? icon->area : quad.source, *texture);
    // Neighbours with the same texture share a run: three glyphs of one page and then an icon give
    // runs that end at 12 and 16.
    if (_runs.empty() || _runs.back().texture != texture) _runs.push_back({texture, 0});
    _runs.back().end = _corners.size();
  }
}

void Text::Draw(Brush& brush) {
  GetLayout();
  // Aligned only if the object hasn't moved since it was last drawn; aligned on the move, it would
  // go in jumps.
  if (std::exchange(_drawnAt, GetObject().PlaceVersion()) == GetObject().PlaceVersion())
    brush.AlignToPixels();
  size_t start = 0;
  for (const Run& run : _runs) {
    // The corners were made with a full alpha, so the current one is applied here.
    brush.Draw(std::span(_corners).subspan(start, run.end - start), Color().WithAlpha(color.a), run.texture);
    start = run.end;
  }
}

}  // namespace tidewheel
