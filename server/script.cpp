/*
 * Carries out what tests and the driver order the server to do while it runs. Script takes one
 * command, finds out by its fields what is wanted, and hands it to one of the methods above it or
 * to a feature registered for scripts. Act and Ask go through the premises and deliver afterwards,
 * while others work directly on the cable, the faults or the list of received calls.
 */
#include <sstream>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/server.h"

// What tests and the driver can tell the server.
namespace tidewheel::server {
namespace {

// Objects are merged into one another, anything else is replaced whole, arrays too: {"a": {"b":
// 1}} changed by {"a": {"c": 2}} has both b and c. Values are copied, so that the target doesn't
// share them with the command.
void Merge(const Json& object, const Json& changes) {
  for (auto [name, value] : changes.Members()) {
    if (value.IsObject() && object[name].IsObject()) {
      Merge(object[name], value);
    } else {
      object.Set(name, value.Copy());
    }
  }
}

}  // namespace

void Server::Add(const Fault& fault) {
  // A status of 0 passes, for faults that give no answer but only a delay or the like. Otherwise
  // 200 and 599 are the outermost allowed.
  if (fault.answer && (fault.answer < 200 || fault.answer > 599)) {
    throw JsonError("no answer has the status " + std::to_string(fault.answer));
  }
  _faults.push_back(fault);
}

std::vector<Call> Server::Received(std::string_view on) const {
  std::vector<Call> received;
  for (const Call& call : _received) {
    if (IsOn(call.path, on)) received.push_back(call);
  }
  return received;
}

void Server::Act(PlayerId player, const std::function<void(Casino&)>& act) {
  _premises.Act(player, [&](Casino& casino) {
    act(casino);
    return Answer();
  });
  _premises.Deliver();
}

PlayerId Server::Admit(const std::string& deviceId) {
  PlayerId owner = nobody;
  Act(nobody, [&](Casino& casino) { owner = AdmitDevice(casino, deviceId).player; });
  return owner;
}

Json Server::Ask(PlayerId player, std::string_view call, const Json& fields) {
  Call asked{.version = 1, .fields = Json::Object(), .player = player, .time = _premises.Clock()};
  // The call is a method and a path, split at white space, as in "GET cards/rooms". Its fields are
  // turned into text.
  std::istringstream(std::string(call)) >> asked.method >> asked.path;
  for (auto [name, value] : fields.Members()) asked.fields.Set(name, value.Text());
  const Answer answer = _premises.Run(asked);
  _premises.Deliver();
  return answer.type.empty() ? answer.value : Json(answer.bytes);
}

int Server::Push(const Json& events, std::string_view channel, PlayerId to) {
  return _cable.Push(channel.empty() ? Json() : Json(channel), events, to);
}

void Server::SendText(const std::string& text) {
  _cable.ForEach(nobody, [&](Socket& socket) { socket.Send(text); });
}
void Server::CloseCable(PlayerId of) {
  _cable.ForEach(of, [](Socket& socket) { socket.Close(); });
}
void Server::BreakCable(PlayerId of) {
  _cable.ForEach(of, [](Socket& socket) { socket.Break(); });
}

// Before anybody has signed in, it is the one who will be the first.
PlayerId Server::MeantBy(const Json& command) {
  Json meant = command["player"];
  if (meant.IsNone()) Act(nobody, [&](Casino& casino) { meant = casino.Shared("signed_in_last")["player"]; });
  return FromJson<PlayerId>(meant.IsNone() ? _premises.data["player"]["profile"]["id"] : meant);
}

Json Server::Script(const Json& command) {
  auto has = [&](std::string_view name) { return !command[name].IsNone(); };
  // Only who is named in the command itself. Push and cable use this, while cases that act for a
  // player use own.player, which falls back on MeantBy's choice.
  const auto named = FromJson<PlayerId>(command["player"]);
  const Call own{
      .method = "script", .path = command["on"].Text(), .fields = command, .player = MeantBy(command)};
  Json answer = Json::Object();
  // The first case that fits wins, so the order counts. A command with "delay" is a fault whatever
  // else it has, and {"on": "votes", "zone": 50111} runs the feature "script votes" before the
  // later fields are looked at.
  if (has("answer") || has("delay") || has("late") || has("cut")) {
    Add(FromJson<Fault>(command));
  } else if (has("push")) {
    answer.Set("reached", Push(command["push"], own.path, named));
  } else if (_premises.features.Has(own)) {
    Act(own.player, [&](Casino& casino) { Merge(answer, casino.features.Run(casino, own).value); });
  } else if (has("received")) {
    answer.Set("received", ToJson(Received(command["received"].Text())));
  } else if (has("kept") || has("shared")) {
    Act(own.player, [&](Casino& casino) {
      const char* which = has("kept") ? "kept" : "shared";
      const std::string name = command[which].Text();
      const Json part = has("kept") ? casino.Kept(name) : casino.Shared(name);
      Merge(part, command["set"]);
      answer.Set(which, part);
    });
  } else if (has("losses")) {
    answer = Json::Object({{"calls", _calls}, {"lost", _lost}});
  } else if (has("admit")) {
    answer.Set("player", Admit(command["admit"].Text()));
  } else if (has("call")) {
    answer.Set("answer", Ask(own.player, command["call"].Text(), command["fields"]));
  } else if (has("pings")) {
    SetPings(command["pings"].Boolean());
  } else if (has("lag")) {
    SetLag(command["lag"].Real());
  } else if (has("lose")) {
    _lose = FromJson<int>(command["lose"]);
  } else if (has("time")) {
    SetTime(command["time"].Real());
  } else if (has("send")) {
    std::string text, part = command["send"].Text();
    // The repeats are joined into one message: "ab" three times is sent as "ababab". Zero times
    // gives an empty text.
    for (int times = has("times") ? FromJson<int>(command["times"]) : 1; times > 0; --times) text += part;
    SendText(text);
  } else if (command["cable"] == Json("close")) {
    CloseCable(named);
  } else if (command["cable"] == Json("break")) {
    BreakCable(named);
  } else {
    throw JsonError("the server knows no such command: " + command.Write());
  }
  return answer;
}

}  // namespace tidewheel::server
