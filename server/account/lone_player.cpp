#include "server/account/lone_player.h"

#include "engine/platform/kept_json.h"

namespace tidewheel::server {

void TakeOverLonePlayer(Casino& casino, const Folder& folder) {
  if (casino.Shared("line").Size()) return;
  Casino& his = casino.As(casino.data["player"]["profile"]["id"].Integer());
  const Json old = ReadKeptJson(folder, "server.json");
  for (auto [name, part] : old.Members()) {
    if (name != "sessions")
      SetAll(name == "line" || name == "last_ids" ? casino.Shared(name) : his.Kept(name), part);
  }
  for (auto [id, session] : old["sessions"].Members())
    SetAll(his.Kept("sessions/" + std::string(id)), session);
}

}  // namespace tidewheel::server
