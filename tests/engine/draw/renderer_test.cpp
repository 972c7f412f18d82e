/*
 * Draws small scenes and compares the pixels read back with rows of letters, one per pixel and the
 * top row first. A letter is the red value of a colour, so 200 reads as \xC8. Tests queue boxes,
 * quads, masks and views, and Draw or DrawFrame turns the queue into a picture; the next frame
 * starts empty, which lets the tables draw one case after another. quads is a shared buffer that
 * SimpleShape refills for each shape.
 */
#include "screen.h"

namespace tidewheel {
namespace {

using Renderers = Screen;

TEST_F(Renderers, OrderByKey) {
  // The first number decides, then the second, the larger in front; after these the smaller third
  // number is in front. With equal keys, and 0.0 equals -0.0, the box added later wins.
  struct {
    SortKey first, second;
    char front;
  } cases[] = {
      {{}, {}, 'b'},
      {{1}, {0, 50, -10}, 'a'},
      {{-1, 7}, {0}, 'b'},
      {{0, 2, 5}, {0, 1, -5}, 'a'},
      {{0, -1}, {0, 0}, 'b'},
      {{0, 0, -1}, {0, 0, 1}, 'a'},
      {{0, 0, -2}, {0, 0, -1}, 'a'},
      {{0, 0, 0.0f}, {0, 0, -0.0f}, 'b'},
      {{0, 100'000'000}, {0, 100}, 'a'},
  };
  for (auto& c : cases) {
    AddBox({0, 0, 6, 4}, Letter('a'), {.key = c.first});
    AddBox({0, 0, 6, 4}, Letter('b'), {.key = c.second});
    EXPECT_EQ(Read(Draw()), Rows(4, std::string(6, c.front))) << &c - cases;
  }
}

TEST_F(Renderers, Masks) {
  Texture opaque(Pixels{1, 1, {0, 0, 0, 255}});
  Texture half(Pixels{2, 1, {0, 0, 0, 255, 0, 0, 0, 50}}, TextureFilter::Nearest);
  // A box cuts by itself; with a texture, or turned, it needs the stencil. All of them must cut alike.
  for (const Texture* texture : std::initializer_list<const Texture*>{nullptr, &opaque}) {
    for (float turn : {0.0f, 90.0f}) {
      auto mask = [&](MaskId around, Rect box, const Texture* cut) {
        Vector2 centre = box.Center();
        // The sides are swapped before a quarter turn, so that the turned mask covers the same
        // pixels as the plain one. The shape is centred on zero because it turns about its middle.
        if (turn != 0) std::swap(box.width, box.height);
        SimpleShape(quads, {}, {-box.width / 2, -box.height / 2, box.width, box.height});
        return renderer.AddMask(around, quads,
                                Matrix::From(centre, Quaternion::FromAngles({0, 0, turn}), {1, 1, 1}), cut);
      };
      MaskId left = mask(0, {0, 0, 3, 4}, texture), leftMiddle = mask(left, {1, 1, 5, 2}, texture);
      MaskId right = mask(0, {3, 0, 3, 3}, texture);
      // The nested mask leaves the overlap of both boxes, x from 1 to 3 and y from 1 to 3.
      AddBox({0, 0, 6, 4}, Letter('a'), {.mask = leftMiddle});
      AddBox({0, 0, 6, 1}, Letter('b'), {.mask = left});
      AddBox({2, 0, 4, 4}, Letter('c'), {.mask = right});
      AddBox({5, 0, 1, 4}, Letter('d'));
      AddBox({0, 2, 6, 1}, Letter('e'), {.mask = leftMiddle});
      EXPECT_EQ(Read(Draw()), Rows({".....d", ".eeccd", ".aaccd", "bbbccd"}))
          << turn << ' ' << (texture != nullptr);
    }
  }

  // The texture lives on the stack, so the shared pointer gets a deleter that does nothing. Its
  // alpha of 255 opens the left half of the mask and 50 shuts the right one, without any fading.
  SimpleShape(quads, Sprite(std::shared_ptr<Texture>(&half, [](Texture*) {})), {0, 0, 6, 4});
  AddBox({0, 0, 6, 4}, Letter('a'), {.mask = renderer.AddMask(0, quads, {}, &half)});
  EXPECT_EQ(Read(Draw()), Rows(4, "aaa..."));
}

TEST_F(Renderers, MasksStayWithWhatTheyCutWhateverTheOrder) {
  SimpleShape(quads, {}, {0, 0, 3, 4});
  Texture opaque(Pixels{1, 1, {0, 0, 0, 255}});
  MaskId left = renderer.AddMask(0, quads, {}, &opaque);
  // The keys give the order c, b, a, d, with the unmasked b between two boxes of the same mask, so
  // the mask must be off for b and back for a.
  AddBox({0, 0, 6, 4}, Letter('a'), {.key = {0, 3}, .mask = left});
  AddBox({1, 0, 5, 4}, Letter('b'), {.key = {0, 2}});
  AddBox({0, 0, 6, 4}, Letter('c'), {.key = {0, 1}, .mask = left});
  AddBox({0, 0, 6, 1}, Letter('d'), {.key = {0, 4}});
  EXPECT_EQ(Read(Draw()), Rows({"aaabbb", "aaabbb", "aaabbb", "dddddd"}));
}

TEST_F(Renderers, BlendModesAndBuiltInMaterials) {
  Texture picture(Pixels{1, 1, {200, 100, 0, 255}});
  // Half alpha gives (200 + 100) / 2 = 150 by default and 100 + 200 / 2 = 200 when added; multiply
  // gives 200 * 100 / 255 = 78.
  struct {
    const char* material;
    Color32 color;
    std::array<int, 3> result;  // over (100, 100, 100)
  } cases[] = {
      {"default", {255, 255, 255, 255}, {200, 100, 0}}, {"default", {255, 255, 255, 128}, {150, 100, 50}},
      {"default", {128, 255, 255, 0}, {100, 100, 100}}, {"add", {255, 255, 255, 128}, {200, 150, 100}},
      {"multiply", {255, 255, 255, 255}, {78, 39, 0}},  {"multiply", {255, 255, 255, 0}, {100, 100, 100}},
      {"grey", {255, 255, 255, 255}, {119, 119, 119}},  {"solid", {10, 20, 30, 255}, {10, 20, 30}},
  };
  for (auto& c : cases) {
    AddBox({0, 0, 6, 4}, {100, 100, 100});
    AddBox({0, 0, 6, 4}, c.color, {.texture = &picture, .material = renderer.GetMaterial(c.material).get()});
    Pixels shown = Draw();
    for (int i = 0; i < 3; i++)
      EXPECT_NEAR(shown.rgba[i], c.result[i], 1) << c.material << ' ' << int{c.color.a};
  }
}

TEST_F(Renderers, ARoundPictureShowsItsMiddleAndNoCorner) {
  const auto picture = std::make_shared<Texture>(Pixels{1, 1, {200, 200, 200, 255}});
  AddBox({0, 0, 6, 4}, {100, 100, 100});
  SimpleShape(quads, Sprite(picture), {0, 0, 6, 4});
  renderer.AddQuads(quads, {}, {255, 255, 255, 255},
                    {.texture = picture.get(), .material = renderer.GetMaterial("round").get()});
  const Pixels shown = Draw();
  EXPECT_EQ(shown.rgba[0], 100);
  // This is the third pixel of the second row, inside the ellipse, while the first pixel is a
  // corner outside it.
  EXPECT_EQ(shown.rgba[4 * (6 + 2)], 200);
}

TEST_F(Renderers, ViewsShareTheScreenAndSeeTheirLayersOnly) {
  display.Resize(7, 5);
  CameraView left = ViewOf(3, 5), right = ViewOf(4, 5), above = ViewOf(7, 5);
  left.part = {0, 0, 3 / 7.0f, 1};
  left.layers = 1;
  right.part = {3 / 7.0f, 0, 4 / 7.0f, 1};
  right.clear = Color{'r' / 255.0f, 0, 0};
  right.layers = 2;
  // Without a clear colour, this view keeps what the other two have drawn and adds its row of d.
  above.clear.reset();
  above.layers = 4;
  AddBox({0, 0, 2, 9}, Letter('a'), {.layers = 1});
  AddBox({0, 0, 9, 1}, Letter('b'), {.layers = 1 | 2});
  AddBox({0, 3, 9, 1}, Letter('c'), {.layers = 2});
  AddBox({0, 4, 9, 1}, Letter('d'), {.layers = 4});
  for (const CameraView& view : {left, right, above}) renderer.AddView(view);
  renderer.DrawFrame();
  EXPECT_EQ(Read(display.Read()), Rows({"ddddddd", "aa.cccc", "aa.rrrr", "aa.rrrr", "bbbbbbb"}));
}

TEST_F(Renderers, WhatIsDrawnIntoATargetLooksTheSameWhenThatIsDrawn) {
  Texture letters(Letters({"abc", "def"}), TextureFilter::Nearest);
  auto target = std::make_shared<RenderTarget>(5, 3);
  target->SetFilter(TextureFilter::Nearest);
  CameraView into = ViewOf(5, 3);
  into.target = target.get();
  into.clear = Color{0, 0, 0, 0};
  into.layers = 2;
  Sprite sprite(std::shared_ptr<Texture>(&letters, [](Texture*) {}));
  SimpleShape(quads, sprite, {1, 0, 3, 2});
  renderer.AddQuads(quads, {}, {}, {.texture = &letters, .layers = 2});
  // Masked and nearly transparent, to see that both survive.
  SimpleShape(quads, {}, {0, 2, 3, 1});
  // An alpha of 51 is a fifth: over the grey of 100 this gives 200 * 0.2 + 100 * 0.8 = 120, the
  // letter x.
  AddBox({0, 0, 5, 3}, {200, 0, 0, 51}, {.layers = 2, .mask = renderer.AddMask(0, quads, {})});
  renderer.AddView(into);

  AddBox({0, 0, 6, 4}, {100, 100, 100});
  SimpleShape(quads, Sprite(target), {0, 1, 5, 3});
  renderer.AddQuads(quads, {}, {}, {.texture = target.get()});
  Pixels shown = Draw();
  EXPECT_EQ(Read(shown), Rows({"xxxddd", "dabcdd", "ddefdd", "dddddd"}));

  Pixels read = target->Read();
  // The target hands back the full red of 200 beside its alpha of 51, not 200 * 0.2 = 40.
  EXPECT_EQ(Read(read), Rows({"\xC8\xC8\xC8..", ".abc.", ".def."}));
  EXPECT_EQ(read.rgba[3], 51);
}

TEST_F(Renderers, OddSizes) {
  for (auto [width, height] : {std::pair{1, 1}, {1, 7}, {333, 1}, {101, 57}}) {
    display.Resize(width, height);
    ASSERT_EQ(display.Width(), width);
    ASSERT_EQ(display.Height(), height);
    AddBox({0, 0, static_cast<float>(width), static_cast<float>(height)}, Letter('a'));
    EXPECT_EQ(Read(Draw()), Rows(height, std::string(width, 'a')));
  }
}

TEST_F(Renderers, MeshesWithDepth) {
  // A copy, so that turning depth on leaves the shared default material as it was.
  Material solid = *renderer.GetMaterial("default");
  solid.depth = DepthUse::Written;
  uint32_t indices[] = {0, 1, 2, 1, 2, 3};
  auto slope = [&](char letter, float leftZ, float rightZ) {
    Vertex* vertex = renderer.AddTriangles(4, indices, {.material = &solid});
    for (int i = 0; i < 4; i++) {
      float x = i < 2 ? 0 : 6;
      *vertex++ = {{x, i % 2 ? 4.0f : 0.0f, i < 2 ? leftZ : rightZ}, {}, Letter(letter)};
    }
  };
  // The slopes cross in the middle and the smaller z is in front, so a shows on the left although
  // b was added later. The second round checks that depths from the first frame no longer count.
  for (int frame = 0; frame < 2; frame++) {
    slope('a', -1, 1);
    slope('b', 1, -1);
    EXPECT_EQ(Read(Draw()), Rows(4, "aaabbb")) << frame;
  }
}

TEST_F(Renderers, NewMaterialsWithValuesOfTheirOwn) {
  auto shader = std::make_shared<Shader>("mix", R"(
uniform float amount;
uniform vec4 tint;
uniform sampler2D other;
void main() { result = mix(texture(picture, uv), texture(other, uv), amount) * tint; })");
  renderer.AddMaterial("mix", Material(shader));
  Material first = *renderer.GetMaterial("mix");
  first.Set("tint", Color{1, 1, 1, 1});
  first.Set("other", std::make_shared<Texture>(Letters({"o"})));
  // second takes over tint and other with the copy, while third starts with nothing set. An unset
  // amount counts as 0, which shows p, and an unset texture as white, which shows \xFF.
  Material second = first, third(shader);
  second.Set("amount", 1);
  third.Set("tint", 1, 1, 1, 1);
  third.Set("amount", 1);
  EXPECT_EQ(second.Get("amount")[0], 1);

  Texture picture(Letters({"p"}));
  AddBox({0, 0, 2, 4}, {}, {.texture = &picture, .material = &first});
  AddBox({2, 0, 2, 4}, {}, {.texture = &picture, .material = &second});
  AddBox({4, 0, 2, 4}, {}, {.texture = &picture, .material = &third});
  EXPECT_EQ(Read(Draw()), Rows(4, "ppoo\xFF\xFF"));

  EXPECT_THROW(first.Set("amuont", 1), std::invalid_argument);
  EXPECT_THROW(renderer.GetMaterial("mux"), std::out_of_range);
  EXPECT_THROW(Shader("broken", "void main() { result = nothing; }"), std::runtime_error);
}

}  // namespace
}  // namespace tidewheel
