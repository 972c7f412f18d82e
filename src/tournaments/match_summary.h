#pragma once

#include "account/items/assets_view.h"
#include "shell/lobby/nodes/node_view.h"
#include "tournaments/tournament_data.h"

namespace tidewheel::tournaments {

// A match at a glance, in the list and above its details: game, players, cost, prizes, and the time to its
// start, then to its end.
class TournamentInfoDetailsBaseView : public Component {
 public:
  // `ended` runs when the match is over: at once, if it is already.
  void SetData(const TournamentGameInfo& match, Handler<void()> ended = {});

 private:
  void CountDownToEnd(int64_t endAt, Handler<void()> ended);

  Ref<shell::NodeView> machine;
  Ref<Text> timeLeftLabel, countDown, signedStatus;
  Ref<Object> registeredMark;
  Ref<account::AssetsView> totalAwards, cost;
  Subscription _countDown;

  BOOST_DESCRIBE_CLASS(TournamentInfoDetailsBaseView, (Component), (), (),
                       (machine, timeLeftLabel, countDown, signedStatus, registeredMark, totalAwards, cost))
};

}  // namespace tidewheel::tournaments
