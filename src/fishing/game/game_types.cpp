#include "fishing/game/game_types.h"

#include "fishing/game/bullet.h"
#include "fishing/game/fish_ai.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"
#include "fishing/game/scene_bg_manager.h"
#include "fishing/game/scene_prelude.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {

void AddGameTypes(Types& types) {
  types.Add<BackStageSetting, Bullet, DestroyWhenSwimmerOut, Fish, FishAI_Flock, FishAI_Follow,
            FishAI_FreeSwimSingle, FishAI_XiaoChouSingle, FishDimenSetWhenEnterWorld, FishEmitter_Flock,
            FishEmitter_Queue, FishGenerator, FlyingCoin, FlyingCoinManager, GameMain,
            GC_WhenFinishChangedScene, Gun, Player, PlayerCreator, RecycleDelay, SceneBGManager,
            ScenePreludeManager, SoundManager, Swimmer>();
}

}  // namespace tidewheel::fishing
