#pragma once

#include "club/window/club_window.h"
#include "engine/inject/injected.h"
#include "engine/json/record.h"
#include "engine/stream/id_list.h"
#include "engine/ui/graphics/image.h"
#include "net/events/event_handle_method_map.h"
#include "widgets/lists/status_list.h"

// The tasks that the server sets a club. Members only watch them move.
namespace tidewheel::club {

struct ClubEvent {
  int64_t Id = 0;
  std::string Description;
  float Progress = 0;  // from 0 to 1
  bool Completed = false;
  int64_t RewardScore = 0, RewardCoins = 0, ExpiredAt = 0;

  static constexpr JsonKey JsonKeys[] = {{"Id", "id"},
                                         {"Description", "description"},
                                         {"Progress", "progress"},
                                         {"Completed", "completed"},
                                         {"RewardScore", "reward_score"},
                                         {"RewardCoins", "reward_coins"},
                                         {"ExpiredAt", "expired_at"}};
};
BOOST_DESCRIBE_STRUCT(ClubEvent, (),
                      (Id, Description, Progress, Completed, RewardScore, RewardCoins, ExpiredAt))

using ClubEventList = IdList<ClubEvent, &ClubEvent::Id>;

class ClubEventsManager : public Scoped {
 public:
  explicit ClubEventsManager(net::EventHandleMethodMap& events);
  const ClubEventList& Events() const { return _events; }

 private:
  ClubEventList _events;
};

// Its `button` is the one to go and play.
class ClubEventsListViewItem : public ListCell<ClubEvent> {
 public:
  void SetData(const ClubEvent& mission) override;

 private:
  Ref<Text> description, coins, points, countdown;
  Ref<Image> progress;
  Subscription _countdown;

  BOOST_DESCRIBE_CLASS(ClubEventsListViewItem, (ListCell<ClubEvent>), (), (),
                       (description, coins, points, countdown, progress))
};

// The missions that are open. One that is completed while the player looks on stays.
class ClubEventsView : public widgets::StatusList<ClubEvent> {
 private:
  void Created() override;
  void Take(const ListChange<ClubEvent>& change);
  void ShowMessage();
  void GoToTheGames();

  Ref<Text> message;
  Ref<Object> window;
  Injected<ClubEventsManager> _manager;
  ClubEventList _listed;

  BOOST_DESCRIBE_CLASS(ClubEventsView, (widgets::StatusList<ClubEvent>), (), (), (message, window, _manager))
};

}  // namespace tidewheel::club
