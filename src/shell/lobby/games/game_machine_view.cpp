/*
 * Fills views from a name: a game's pictures and title, the prize that climbs for it, or the games
 * of a group on child views. SetName may come again with another name, so each view also clears or
 * hides what the former one left.
 */
#include "shell/lobby/games/game_machine_view.h"

#include "core/pictures/image_loader.h"
#include "core/text/number_text.h"

namespace tidewheel::shell {

void GameMachineView::SetName(const std::string& game) {
  static const GameAsset unknown;  // nothing of the game before stays
  const GameAsset* asset = _assets->Get(game);
  if (!asset) asset = &unknown;
  Load(bg, bgPlaceholder, small ? asset->entranceBgSmall : asset->entranceBg);
  Load(machineImage, machinePlaceholder, asset->machine);
  if (title) {
    _title = asset->title.CurrentObservable().Subscribe(
        *this, [this](const std::string& text) { title->SetText(text); });
  }
  if (introduction) {
    const std::string& key = asset->introduction.Current();
    introduction->GetObject().SetActive(!key.empty());
    _resources->SetSprite(*introduction, key);
  }
}

void GameMachineView::Load(const Ref<Image>& image, const Sprite& placeholder, const std::string& key) {
  if (!image) return;
  // The placeholder comes before the request, so that it can't cover a picture that has already
  // been set.
  core::ImageLoader::Of(*image).Show(placeholder);
  _resources->SetSprite(*image, key);
}

void GameEntranceJackpotView::Created() {
  // Taken before Enabled can move the picture, as this is the box to go back to when there is no
  // prize.
  if (picture) _alone = picture->GetBox();
}

void GameEntranceJackpotView::SetName(const std::string& name) {
  _name = name;
  // Otherwise the name is only kept, and Enabled looks up the prize later.
  if (IsRunning()) Enabled();
}

void GameEntranceJackpotView::Enabled() {
  std::optional<std::string> jackpot = _jackpots->TryGetJackpotName(_name);
  counter->SetActive(jackpot.has_value());
  if (picture) picture->SetBox(jackpot ? besideCounter : _alone);
  // Ends the former prize's stream too, or it would go on writing to the hidden counter.
  if (!jackpot) return _value.End();
  _value = _jackpots->JackpotValueObservable(*jackpot).Subscribe(
      *this, [this](int64_t value) { text->SetText(core::ToThousandFormatString(value)); });
}

void GameEntranceGroupView::SetName(const std::string& group) {
  std::vector<std::string> games = _groups->GetGameNames(group);
  for (size_t i = 0; i < gameNodeViews.size(); ++i) {
    // With 4 views and 3 games the last view hides; with 5 games the fifth isn't shown. An unknown
    // group has no games and hides them all.
    gameNodeViews[i]->SetActive(i < games.size());
    if (i < games.size()) SetNodeViewData(*gameNodeViews[i], games[i]);
  }
}

}  // namespace tidewheel::shell
