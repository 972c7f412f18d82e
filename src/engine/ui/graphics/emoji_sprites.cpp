#include "engine/ui/graphics/emoji_sprites.h"

namespace tidewheel {
namespace {

constexpr int columns = 7, rows = 3;
// Wide enough that the small copies of a page don't mix neighbours, and whole pixels of them.
constexpr int cell = 144, margin = 4, width = columns * cell;

}  // namespace

Sprite EmojiSprites::Get(const std::string& emoji) {
  if (auto known = _sprites.find(emoji); known != _sprites.end()) return known->second;
  Pixels picture = _fonts.EmojiPicture(emoji);
  if (picture.width == 0) return {};

  if (!_page || _page->count == columns * rows) {
    Update();
    _page = std::make_shared<Page>();
    _page->pixels.width = width;
    // Made when it is first drawn, if it ever is.
    auto make = [page = _page] {
      page->drawn = page->count;
      Pixels whole{width, rows * cell, page->pixels.rgba};
      whole.rgba.resize(size_t{4} * width * whole.height);
      return whole;
    };
    _texture = std::make_shared<Texture>(width, rows * cell, make, TextureFilter::Shrinkable);
  }
  int x = _page->count % columns * cell + margin, y = _page->count / columns * cell + margin;
  ++_page->count;
  Pixels& pixels = _page->pixels;
  pixels.height = (_page->count - 1) / columns * cell + cell;
  pixels.rgba.resize(size_t{4} * width * pixels.height);
  for (int row = 0; row < picture.height; ++row) {
    std::copy_n(&picture.rgba[size_t{4} * row * picture.width], 4 * picture.width,
                &pixels.rgba[size_t{4} * ((y + row) * width + x)]);
  }
  Sprite sprite(_texture);
  sprite.name = emoji;
  sprite.area = {static_cast<float>(x), static_cast<float>(y), static_cast<float>(picture.width),
                 static_cast<float>(picture.height)};
  return _sprites[emoji] = sprite;
}

void EmojiSprites::Update() {
  if (!_page || _page->drawn == 0 || _page->drawn == _page->count) return;
  // Whole rows of the page, from the first one with something new.
  int top = _page->drawn / columns * cell;
  _texture->Update(_page->pixels,
                   {0, static_cast<float>(top), width, static_cast<float>(_page->pixels.height - top)});
  _page->drawn = _page->count;
}

}  // namespace tidewheel
