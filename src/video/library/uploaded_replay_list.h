#pragma once

#include "engine/lists/recycling_list_view.h"
#include "video/library/replay_views.h"
#include "video/video_replay_view_helper.h"
#include "widgets/lists/list_status.h"

namespace tidewheel::video {

// An uploaded replay; none for the slot that is on its way.
using UploadedSlot = std::optional<UploadedVideoReplay>;

// "Storage(5) = Basic(3) + VIP(2)"
std::string StorageText(const VideoStorageData& storage, int64_t now);

class UploadedVideoReplayListViewItem : public ListCell<UploadedSlot> {
 public:
  void SetData(const UploadedSlot& slot) override;
  void Play() { _viewHelper->PlayRemoteVideo(_slot.value()); }
  void Delete();

 private:
  Ref<ReplayFactsView> content;  // one of these two shows
  Ref<Object> expanding;
  Injected<VideoUploadedManager> _manager;
  Injected<VideoReplayViewHelper> _viewHelper;
  Injected<shell::DialogWindow::Factory> _dialogFactory;
  UploadedSlot _slot;

  BOOST_DESCRIBE_CLASS(UploadedVideoReplayListViewItem, (ListCell<UploadedSlot>), (Play, Delete), (),
                       (content, expanding, _manager, _viewHelper, _dialogFactory))
};

// The player's own, with his quota.
class UploadedVideoReplayListView : public RecyclingListView<UploadedSlot> {
 private:
  void Started() override;
  void Show(const VideoUploadedManager::List& replays, bool isExpanding);

  Ref<Text> storage;
  Ref<widgets::ListStatus> status;
  Injected<VideoUploadedManager> _manager;

  BOOST_DESCRIBE_CLASS(UploadedVideoReplayListView, (RecyclingListView<UploadedSlot>), (), (),
                       (storage, status, _manager))
};

// A card in a row that runs sideways.
class UserProfileVideoReplayListViewItem : public ListCell<UploadedVideoReplay> {
 public:
  float HeightFor(const UploadedVideoReplay&, float) const override { return GetObject().GetBox().size.x; }
  void SetData(const UploadedVideoReplay& replay) override { facts->Show(replay); }

 private:
  Ref<ReplayFactsView> facts;

  BOOST_DESCRIBE_CLASS(UserProfileVideoReplayListViewItem, (ListCell<UploadedVideoReplay>), (), (), (facts))
};

// Those of any player, on his profile. A tap plays one.
class UserProfileVideoReplayListView : public RecyclingListView<UploadedVideoReplay>,
                                       public account::IReplayListView {
 public:
  void SetReplays(const std::vector<Json>& replays, const account::UserInfo& owner) override;

 private:
  Injected<VideoReplayViewHelper> _viewHelper;
  Subscription _playing;

  BOOST_DESCRIBE_CLASS(UserProfileVideoReplayListView, (RecyclingListView<UploadedVideoReplay>), (), (),
                       (_viewHelper))
};

}  // namespace tidewheel::video
