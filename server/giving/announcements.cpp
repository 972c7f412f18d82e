#include "server/giving/announcements.h"

#include <fmt/format.h>

#include "engine/json/record.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/social/written.h"
#include "server/videos/videos.h"

namespace tidewheel::server {
namespace {

constexpr size_t mostAnnouncementsKept = 20;  // of each type
constexpr int longestAnnouncement = 26;

Json AnnouncementRules(Casino& casino) { return casino.data["giving"]["announcements"]; }

// A video is kept as the library has it: its addresses follow the server's.
Json AnnouncementEvent(Casino& casino, const Json& kept) {
  const Json event = kept.Copy();
  if (kept["video"].IsNone()) return event;
  const Json replay = ReplayOf(casino, kept["video"]);
  event.Set("video", Json::Object({{"Id", replay["id"]},
                                   {"Url", replay["url"]},
                                   {"Thumbnail", replay["thumbnail"]},
                                   {"Game", replay["game"]}}));
  event.Set("labels", replay["labels"]);
  return event;
}

// About the player, or by him.
void Announce(Casino& casino, const char* type, const Json& members) {
  const Json who = BriefInfo(casino), kept = Event(type, members),
             history = ListIn(casino.Shared("announcements"), type);
  kept.Set("user_id", who["id"]);
  for (const char* each : {"avatar", "nickname"}) kept.Set(each, who[each]);
  history.Append(kept);
  if (history.Size() > mostAnnouncementsKept) history.RemoveAt(0);
  casino.PushToAll(AnnouncementEvent(casino, kept));
}

// In all languages.
Json WordsOfWin(Casino& casino, const char* which, double ratio) {
  const Json words = Json::Object();
  for (auto [language, text] : AnnouncementRules(casino)[which].Members()) {
    words.Set(language, fmt::format(fmt::runtime(text.Text()), BriefInfo(casino)["nickname"].Text(),
                                    static_cast<int64_t>(ratio)));
  }
  return words;
}

void AnnounceGreatWin(Casino& casino, const Occasion& occasion) {
  const auto bet = FromJson<double>(occasion.about["bet"]), win = FromJson<double>(occasion.about["win"]);
  if (bet <= 0 || win / bet < FromJson<double>(AnnouncementRules(casino)["win_ratio"])) return;
  const Json words = WordsOfWin(casino, "win", win / bet);
  Announce(casino, "broadcast", Json::Object({{"tag", "win"}, {"message", words}}));
  casino.PushToAll(Event("rolling_notifications", Json::Object({{"messages", Json::Array({words})}})));
}

// A new house has something to tell already.
void AnnounceFirstVideos(Casino& casino, const Occasion&) {
  if (casino.Shared("announcements")["broadcast"].Size() > 0) return;
  for (const Json& video : AllVideos(casino)) AnnounceVideo(casino.As(video["user_id"].Integer()), video);
}

Json GetAnnouncements(Casino& casino, const Call&) {
  const Json all = Json::Array();
  for (const char* type : {"broadcast", "user_broadcast"}) {
    for (Json kept : casino.Shared("announcements")[type]) all.Append(AnnouncementEvent(casino, kept));
  }
  return Events({Event("init_history_notifications", Json::Object({{"notifications", all}}))});
}

// The game has taken the gems itself.
Json PostAnnouncement(Casino& casino, const Call& call) {
  const std::string content = Written(call, "content", 1, longestAnnouncement);
  Pay(casino, Json::Object({{"gem", AnnouncementRules(casino)["gem_cost"]}}));
  Announce(casino, "user_broadcast",
           Json::Object({{"content", content}, {"vip", BriefInfo(casino)["vip_level"]}}));
  return Events({});
}

}  // namespace

void AnnounceVideo(Casino& casino, const Json& video) {
  const Json words = WordsOfWin(casino, "video", FromJson<double>(video["ratio"]));
  Announce(casino, "broadcast",
           Json::Object({{"tag", "video"}, {"message", words}, {"video", video.Copy()}}));
}

void AddAnnouncements(Features& features) {
  features.On(Moment::start, AnnounceFirstVideos);
  features.On(Moment::signedIn, [](Casino& casino, const Occasion& occasion) {
    const Json config = Json::Object({{"personal_notification_gem", AnnouncementRules(casino)["gem_cost"]}});
    occasion.events.Append(Event("sync_notification_config", config));
  });
  features.On(Moment::played, AnnounceGreatWin);
  features.Add("GET notifications", GetAnnouncements);
  features.Add("POST notifications", PostAnnouncement);
}

}  // namespace tidewheel::server
