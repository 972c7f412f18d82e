/*
 * Maps the server's lists by group onto one flat row of reels, and runs the main state's steps
 * around a spin. Before the spin, windows left uneven by a battle go back to their size, and
 * Expanded is cleared when they arrive. Before the stop, the reels get their results, and the
 * feature waits for that flag to clear before it plays. After that the winning node lights the
 * symbols of lines and scatters.
 */
#include "slots/titles/dragon_playhouse/main_slots.h"

#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"

namespace tidewheel::dragon_playhouse {
namespace {

// Reel 7 is group 1, column 2: 7 / 5 and 7 % 5.
Json ColumnOfReel(const Json& grid, int reel) {
  return grid[reel / ZUVMainSlots::columns][reel % ZUVMainSlots::columns];
}

}  // namespace

void ZUVMainSlots::RenderInitial(const Json& layout) {
  for (const Ref<slots::Reel>& reel : Reels()) {
    const Json column = ColumnOfReel(layout, reel->Index());
    // Only a reel that has a column is cleared first; for the others an empty array stands in.
    if (column.IsArray()) reel->Clear();
    reel->RenderInitial(column.IsArray() ? column : Json::Array());
  }
}

const Ref<slots::Reel>& ZUVMainSlots::ReelAt(int group, int column) const {
  // Without this check, column 5 of group 0 would quietly give column 0 of group 1. A wrong group
  // is left to at(), which throws past the last reel.
  if (column < 0 || column >= columns) throw std::runtime_error(fmt::format("there is no column {}", column));
  return Reels().at(group * columns + column);
}

TweenSequence ZUVMainSlots::ResizeWindows(const std::array<int, columns>& cells) const {
  TweenSequence all = MakeSequence();
  for (int column = 0; column < columns; ++column) {
    for (int group : {0, 1}) {
      Object* window = ReelAt(group, column)->GetObject().Parent();
      // What one window gains the other loses, so a column always adds up to 6 cells: 2 gives 5
      // and 1. Heights are set from rows, not from the present size, so zeros restore 3 and 3.
      const int height = rows + (group == 0 ? cells[column] : -cells[column]);
      all.Join(TweenSize(window, Vector2(window->Size().x, CellHeight() * static_cast<float>(height)), 2));
    }
  }
  return all;
}

slots::RenderTaskRef ZUVMainSlotsBeforeSpinRenderNode::Render(slots::SingleSlots& slots, const Json& data) {
  auto& main = dynamic_cast<ZUVMainSlots&>(slots);
  slots::RenderTaskRef stopEffects = SingleSlotsBeforeSpinRenderNode::Render(slots, data);
  if (!main.Expanded) return stopEffects;
  // The empty braces make an array of zeros. The flag falls only after the tween, because
  // RenderFeatureAsync takes it as the sign that the windows are at rest.
  const TweenSequence rewind = main.ResizeWindows({}).Append({main, [&main] { main.Expanded = false; }});
  return std::make_shared<slots::JoinRenderTask>(
      std::vector{stopEffects, slots::render_task::Create(rewind)});
}

slots::RenderTaskRef ZUVMainSlotsBeforeStopRenderNode::Render(slots::SingleSlots& slots, const Json& data) {
  // Done at once and not within the task, so the reels have their results whether or not a feature
  // follows.
  for (const Ref<slots::Reel>& reel : slots.Reels())
    reel->SetResult(ColumnOfReel(data["result"], reel->Index()));
  return Dispensable({*this, [this, main = Ref(&dynamic_cast<ZUVMainSlots&>(slots)),
                              feature = data["feature"]] { return RenderFeatureAsync(main, feature); }});
}

Task<> ZUVMainSlotsBeforeStopRenderNode::RenderFeatureAsync(Ref<ZUVMainSlots> main, Json feature) {
  // A battle that began earlier would resize windows still on their way back, and the end of the
  // rewind could clear the flag it had set.
  if (main->Expanded) co_await Until([main] { return !main->Expanded; });
  if (feature.IsNone()) co_return;
  const std::string type = feature["type"].Text();
  const auto entry = std::ranges::find(renderNodes, type, &slots::StringRenderNodePair::NodeName);
  if (entry == renderNodes.end())
    throw std::runtime_error("There is no render node for feature type " + type);
  // Kept in a local, so that the task object lives until its rendering has ended.
  const slots::RenderTaskRef show = entry->RenderNode->Render(*main, feature);
  co_await show->Render();
}

slots::RenderTaskRef ZUVMainSlotsWinningRenderNode::Render(slots::SingleSlots& slots, const Json& data) {
  auto light = [&slots, data]() -> Task<> {
    const Json cells = Json::Array();
    for (int group = 0; group * ZUVMainSlots::columns < std::ssize(slots.Reels()); ++group) {
      std::vector<slots::Positions> lines = slots::LinesOf(data["lines"][group]);
      lines.push_back(core::ToIntVector2List(data["scatters"][group]));
      for (auto [column, row] : slots::GetUniquePositions(lines)) {
        // Columns within a group become reel numbers over all groups: column 1 of group 2 is reel
        // 11.
        cells.Append(Json::Array({int64_t{group} * ZUVMainSlots::columns + column, row}));
      }
    }
    // A symbol that several lines share is to get the effect once.
    for (slots::Symbol* each :
         slots::GetUniqueSymbols(slots.SeenPositions(Json::Array({cells})), slots.Reels())) {
      each->RenderEffect("winning");
    }
    if (!data["scatters"].IsNone()) co_await Seconds(2);
  };
  return slots::render_task::Create({slots, light});
}

}  // namespace tidewheel::dragon_playhouse
