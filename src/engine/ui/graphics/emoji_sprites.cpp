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

  if (!_texture || _count == columns * rows) {
    Update();
    _page = {width, 0, {}};
    _texture = std::make_shared<Texture>(width, rows * cell, TextureFilter::Shrinkable);
    _count = _drawn = 0;
  }
  int x = _count % columns * cell + margin, y = _count / columns * cell + margin;
  ++_count;
  _page.height = (_count - 1) / columns * cell + cell;
  _page.rgba.resize(size_t{4} * width * _page.height);
  for (int row = 0; row < picture.height; ++row) {
    std::copy_n(&picture.rgba[size_t{4} * row * picture.width], 4 * picture.width,
                &_page.rgba[size_t{4} * ((y + row) * width + x)]);
  }
  Sprite sprite(_texture);
  sprite.name = emoji;
  sprite.area = {static_cast<float>(x), static_cast<float>(y), static_cast<float>(picture.width),
                 static_cast<float>(picture.height)};
  return _sprites[emoji] = sprite;
}

void EmojiSprites::Update() {
  if (_drawn == _count) return;
  // Whole rows of the page, from the first one with something new.
  int top = _drawn / columns * cell;
  _texture->Update(_page, {0, static_cast<float>(top), width, static_cast<float>(_page.height - top)});
  _drawn = _count;
}

}  // namespace tidewheel
