#pragma once

#include "account/current_user.h"
#include "core/data/asked.h"
#include "engine/stream/observable_list.h"
#include "net/events/newest.h"
#include "shell/resources/game_object_factory.h"
#include "social/gifts/gift_info.h"

namespace tidewheel::social {

struct ReceivedGifts {
  std::vector<ReceivedGiftInfo> gifts;
};
BOOST_DESCRIBE_STRUCT(ReceivedGifts, (), (gifts))

// The gifts that the server offers, sending them, and those that somebody has got.
class GiftManager : public Scoped {
 public:
  GiftManager(net::EventHandleMethodMap& events, net::EventQueueHttpClient& httpClient,
              account::CurrentUser& user, shell::GameObjectFactory& objects);

  const ObservableList<GiftInfo>& TreatGifts() const { return _treatGifts; }
  const ObservableList<GiftInfo>& GiveGifts() const { return _giveGifts; }

  // These take the price at once, and give it back unless the server sends the gift. The server takes the
  // tax.
  void SendGift(const GiftInfo& item, int64_t receiverId);
  void SendRound(int sendToPlayerCount, const GiftInfo& item);  // to all others in the room

  core::Asked<ReceivedGifts>& GetReceivedGiftInfo(int64_t userId) { return _received[userId]; }

 private:
  Task<> SendAsync(GiftAmount price, std::string api, WebFields parameters);

  account::CurrentUser& _user;
  shell::GameObjectFactory& _objects;
  ObservableList<GiftInfo> _treatGifts, _giveGifts;
  net::Newest _told;  // of these
  core::AskedByKey<int64_t, ReceivedGifts> _received;
};

}  // namespace tidewheel::social
