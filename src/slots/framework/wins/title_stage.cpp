#include "slots/framework/wins/title_stage.h"

#include "engine/object/world.h"
#include "engine/ui/layout/aspect_fit.h"
#include "shell/lobby/nodes/node_view.h"

namespace tidewheel::slots {

void TitleStageView::Created() {
  const TitleStage* title = World::Get().ActiveScene().FindFirst<TitleStage>(true);
  if (!title) return;
  auto& image = *GetObject().Get<Image>();
  image.SetSprite(title->Picture());
  image.SetColor(color);
  GetObject().Get<AspectFit>()->SetOn(true);
}

void TitleEmblem::Created() {
  const bool hasOne = _game && _assets->Find(_game->name);
  GetObject().SetActive(hasOne);
  if (hasOne) shell::ShowNode(GetObject(), _game->name);
}

}  // namespace tidewheel::slots
