#include "table/entrance.h"

#include "core/retry.h"
#include "engine/object/object.h"
#include "net/calls/server_calls.h"

namespace tidewheel::table {

void BaccaratEntranceTemp::Created() {
  Button* button = GetObject().Get<Button>();
  button->SetInteractable(false);
  button->Clicked().Subscribe([this] { EnterAsync().Forget(); }).EndWith(*this);
  core::RetryAsync([this] { return AskForRoomsAsync(); }, {5, 60}).Forget();
}

// Nobody has asked for it, so a failure is no news to him.
Task<bool> BaccaratEntranceTemp::AskForRoomsAsync() {
  auto told = co_await net::AskAsync<Rooms>(*_httpClient, {.api = "baccarat/rooms", .isBusy = false},
                                            "render_baccarat_rooms", net::Quietly());
  if (!told) co_return false;
  _rooms = std::move(told->rooms);
  GetObject().Get<Button>()->SetInteractable(true);
  co_return true;
}

Task<> BaccaratEntranceTemp::EnterAsync() {
  if (_rooms.empty()) co_return;
  const Subscription way = _events->BeginWay();
  co_await net::RunFromServer(*_httpClient,
                              {.api = "rooms/enter_baccarat",
                               .httpMethod = "POST",
                               .parameters = {{"level_id", std::to_string(_rooms.front().level_id)}},
                               .isBusy = true})
      .played;
}

}  // namespace tidewheel::table
