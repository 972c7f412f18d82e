#include "server/account/accounts.h"

#include <fmt/format.h>
#include <openssl/rand.h>

#include <charconv>

#include "engine/json/record.h"
#include "engine/platform/hash.h"

namespace tidewheel::server {
namespace {

constexpr size_t mostKeys = 16, keyBytes = 24;

PlayerId PlayerAt(Casino& casino, const std::string& name) {
  return FromJson<PlayerId>(casino.Shared(name)["player"]);
}

std::string KeysOf(Door door) { return door == Door::api ? "keys/api/" : "keys/cable/"; }
std::string KeyPart(Door door, const std::string& key) { return KeysOf(door) + HashOf(key); }

void BindDevice(Casino& casino, const std::string& part) {
  casino.Shared(part).Set("player", casino.player);
  casino.Kept("account").Set("device", part);
}

Json OpenElsewhere(Casino& casino) {
  return Event("force_quit_or_reboot", casino.data["sign_in"]["open_elsewhere"]);
}

// The device where it was opened last.
Json PlaceOf(const Json& account) { return account["at"].IsNone() ? account["device"] : account["at"]; }

void MoveTo(Casino& casino, const std::string& devicePart) {
  const Json account = casino.Kept("account"), before = PlaceOf(account);
  account.Set("at", devicePart);
  if (before.IsNone() || before == Json(devicePart)) return;
  for (Json key : casino.Kept("keys")["given"]) {
    const Json owner = casino.Shared(key.Text());
    owner.RemoveMember("player");
    owner.Set("is_elsewhere", true);
  }
  casino.Push(casino.player, OpenElsewhere(casino));
}

// The first one is player.json's own; the others can be told from him, and from each other.
Json NewIdentity(Casino& casino) {
  const Json first = casino.data["player"]["profile"];
  while (true) {
    const int64_t before = casino.NextId("player") - 1, id = first["id"].Integer() + before;
    if (IsPlayer(casino, id)) continue;
    if (!before) return Pick(first, {"id", "uuid"});
    return Json::Object(
        {{"id", id}, {"uuid", fmt::format("p{}", id)}, {"nickname", fmt::format("Guest {}", id)}});
  }
}

}  // namespace

bool IsPlayer(Casino& casino, PlayerId id) { return id != nobody && casino.As(id).Kept("account").Size(); }

std::vector<PlayerId> AllPlayers(Casino& casino) {
  std::vector<PlayerId> players;
  for (const std::string& uuid : casino.SharedNames("uuids/"))
    players.push_back(PlayerWithUuid(casino, uuid));
  return players;
}

std::vector<PlayerId> AllListeners(Casino& casino) {
  std::vector<PlayerId> players = AllPlayers(casino);
  std::erase_if(players, [&](PlayerId each) { return !casino.As(each).Listens(); });
  return players;
}

PlayerId PlayerWithUuid(Casino& casino, const std::string& uuid) { return PlayerAt(casino, "uuids/" + uuid); }

Casino& FindPlayer(Casino& casino, const std::string& id) {
  PlayerId number = nobody;
  std::from_chars(id.data(), id.data() + id.size(), number);
  if (std::to_string(number) != id || !IsPlayer(casino, number))
    throw Refusal(404, "there is no player " + id);
  return casino.As(number);
}

bool IsOfTheHouse(const Casino& casino, PlayerId id) {
  for (Json person : casino.data["people"]["players"]) {
    if (person["id"] == id) return true;
  }
  return false;
}

Casino& OpenAccount(Casino& casino, const Json& profile) {
  Casino& his = casino.As(profile["id"].Integer());
  his.Kept("account").Set("opened", casino.Now());
  SetAll(his.Kept("player")["profile"], profile.Copy());
  casino.Shared("uuids/" + profile["uuid"].Text()).Set("player", his.player);
  return his;
}

std::string DevicePart(const std::string& deviceId) { return "devices/" + HashOf(deviceId); }

PlayerId OwnerOfDevice(Casino& casino, const std::string& deviceId) {
  return PlayerAt(casino, DevicePart(deviceId));
}

Casino& AdmitDevice(Casino& casino, const std::string& deviceId) {
  if (const PlayerId owner = OwnerOfDevice(casino, deviceId)) return casino.As(owner);
  Casino& his = OpenAccount(casino, NewIdentity(casino));
  BindDevice(his, DevicePart(deviceId));
  return his;
}

void HandOver(Casino& casino, Casino& to) {
  const Json own = casino.Kept("account"), his = to.Kept("account"), here = PlaceOf(own);
  const Json way = own["way"].IsNone() ? own["device"] : own["way"];
  if (way.IsNone() || to.player == casino.player) return;
  if (!his["device"].IsNone() && his["device"] != here) {
    casino.Shared(his["device"].Text()).RemoveMember("player");
    his.RemoveMember("device");
  }
  MoveTo(to, here.Text());
  if (way != here) return casino.Shared(way.Text()).Set("player", to.player);
  own.RemoveMember("device");
  BindDevice(to, here.Text());
}

bool SharesDevice(Casino& casino, PlayerId other) {
  if (!IsPlayer(casino, other)) return false;
  const Json here = PlaceOf(casino.Kept("account")), his = casino.As(other).Kept("account");
  return !here.IsNone() && !his["device"].IsNone() && (his["device"] == here || his["at"] == here);
}

PlayerId OpenOnDevice(Casino& casino, const std::string& deviceId, const std::string& way) {
  const std::string part = DevicePart(deviceId);
  MoveTo(casino, part);
  casino.Kept("account").Set("way", way);
  casino.Kept("account").RemoveMember("moved");
  const Json device = casino.Shared(part);
  const auto last = FromJson<PlayerId>(device["last"]);
  device.Set("last", casino.player);
  return last;
}

Json FarewellFor(Casino& casino, const std::string& apiKey) {
  if (apiKey.empty()) return {};
  if (!casino.Shared(KeyPart(Door::api, apiKey))["is_elsewhere"].IsNone()) return OpenElsewhere(casino);
  return Event("force_quit_or_reboot", casino.data["sign_in"]["signed_out"]);
}

std::string MakeSecret(size_t bytes) {
  std::vector<unsigned char> secret(bytes);
  if (RAND_bytes(secret.data(), static_cast<int>(bytes)) != 1) throw std::runtime_error("no random bytes");
  return fmt::format("{:02X}", fmt::join(secret, ""));
}

std::string GiveKey(Casino& casino, Door door) {
  const std::string key = MakeSecret(keyBytes), part = KeyPart(door, key);
  casino.Shared(part).Set("player", casino.player);
  const Json given = ListIn(casino.Kept("keys"), "given");
  given.Append(part);
  // However many lines he opens, he stays signed in.
  size_t count = 0, oldest = given.Size();
  for (size_t i = given.Size(); i-- > 0;) {
    if (given[i].Text().starts_with(KeysOf(door))) ++count, oldest = i;
  }
  if (count > mostKeys) {
    casino.ForgetShared(given[oldest].Text());
    given.RemoveAt(oldest);
  }
  return key;
}

Json ConnectCable(Casino& casino) {
  const std::string url = "ws" + casino.url.substr(4) + "/cable/" + GiveKey(casino, Door::cable);
  return Event("connect_cable", Json::Object({{"cable_url", url}}));
}

Json SubscribePlayer() { return Event("subscribe_channel", Json::Object({{"channel", "PlayerChannel"}})); }

PlayerId OwnerOfKey(Casino& casino, Door door, const std::string& key) {
  return PlayerAt(casino, KeyPart(door, key));
}

}  // namespace tidewheel::server
