#include <cmath>

#include "engine/json/record.h"
#include "server/account/words.h"
#include "server/videos/videos.h"

namespace tidewheel::server {
namespace {

// From 0 to below 1, and always the same for the same numbers.
double Lot(std::initializer_list<int64_t> numbers) {
  uint64_t mixed = 0;
  for (int64_t each : numbers) {
    mixed = (mixed + static_cast<uint64_t>(each) + 0x9e3779b97f4a7c15) * 0xbf58476d1ce4e5b9;
    mixed ^= mixed >> 29;
  }
  return static_cast<double>(mixed % 10'000) / 10'000;
}

// Its path without an ending. Games that have no film of their own share one.
std::string FilmOf(Casino& casino, const std::string& game) {
  const bool hasOwn = casino.Offers("films/" + game + ".mp4");
  return "/content/films/" + (hasOwn ? game : casino.data["videos"]["invented"]["film"].Text());
}

// Each has a new one after every so many seconds, and each at another moment.
Json InventVideo(Casino& casino, PlayerId player, const std::string& game, const Json& level, int64_t at) {
  const Json rules = casino.data["videos"]["invented"];
  const int64_t zone = FromJson<int64_t>(level["game_zone_id"]), period = rules["changes_after"].Integer();
  const int64_t round = (at + static_cast<int64_t>(Lot({player, zone, 1}) * period)) / period;
  const Json best =
      rules["best_ratio"][game].IsNone() ? rules["best_ratio"]["any"] : rules["best_ratio"][game];
  const double luck = std::pow(Lot({player, zone, round}), 2), least = rules["least_ratio"].Real();
  const double ratio = std::floor((least + luck * (best.Real() - least)) * 10) / 10;
  const Json bet = level["bets"][static_cast<size_t>(Lot({player, zone, 2}) * level["bets"].Size())];
  const int64_t uploaded = at - static_cast<int64_t>(Lot({player, zone, 3}) * 5 * secondsOfDay);
  return Json::Object({{"id", (1000 + zone) * 1'000'000 + player},
                       {"user_id", player},
                       {"game", game},
                       {"level", level["id"]},
                       {"date", DateText(uploaded)},
                       {"win", std::llround(ratio * FromJson<double>(bet))},
                       {"ratio", ratio},
                       {"uploaded", uploaded}});
}

}  // namespace

std::vector<std::string> RankedGames(Casino& casino) {
  std::vector<std::string> games;
  for (auto [name, game] : casino.data["games"].Members()) {
    const bool isOpen = game["info"]["game_levels"].Size() > 0 && game["info"]["coming_in"].IsNone();
    if (isOpen && casino.data["videos"]["unranked"][name].IsNone()) games.emplace_back(name);
  }
  return games;
}

std::vector<Json> InventedVideos(Casino& casino, int64_t at) {
  std::vector<Json> videos;
  const double share = casino.data["videos"]["invented"]["share_of_players"].Real();
  for (const std::string& each : RankedGames(casino)) {
    const std::string film = FilmOf(casino, each);
    for (Json level : casino.data["games"][each]["info"]["game_levels"]) {
      const auto zone = FromJson<int64_t>(level["game_zone_id"]);
      for (Json person : casino.data["people"]["players"]) {
        const PlayerId player = person["id"].Integer();
        if (Lot({player, zone}) >= share) continue;
        const Json video = videos.emplace_back(InventVideo(casino, player, each, level, at));
        video.Set("film", film + ".mp4");
        video.Set("thumbnail", film + ".jpg");
      }
    }
  }
  return videos;
}

}  // namespace tidewheel::server
