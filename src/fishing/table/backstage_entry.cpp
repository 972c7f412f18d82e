/*
 * Leads from the running game into the operator's menus. Pressing the key calls EnterBackstage,
 * which raises its event at once and leaves the rest to a task. That task shows notices, lets the
 * bullets end, stops the game and makes the menus.
 */
#include "fishing/table/backstage_entry.h"

#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

void BackstageEntry::Created() {
  auto onKey = [this](int, YorInputKey key, bool isDown) {
    if (key == YorInputKey::BS_GameLite && isDown) EnterBackstage();
  };
  Game().EvtInputKey.Subscribe(onKey).EndWith(*this);
}

void BackstageEntry::EnterBackstage() {
  // The flag is set before the event goes out, so handlers such as BoardErrorBars already see it.
  if (std::exchange(Game().IsInBackstage, true)) return;
  Game().EvtBackstageCalled.Raise();
  EnterAsync().Forget();
}

Task<> BackstageEntry::EnterAsync() {
  constexpr double noticeSeconds = 3;
  GameMain& game = Game();
  const auto notices = game.CopyForReaders(*Prefab_GOPrepareEnterBS, GetObject(), game.Screens(),
                                           {0, 0, Defines::GlobleDepth_PrepareInBG});
  co_await Seconds(noticeSeconds);
  co_await game.WaitBulletClearAsync();

  game.StopForBackstage();
  game.FishGenerator->StopFishGenerate();
  // A key that is still held would step the gun score under the operator's hands.
  for (const Ref<Player>& seat : game.Players()) seat->CanChangeScore = false;
  World::Get().Copy(*Prefab_Backstage);
  // Last, so that the notices stay up until the menus exist.
  for (const Ref<Object>& notice : notices) notice->Destroy();
}

}  // namespace tidewheel::fishing
