/*
 * Holds the gifts on offer and the gifts each player has got, and takes payment for those that are
 * sent. "sync_gift_repo" events refill the two offered lists, while received gifts are asked for
 * by user id and kept until they expire. SendGift and SendRound differ in endpoint and price, and
 * both end in SendAsync. Received lists expire when a "render_gift_giving" event names their user,
 * and after a sending that succeeded.
 */
#include "social/gifts/gift_manager.h"

#include "net/calls/server_calls.h"

namespace tidewheel::social {
namespace {

struct GiftRepo {
  std::vector<GiftInfo> treat_gifts, give_gifts;
};
BOOST_DESCRIBE_STRUCT(GiftRepo, (), (treat_gifts, give_gifts))

void Refill(ObservableList<GiftInfo>& list, const std::vector<GiftInfo>& gifts) {
  list.Clear();
  for (const GiftInfo& gift : gifts) list.Add(gift);
}

}  // namespace

GiftManager::GiftManager(net::EventHandleMethodMap& events, net::EventQueueHttpClient& httpClient,
                         account::CurrentUser& user, shell::GameObjectFactory& objects)
    : _user(user),
      _objects(objects),
      _received(
          [&httpClient](int64_t userId) {
            return net::AskAsync<ReceivedGifts>(httpClient,
                                                {.api = "gifts/received_gifts",
                                                 .parameters = {{"user_id", std::to_string(userId)}},
                                                 .isBusy = false},
                                                "sync_received_gifts", net::Quietly());
          },
          60) {
  auto sync = [this](const GiftRepo& repo) {
    if (!_told.Take()) return;
    Refill(_treatGifts, repo.treat_gifts);
    Refill(_giveGifts, repo.give_gifts);
  };
  events.Register("sync_gift_repo", {*this, sync});
  events.KeepForScene("render_gift_giving");
  auto given = [this](const Json& event) {
    // The list held for each of these receivers lacks the new gift, so it has to be asked for
    // again.
    for (int64_t id : FromJson<std::vector<int64_t>>(event["receiver_ids"])) _received[id].Expire();
  };
  events.AddOnStart("render_gift_giving", {*this, given});
}

void GiftManager::SendGift(const GiftInfo& item, int64_t receiverId) {
  SendAsync(item.Cost(), "gifts/send_to_user",
            {{"user_id", std::to_string(receiverId)}, {"id", std::to_string(item.Id)}})
      .Forget();
}

void GiftManager::SendRound(int sendToPlayerCount, const GiftInfo& item) {
  // The price is for the whole round: a treat of 10 coins for 4 players asks for 40 coins, and the
  // server is told the 4.
  SendAsync(item.Cost().Times(sendToPlayerCount), "gifts/send_around",
            {{"id", std::to_string(item.Id)}, {"send_to_players_count", std::to_string(sendToPlayerCount)}})
      .Forget();
}

// Takes its arguments by value, because the callers forget the task and their temporaries are gone
// when it resumes.
Task<> GiftManager::SendAsync(GiftAmount price, std::string api, WebFields parameters) {
  const bool isSent =
      co_await _user.PayAsync({{price.isCoin ? "coin" : "gem", price.amount}},
                              {.api = api, .httpMethod = "POST", .parameters = parameters, .isBusy = true});
  if (!isSent) co_return;
  // Goes without an id, since a round doesn't say here who its receivers are.
  _received.Expire();
  co_await _objects.ShowTaskAsync("social/gifts/sent");
}

}  // namespace tidewheel::social
