#pragma once

#include "account/people/profile_parts.h"
#include "engine/inject/injected.h"
#include "net/server_settings.h"
#include "slots/room/neighbours.h"
#include "social/gifts/gift_manager.h"
#include "social/gifts/gift_view.h"

// The way to a gift: a button, the list, and one gift with its price.

namespace tidewheel::social {

// Opens these windows and fills them. Each closes as it acts, so it can't do that for the next.
class GiftWindows : public Scoped {
 public:
  explicit GiftWindows(shell::GameObjectFactory& objects) : _objects(objects) {}

  void OpenList(int64_t receiverId);
  void OpenDetail(const GiftInfo& gift, bool isTreat, int64_t receiverId);

 private:
  shell::GameObjectFactory& _objects;
};

// On a profile, or beside an avatar. It does nothing until it knows for whom.
class GiftGivingEntrance : public Component, public account::IProfilePart, public slots::IGiftGivingEntrance {
 public:
  void SetReceiverId(int64_t userId) override { _receiverId = userId; }
  void SetUser(const net::UserInfo& user) override { SetReceiverId(user.id); }

 private:
  void Created() override;

  Ref<Button> button;
  Injected<GiftWindows> _windows;
  std::optional<int64_t> _receiverId;

  BOOST_DESCRIBE_CLASS(GiftGivingEntrance, (Component), (), (), (button, _windows))
};

class GiftListWindow : public Component {
 public:
  static constexpr const char* prefab = "social/gifts/list";

  void SetReceiverId(int64_t userId) { _receiverId = userId; }

 private:
  void Created() override;
  void Offer(GiftTileView& tiles, const ObservableList<GiftInfo>& gifts, bool areTreats);

  Ref<GiftTileView> treatTreatGifts, giveTreatGifts;
  Ref<Object> tabs;  // hidden in China, where only treats are offered
  Injected<GiftManager> _gifts;
  Injected<GiftWindows> _windows;
  Injected<net::ServerSettings> _server;
  int64_t _receiverId = 0;

  BOOST_DESCRIBE_CLASS(GiftListWindow, (Component), (), (),
                       (treatTreatGifts, giveTreatGifts, tabs, _gifts, _windows, _server))
};

// Confirms the price of a gift, and sends it. That of a treat can also send it to all others in the room.
class SendGiftDetailWindow : public Component {
 public:
  void SetData(const GiftInfo& gift, bool isTreat, int64_t receiverId);

 private:
  Task<> OfferRoundAsync(GiftInfo gift);
  bool CanPay(GiftAmount price, int64_t tax) const;

  Ref<GiftView> view;
  Ref<Button> send, sendRound;
  Ref<GiftAmountView> roundPrize;
  Injected<GiftManager> _gifts;
  Injected<account::CurrentUserBalance> _balance;

  BOOST_DESCRIBE_CLASS(SendGiftDetailWindow, (Component), (), (),
                       (view, send, sendRound, roundPrize, _gifts, _balance))
};

}  // namespace tidewheel::social
