/*
 * Binds the services behind the replay library and registers the component types of its lists and
 * windows. Two of the services are also bound under interfaces of other modules, account and
 * slots, which can thus use them without knowing the classes here.
 */
#include "video/library/install_library.h"

#include "video/library/local_replay_list.h"
#include "video/library/share_big_win_manager.h"
#include "video/library/uploaded_replay_list.h"
#include "video/library/video_replay_window.h"

namespace tidewheel::video {

void InstallLibrary(Container& game) {
  game.Bind<VideoUploadedManager>().As<account::IUploadedReplays>().AtStart();
  game.Bind<UploadUtility>();
  game.Bind<VideoUploadHelper>();
  // Slot machines reach recording and sharing through this interface.
  game.Bind<ShareBigWinManager>().As<slots::IGameRecording>().IntoChildren();
}

void AddLibraryTypes(Types& types) {
  types.Add<BuyStorageView, LocalVideoReplayListView, LocalVideoReplayListViewItem,
            LocalVideoReplayPreviewPanel, LocalVideoReplayPreviewWindow, ReplayFactsView,
            StorageExpansionView, UploadProgressView, UploadedVideoReplayListView,
            UploadedVideoReplayListViewItem, UserProfileVideoReplayListView,
            UserProfileVideoReplayListViewItem, VideoReplayEntrance, VideoReplayWindow>();
}

}  // namespace tidewheel::video
