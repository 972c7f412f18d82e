/*
 * Packs emoji pictures into the cells of a shared page and hands them out as sprites, remembered
 * by their text. Get copies a new picture into the page's pixels only; Update later sends the
 * changed rows to the texture, so it must run before those sprites are drawn.
 */
#include "engine/ui/emoji_sprites.h"

namespace tidewheel {
namespace {

constexpr int side = 1024, columns = 7;
// Wide enough that small copies of the page don't mix neighbours.
constexpr int cell = side / columns, margin = 5;

}  // namespace

Sprite EmojiSprites::Get(const std::string& emoji) {
  if (auto known = _sprites.find(emoji); known != _sprites.end()) return known->second;
  Pixels picture = _fonts.EmojiPicture(emoji);
  if (picture.width == 0) return {};

  if (!_texture || _count == columns * columns) {
    // The full page gets its last pictures before it is replaced; sprites already handed out keep
    // its texture.
    Update();
    _page = {side, side, std::vector<uint8_t>(size_t{4} * side * side)};
    _texture = std::make_shared<Texture>(_page, TextureFilter::Shrinkable);
    _count = _drawn = 0;
  }
  int x = _count % columns * cell + margin, y = _count / columns * cell + margin;
  ++_count;
  for (int row = 0; row < picture.height; ++row) {
    std::copy_n(&picture.rgba[size_t{4} * row * picture.width], 4 * picture.width,
                &_page.rgba[size_t{4} * ((y + row) * side + x)]);
  }
  Sprite sprite(_texture);
  sprite.name = emoji;
  sprite.area = {static_cast<float>(x), static_cast<float>(y), static_cast<float>(picture.width),
                 static_cast<float>(picture.height)};
  return _sprites[emoji] = sprite;
}

void EmojiSprites::Update() {
  // With 5 drawn and 9 counted, rows 0 to 292 are sent: two rows of 146.
  if (_drawn == _count) return;
  // Whole rows of the page, from the first one with something new.
  int top = _drawn / columns * cell, bottom = ((_count - 1) / columns + 1) * cell;
  _texture->Update(_page, {0, static_cast<float>(top), side, static_cast<float>(bottom - top)});
  _drawn = _count;
}

}  // namespace tidewheel
