#include "table/entrance.h"

#include "engine/object/object.h"
#include "net/calls/server_calls.h"

namespace tidewheel::table {

void BaccaratEntranceTemp::Created() {
  Button* button = GetObject().Get<Button>();
  button->SetInteractable(false);
  button->Clicked().Subscribe([this] { Enter(); }).EndWith(*this);
  auto keep = [this, button](const Json& event) {
    _rooms = FromJson<std::vector<BaccaratRoomInfo>>(event["rooms"]);
    button->SetInteractable(true);
  };
  net::RunFromServer(*_httpClient, {.api = "baccarat/rooms"},
                     net::RunFromServerCallbacks().On("render_baccarat_rooms", {*this, keep}));
}

void BaccaratEntranceTemp::Enter() {
  if (_rooms.empty()) return;
  net::RunFromServer(*_httpClient, {.api = "rooms/enter_baccarat",
                                    .httpMethod = "POST",
                                    .parameters = {{"level_id", std::to_string(_rooms.front().level_id)}}});
}

}  // namespace tidewheel::table
