/*
 * Binds the manager of short videos at the start, since its constructor registers for the server's
 * event, and adds the types of its two windows.
 */
#include "video/shorts/install_shorts.h"

#include "video/shorts/short_video_manager.h"
#include "video/shorts/short_video_views.h"

namespace tidewheel::video {

void InstallShorts(Container& game) { game.Bind<CableShortVideoReplayMgrV1>().AtStart(); }

void AddShortsTypes(Types& types) { types.Add<CableShortVideoReplayView, FullScreenSuperWinReplayView>(); }

}  // namespace tidewheel::video
