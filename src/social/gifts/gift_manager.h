#pragma once

#include "account/current_user.h"
#include "core/data/fresh_values.h"
#include "engine/stream/observable_list.h"
#include "shell/resources/game_object_factory.h"
#include "social/gifts/gift_info.h"

namespace tidewheel::social {

// The gifts that the server offers, sending them, and those that somebody has got.
class GiftManager : public Scoped {
 public:
  GiftManager(net::EventHandleMethodMap& events, net::IEventQueueHttpClient& httpClient,
              account::CurrentUser& user, shell::GameObjectFactory& objects);

  const ObservableList<GiftInfo>& TreatGifts() const { return _treatGifts; }
  const ObservableList<GiftInfo>& GiveGifts() const { return _giveGifts; }

  // These take the price at once, and give it back unless the server sends the gift. The server takes the
  // tax.
  void SendGift(const GiftInfo& item, int64_t receiverId);
  void SendRound(int sendToPlayerCount, const GiftInfo& item);  // to all others in the room

  // Up to a minute old. None after an error, a refusal, or an answer without them.
  using ReceivedGifts = std::optional<std::vector<ReceivedGiftInfo>>;
  Task<ReceivedGifts> GetReceivedGiftInfoAsync(int64_t userId);

 private:
  Task<> SendAsync(GiftAmount price, std::string api, WebFields parameters);

  net::IEventQueueHttpClient& _httpClient;
  account::CurrentUser& _user;
  shell::GameObjectFactory& _objects;
  ObservableList<GiftInfo> _treatGifts, _giveGifts;
  Owned<core::FreshValues<int64_t, std::vector<ReceivedGiftInfo>>> _received{std::in_place, 60};
};

}  // namespace tidewheel::social
