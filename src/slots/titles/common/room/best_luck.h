#pragma once

#include "account/people/user_profile_entrance.h"
#include "core/scene/running_number.h"

namespace tidewheel::slots {

// Who has had the best luck in a room's bonus, and what it has brought him: "2,500" for "1,000 ×2.5".
class BestLuckView : public Component {
 public:
  void Show(const std::string& userUuid, int64_t bet, double ratio);
  void Close() { GetObject().Destroy(); }

 private:
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Ref<Text> bet, totalWin;
  double countSeconds = 0;  // that the total takes
  core::CountedNumber _total{totalWin};

  BOOST_DESCRIBE_CLASS(BestLuckView, (Component), (), (), (userProfileEntrance, bet, totalWin, countSeconds))
};

}  // namespace tidewheel::slots
