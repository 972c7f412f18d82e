#pragma once

#include "engine/draw/vertex.h"
#include "engine/text/text_layout.h"
#include "engine/text/text_style.h"
#include "engine/ui/graphics/graphic.h"

namespace tidewheel {

BOOST_DESCRIBE_ENUM(TextAlignX, Left, Center, Right)
BOOST_DESCRIBE_ENUM(TextAlignY, Top, Middle, Bottom)
BOOST_DESCRIBE_ENUM(TextOverflow, Show, Cut, Ellipsis)
BOOST_DESCRIBE_STRUCT(TextStyle, (),
                      (size, bold, tags, alignX, alignY, wrap, lineSpacing, outline, outlineColor, overflow,
                       smallest, largest))

// A text within the box of its object. The members of its style are its own: text.size = 40; its colour is
// that of the graphic. It can be set anew in every frame.
class Text : public Graphic, public TextStyle {
 public:
  const std::string& GetText() const { return text; }
  void SetText(const std::string& value) { text = value; }
  // What its tags may name: <sprite=3>, <sprite name="coin">.
  void SetIcons(std::shared_ptr<const SpriteAtlas> value) { icons = std::move(value); }

  // In one line, or in as many as it needs within the width of the object when it wraps.
  Vector2 WantedSize() const override;
  float WantedWidth() const override;
  // How it lies in the box now, in the object's own coordinates: its lines, and the place of each character.
  const TextLayout& GetLayout();

  void Draw(Brush& brush) override;

 private:
  using Graphic::color;

  // All that a layout follows from.
  struct Setting {
    std::string text;
    TextStyle style;
    std::shared_ptr<const SpriteAtlas> icons;
    Rect box;
    std::optional<Shade> shade;
  };
  struct Measure {
    Setting setting;
    Vector2 size;
  };
  // What one texture has to draw: the corners up to `end`.
  struct Run {
    const Texture* texture;
    size_t end;
  };
  // Whether the text is to be set anew; notes what it is now.
  bool HasChanged(Setting& since, Rect box) const;
  Vector2 SizeWithin(float width, Measure& measure) const;
  void MakeCorners();

  std::string text;
  std::shared_ptr<const SpriteAtlas> icons;

  Setting _set;
  TextLayout _layout;
  std::vector<Vertex> _corners;
  std::vector<Run> _runs;
  uint32_t _drawnAt = 0;  // the version of its place
  mutable Measure _wanted, _wantedInOneLine;

  BOOST_DESCRIBE_CLASS(Text, (Graphic, TextStyle), (SetText), (), (text, icons))
};

}  // namespace tidewheel
