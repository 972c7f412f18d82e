/*
 * Makes a result from a game's samples, or else the common ones, taking them in turn by the new
 * id: with 3 samples, id 7 takes the second.
 */
#include "server/results.h"

namespace tidewheel::server {

Json MakeResult(Casino& casino, const std::string& game) {
  Json samples = casino.data["games"][game]["results"];
  if (samples.IsNone()) samples = casino.data["results"];
  // A game's own empty list isn't replaced by the common one, but throws before an id is used up.
  if (!samples.Size()) throw std::runtime_error("there are no results for the game " + game);
  int64_t id = casino.NextId("result");
  Json result = Json::Object({{"id", id}});
  for (auto [name, value] : samples[static_cast<size_t>(id) % samples.Size()].Members()) {
    result.Set(name, value.Copy());
  }
  return result;
}

}  // namespace tidewheel::server
