#pragma once

#include "account/people/profile_parts.h"
#include "engine/object/object.h"

namespace tidewheel::account {

// The big wins that a player has uploaded, on lists of different orders.
class UserReplaysView : public Component {
 public:
  void SetReplays(const Json& replays, const UserInfo& owner);

 private:
  Ref<Object> tabs;                          // with the lists; shown when there are replays
  Ref<Object> showRankWindowButton;          // shown when there are none; may be missing
  std::map<std::string, Ref<Object>> lists;  // by what they order: the greatest comes first

  BOOST_DESCRIBE_CLASS(UserReplaysView, (Component), (), (), (tabs, showRankWindowButton, lists))
};

}  // namespace tidewheel::account
