#include "server/account/lone_player.h"

#include "engine/platform/kept_json.h"

namespace tidewheel::server {

void TakeOverLonePlayer(Casino& casino, const Folder& folder) {
  if (casino.Shared("line").Size()) return;
  Casino& his = casino.As(casino.data["player"]["profile"]["id"].Integer());
  auto fill = [](const Json& part, const Json& from) {
    for (auto [member, value] : from.Members()) part.Set(member, value);
  };
  const Json old = ReadKeptJson(folder, "server.json");
  for (auto [name, part] : old.Members()) {
    if (name != "sessions")
      fill(name == "line" || name == "last_ids" ? casino.Shared(name) : his.Kept(name), part);
  }
  for (auto [id, session] : old["sessions"].Members()) fill(his.Kept("sessions/" + std::string(id)), session);
}

}  // namespace tidewheel::server
