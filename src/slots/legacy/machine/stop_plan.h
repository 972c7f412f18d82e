#pragma once

#include <string>
#include <vector>

#include "slots/legacy/machine/reel.h"

// When the reels of a spin are told to stop, and how that sounds.
namespace tidewheel::legacy {

struct ReelStop {
  double seconds = 0;
  std::string sound = "reel_stop";
  bool isExpected = false;  // it may bring the last scatter that is needed: the player is to hold his breath
};

struct StopPlan {
  std::vector<ReelStop> stops;  // for each reel
  bool holdsSnap = false;       // the player can't hurry them

  bool IsExpected(size_t reel) const { return reel < stops.size() && stops[reel].isExpected; }
};

// In seconds.
struct StopTimes {
  double interval;      // from reel to reel
  double afterScatter;  // behind the first scatter
  double waiting;       // for the last one that is needed
};

constexpr int neededScatters = 3;  // for free spins

// Which results count as a scatter.
struct ScatterNames {
  enum class Match {
    AnyCell,     // a cell has one of the names
    PartOfName,  // a cell's name contains one
    AllCells
  };
  std::vector<std::string> names;
  Match match = Match::AnyCell;

  bool IsIn(const std::vector<std::string>& result) const;
};
BOOST_DESCRIBE_ENUM(ScatterNames::Match, AnyCell, PartOfName, AllCells)
BOOST_DESCRIBE_STRUCT(ScatterNames, (), (names, match))

// What a plan goes by. A title may change it before it plans.
struct ReelOutlook {
  bool hasScatter = false;
  bool stopsWithLast = false;  // with its left neighbour, as those do that are held in step
};
std::vector<ReelOutlook> Outlook(const std::vector<Ref<Reel>>& reels, const ScatterNames& scatters);

// One after the other.
StopPlan PlanEvenStops(const std::vector<ReelOutlook>& reels, const StopTimes& times);

// Scatters count in an unbroken run from the first reel, which can't be hurried.
struct ScatterRun {
  int soundingReels = 3;  // scatters on so many reels have sounds of their own
  // The player also waits behind each further scatter; and behind the first, he doesn't.
  bool waitsForMore = false;
  // The last so many reels are the partners of the first ones: each stops with its own, unheard.
  int pairedReels = 0;
};
BOOST_DESCRIBE_STRUCT(ScatterRun, (), (soundingReels, waitsForMore, pairedReels))
StopPlan PlanScatterRun(std::vector<ReelOutlook> reels, const StopTimes& times, const ScatterRun& run);

// Scatters count wherever they land: from the second of a kind on, the player waits for each further reel.
// There is an outlook for each kind.
StopPlan PlanScatterCounts(const std::vector<std::vector<ReelOutlook>>& kinds, const StopTimes& times);
inline StopPlan PlanScatterCount(const std::vector<ReelOutlook>& reels, const StopTimes& times) {
  return PlanScatterCounts({reels}, times);
}

// What is still to come in a spin, such as the stops of its reels.
class StopHelperClass {
 public:
  void Delay(double seconds, Handler<void()> action);
  void Dispose();  // nothing of that comes any more

 private:
  std::vector<Tween> _timers;
};

}  // namespace tidewheel::legacy
