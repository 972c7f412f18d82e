#pragma once

#include "engine/object/object.h"

namespace tidewheel::shell {

// The mark on the way into a game that a tournament is under way there.
class CompetitionStatusView : public Component {
 public:
  void SubscribeCompetitionStatus(bool pending) { GetObject().SetActive(pending); }

  BOOST_DESCRIBE_CLASS(CompetitionStatusView, (Component), (SubscribeCompetitionStatus), (), ())
};

}  // namespace tidewheel::shell
