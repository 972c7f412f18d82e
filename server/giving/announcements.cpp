#include "server/giving/announcements.h"

#include <fmt/format.h>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/social/written.h"

namespace tidewheel::server {
namespace {

constexpr size_t mostAnnouncementsKept = 20;  // of each type
constexpr int longestAnnouncement = 26;

Json AnnouncementRules(Casino& casino) { return casino.data["giving"]["announcements"]; }

// A video is kept as the library has it: its addresses follow the server's.
Json AnnouncementEvent(const VideoRankings& rankings, const Json& kept) {
  const Json event = kept.Copy();
  if (kept["video"].IsNone()) return event;
  const Json replay = rankings.ReplayOf(kept["video"]);
  event.Set("video", Json::Object({{"Id", replay["id"]},
                                   {"Url", replay["url"]},
                                   {"Thumbnail", replay["thumbnail"]},
                                   {"Game", replay["game"]}}));
  event.Set("labels", replay["labels"]);
  return event;
}

// About the player, or by him.
Json KeepAnnouncement(Casino& casino, const char* type, const Json& members) {
  const Json who = BriefInfo(casino), kept = Event(type, members),
             history = ListIn(casino.Shared("announcements"), type);
  kept.Set("user_id", who["id"]);
  for (const char* each : {"avatar", "nickname"}) kept.Set(each, who[each]);
  history.Append(kept);
  KeepLast(history, mostAnnouncementsKept);
  return kept;
}

void AnnounceWords(Casino& casino, const std::string& content) {
  casino.Push(
      Hearers(casino, casino.player, AllListeners(casino)),
      KeepAnnouncement(casino, "user_broadcast",
                       Json::Object({{"content", content}, {"vip", BriefInfo(casino)["vip_level"]}})));
}

// In all languages.
Json WordsAbout(Casino& casino, const char* which, double ratio = 0) {
  const Json words = Json::Object();
  for (auto [language, text] : AnnouncementRules(casino)[which].Members()) {
    words.Set(language, fmt::format(fmt::runtime(text.Text()), BriefInfo(casino)["nickname"].Text(),
                                    static_cast<int64_t>(ratio)));
  }
  return words;
}

Json TickerEvent(const Json& words) {
  return Event("rolling_notifications", Json::Object({{"messages", Json::Array({words})}}));
}

void AnnounceGreatWin(Casino& casino, const Occasion& occasion) {
  const auto bet = FromJson<double>(occasion.about["bet"]), win = FromJson<double>(occasion.about["win"]);
  if (bet <= 0 || win / bet < FromJson<double>(AnnouncementRules(casino)["win_ratio"])) return;
  const Json words = WordsAbout(casino, "win", win / bet);
  casino.PushToAll(KeepAnnouncement(casino, "broadcast", Json::Object({{"tag", "win"}, {"message", words}})));
  casino.PushToAll(TickerEvent(words));
}

// While he is in the lobby, the house has a line for his ticker now and then.
void AwaitNews(Casino& casino, const Occasion& = {}) {
  casino.After(FromJson<double>(AnnouncementRules(casino)["news_every"]), "announcements/news");
}

Json TellNews(Casino& casino, const Call&) {
  const Json news = AnnouncementRules(casino)["news"];
  if (!casino.Listens() || news.Size() == 0) return {};
  const Json kept = casino.Kept("news");
  const size_t next = FromJson<size_t>(kept["next"]) % news.Size();
  kept.Set("next", next + 1);
  const Json line = news[next], winner = line["player"];
  casino.Push(casino.player, TickerEvent(winner.IsNone() ? line
                                                         : WordsAbout(casino.As(winner.Integer()), "win",
                                                                      FromJson<double>(line["ratio"]))));
  AwaitNews(casino);
  return {};
}

void Welcome(Casino& casino, const Occasion& occasion) {
  const Json words = WordsAbout(casino, "welcome");
  words.Set("type", "trumpet");
  occasion.events.Append(TickerEvent(words));
  AwaitNews(casino);
}

// A new house has something to tell already.
void AnnounceFirstOnes(Casino& casino, const Occasion&) {
  if (casino.Shared("announcements").Size() > 0) return;
  const VideoRankings rankings(casino);
  for (const Json& video : AllVideos(casino))
    AnnounceVideo(casino.As(video["user_id"].Integer()), rankings, video);
  for (Json said : AnnouncementRules(casino)["first_words"])
    AnnounceWords(casino.As(said["player"].Integer()), said["content"].Text());
}

Json HistoryEvent(Casino& casino) {
  const Json all = Json::Array();
  const VideoRankings rankings(casino);
  for (const char* type : {"broadcast", "user_broadcast"}) {
    for (Json kept : casino.Shared("announcements")[type]) {
      if (kept["type"] != "user_broadcast" || !HasBlocked(casino, kept["user_id"].Integer()))
        all.Append(AnnouncementEvent(rankings, kept));
    }
  }
  return Event("init_history_notifications", Json::Object({{"notifications", all}}));
}

// The game has taken the gems itself.
Json PostAnnouncement(Casino& casino, const Call& call) {
  const std::string content = Written(call, "content", 1, longestAnnouncement);
  Pay(casino, Json::Object({{"gem", AnnouncementRules(casino)["gem_cost"]}}));
  AnnounceWords(casino, content);
  return Events({});
}

}  // namespace

void AnnounceVideo(Casino& casino, const VideoRankings& rankings, const Json& video) {
  const Json words = WordsAbout(casino, "video", FromJson<double>(video["ratio"]));
  const Json kept = KeepAnnouncement(
      casino, "broadcast", Json::Object({{"tag", "video"}, {"message", words}, {"video", video.Copy()}}));
  casino.PushToAll(AnnouncementEvent(rankings, kept));
}

void WithdrawVideo(Casino& casino, const Json& videoId) {
  const Json kept = casino.Shared("announcements")["broadcast"];
  const size_t before = kept.Size();
  for (size_t i = before; i-- > 0;) {
    if (kept[i]["video"]["id"] == videoId) kept.RemoveAt(i);
  }
  if (kept.Size() == before) return;
  for (PlayerId each : AllListeners(casino)) casino.Push(each, HistoryEvent(casino.As(each)));
}

void AddAnnouncements(Features& features) {
  features.On(Moment::start, AnnounceFirstOnes);
  features.On(Moment::signedIn, [](Casino& casino, const Occasion& occasion) {
    const Json config = Json::Object({{"personal_notification_gem", AnnouncementRules(casino)["gem_cost"]}});
    occasion.events.Append(Event("sync_notification_config", config));
  });
  features.On(Moment::inLobby, Welcome);
  features.On(Moment::returned, AwaitNews);
  features.On(Moment::entered, [](Casino& casino, const Occasion&) { casino.CallOff("announcements/news"); });
  features.Add("timer announcements/news", TellNews);
  features.On(Moment::played, AnnounceGreatWin);
  features.Add("GET notifications",
               [](Casino& casino, const Call&) { return Events({HistoryEvent(casino)}); });
  features.Add("POST notifications", PostAnnouncement);
}

}  // namespace tidewheel::server
