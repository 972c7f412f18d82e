/*
 * Puts two steps between the landing of a spin and its win: collected symbols fly to the hive,
 * then others change. The first step ends by raising onCollected, which lets a listener render the
 * new count. The count is measured against a list of goals, and the number of goals reached
 * chooses the pictures and the strips.
 */
#include "slots/titles/sunflower_barn/prairie_slots.h"

#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::sunflower_barn {

namespace {

// Must stay in rising order for the binary search in RenderStatus, and symbolSprites needs a
// sprite for each goal.
constexpr int collectGoals[] = {4, 7, 13, 15};

}  // namespace

PrairieSlots::Steps PrairieSlots::CreateSpinRenderTasks() {
  return {Step(&PrairieSlots::Next_RenderResult), Step(&PrairieSlots::Next_RenderIfCollectMask),
          Step(&PrairieSlots::Next_RenderIfChangeSymbol), Step(&PrairieSlots::Next_RenderWin)};
}

legacy::RenderTaskRef PrairieSlots::Next_RenderIfCollectMask() {
  const Json cells = Data()["collections"];
  // Leaving here also keeps onCollected from being raised when nothing was collected.
  if (cells.Size() == 0) return nullptr;
  TweenSequence looks = RenderLooks(cells, "collect", "collect_mask");
  for (legacy::Symbol* each : GetSymbols(core::ToIntVector2List(cells)))
    looks.Insert(0, flight.Fly(&each->GetObject(), hive->Position()));
  looks.Append({*this, [this] { onCollected.Raise(); }}).Wait(1);
  return slots::render_task::CreateSpeedUpByComplete(looks);
}

legacy::RenderTaskRef PrairieSlots::Next_RenderIfChangeSymbol() {
  return slots::render_task::CreateSpeedUpByComplete(
      RenderLooks(Data()["transforms"], "change_symbol", "change_symbol"));
}

TweenSequence PrairieSlots::RenderLooks(const Json& positions, const char* tag, const char* sound) {
  if (positions.Size() == 0) return {};
  // Runs after this method has returned, so it holds its own copy of the cells. The tag and the
  // sound are kept as bare pointers and must outlive the sequence, as literals do.
  auto begin = [=, this, cells = core::ToIntVector2List(positions)] {
    legacy::FireAudioEventSafely(sound);
    for (legacy::Symbol* each : GetSymbols(cells)) each->RenderEffect(tag);
  };
  return MakeSequence().Append({*this, begin}).Wait(1);
}

void PrairieBonusGame::RenderStatus(int collected) {
  // Finds the first goal above the count, so a goal is reached by its exact number. A count of 7
  // gives the goal 13, level 2 and 6 left. From 15 on there is no next goal to read: the panel is
  // hidden and the strips are those of "4".
  const int* next = std::ranges::upper_bound(collectGoals, collected);
  const auto level = static_cast<size_t>(next - std::begin(collectGoals));
  const bool isLast = next == std::end(collectGoals);
  txtCollected->SetText(std::to_string(collected));
  for (size_t i = 0; i < CheckedImages.size(); ++i) CheckedImages[i]->SetActive(i < level);
  CollectPanel->SetActive(!isLast);
  if (!isLast) {
    txtCollectLeft->SetText(std::to_string(*next - collected));
    imgCurrentSymbol->SetSprite(symbolSprites.at(level));
  }
  SetStrips(std::to_string(level));
}

}  // namespace tidewheel::sunflower_barn
