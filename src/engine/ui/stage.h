#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/object/world.h"
#include "engine/stream/subject.h"
#include "engine/text/typesetter.h"
#include "engine/ui/cameras/screen.h"
#include "engine/ui/cameras/views.h"
#include "engine/ui/graphics/brush.h"
#include "engine/ui/graphics/emoji_sprites.h"
#include "engine/ui/graphics/glyph_textures.h"
#include "engine/ui/shown_tree.h"

namespace tidewheel {

// Shows the world on the display. In each frame canvases take their sizes, and layouts put
// things in order, as the first step of Phase::Layout; and in Phase::Draw all that is shown is drawn. Whoever
// runs the loop then presents the display.
class Stage {
 public:
  Stage(Loop& loop, World& world, Display& display, FontSet& fonts);
  ~Stage();
  Stage(const Stage&) = delete;
  static Stage& Get();

  // By name, the lowest first. What names none of them is on "Default", which is the lowest if it is not
  // among them.
  void SetLayers(std::vector<std::string> names) { _views.SetLayers(std::move(names)); }
  const std::vector<std::string>& GetLayers() const { return _views.GetLayers(); }

  // Off, frames go by undrawn, which is much quicker. Draw makes a picture of the current one at any time.
  void SetDrawsFrames(bool draws) { _drawsFrames = draws; }
  void Draw();
  // The part of it that comes before the renderer draws.
  void Submit();
  // After each Draw, while the picture is still on the display.
  Signal Drawn;

  // What takes the pointer at a point of the screen, in pixels from its lower left corner; the front-most
  // first. What is hidden or cut away there, or in a group that lets the pointer through, is not among it.
  std::vector<Object*> ObjectsAt(Vector2 screen);

  // How an object is seen: as its canvas is, or else by the main camera.
  View ViewOf(const Object& object);
  // The lowest one that draws the screen; none when there is none.
  Camera* MainCamera();
  // The one of canvases without a camera. Places that it shows are those of a main camera that stands in the
  // middle of the world and shows just the whole frame.
  View ScreenView() const;

  // An emoji as a picture; none when the text isn't exactly one.
  Sprite EmojiSprite(const std::string& emoji) { return _emoji.Get(emoji); }

  Screen& GetScreen() { return _screen; }
  Renderer& GetRenderer() { return _renderer; }
  Typesetter& GetTypesetter() { return _typesetter; }
  const Texture& GetGlyphPage(int page) { return _glyphs.Get(page); }

 private:
  using Part = ShownTree::Part;
  using Member = ShownTree::Member;

  // Where something is drawn among all others, and by whom.
  struct Place {
    SortKey key;
    uint32_t views;
  };

  void Layout();
  void Arrange();
  void Arrange(Part& part);
  void Draw(const Member& member);
  void AddMask(Part& part);
  void Zoom(Part& part, float scale);
  Matrix DrawnPlace(const Object& object, const Part::State& state) const;
  void DrawSafely(Graphic& graphic);

  Place PlaceOf(const Member& member);
  bool IsCutAway(uint32_t cut, const View& view, Vector2 screen) const;

  World& _world;
  Screen _screen;
  Renderer _renderer;
  Typesetter _typesetter;
  GlyphTextures _glyphs;
  EmojiSprites _emoji;
  std::shared_ptr<const Material> _grey;
  Brush _brush;
  bool _drawsFrames = true;

  ShownTree _tree;
  Views _views;
  std::vector<std::unique_ptr<Loop::Step>> _steps;
  Subscription _sceneChanges;
};

}  // namespace tidewheel
