/*
 * Declares the profile's list of received gifts and the cell for one of them. The panel learns its
 * user through SetUser, takes his gifts from GiftManager and recycles cells to show them.
 */
#pragma once

#include "account/people/profile_parts.h"
#include "engine/inject/injected.h"
#include "social/gifts/gift_manager.h"
#include "social/gifts/gift_view.h"
#include "widgets/lists/list_status.h"

namespace tidewheel::social {

// Draws one received gift, leaving the gift's own look to a GiftView and adding sender and time.
class ReceivedGiftsListComponent : public ListCell<ReceivedGiftInfo> {
 public:
  void SetData(const ReceivedGiftInfo& received) override;

 private:
  Ref<GiftView> gift;
  Ref<Text> sender, timestamp;

  BOOST_DESCRIBE_CLASS(ReceivedGiftsListComponent, (ListCell<ReceivedGiftInfo>), (), (),
                       (gift, sender, timestamp))
};

// The gifts that a player has got, on his profile.
class ReceivedGiftsPanel : public RecyclingListView<ReceivedGiftInfo>, public account::IProfilePart {
 public:
  void SetUser(const net::UserInfo& user) override;

 private:
  // Is told the count, and follows the request for the gifts.
  Ref<widgets::ListStatus> status;
  Injected<GiftManager> _gifts;

  BOOST_DESCRIBE_CLASS(ReceivedGiftsPanel, (RecyclingListView<ReceivedGiftInfo>), (), (), (status, _gifts))
};

}  // namespace tidewheel::social
