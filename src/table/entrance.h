#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "net/calls/event_queue_http_client.h"

namespace tidewheel::table {

struct BaccaratRoomInfo {
  int level_id = 0;
  int64_t min_chip = 0;
  std::vector<int64_t> bets;
  int vip_lock = 0;
};
BOOST_DESCRIBE_STRUCT(BaccaratRoomInfo, (), (level_id, min_chip, bets, vip_lock))

// Beside a button in the lobby, which leads to the first of the server's tables once it has named them.
class BaccaratEntranceTemp : public Component {
 private:
  struct Rooms {
    std::vector<BaccaratRoomInfo> rooms;
    BOOST_DESCRIBE_CLASS(Rooms, (), (rooms), (), ())
  };

  void Created() override;
  Task<bool> AskForRoomsAsync();
  Task<> EnterAsync();

  Injected<net::EventQueueHttpClient> _httpClient;
  Injected<net::EventQueueRunner> _events;
  std::vector<BaccaratRoomInfo> _rooms;

  BOOST_DESCRIBE_CLASS(BaccaratEntranceTemp, (Component), (), (), (_httpClient, _events))
};

}  // namespace tidewheel::table
