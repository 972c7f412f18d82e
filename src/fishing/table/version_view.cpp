/*
 * Shows the build on each screen after Cancel has been held for three seconds. Key events, from
 * whichever seat, drive one task in _holding, and the texts it makes are children of this object,
 * so that clearing the children takes them away.
 */
#include "fishing/table/version_view.h"

#include "core/scene/scene_objects.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void GameVersionView::Started() {
  Game()
      .EvtInputKey.Subscribe([this](int, YorInputKey key, bool isDown) { Handle_InputKey(key, isDown); })
      .EndWith(*this);
}

void GameVersionView::Handle_InputKey(YorInputKey key, bool isDown) {
  if (key != YorInputKey::BS_Cancel) return;
  // Press and release both start from nothing. Without the cancel, a key let go after one second
  // would still bring up the text two seconds later.
  _holding.Cancel();
  core::DestroyChildren(GetObject());
  if (isDown) _holding = ShowSoonAsync();
}

Task<> GameVersionView::ShowSoonAsync() {
  co_await Seconds(3);
  for (const Rect& screen : Game().Screens()) {
    Text& text = World::Get().Copy(*PrefabText, &GetObject());
    text.SetText(_app->VersionWithGit());
    text.GetObject().SetPosition({screen.x + 0.01f, screen.y, Defines::GlobleDepth_PrepareInBG});
  }
}

}  // namespace tidewheel::fishing
