/*
 * Holds the player's replays as one observable list, filled from the data source at the first use
 * and written back whole after each change. A new replay may push out an older one: ChooseLoser
 * names it, and removing it takes its files and its entry together. All access goes through
 * Loaded, except in Save, which relies on that having run.
 */
#include "video/recording/video_local_helper.h"

#include <filesystem>

#include "video/video_files.h"

namespace tidewheel::video {

ObservableList<LocalReplay>& VideoLocalHelper::Loaded() {
  if (std::exchange(_isLoaded, true)) return _replays;
  // With an error code, exists answers false instead of throwing, so a file that can't be looked
  // up counts as lost.
  std::error_code unseen;
  for (const LocalReplay& replay : _dataSource.GetLocalVideoReplays(_user.Id())) {
    if (std::filesystem::exists(replay->VideoPath, unseen) &&
        std::filesystem::exists(replay->ThumbnailPath, unseen)) {
      _replays.Add(replay);
    }
  }
  return _replays;
}

void VideoLocalHelper::SaveLocalVideoReplay(LocalReplay replay) {
  // Chosen before the insertion, so the new replay can't be the one to go.
  const LocalReplay loser = ChooseLoser();
  Loaded().Insert(0, std::move(replay));
  loser ? RemoveLocalVideoReplay(loser) : Save();
}

// Taken by value: this copy keeps the replay alive for its paths once the list has let go of it.
void VideoLocalHelper::RemoveLocalVideoReplay(LocalReplay replay) {
  Loaded().Remove(replay);
  DeleteFile(replay->VideoPath);
  DeleteFile(replay->ThumbnailPath);
  Save();
}

std::vector<LocalReplay> VideoLocalHelper::Resting(bool isForceSave) {
  std::vector<LocalReplay> replays = Loaded().Current();
  std::erase_if(replays, [&](const LocalReplay& each) {
    return each->uploadPercent || each->IsForceSave != isForceSave;
  });
  return replays;
}

// None when all may stay.
LocalReplay VideoLocalHelper::ChooseLoser() {
  const std::vector<LocalReplay> ordinary = Resting(false);
  if (ordinary.empty()) return nullptr;
  const LocalReplay& latest = ordinary.front();
  auto other = std::find_if(ordinary.begin() + 1, ordinary.end(),
                            [&](const LocalReplay& each) { return each->game == latest->game; });
  if (other == ordinary.end()) return nullptr;

  // At equal ratios the older one goes.
  const LocalReplay& loser = latest->ratio >= (*other)->ratio ? *other : latest;
  if (loser->ratio <= _settings.Data().force_save_win_ratio) return loser;
  // Marked before the count, so that it competes with the great ones kept earlier; the one
  // returned may be any of them.
  loser->IsForceSave = true;
  const std::vector<LocalReplay> greatest = Resting(true);
  if (std::ssize(greatest) <= _settings.Data().force_save_count) return nullptr;
  return std::ranges::min(greatest, {},
                          [](const LocalReplay& each) { return std::pair(each->ratio, each->time); });
}

// Needs Loaded to have run before, or an empty list would replace the stored one.
void VideoLocalHelper::Save() { _dataSource.SaveLocalVideoReplays(_user.Id(), _replays.Current()); }

}  // namespace tidewheel::video
