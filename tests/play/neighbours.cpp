#include "tests/play/neighbours.h"

namespace tidewheel::play {

Neighbours::Neighbours(const RunningServer& server, const std::vector<Json>& guests) : _server(server) {
  const Json everybody = Json::Array();
  for (const Json& guest : guests) everybody.Append(guest);
  for (const char* device : {"one", "two", "three"}) {
    _ids.push_back(_server.Do(Json::Object({{"admit", device}}).Write())["player"]);
    everybody.Append(_ids.back());
  }
  const Json group = Ask(_ids[0], "POST conversations", Json::Object({{"user_ids", everybody}}));
  _group = "conversations/" + group["events"][0]["conversations"][0]["id"].Text();
}

Json Neighbours::Ask(const Json& player, const std::string& call, const Json& fields) const {
  return _server.Do(Json::Object({{"call", call}, {"fields", fields}, {"player", player}}).Write())["answer"];
}

// Some of it is refused, as it is to players.
void Neighbours::Bother(const Json& guest, std::mt19937_64& luck) const {
  const Json one = _ids[luck() % _ids.size()], other = _ids[luck() % _ids.size()];
  const Json words = Json::Object({{"content", "Ahoy " + std::to_string(luck() % 1000)}});
  const Json him = Json::Object({{"user_id", guest}}), either = Json::Array({luck() % 2 ? guest : other});
  switch (luck() % 12) {
    case 0:
      Ask(one, "POST friend_requests", him);
      break;
    case 1:
      Ask(one, "DELETE friendships", him);
      break;
    case 2:
      for (const Json& request : _server.Kept("friends", guest)["sent"])
        Ask(request["other"], "PUT friend_requests/" + request["id"].Text() + "/accept");
      break;
    case 3:
      Ask(one, "POST " + _group + "/messages", words);
      break;
    case 4: {
      const Json talk = Ask(one, "GET conversations/build", him)["events"][0]["conversations"][0]["id"];
      Ask(one, "POST conversations/" + talk.Text() + "/messages", words);
      break;
    }
    case 5:
      Ask(one, "PUT " + _group + "/kick", Json::Object({{"user_ids", either}}));
      break;
    case 6:
      Ask(one, "PUT " + _group + "/invite", Json::Object({{"user_ids", either}}));
      break;
    case 7:
      Ask(one, "POST gifts/send_to_user", Json::Object({{"user_id", guest}, {"id", "13"}}));
      break;
    case 8:
      Ask(one, "POST transfers", Json::Object({{"to_id", guest}, {"coin", 100'000'000}}));
      break;
    case 9:
      Ask(one, "POST clubs/101/club_requests");
      break;
    case 10:
      Ask(one, "POST club_transactions/deposit", Json::Object({{"coin", 1'000'000}}));
      break;
    default:
      Ask(one, "POST notifications", words);
  }
}

}  // namespace tidewheel::play
