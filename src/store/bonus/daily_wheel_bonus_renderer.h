#pragma once

#include "account/current_user.h"
#include "net/calls/event_queue_http_client.h"
#include "shell/resources/game_object_factory.h"
#include "store/bonus/daily_wheel_bonus_game.h"

namespace tidewheel::store {

// Plays "render_wheel_game": the wheel, the payout, and the offer to play again. The events behind it wait.
// It covers no game: there it waits for the way back.
class DailyWheelBonusRenderer : public IInitializable, public Scoped {
 public:
  DailyWheelBonusRenderer(net::EventHandleMethodMap& events, net::EventQueueHttpClient& httpClient,
                          account::CurrentUser& user, shell::GameObjectFactory& objects)
      : _events(events), _httpClient(httpClient), _user(user), _objects(objects) {}
  void Initialize() override;

 private:
  Task<> OnWheelBonus(DailyWheelBonusData data);
  // He can ask until the server pays, and once without a window. False: he has given up.
  Task<bool> PayOutAsync(int64_t prize, Ref<DailyWheelBonusGame> window);
  Task<> WheelGameAgain(DailyWheelBonusData data);

  net::EventHandleMethodMap& _events;
  net::EventQueueHttpClient& _httpClient;
  account::CurrentUser& _user;
  shell::GameObjectFactory& _objects;
};

}  // namespace tidewheel::store
