/*
 * Holds the player's replays on this device as one observable list, and stores it itself in the
 * preferences under a key that belongs to this player. The list is read once, at the first use,
 * and written whole after each change. Saving a new replay first lets ChooseLoser pick one to
 * delete, which may also mark a replay as force-saved; both ways out of SaveLocalVideoReplay end
 * in Save, so the mark is stored too.
 */
#include "video/recording/video_local_manager.h"

#include <filesystem>

#include "engine/base/log.h"
#include "engine/platform/own_key.h"
#include "video/video_files.h"

namespace tidewheel::video {
namespace {

// By his number, which players of other servers may have, too: only the first of them to come has the plain
// key, and the films that an older game has left there.
std::string ListKey(Preferences& preferences, int64_t userId) {
  const std::string key = fmt::format("___video_replays_{}", userId), firstKey = key + "_player";
  // Written only if nobody has it yet, so a later player with the same number finds the first
  // one's name there and leaves it. For number 42 the keys are "___video_replays_42" and
  // "___video_replays_42_player".
  if (!preferences.Has(firstKey)) preferences.SetText(firstKey, PlayerIn(preferences));
  return OwnKey(preferences, key, firstKey);
}

}  // namespace

ObservableList<LocalReplay>& VideoLocalManager::Loaded() {
  // The flag is set before the reading, so the stored list is added only once.
  if (std::exchange(_isLoaded, true)) return _replays;
  std::error_code unseen;
  for (const LocalReplay& replay : Stored()) {
    if (std::filesystem::exists(replay->VideoPath, unseen) &&
        std::filesystem::exists(replay->ThumbnailPath, unseen)) {
      _replays.Add(replay);
    }
  }
  return _replays;
}

// A list that can't be read is empty.
std::vector<LocalReplay> VideoLocalManager::Stored() const {
  try {
    const std::string list = _preferences.GetText(ListKey(_preferences, _user.Id()), "[]");
    auto replays = FromJson<std::vector<LocalReplay>>(Json::Parse(list));
    std::erase(replays, nullptr);
    return replays;
  } catch (const JsonError& error) {
    LogWarning("VideoLocalManager", "the list of replays can't be read: {}", error.what());
    return {};
  }
}

void VideoLocalManager::SaveLocalVideoReplay(LocalReplay replay) {
  const LocalReplay loser = ChooseLoser();
  Loaded().Insert(0, std::move(replay));
  // Delete saves as well, so the list is written once either way.
  loser ? Delete(loser) : Save();
}

// By value, since the paths are still needed after the list has dropped its pointer.
void VideoLocalManager::Delete(LocalReplay replay) {
  Loaded().Remove(replay);
  DeleteFile(replay->VideoPath);
  DeleteFile(replay->ThumbnailPath);
  Save();
}

std::vector<LocalReplay> VideoLocalManager::Resting(bool isForceSave) {
  std::vector<LocalReplay> replays = Loaded().Current();
  // A replay that uploads or is being shown is left out, so its files aren't deleted under whoever
  // uses them. It doesn't count towards the force-saved ones meanwhile, either.
  std::erase_if(replays,
                [&](const LocalReplay& each) { return each->IsInUse() || each->IsForceSave != isForceSave; });
  return replays;
}

// None when all may stay.
LocalReplay VideoLocalManager::ChooseLoser() {
  const std::vector<LocalReplay> ordinary = Resting(false);
  if (ordinary.empty()) return nullptr;
  // New replays are inserted at the front, so the first is the latest; the search below then finds
  // the next older one of the same game.
  const LocalReplay& latest = ordinary.front();
  auto other = std::find_if(ordinary.begin() + 1, ordinary.end(),
                            [&](const LocalReplay& each) { return each->game == latest->game; });
  if (other == ordinary.end()) return nullptr;

  const LocalReplay& loser = latest->ratio >= (*other)->ratio ? *other : latest;
  // Say the limit is 50 and the ratios are 80 and 60: the 60 loses, but lies above 50 and gets
  // marked instead of deleted. With 50 or less it would go at once.
  if (loser->ratio <= _settings.Data().force_save_win_ratio) return loser;
  loser->IsForceSave = true;
  const std::vector<LocalReplay> greatest = Resting(true);
  // With a force_save_count of 2 and marked ratios of 90, 70 and now 60, there is one too many and
  // the 60 goes. Had the others been 90 and 55, the 55 would go.
  if (std::ssize(greatest) <= _settings.Data().force_save_count) return nullptr;
  // At equal ratios the smaller time decides, so the older win goes.
  return std::ranges::min(greatest, {},
                          [](const LocalReplay& each) { return std::pair(each->ratio, each->time); });
}

void VideoLocalManager::Save() {
  // Writes _replays as it stands, without loading; a call before Loaded would wipe the stored
  // list.
  _preferences.SetText(ListKey(_preferences, _user.Id()), ToJson(_replays.Current()).Write());
  _preferences.Save();
}

}  // namespace tidewheel::video
