#pragma once

#include <functional>
#include <list>
#include <memory>
#include <set>
#include <string>

#include "engine/json/json.h"
#include "server/wire.h"

namespace tidewheel::server {

// The clients on the websocket, and the channels that they listen to.
class Cable {
 public:
  // A channel is known by its whole identifier, as the client wrote it: {"channel": name, …}.
  struct Command {
    std::string command;  // subscribe, unsubscribe or message
    Json channel, data;
  };
  // Hears of every command; a subscription is confirmed when it says yes.
  using OnCommand = std::function<bool(const Command&)>;
  explicit Cable(OnCommand onCommand) : _onCommand(std::move(onCommand)) {}

  void Join(std::shared_ptr<Socket> socket);

  void Ping(int64_t now);
  // To all who listen to a channel of this name, or to any; how many subscriptions that are.
  int Push(std::string_view channel, const Json& message);
  void ForEach(const std::function<void(Socket&)>& act);

 private:
  struct Client {
    std::shared_ptr<Socket> socket;
    std::set<std::string> identifiers;
  };
  void Receive(Client& client, const std::string& text);

  OnCommand _onCommand;
  std::list<Client> _clients;
};

}  // namespace tidewheel::server
