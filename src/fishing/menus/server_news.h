#pragma once

#include "engine/object/object.h"
#include "engine/stream/event.h"
#include "net/packets/packager.h"
#include "net/packets/qel_packets.h"

namespace tidewheel::fishing {

// What a fishing server of its own tells a phone: its id, a daily reward, the ranks. The app has no such
// server.
class ServerNews : public Component {
 public:
  struct RankRow {
    std::string name;
    int64_t score = 0;
  };

  void Listen(net::Packager& packager);

  uint32_t CurRank = 0;  // 0: he has none yet
  // From two places above the player, where there are such, to two below.
  std::vector<RankRow> RankRows;
  size_t OwnRow() const { return CurRank == 1 || CurRank == 2 ? CurRank - 1 : 2; }
  bool bEveryDayReward = false;  // one is waiting

  Event<> EvtR, EvtRenamed;

 private:
  void TakeRanks(const net::SC_ResponRank& ranks);

  BOOST_DESCRIBE_CLASS(ServerNews, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
