/*
 * Registers the workbench's components in a single call, so that their types are known by name.
 */
#include "fishing/workbench/workbench_types.h"

#include "fishing/workbench/game_panels.h"
#include "fishing/workbench/odds_bench.h"
#include "fishing/workbench/probes.h"

namespace tidewheel::fishing {

// A new component of the workbench has to be added to one of these lists too, and its header
// included above, before scenes can name it.
void AddWorkbenchTypes(Types& types) {
  types.Add<Test_Probability>();
  types.Add<GameTestOption, Test_PlayerAutoLockFish, Test_NumGunFire, Test_ViewCurrentGainRatio,
            Test_ViewFishNum, Test_LogFishGenerator, test_TempChangeLanguage, Test_FishInstanceAndDestroy>();
  types.Add<Test_WriteDataToDisk, Test_MemoryLeak, Test_CoroutineCallStackDepth, Test_CreateDestroyObject,
            Test_CullPerformence, Test_DelegateInvokeTimes, Test_InstancePerform, Test_OutputEula,
            Test_Resolution_CameraAspect, Test_setActive, Test_reboot, test_invokeNative>();
}

}  // namespace tidewheel::fishing
