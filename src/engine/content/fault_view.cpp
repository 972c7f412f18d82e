/*
 * Puts the catalog's faults on a canvas of its own in the lasting part of the world, and takes
 * them away when there are none. A subscription to their count drives it: Show builds the objects
 * when there is no text yet, and later changes only replace the text.
 */
#include "engine/content/fault_view.h"

#include "engine/object/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "engine/ui/stage.h"

namespace tidewheel {
namespace {

constexpr size_t mostLines = 12;

// Fills its parent, but for a margin.
Object& MakeInside(Object& parent, std::string name, float margin) {
  Object& object = World::Get().Make(std::move(name), &parent);
  // The anchors span the parent and the size is added to that: a margin of 40 gives -80, which is
  // 40 less on each side.
  object.SetBox({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {-2 * margin, -2 * margin}});
  return object;
}

std::string Describe(const std::vector<ContentFault>& faults) {
  std::string text = "Something is wrong with the content\n";
  for (size_t i = 0; i < std::min(faults.size(), mostLines); ++i) text += "\n" + faults[i].Text();
  // With 15 faults, 12 are listed and the last line speaks of 3 more.
  if (faults.size() > mostLines)
    text += "\n\nand " + std::to_string(faults.size() - mostLines) + " more: see the log";
  return text;
}

}  // namespace

// _changes is the last member, so _shown and _text are already there when the callback first runs.
FaultView::FaultView(const Catalog& catalog)
    : _changes(catalog.Faults().Count().Values().Subscribe([this, &faults = catalog.Faults()](int count) {
        if (count == 0) return Hide();
        if (!_text) Show();
        _text->SetText(Describe(faults.Current()));
      })) {}

void FaultView::Hide() {
  if (_shown) _shown->DestroyNow();
}

void FaultView::Show() {
  World& world = World::Get();
  _shown = world.Make("Faults");
  _shown->SetScene(world.Lasting());
  auto& canvas = _shown->Add<Canvas>();
  canvas.SetLayer(Stage::Get().GetLayers().back());
  canvas.SetOrder(1'000'000);

  Object& panel = MakeInside(*_shown, "Panel", 40);
  auto& ground = panel.Add<Image>();
  ground.SetColor({0.3f, 0.02f, 0.05f, 0.92f});
  ground.SetTakesPointer(false);

  _text = MakeInside(panel, "Text", 30).Add<Text>();
  _text->size = 22;
  _text->tags = false;
  _text->wrap = true;
  _text->overflow = TextOverflow::Ellipsis;
  _text->SetTakesPointer(false);
}

}  // namespace tidewheel
