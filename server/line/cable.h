#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>

#include "engine/json/json.h"
#include "engine/task/task.h"
#include "server/line/lag.h"
#include "server/line/wire.h"

namespace tidewheel::server {

// The players on the websocket, and the channels that they listen to. What they are sent may be late, but
// keeps its order.
class Cable : public Scoped {
 public:
  // A channel is known by its whole identifier, as the client wrote it: {"channel": name, …}.
  struct Command {
    std::string
        command;  // subscribe, unsubscribe or message; or "ended", for each channel of a line that has
    Json channel, data;
    int64_t player = 0;
  };
  // Hears of every command, but of messages only on channels that were confirmed. A subscription is when this
  // says yes; `done` follows.
  using OnCommand = std::function<bool(const Command&)>;
  Cable(OnCommand onCommand, std::function<void()> done, Lag& lag)
      : _onCommand(std::move(onCommand)), _done(std::move(done)), _lag(lag) {}

  // A player has one line: the former one is closed, which may be that of another device.
  void Join(std::shared_ptr<Socket> socket, int64_t player);

  void Ping(int64_t now);
  // In these two, `channel` is a whole identifier, a name, or none for any; the player 0 is everybody.
  // Push gives how many subscriptions it is sent to; `arrived` runs when such a client has read it.
  int Push(const Json& channel, const Json& message, int64_t player,
           const std::function<void()>& arrived = {});
  bool Listens(int64_t player, const Json& channel) const;
  bool HasLine(int64_t player) const;
  void ForEach(int64_t player, const std::function<void(Socket&)>& act);

 private:
  struct Client {
    std::shared_ptr<Socket> socket;
    int64_t player;
    std::map<std::string, Json> channels;  // by their identifiers
    Task<> sending{};                      // the last text that was late
  };
  void Send(Client& client, std::string text, std::function<void()> arrived = {});
  Task<> SendLateAsync(std::weak_ptr<Socket> socket, Task<> before, std::string text,
                       std::function<void()> arrived);
  void Receive(Client& client, const std::string& text);
  void End(std::list<Client>::iterator client);

  OnCommand _onCommand;
  std::function<void()> _done;
  Lag& _lag;
  std::list<Client> _clients;
};

}  // namespace tidewheel::server
