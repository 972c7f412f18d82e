#include "server/account/logins.h"

#include <cctype>

#include "engine/json/record.h"
#include "engine/platform/hash.h"
#include "server/account/accounts.h"
#include "server/base/cipher.h"
#include "server/base/features.h"

// Shared("logins/<type>/<fingerprint of the user>") has "player", and of an address
//
//   salt password   the latter stretched
//   devices         fingerprints of those from which it was opened last
//   here elsewhere  {"wrong", "since"}: wrong passwords from them, and from all others
//   was_bound       see NoteOldBindings
namespace tidewheel::server {
namespace {

constexpr int mostWrong = 10;
constexpr int64_t secondsOfPause = 60;
constexpr size_t mostDevices = 16;

struct Proof {
  std::string type, user, password{};
};

std::string Address(std::string text) {
  std::erase_if(text, [](unsigned char c) { return std::isspace(c); });
  for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return text;
}

// Without a user, it proves nothing.
Proof ProofIn(const Call& call) {
  const std::string type = call.fields["type"].Text();
  if (type == "email") {
    return {type, Address(call.fields["email"].Text()), call.fields["password"].Text()};
  }
  for (auto [service, field] :
       {std::pair("facebook", "access_token"), {"apple", "id_token"}, {"wechat", "code"}}) {
    if (type != service) continue;
    const std::string user = call.fields[field].Text();
    return {type, user == "simulated" ? "" : user};  // once everybody had that one
  }
  return {};
}

std::string NameOf(const std::string& type, const std::string& user) { return type + "/" + HashOf(user); }

bool Opens(const Json& login, const Proof& proof) {
  return login["salt"].IsNone() || login["password"] == Json(Stretched(proof.password, login["salt"].Text()));
}

void Tie(Casino& his, const Json& login, const Proof& proof) {
  login.Set("player", his.player);
  his.Kept("account").RemoveMember("was_bound");
  if (proof.type != "email") return;
  login.Set("salt", MakeSecret(16));
  login.Set("password", Stretched(proof.password, login["salt"].Text()));
}

// The owner of the device has bound his account to this when that was only noted, and tied nothing. The
// oldest account that was bound so is the one that counts.
bool IsOldBinding(Casino& casino, PlayerId owner, const std::string& name, const Json& login,
                  const Proof& proof) {
  if (owner == nobody) return false;
  const std::string bound = casino.As(owner).Kept("account")["was_bound"].Text();
  if (bound.empty() || !name.starts_with(bound)) return false;
  return login["player"].IsNone() || (owner < login["player"].Integer() && Opens(login, proof));
}

// Says no, or nothing.
std::string_view TryPassword(Casino& casino, const Json& login, const Proof& proof,
                             const std::string& device) {
  const Json devices = ListIn(login, "devices");
  bool isKnown = false;
  for (Json each : devices) isKnown = isKnown || each == Json(device);
  const std::string_view from = isKnown ? "here" : "elsewhere";
  if (KeptTime(login[from], "since", casino.Now()) + secondsOfPause <= casino.Now()) {
    login.Set(from, Json::Object({{"wrong", 0}, {"since", casino.Now()}}));
  }
  if (login[from]["wrong"].Integer() >= mostWrong) return "too_many_passwords";
  if (!Opens(login, proof)) {
    Raise(login[from], "wrong", 1);
    return "wrong_password";
  }
  if (!isKnown) devices.Append(device);
  KeepLast(devices, mostDevices);
  return {};
}

// Accounts could be bound when that was only noted in their profiles. Each is tied when its own device signs
// in; until then nobody else can take its address.
void NoteOldBindings(Casino& casino, const Occasion&) {
  const Json state = casino.Shared("old_bindings");
  if (!state["noted"].IsNone()) return;
  state.Set("noted", true);
  for (const std::string& uuid : casino.SharedNames("uuids/")) {
    Casino& his = casino.As(PlayerWithUuid(casino, uuid));
    const Json profile = his.Kept("player")["profile"];
    const std::string user = profile["user_type"].Text(), email = Address(profile["email"].Text());
    std::string bound;
    if (user == "FbUser") bound = "facebook/";
    if (user == "AppleUser") bound = "apple/";
    if (user == "WeChatUser") bound = "wechat/";
    if (user == "EmailUser" && !email.empty()) {
      bound = NameOf("email", email);
      casino.Shared("logins/" + bound).Set("was_bound", true);
    }
    if (!bound.empty()) his.Kept("account").Set("was_bound", bound);
  }
}

}  // namespace

Admission Admit(Casino& casino, const Call& call) {
  const std::string device = call.fields["device_id"].Text();
  const Proof proof = ProofIn(call);
  if (proof.user.empty()) return {AdmitDevice(casino, device).player, DevicePart(device)};
  if (proof.type == "email" && proof.password.empty()) return {.fault = "wrong_password"};

  const std::string name = NameOf(proof.type, proof.user), way = "logins/" + name;
  const Json login = casino.Shared(way);
  const PlayerId owner = OwnerOfDevice(casino, device);
  if (IsOldBinding(casino, owner, name, login, proof)) {
    Tie(casino.As(owner), login, proof);
  } else if (login["player"].IsNone()) {
    if (!login["was_bound"].IsNone()) return {.fault = "bound_elsewhere"};
    Tie(AdmitDevice(casino, device), login, proof);
  } else if (login["player"] == owner) {
    if (!Opens(login, proof)) Tie(casino.As(owner), login, proof);
  } else if (proof.type == "email") {
    if (auto fault = TryPassword(casino, login, proof, HashOf(device)); !fault.empty())
      return {.fault = fault};
  }
  return {login["player"].Integer(), way};
}

void AddLogins(Features& features) { features.On(Moment::start, NoteOldBindings); }

}  // namespace tidewheel::server
