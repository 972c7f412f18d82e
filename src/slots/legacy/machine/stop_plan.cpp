/*
 * Works out when each reel of a spin stops, with which sound, and where the player has to wait for
 * a scatter. Outlook reads the results of the reels once, through ScatterNames; the planners work
 * on that alone and add their reels from left to right through AddStop. StopHelperClass keeps the
 * delayed actions until Dispose kills them.
 */
#include "slots/legacy/machine/stop_plan.h"

#include <algorithm>

namespace tidewheel::legacy {
namespace {

// The stop of the next reel, so long after that of the one before.
ReelStop& AddStop(StopPlan& plan, const ReelOutlook& reel, double pause) {
  // The first reel stops at 0 seconds, whatever the pause. The reference holds only until the next
  // stop is added, as the vector may move.
  if (plan.stops.empty()) return plan.stops.emplace_back();
  double seconds = plan.stops.back().seconds + (reel.stopsWithLast ? 0 : pause);
  return plan.stops.emplace_back(ReelStop{.seconds = seconds});
}

}  // namespace

bool ScatterNames::IsIn(const std::vector<std::string>& result) const {
  auto isScatter = [this](const std::string& cell) {
    return std::ranges::any_of(names, [&](const std::string& name) {
      return match == Match::PartOfName ? cell.find(name) != cell.npos : cell == name;
    });
  };
  // all_of is true for an empty result, which must not count as a scatter.
  if (match == Match::AllCells) return !result.empty() && std::ranges::all_of(result, isScatter);
  return std::ranges::any_of(result, isScatter);
}

std::vector<ReelOutlook> Outlook(const std::vector<Ref<Reel>>& reels, const ScatterNames& scatters) {
  std::vector<ReelOutlook> outlook;
  for (size_t i = 0; i < reels.size(); ++i) {
    outlook.push_back(
        {.hasScatter = scatters.IsIn(reels[i]->Result()),
         .stopsWithLast = i > 0 && reels[i]->Locker() && reels[i]->Locker() == reels[i - 1]->Locker()});
  }
  return outlook;
}

StopPlan PlanEvenStops(const std::vector<ReelOutlook>& reels, const StopTimes& times) {
  StopPlan plan;
  for (const ReelOutlook& reel : reels) AddStop(plan, reel, times.interval);
  return plan;
}

StopPlan PlanScatterRun(std::vector<ReelOutlook> reels, const StopTimes& times, const ScatterRun& run) {
  // With 5 reels and pairedReels 3, only 5 / 2 = 2 pairs fit: reels 0 to 2 are planned, then 3 and
  // 4 take the times of 0 and 1.
  size_t pairs = std::min<size_t>(run.pairedReels, reels.size() / 2);
  reels.resize(reels.size() - pairs);

  StopPlan plan;
  int scatters = 0;
  bool isUnbroken = true;
  for (size_t i = 0; i < reels.size(); ++i) {
    // Enough scatters keep the run going past a gap: in S S S - S the last one still counts, but
    // without a sound of its own.
    bool isRunning = isUnbroken || scatters >= neededScatters;
    // Two scatters need two reels before this one, so i - 1 is in range.
    bool isExpected = run.waitsForMore
                          ? isRunning && scatters >= neededScatters - 1 && reels[i - 1].hasScatter
                          : isUnbroken && scatters == neededScatters - 1;
    bool isAfterFirst = isUnbroken && scatters < neededScatters - 1 && !run.waitsForMore;
    ReelStop& stop = AddStop(plan, reels[i],
                             isExpected     ? times.waiting
                             : isAfterFirst ? times.afterScatter
                                            : times.interval);
    stop.isExpected = isExpected && isUnbroken;
    if (i > 0 && isRunning && !reels[i].stopsWithLast) plan.holdsSnap = true;

    isUnbroken = isUnbroken && reels[i].hasScatter;
    if (isRunning && reels[i].hasScatter) ++scatters;
    if (isUnbroken && scatters <= run.soundingReels) stop.sound = "Scatter_stop_" + std::to_string(scatters);
  }
  for (size_t i = 0; i < pairs; ++i) plan.stops.push_back({.seconds = plan.stops[i].seconds, .sound = ""});
  return plan;
}

StopPlan PlanScatterCounts(const std::vector<std::vector<ReelOutlook>>& kinds, const StopTimes& times) {
  StopPlan plan;
  std::vector<int> scatters(kinds.size());
  for (size_t i = 0; i < kinds.at(0).size(); ++i) {
    const ReelOutlook& reel = kinds[0][i];
    // A scatter is counted after its own reel is planned, so it delays only later ones. With
    // interval 0.3, waiting 1 and scatters on reels 0 and 2, the stops are at 0, 0.3, 0.6 and 1.9.
    bool isExpected = std::ranges::max(scatters) >= neededScatters - 1 && !reel.stopsWithLast;
    AddStop(plan, reel, times.interval + (isExpected ? times.waiting : 0)).isExpected = isExpected;
    for (size_t kind = 0; kind < kinds.size(); ++kind) scatters[kind] += kinds[kind][i].hasScatter;
  }
  return plan;
}

void StopHelperClass::Delay(double seconds, Handler<void()> action) {
  _timers.push_back(MakeSequence().Wait(seconds).Append(std::move(action)));
}

void StopHelperClass::Dispose() {
  for (const Tween& each : std::exchange(_timers, {})) each.Kill();
}

}  // namespace tidewheel::legacy
