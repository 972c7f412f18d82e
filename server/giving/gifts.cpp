#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/account/words.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/line/unheard.h"
#include "server/room/room.h"

namespace tidewheel::server {
namespace {

constexpr size_t mostGiftsKept = 30;

Json FindGift(Casino& casino, const Call& call, std::initializer_list<const char*> kinds) {
  for (const char* kind : kinds) {
    if (Json gift = FindBy(casino.data["giving"]["gifts"][kind], "id", call.Field("id")); !gift.IsNone())
      return gift;
  }
  throw Refusal(404, "there is no such gift", ErrorEvent("gift_gone"));
}

// Its "cost" or its "value": coins where it has some, else gems.
Json AmountOfGift(const Json& gift, const std::string& what, int64_t times = 1) {
  const std::string currency = FromJson<int64_t>(gift["coin_" + what]) != 0 ? "coin" : "gem";
  return Json::Object({{currency, FromJson<int64_t>(gift[currency + "_" + what]) * times}});
}

// All in a room see it, but for who has blocked him; elsewhere the receiver does, when he is in the lobby.
void HandOverGift(Casino& casino, const Json& gift, const std::vector<PlayerId>& receivers) {
  for (const PlayerId id : receivers) {
    const Json received = ListIn(casino.As(id).Kept("gifts"), "received");
    received.Append(Json::Object({{"gift_info", gift.Copy()},
                                  {"sender_nickname", BriefInfo(casino)["nickname"]},
                                  {"send_time", DateAndMinuteText(casino.Now())}}));
    KeepLast(received, mostGiftsKept);
  }
  const Json giving = Event(
      "render_gift_giving",
      Json::Object({{"sender_id", casino.player}, {"receiver_ids", ToJson(receivers)}, {"gift_info", gift}}));
  // The house's own players are in a room without a session, so either may have to tell which.
  for (const PlayerId either : {casino.player, receivers.front()}) {
    const auto room = Room::Present(casino.As(either));
    if (room && room->Has(casino.player) && room->Has(receivers.front())) {
      for (const PlayerId each : Hearers(casino, casino.player, room->Players()))
        casino.PushOn(room->Channel(), giving, each);
      return;
    }
  }
  for (const PlayerId id : receivers) TellInLobby(casino.As(id), giving);
}

// The game has taken the price itself, but not the tax.
Json SendGiftToUser(Casino& casino, const Call& call) {
  const Json gift = FindGift(casino, call, {"treat_gifts", "give_gifts"});
  Casino& receiver = FindPlayer(casino, call.Field("user_id"));
  if (HasBlocked(receiver, casino.player))
    throw Refusal(403, "he takes nothing from him", ErrorEvent("giving_refused"));
  if (!gift["tax"].IsNone()) CheckCanGive(casino, AmountOfGift(gift, "cost"));
  Pay(casino, AmountOfGift(gift, "cost"));
  HandOverGift(casino, gift, {receiver.player});
  if (gift["tax"].IsNone()) return Events({});

  Pay(casino, Json::Object({{"gem", gift["tax"]}}));
  Award(receiver, AmountOfGift(gift, "value"));
  casino.Push(receiver.player, Event("change_balance", AmountOfGift(gift, "value")));
  return Events({Event("change_balance", Json::Object({{"gem", -gift["tax"].Integer()}}))});
}

// For as many as he has paid for, or not at all.
Json SendGiftAround(Casino& casino, const Call& call) {
  const Json gift = FindGift(casino, call, {"treat_gifts"});
  const auto room = Room::Present(casino);
  std::vector<PlayerId> others = room ? room->Players() : std::vector<PlayerId>();
  std::erase(others, casino.player);
  if (others.empty() || call.Number("send_to_players_count") != std::ssize(others)) {
    throw Refusal(409, "there are not so many in the room", ErrorEvent("gift_room_changed"));
  }
  Pay(casino, AmountOfGift(gift, "cost", std::ssize(others)));
  HandOverGift(casino, gift, others);
  return Events({});
}

// The latest first.
Json GetReceivedGifts(Casino& casino, const Call& call) {
  const Json received = FindPlayer(casino, call.Field("user_id")).Kept("gifts")["received"],
             gifts = Json::Array();
  for (size_t i = received.Size(); i > 0; --i) gifts.Append(received[i - 1]);
  return Events({Event("sync_received_gifts", Json::Object({{"gifts", gifts}}))});
}

}  // namespace

void AddGifts(Features& features) {
  features.On(Moment::signedIn, [](Casino& casino, const Occasion& occasion) {
    occasion.events.Append(Event("sync_gift_repo", casino.data["giving"]["gifts"]));
  });
  features.Add("POST gifts/send_to_user", SendGiftToUser);
  features.Add("POST gifts/send_around", SendGiftAround);
  features.Add("GET gifts/received_gifts", GetReceivedGifts);
}

}  // namespace tidewheel::server
