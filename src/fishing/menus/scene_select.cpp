/*
 * Starts a game on one of four grounds, by itself shortly after the scene has opened or by a tap
 * in the window. Both ways lead through ActionGame, which starts the game, then the fish, and last
 * tells the menus.
 */
#include "fishing/menus/scene_select.h"

#include "engine/base/log.h"
#include "engine/controls/button.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "fishing/menus/menu_hub.h"
#include "fishing/menus/player_records.h"
#include "fishing/touch/mobile_interface.h"

namespace tidewheel::fishing {

Task<> Module_SceneSelect::StartSoonAsync() {
  co_await Seconds(1);
  ActionGame(0);
}

void Module_SceneSelect::ActionGame(int ground) {
  LogInfo("Module_SceneSelect", "before scene select.Start Game");
  MobileInterface::StartGame(ground);
  LogInfo("Module_SceneSelect", "after scene select.Start Game");
  MobileInterface::FishGenerate_StartGen();
  LogInfo("Module_SceneSelect", "after scene select.FishGenerate_StartGen");
  // Moudle_scene puts up its bar on this event.
  Moudle_main::Singlton().EvtGameStart.Raise();
  bSelect = true;
}

void Module_SceneSelect::Handle_SceneSelect() {
  constexpr Color locked{0.2f, 0.2f, 0.2f};
  const std::pair<std::string, bool> grounds[] = {{"北海渔场", true},
                                                  {"北海道渔场", PlayerRecords::GameLevel.Val() >= 10},
                                                  {"秘鲁渔场", PlayerRecords::GameLevel.Val() >= 15},
                                                  {"纽芬兰渔场", PlayerRecords::GameFishSum.Val() >= 3000}};
  // A new copy each time, so the locks follow the level and the catches of this moment. At level
  // 12 the second ground is open and the third, from 15 on, is not.
  const Object& window = World::Get().Copy(*Prefab_Selcet, &GetObject());
  for (int index = 0; index < std::ssize(grounds); ++index) {
    const auto& [name, isOpen] = grounds[index];
    Button& button = NeededChild(window, name).GetNeeded<Button>();
    if (isOpen) {
      // The index is also the number of the ground that StartGame gets.
      button.Clicked().Subscribe(*this, [this, index] { ActionGame(index); }).EndWith(button);
      continue;
    }
    button.SetOn(false);
    for (const char* look : {"/up", "/down"})
      NeededChild(window, name + look).GetNeeded<Graphic>().SetColor(locked);
  }
}

}  // namespace tidewheel::fishing
