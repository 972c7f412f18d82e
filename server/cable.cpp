/*
 * Keeps the list of connected sockets with their subscriptions. Receive turns a frame into a
 * command and asks the callback about it; only a subscription it agrees to is stored, and Push
 * sends to those stored.
 */
#include "server/cable.h"

#include "engine/base/log.h"

namespace tidewheel::server {

void Cable::Join(std::shared_ptr<Socket> socket) {
  auto client = _clients.insert(_clients.end(), {std::move(socket), {}});
  // The callbacks hold a list iterator, which stays valid while other clients come and go.
  client->socket->received = [this, client](const std::string& text) { Receive(*client, text); };
  client->socket->ended = [this, client] { _clients.erase(client); };
  client->socket->Send(R"({"type":"welcome"})");
}

void Cable::Receive(Client& client, const std::string& text) {
  Command command;
  std::string identifier;
  try {
    Json frame = Json::Parse(text);
    // Kept as the exact text, since the answers repeat it and unsubscribing has to find the same
    // string.
    identifier = frame["identifier"].Text();
    command = {frame["command"].Text(), Json::Parse(identifier), frame["data"]};
    // The data is JSON written inside a string, so it is parsed a second time.
    if (!command.data.IsNone()) command.data = Json::Parse(command.data.Text());
  } catch (const JsonError& error) {
    LogWarning("Server", "a frame on the cable is not a command: {}", error.what());
    return client.socket->Close();
  }
  bool isWelcome = _onCommand(command);
  if (command.command == "unsubscribe") client.identifiers.erase(identifier);
  if (command.command != "subscribe") return;
  // Stored after the callback has run, so what that pushes doesn't reach a new subscription before
  // it is confirmed.
  if (isWelcome) client.identifiers.insert(identifier);
  const char* type = isWelcome ? "confirm_subscription" : "reject_subscription";
  client.socket->Send(Json::Object({{"identifier", identifier}, {"type", type}}).Write());
}

void Cable::Ping(int64_t now) {
  const std::string ping = Json::Object({{"type", "ping"}, {"message", now}}).Write();
  for (Client& client : _clients) client.socket->Send(ping);
}

int Cable::Push(std::string_view channel, const Json& message) {
  int count = 0;
  for (Client& client : _clients) {
    for (const std::string& identifier : client.identifiers) {
      if (!channel.empty() && Json::Parse(identifier)["channel"].Text() != channel) continue;
      client.socket->Send(Json::Object({{"identifier", identifier}, {"message", message}}).Write());
      ++count;
    }
  }
  return count;
}

void Cable::ForEach(const std::function<void(Socket&)>& act) {
  for (Client& client : _clients) act(*client.socket);
}

}  // namespace tidewheel::server
