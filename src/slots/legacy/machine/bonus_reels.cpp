/*
 * Lets a slot machine on the same object serve as bonus reels whose symbols are handed in at run
 * time. SetSymbols turns them into the pool's templates and fills the reels at random; Spin then
 * sets the reels off, and StopAsync or AbortSpinAsync lands them and ends once they stand.
 */
#include "slots/legacy/machine/bonus_reels.h"

#include "core/scene/scene_objects.h"
#include "engine/base/random.h"
#include "engine/object/world.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::legacy {

void BonusReels::SetSymbols(const std::vector<Symbol>& symbols) {
  std::vector<Ref<Object>> templates;
  for (const Symbol& each : symbols) {
    legacy::Symbol& made = World::Get().Copy(*symbolPrefab, symbolParent.Get());
    made.SetName(each.name);
    made.GetObject().SetName(each.name);
    made.GetObject().FindChild("Text")->Get<Text>()->SetText(each.label);
    core::SetSpriteAndVisible(*made.GetObject().FindChild("Image")->Get<Image>(), each.icon);
    templates.emplace_back(&made.GetObject());
  }
  // Before the templates change, so that no symbol made from the former ones stays on the reels.
  Machine().DestroyAllSymbols();
  pool->SetTemplates(std::move(templates));
  Layout layout(reels);
  for (std::vector<std::string>& reel : layout) {
    for (int row = 0; row < rows; ++row) {
      reel.push_back(symbols[Random::Int(0, static_cast<int64_t>(symbols.size()))].name);
    }
  }
  Machine().RenderInitial(layout);
}

Task<> BonusReels::StopAsync(Layout layout, std::vector<bool> offset) {
  Machine().SetOffset(offset);
  // Taken before SetResult, since the task hears only of a landing that comes after it was made.
  Task<> finished = Machine().SpinFinishedTask();
  Machine().SetResult(layout);
  co_await finished;
}

Task<> BonusReels::AbortSpinAsync() {
  Task<> finished = Machine().SpinFinishedTask();
  Machine().AbortSpin();
  co_await finished;
}

}  // namespace tidewheel::legacy
