/*
 * Fits shared screens to the title being played, once, as their objects are created: the backdrop
 * takes the stage's picture, tinted, and the emblem shows the game or hides.
 */
#include "slots/framework/wins/title_stage.h"

#include "engine/object/world.h"
#include "engine/ui/layout/aspect_fit.h"
#include "shell/lobby/nodes/node_view.h"

namespace tidewheel::slots {

void TitleStageView::Created() {
  const TitleStage* title = World::Get().ActiveScene().FindFirst<TitleStage>(true);
  // Without a stage, the backdrop stays as it was made.
  if (!title) return;
  auto& image = *GetObject().Get<Image>();
  image.SetSprite(title->Picture());
  image.SetColor(color);
  GetObject().Get<AspectFit>()->SetOn(true);
}

void TitleEmblem::Created() {
  const shell::GameAsset* asset = _game ? _assets->Find(_game->name) : nullptr;
  const bool hasOne = asset && !asset->machine.empty();
  GetObject().SetActive(hasOne);
  if (hasOne) shell::ShowNode(GetObject(), _game->name);
}

}  // namespace tidewheel::slots
