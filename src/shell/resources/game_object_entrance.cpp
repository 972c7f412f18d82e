/*
 * Connects each button's click to the making of its window, for as long as the component lives.
 */
#include "shell/resources/game_object_entrance.h"

namespace tidewheel::shell {

void GameObjectEntrance::Started() {
  entrance->Clicked().Subscribe([this] { Open(); }).EndWith(*this);
}

void GameObjectEntranceSync::Started() {
  entrance->Clicked().Subscribe([this] { _gameObjectFactory->Create(*prefab); }).EndWith(*this);
}

}  // namespace tidewheel::shell
