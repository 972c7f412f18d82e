#pragma once

#include "club/widgets/amount_views.h"

namespace tidewheel::club {

// A club on a card or in a row. It shows what its template has room for: any part may be missing.
class ClubDescriptionView : public Component {
 public:
  void Set(const ClubDescription& club);

 private:
  Ref<ClubCrestView> clubCrest;
  Ref<ClubSpriteImage> division;
  Ref<Text> clubName, announcement, clubLevel, members, coLeaders, joinLevel, guard, accessibility, points;
  Ref<ClubAmountsView> bank;
  Ref<Object> pending, notPending;  // by whether the player has asked to join

  BOOST_DESCRIBE_CLASS(ClubDescriptionView, (Component), (), (),
                       (clubCrest, division, clubName, announcement, clubLevel, members, coLeaders, joinLevel,
                        guard, accessibility, points, bank, pending, notPending))
};

}  // namespace tidewheel::club
