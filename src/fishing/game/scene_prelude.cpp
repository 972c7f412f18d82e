/*
 * Starts a scene's prelude, picked at random or in turn, and frees unused content once a change of
 * scene is finished.
 */
#include "fishing/game/scene_prelude.h"

#include "core/data/collections.h"
#include "core/utils.h"
#include "engine/content/catalog.h"
#include "engine/object/world.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

ScenePrelude& ScenePreludeManager::DoPrelude() {
  const ScenePrelude& prefab =
      IsRandomPrelude ? *core::RandomItem(Prefab_preludes) : *Prefab_preludes.at(PreludeIdxStart);
  // Three preludes come as 0, 1, 2, 0. The index is used before it moves on, so a starting value
  // outside the list throws above.
  if (!IsRandomPrelude) PreludeIdxStart = (PreludeIdxStart + 1) % static_cast<int>(Prefab_preludes.size());
  ScenePrelude& prelude = World::Get().Copy(prefab, &GetObject());
  // Keeps the template's x and y but drops its depth.
  prelude.GetObject().SetLocalPosition(prelude.GetObject().LocalPosition().XY());
  prelude.Go();
  return prelude;
}

void GC_WhenFinishChangedScene::Started() {
  Game()
      .EvtMainProcess_FinishChangeScene
      .Subscribe([] { core::Utils::Services().Get<Catalog>().ReleaseUnused(); })
      .EndWith(*this);
}

}  // namespace tidewheel::fishing
