#pragma once

#include <map>
#include <string>

#include "engine/draw/sprite.h"
#include "engine/text/font_set.h"

namespace tidewheel {

// The font's coloured pictures as sprites, many on one texture: so they are drawn together.
class EmojiSprites {
 public:
  explicit EmojiSprites(FontSet& fonts) : _fonts(fonts) {}

  // None when the text isn't exactly one emoji.
  Sprite Get(const std::string& emoji);
  // Gives the texture what came since the last time. To be called before a frame is drawn.
  void Update();

 private:
  FontSet& _fonts;
  std::map<std::string, Sprite> _sprites;
  // The one that is being filled, as far as it is.
  struct Page {
    Pixels pixels;
    int count = 0, drawn = 0;  // so many of them has the texture; none before it is first drawn
  };
  std::shared_ptr<Page> _page;
  std::shared_ptr<Texture> _texture;
};

}  // namespace tidewheel
