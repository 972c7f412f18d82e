/*
 * Gives one player's view of the house: his id is bound to the ledger, the outbox, the cable and
 * the clock that Premises holds. What is read with Kept or Shared is a live value, so setting a
 * member is enough and nothing has to be handed back; the ledger writes it when it commits. Events
 * are only queued here, as copies. For another player, or for nobody, the same methods are reached
 * through As.
 */
#include "server/base/casino.h"

#include "server/base/premises.h"

namespace tidewheel::server {
namespace {

Json PlayerChannel() { return Json::Object({{"channel", "PlayerChannel"}}); }

}  // namespace

Casino::Casino(Premises& premises, PlayerId player, uint64_t seed)
    : player(player),
      data(premises.data),
      files(premises.files),
      features(premises.features),
      url(premises.url),
      random(seed),
      _premises(premises) {}

Json Casino::Deals(const std::string& game) const { return _premises.Deals(game); }
bool Casino::Offers(const std::string& file) const { return _premises.Offers(file); }

Casino& Casino::As(PlayerId other) { return _premises.For(other); }

Json Casino::Kept(std::string_view name) {
  // In pushes and in the ledger `nobody` stands for all, so without this check a call before
  // sign-in would write into what everybody shares.
  if (player == nobody) throw std::logic_error("nobody calls, so nothing is kept: " + std::string(name));
  Json part = _premises.ledger.Part(player, name);
  for (auto [member, value] : data[name].Members()) {
    // Only an absent member is filled in, so what the player already has wins over the data. The
    // copy matters: without it a later change to his part would change the content for everyone.
    if (part[member].Kind() == JsonKind::Absent) part.Set(member, value.Copy());
  }
  return part;
}

std::vector<std::string> Casino::KeptNames(std::string_view beginning) {
  return _premises.ledger.Names(player, beginning);
}

void Casino::Forget(std::string_view name) { _premises.ledger.Forget(player, name); }

// Goes straight to the ledger, since Kept refuses `nobody`.
Json Casino::Shared(std::string_view name) { return _premises.ledger.Part(nobody, name); }
std::vector<std::string> Casino::SharedNames(std::string_view beginning) {
  return As(nobody).KeptNames(beginning);
}
void Casino::ForgetShared(std::string_view name) { As(nobody).Forget(name); }

int64_t Casino::NextId(std::string_view kind) {
  Json last = Shared("last_ids");
  // The first of a kind gets 1 and leaves 1 behind, so the next gets 2. If the call is rolled
  // back, the count goes back with it.
  int64_t next = last[kind].IsNone() ? 1 : last[kind].Integer() + 1;
  last.Set(kind, next);
  return next;
}

void Casino::Push(PlayerId to, const Json& events) {
  // PushOn takes `nobody` to mean everyone, so an event meant for one must stop here.
  if (to != nobody) PushOn(PlayerChannel(), events, to);
}

void Casino::Push(const std::vector<PlayerId>& to, const Json& events) {
  for (PlayerId each : to) Push(each, events);
}

void Casino::PushToAll(const Json& events) { PushOn(PlayerChannel(), events); }

void Casino::PushAndForget(const Json& events, const std::string& part) {
  _premises.outbox.push_back({PlayerChannel(), EventList(events).Copy(), player, part});
}

void Casino::PushOn(const Json& channel, const Json& events, PlayerId to) {
  // Both are copied because the caller may go on changing them before the outbox is sent.
  _premises.outbox.push_back({channel.Copy(), EventList(events).Copy(), to, {}});
}

void Casino::Relay(const Json& channel, const Json& events) {
  // The sender comes first, so two events make an array of three. A new array is built, which
  // leaves the caller's events as they were.
  Json message = Json::Array({Json::Object({{"__sender", Kept("player")["profile"]["uuid"]}})});
  AppendAll(message, EventList(events));
  PushOn(channel, message);
}

bool Casino::Listens(const Json& channel) const { return _premises.cable.Listens(player, channel); }

bool Casino::HasLine() const { return _premises.cable.HasLine(player); }

double Casino::Clock() const { return _premises.Clock(); }

void Casino::After(double seconds, std::string_view work, const Json& about) {
  _premises.ledger.SetTimer({player, std::string(work), about}, Clock(), seconds);
}

void Casino::CallOff(std::string_view work, const Json& about) {
  _premises.ledger.RemoveTimer({player, std::string(work), about});
}

bool Casino::Try(std::string_view what, const std::function<void()>& act) { return _premises.Try(what, act); }

Json Event(std::string_view type, const Json& members) {
  Json event = Json::Object({{"type", type}});
  SetAll(event, members);
  return event;
}

Json EventList(const Json& events) {
  // An array comes back as it is, not as a copy; whoever keeps it has to copy it, as PushOn does.
  if (events.IsArray()) return events;
  return events.IsNone() ? Json::Array() : Json::Array({events});
}

}  // namespace tidewheel::server
