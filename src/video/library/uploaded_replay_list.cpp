#include "video/library/uploaded_replay_list.h"

#include "core/text/localize_manager.h"
#include "engine/stream/combine.h"

namespace tidewheel::video {

std::string StorageText(const VideoStorageData& storage, int64_t now) {
  auto part = [](const std::string& term, int64_t slots) {
    return fmt::format("{}({})", core::Localized(term), slots);
  };
  std::string text = part("video_storage", storage.CalcStorage(now)) + " = " +
                     part("video_storage_origin", storage.CalcOriginStorage(now));
  for (const auto& [source, slots] : storage.extra_storage) {
    if (slots > 0) text += " + " + part("video_storage_" + source, slots);
  }
  return text;
}

void UploadedVideoReplayListViewItem::SetData(const UploadedSlot& slot) {
  _slot = slot;
  content->GetObject().SetActive(slot.has_value());
  expanding->SetActive(!slot);
  if (slot) content->Show(*slot);
}

void UploadedVideoReplayListViewItem::Delete() {
  VideoUploadedManager& manager = *_manager;
  _dialogFactory->CreateOkCancel(core::Localized("Widgets/delete_video"),
                                 core::Localized("Widgets/ensure_delete_video"),
                                 {manager, [&manager, replay = _slot.value()] { manager.Delete(replay); }});
}

void UploadedVideoReplayListView::Started() {
  _manager->ObserveStorageData()
      .Subscribe(
          [this](const VideoStorageData& data, int64_t now) { storage->SetText(StorageText(data, now)); })
      .EndWith(*this);
  CombineLatest(_manager->Replays().Values(), _manager->IsExpanding())
      .Subscribe(
          [this](const VideoUploadedManager::List& replays, bool isExpanding) { Show(replays, isExpanding); })
      .EndWith(*this);
}

void UploadedVideoReplayListView::Show(const VideoUploadedManager::List& replays, bool isExpanding) {
  std::vector<UploadedSlot> slots(isExpanding ? 1 : 0);
  slots.insert(slots.end(), replays.begin(), replays.end());
  const float position = Position();
  SetItems(slots);
  SetPosition(std::clamp(position, 0.f, Range()));
  status->ShowCount(static_cast<int>(slots.size()));
}

void UserProfileVideoReplayListView::SetReplays(const std::vector<Json>& replays,
                                                const account::UserInfo& owner) {
  std::vector<UploadedVideoReplay> items;
  for (const Json& replay : replays) items.push_back(FromJson<UploadedVideoReplay>(replay));
  SetItems(items);
  _playing = Tapped().Subscribe(*this, [this, owner](const UploadedVideoReplay& replay) {
    _viewHelper->PlayRemoteVideo(replay, owner.id, owner.avatar, owner.nickname);
  });
}

}  // namespace tidewheel::video
