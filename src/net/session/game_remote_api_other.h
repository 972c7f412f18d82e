#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "net/calls/decryptor.h"

namespace tidewheel::net {

// One way to pay for an offer: amounts by currency.
struct CostInfo {
  int id = 0;
  std::vector<std::pair<std::string, int64_t>> cost;
};
BOOST_DESCRIBE_STRUCT(CostInfo, (), (id, cost))

// What a double win has brought.
struct DoubleWinResultData {
  std::vector<bool> offset;                    // of each reel, whether it stops half a symbol further
  std::vector<std::vector<std::string>> spin;  // the symbols of each reel
  std::vector<std::pair<std::string, int64_t>> prize;
  Json events;
  Booking booking{};  // of these events
  Booking draw{};     // of the prize: an earlier try, whose answer was lost, may have won it
};
BOOST_DESCRIBE_STRUCT(DoubleWinResultData, (), (offset, spin, prize, events))

// The version of the server's API that sells re-frees and re-spins.
struct GameApiVersion {
  int version = 0;
};

// The offers that a player can buy after a result. Prices are none when the server couldn't be reached, and
// an empty list when it refuses: the player hasn't asked for them, and isn't told of that. What was bought is
// none when it wasn't. Each purchase is sent once: nobody knows whether a server would sell it again.
class IGameRemoteApiOther {
 public:
  virtual ~IGameRemoteApiOther() = default;
  using Prices = std::optional<std::vector<CostInfo>>;

  virtual Task<Prices> GetDoubleWinGemCost(int64_t bet, int64_t win) = 0;
  virtual Task<std::optional<DoubleWinResultData>> DoubleWinAsync(CostInfo costInfo) = 0;

  // These take the id of the game session, and give its events and results.
  virtual Task<Prices> GetReFreeGemCost(int64_t bet) = 0;
  virtual Task<Json> ReFreeAsync(std::string id, CostInfo costInfo) = 0;
  virtual Task<Prices> GetReSpinGemCost(int64_t bet) = 0;
  virtual Task<Json> ReSpinAsync(std::string id, CostInfo costInfo) = 0;
};

class GameRemoteApiOther : public IGameRemoteApiOther, public Scoped {
 public:
  GameRemoteApiOther(EventQueueHttpClient& client, const Decryptor& decryptor, const GameApiVersion& api)
      : _client(client), _decryptor(decryptor), _apiVersion(api.version) {}

  Task<Prices> GetDoubleWinGemCost(int64_t bet, int64_t win) override;
  Task<std::optional<DoubleWinResultData>> DoubleWinAsync(CostInfo costInfo) override;
  Task<Prices> GetReFreeGemCost(int64_t bet) override { return GetGemCost("re_free", bet); }
  Task<Json> ReFreeAsync(std::string id, CostInfo costInfo) override { return Buy("re_free", id, costInfo); }
  Task<Prices> GetReSpinGemCost(int64_t bet) override { return GetGemCost("re_spin", bet); }
  Task<Json> ReSpinAsync(std::string id, CostInfo costInfo) override { return Buy("re_spin", id, costInfo); }

 private:
  Task<Prices> GetGemCost(const char* offer, int64_t bet);
  Task<Json> Buy(const char* offer, std::string id, CostInfo costInfo);

  EventQueueHttpClient& _client;
  const Decryptor& _decryptor;
  int _apiVersion;
};

}  // namespace tidewheel::net
