#include "tests/play/neighbours.h"

#include <utility>

namespace tidewheel::play {

Neighbours::Neighbours(const RunningServer& server, const std::vector<Json>& guests) : _server(server) {
  const Json all = Json::Array();
  for (const Json& guest : guests) all.Append(guest);
  for (const char* device : {"one", "two", "three"})
    _ids.push_back(_server.Do(Json::Object({{"admit", device}}).Write())["player"]);
  for (const Json& guest : guests) {
    for (const Json& each : _ids)
      Ask(guest, "POST friend_requests", Json::Object({{"user_id", each}, {"remark", "Ahoy"}}));
    AcceptAll(guest);
  }
  const Json group = Ask(_ids[0], "POST conversations", Json::Object({{"user_ids", all}}));
  _group = "conversations/" + group["events"][0]["conversations"][0]["id"].Text();
  Ask(_ids[0], "PUT " + _group, Json::Object({{"group_name", groupName}}));
}

Json Neighbours::Ask(const Json& player, const std::string& call, const Json& fields) const {
  return _server.Do(Json::Object({{"call", call}, {"fields", fields}, {"player", player}}).Write())["answer"];
}

void Neighbours::AcceptAll(const Json& guest) const {
  for (const Json& request : _server.Kept("friends", guest)["sent"])
    Ask(request["other"], "PUT friend_requests/" + request["id"].Text() + "/accept");
}

// Some of it is refused, as it is to players.
void Neighbours::Bother(const Json& guest, std::mt19937_64& luck) const {
  const Json one = _ids[luck() % _ids.size()], other = _ids[luck() % _ids.size()];
  if (luck() % 8 == 0) return AcceptAll(guest);
  const Json him = Json::Object({{"user_id", guest}, {"remark", "Ahoy"}});
  const Json either = Json::Object({{"user_ids", Json::Array({luck() % 2 ? guest : other})}});
  const Json words = Json::Object({{"content", "Ahoy " + std::to_string(luck())}});
  if (luck() % 8 == 0) {
    const Json talk = Ask(_ids[0], "GET conversations/build", him)["events"][0]["conversations"][0]["id"];
    Ask(_ids[0], "POST conversations/" + talk.Text() + "/messages", words);
    return;
  }
  const std::pair<std::string, Json> wishes[] = {
      {"POST friend_requests", him},
      {"DELETE friendships", him},
      {"POST " + _group + "/messages", words},
      {"PUT " + _group + "/kick", either},
      {"PUT " + _group + "/invite", either},
      {"POST gifts/send_to_user", Json::Object({{"user_id", guest}, {"id", "13"}})},
      {"POST transfers", Json::Object({{"to_id", guest}, {"coin", 100'000'000}})},
      {"POST clubs/101/club_requests", Json::Object()},
      {"POST club_transactions/deposit", Json::Object({{"coin", 1'000'000}})},
      {"POST notifications", words},
  };
  const auto& [call, fields] = wishes[luck() % std::size(wishes)];
  Ask(one, call, fields);
}

}  // namespace tidewheel::play
