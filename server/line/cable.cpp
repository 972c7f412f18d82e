/*
 * Holds the open lines with their confirmed channels, and carries texts both ways. A frame from a
 * client becomes a Command for _onCommand, whose answer decides on a subscription; _done follows
 * once the frame is dealt with. Push finds the matching channels and sends through Send, which
 * writes at once or queues behind texts that are late. When a socket ends, its client is removed
 * and each of its channels is reported as "ended".
 */
#include "server/line/cable.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "server/base/call.h"

namespace tidewheel::server {
namespace {

constexpr size_t mostChannels = 100;  // of one line

// An object has to equal the whole identifier: {"channel": "A"} doesn't match {"channel": "A",
// "id": 5}, but the name "A" does.
bool IsMeant(const Json& channel, const Json& meant) {
  return meant.IsNone() || meant == (meant.IsObject() ? channel : channel["channel"]);
}

}  // namespace

void Cable::Join(std::shared_ptr<Socket> socket, int64_t player) {
  // Before the new client is in the list, or it would be closed too. The player must not be 0,
  // which ForEach takes for everybody.
  ForEach(player, [](Socket& former) { former.Close(); });
  auto client = _clients.insert(_clients.end(), {std::move(socket), player, {}});
  // Iterators and references into a std::list outlast changes to its other elements, so both
  // callbacks may hold this client until End erases it.
  client->socket->received = [this, client](const std::string& text) { Receive(*client, text); };
  client->socket->ended = [this, client] { End(client); };
  Send(*client, R"({"type":"welcome"})");
}

void Cable::Send(Client& client, std::string text, std::function<void()> arrived) {
  // Even without lag, a text may not overtake one that is still waiting.
  if (_lag.Longest() == 0 && !client.sending.IsRunning())
    return client.socket->Send(std::move(text), std::move(arrived));
  client.sending = SendLateAsync(client.socket, client.sending, std::move(text), std::move(arrived));
}

Task<> Cable::SendLateAsync(std::weak_ptr<Socket> socket, Task<> before, std::string text,
                            std::function<void()> arrived) {
  // The delay runs before the wait for the former text, so delays don't add up: of two texts sent
  // together with 3 and 1 seconds, both leave after 3, in order.
  co_await RealSeconds(_lag.Next());
  co_await before.WhenEnded();
  if (auto open = socket.lock()) open->Send(std::move(text), std::move(arrived));
}

void Cable::End(std::list<Client>::iterator client) {
  const Client gone = std::move(*client);
  // Erased before the handlers run, so that HasLine and Listens no longer find this line.
  _clients.erase(client);
  for (const auto& [identifier, channel] : gone.channels) _onCommand({"ended", channel, {}, gone.player});
  _done();
}

void Cable::Receive(Client& client, const std::string& text) {
  Command command;
  std::string identifier;
  try {
    Json frame = Json::Parse(text);
    identifier = frame["identifier"].Text();
    if (identifier.size() > longestText) throw JsonError("its channel has too long a name");
    command = {frame["command"].Text(), Json::Parse(identifier), frame["data"], client.player};
    // The data is JSON written as text inside the frame, like the identifier, and so is parsed a
    // second time.
    if (!command.data.IsNone()) command.data = Json::Parse(command.data.Text());
  } catch (const JsonError& error) {
    LogWarning("Server", "a frame on the cable is not a command: {}", error.what());
    return client.socket->Close();
  }
  if (command.command == "subscribe") {
    // At the limit _onCommand isn't even asked, so it never accepts a channel that is then
    // rejected.
    const bool isWelcome = client.channels.size() < mostChannels && _onCommand(command);
    if (isWelcome) client.channels[identifier] = command.channel;
    const char* type = isWelcome ? "confirm_subscription" : "reject_subscription";
    Send(client, Json::Object({{"identifier", identifier}, {"type", type}}).Write());
  } else if (command.command == "unsubscribe"
                 ? client.channels.erase(identifier)
                 : command.command == "message" && client.channels.contains(identifier)) {
    // An unsubscribe gets here only if it erased a channel; a message needs a confirmed one. Other
    // commands are dropped without an answer.
    _onCommand(command);
  }
  _done();
}

void Cable::Ping(int64_t now) {
  const std::string ping = Json::Object({{"type", "ping"}, {"message", now}}).Write();
  for (Client& client : _clients) Send(client, ping);
}

int Cable::Push(const Json& channel, const Json& message, int64_t player,
                const std::function<void()>& arrived) {
  int count = 0;
  for (Client& client : _clients) {
    if (player && client.player != player) continue;
    for (const auto& [identifier, own] : client.channels) {
      if (!IsMeant(own, channel)) continue;
      // A client with two matching channels gets the message twice, once under each identifier,
      // and counts as two.
      Send(client, Json::Object({{"identifier", identifier}, {"message", message}}).Write(), arrived);
      ++count;
    }
  }
  return count;
}

bool Cable::Listens(int64_t player, const Json& channel) const {
  for (const Client& client : _clients) {
    // A closing line stays in the list until End, but no longer counts as listening.
    if ((player && client.player != player) || client.socket->IsEnding()) continue;
    for (const auto& [identifier, own] : client.channels) {
      if (IsMeant(own, channel)) return true;
    }
  }
  return false;
}

bool Cable::HasLine(int64_t player) const {
  return std::ranges::any_of(_clients, [player](const Client& client) {
    return client.player == player && !client.socket->IsEnding();
  });
}

void Cable::ForEach(int64_t player, const std::function<void(Socket&)>& act) {
  for (Client& client : _clients) {
    if (!player || client.player == player) act(*client.socket);
  }
}

}  // namespace tidewheel::server
