/*
 * Works out climbing prizes from a shared clock instead of storing their values. A game's name is
 * first turned into that of its prize by TryGetJackpotName, and JackpotValueObservable then takes
 * that name.
 */
#include "shell/lobby/games/group_jackpot_data_source.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "engine/stream/timers.h"

namespace tidewheel::shell {

GroupJackpotDataSource::GroupJackpotDataSource(Catalog& catalog, GameAssetProvider& assets)
    : _assets(assets) {
  ReadInto(_groups, catalog.GetData("lobby/groups"));
  // Set before the timer's first tick, so that early watchers already get the real time.
  _time.Set(Time::Real());
  EveryReal(0.05).Subscribe(*this, [this] { _time.Set(Time::Real()); }).EndWith(*this);
}

std::vector<std::string> GroupJackpotDataSource::GetGameNames(std::string_view group) const {
  auto found = std::ranges::find(_groups, group, &Group::name);
  return found == _groups.end() ? std::vector<std::string>() : found->gameNames;
}

std::optional<std::string> GroupJackpotDataSource::TryGetJackpotName(std::string_view game) const {
  // The first group that lists the game puts its own name here; the game's name is then not looked
  // up, even if the group has no prize.
  std::string_view name = game;
  for (const Group& group : _groups) {
    if (std::ranges::find(group.gameNames, game) == group.gameNames.end()) continue;
    name = group.name;
    break;
  }
  return Find(name) ? std::optional<std::string>(name) : std::nullopt;
}

const JackpotInfo* GroupJackpotDataSource::Find(std::string_view jackpot) const {
  for (const Group& group : _groups) {
    if (group.name == jackpot && group.jackpot) return &*group.jackpot;
  }
  const GameAsset* game = _assets.Find(jackpot);
  return game && game->jackpot ? &*game->jackpot : nullptr;
}

Stream<int64_t> GroupJackpotDataSource::JackpotValueObservable(const std::string& jackpot) {
  const JackpotInfo* info = Find(jackpot);
  // Without a positive period the prize stands still at its end value, which also keeps zero out
  // of the division below.
  if (!info || info->deltaTime <= 0) return Single(info ? info->to : int64_t{0});
  // Drawn once for each prize and then kept, so that all its watchers see the same value.
  auto [phase, isNew] = _phases.try_emplace(jackpot);
  if (isNew) phase->second = Random::Float(0, static_cast<float>(info->deltaTime));
  return _time.Values().Map([info = *info, phase = phase->second](double time) {
    // From 1000 to 5000 in 20 seconds with phase 3, time 42 gives 45 mod 20 = 5, a part of 0.25,
    // so 2000. After a full period it falls back to the start.
    double part = std::fmod(time + phase, info.deltaTime) / info.deltaTime;
    return info.from + static_cast<int64_t>(static_cast<double>(info.to - info.from) * part);
  });
}

}  // namespace tidewheel::shell
