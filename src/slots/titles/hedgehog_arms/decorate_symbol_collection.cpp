/*
 * Lays decorations over cells of the reels, one after another. RenderSymbols only builds the
 * sequence; Place looks up the reel and the template when a cell's turn comes.
 */
#include "slots/titles/hedgehog_arms/decorate_symbol_collection.h"

#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::hedgehog_arms {

void DecorateSymbolCollection::Created() {
  // The templates are hidden, as only copies are meant to be seen.
  for (const auto& [name, original] : symbolTemplateMap) legacy::SetActive(original, false);
}

TweenSequence DecorateSymbolCollection::RenderSymbols(const std::vector<core::IntVector2>& positions,
                                                      const std::vector<std::string>& names) {
  TweenSequence steps = MakeSequence();
  for (size_t i = 0; i < positions.size(); ++i) {
    // Cells beyond the end of the names use the template "default".
    const std::string name = i < names.size() ? names[i] : "default";
    // The pause comes before each one: at an interval of 0.2 seconds, three appear at 0.2, 0.4 and
    // 0.6.
    steps.Wait(appearInterval).Append({*this, [this, cell = positions[i], name] { Place(cell, name); }});
  }
  return steps;
}

void DecorateSymbolCollection::Place(core::IntVector2 position, const std::string& name) {
  const legacy::Reel* reel = _reelLayout->FindReel(position);
  auto original = symbolTemplateMap.find(name);
  if (!reel || original == symbolTemplateMap.end()) return;
  _symbols.Lay(*original->second, GetObject(), reel->CellCenter(position.y));
  legacy::FireAudioEventSafely(singleSymbolAudioName);
}

}  // namespace tidewheel::hedgehog_arms
