/*
 * Writes titles as letter images on a row of blocks and turns the row over. To change the title,
 * write the back, then roll over: the back letters then count as the front ones. Letters are named
 * after their sprites, and Title reads the text back from those names and from the blocks they
 * hang on.
 */
#include "slots/titles/dragon_playhouse/title_controller.h"

#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"

namespace tidewheel::dragon_playhouse {

void TitleController::Write(std::string_view title, std::vector<Ref<Object>>& letters, LookAt side) {
  for (const Ref<Object>& each : std::exchange(letters, {})) each->Destroy();
  for (size_t i = 0; i < std::min(title.size(), blocks.size()); ++i) {
    const Sprite* sprite = lettersPrefs->Find(title.substr(i, 1));
    if (!sprite) continue;
    Image& copy = World::Get().Copy(*letter, blocks[i].Get());
    copy.SetSprite(*sprite);
    Object& object = *letters.emplace_back(&copy.GetObject());
    object.SetName(sprite->name);
    // Half the depth of a block puts the letter on its face. A letter on the back is also turned
    // by 180 degrees, so that it stands upright once the row has rolled over.
    object.SetLocalPosition({0, 0, side == LookAt::Front ? -50.f : 50.f});
    object.SetLocalAngles({side == LookAt::Front ? 0.f : 180.f, 0, 0});
  }
}

Task<> TitleController::RollOver() {
  rollOverAnimator->Play(_currentLookAt == LookAt::Back ? "back_to_front" : "front_to_back");
  gearsAnimator->Play("roll");
  FireAudioEventSafely("bonus_title_roll_over");
  // The side changes now, but the two lists are swapped after the roll. Titles must therefore not
  // be written in between.
  _currentLookAt = Opposite(_currentLookAt);
  co_await Seconds(rollOverAnimator->Length());
  std::swap(_frontLetters, _backLetters);
  SetBackTitle("");
}

std::string TitleController::Title() const {
  std::string title;
  for (const Ref<Object>& each : _frontLetters) {
    // Fills the gaps left by blocks without a letter: with letters on blocks 0 and 2, "A" is
    // padded to "A " before the "B" is added, which gives "A B".
    title.resize(std::ranges::find(blocks, Ref(each->Parent())) - blocks.begin(), ' ');
    title += each->Name();
  }
  return title;
}

}  // namespace tidewheel::dragon_playhouse
