#include <fmt/core.h>

#include <algorithm>
#include <cmath>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/base/features.h"
#include "server/games/game_sessions.h"
#include "server/giving/announcements.h"
#include "server/social/written.h"
#include "server/videos/object_storage.h"
#include "server/videos/videos.h"

namespace tidewheel::server {
namespace {

std::string VideoName(const Json& id) { return "videos/" + id.Text(); }

std::vector<Json> OwnVideos(Casino& casino) {
  std::vector<Json> videos = AllVideos(casino);
  std::erase_if(videos, [&](const Json& video) { return video["user_id"].Integer() != casino.player; });
  return videos;
}

Json OwnReplays(Casino& casino) {
  Json replays = Json::Array();
  const VideoRankings rankings(casino);
  for (const Json& video : OwnVideos(casino)) replays.Append(rankings.ReplayOf(video));
  return replays;
}

Json LibraryEvent(Casino& casino) {
  return Event("sync_videos_data", Json::Object({{"uploaded_replays", OwnReplays(casino)}}));
}

// A slot whose time has come is his.
Json Quota(Casino& casino) {
  const Json quota = casino.Kept("video_storage");
  const int64_t latest = casino.Now() + casino.data["videos"]["expansion_seconds"].Integer();
  if (const int64_t until = KeptTime(quota, "expand_until", latest); until != 0 && until <= casino.Now()) {
    Raise(quota, "origin_storage", 1);
    quota.Set("expand_until", 0);
  }
  return quota;
}

int64_t Slots(Casino& casino) {
  const Json quota = Quota(casino);
  int64_t slots = quota["origin_storage"].Integer();
  for (auto [source, extra] : quota["extra_storage"].Members()) slots += extra.Integer();
  return slots;
}

void ShowToAll(Casino& casino, const VideoRankings& rankings, const Json& video, const Json& replay) {
  const Json rules = casino.data["videos"]["short_videos"];
  const double ratio = video["ratio"].Real();
  if (ratio < rules["ratio"].Real()) return;
  const Json owner = BriefInfo(casino);
  const Json entry = Pick(replay, {"url", "cn_url", "ratio", "win", "labels"});
  for (const char* each : {"nickname", "avatar", "nationality"}) entry.Set(each, owner[each]);
  entry.Set("user_id", casino.player);
  entry.Set("video_id", video["id"]);
  entry.Set("game_name", replay["game"]);
  entry.Set("full_video_url", replay["url"]);
  entry.Set("cn_full_video_url", replay["cn_url"]);
  entry.Set("messages", rules["messages"]);
  // Nobody's game is covered by another's luck.
  for (PlayerId player : AllListeners(casino)) {
    entry.Set("full_screen_win",
              ratio >= rules["full_screen_ratio"].Real() && PresentSession(casino.As(player)).IsNone());
    casino.Push(player,
                Event("display_short_video", Json::Object({{"videos", Json::Array({entry.Copy()})}})));
  }
  AnnounceVideo(casino, rankings, video);
}

Refusal UploadRefusal(int status, const char* why) {
  return {status, why, ErrorEvent("Widgets/upload_video_failed_upload_file_error")};
}

// All players get to see these, and the ratio wins prizes.
void CheckFacts(Casino& casino, const Call& call) {
  const int64_t bet = call.Number("bet"), win = call.Number("win");
  if (bet <= 0 || win < 0) throw UploadRefusal(422, "that is no win");
  const double ratio = static_cast<double>(win) / static_cast<double>(bet);
  if (std::abs(FromJson<double>(call.Field("ratio")) - ratio) > 0.01 + ratio * 1e-6)  // it comes rounded
    throw UploadRefusal(422, "that isn't its ratio");
  if (casino.data["games"][call.Field("game")].IsNone()) throw UploadRefusal(422, "there is no such game");
  for (const char* field : {"date", "game_sublevel_id"}) Written(call, field, 0, 32);
}

Json SubmitVideo(Casino& casino, const Call& call) {
  const std::string guid = call.Field("guid");
  const std::vector<Json> own = OwnVideos(casino);
  if (std::ranges::any_of(own, [&](const Json& video) { return video["guid"].Text() == guid; })) {
    return Events({Event("render_already_uploaded_error"), LibraryEvent(casino)});
  }
  if (call.Number("user_id") != casino.player) throw UploadRefusal(403, "this is not your replay");
  if (!HasReplayFiles(casino, guid)) throw UploadRefusal(422, "its files are not in the storage");
  CheckFacts(casino, call);
  if (FreeSlots(casino) <= 0) return Events({Event("render_insufficient_storage_error")});

  const Json video = EnterVideo(casino, Json::Object({{"guid", guid},
                                                      {"game", call.Field("game")},
                                                      {"level", call.Field("game_sublevel_id")},
                                                      {"date", call.Field("date")},
                                                      {"win", call.Number("win")},
                                                      {"ratio", FromJson<double>(call.Field("ratio"))},
                                                      {"film", ReplayFilePath(guid, "video.mp4")},
                                                      {"thumbnail", ReplayFilePath(guid, "thumbnail.jpg")}}));
  SealReplayFiles(casino, guid);
  const VideoRankings rankings(casino);
  const Json replay = rankings.ReplayOf(video);
  ShowToAll(casino, rankings, video, replay);
  PromisePrize(casino, video);
  return Events({Event("render_upload_video", Json::Object({{"new_video", replay}}))});
}

// Of one that he hasn't, or no longer, he is told what he has.
Json DeleteVideo(Casino& casino, const Call& call) {
  for (const Json& video : OwnVideos(casino)) {
    if (video["id"].Text() != call.Part(1)) continue;
    const Json id = video["id"];
    RemoveReplayFiles(casino, video["guid"].Text());
    casino.ForgetShared(VideoName(id));
    WithdrawVideo(casino, id);
    return Events({Event("render_delete_video", Json::Object({{"video_id", id}}))});
  }
  return Events({LibraryEvent(casino)});
}

// The client has taken the gems from what it shows.
bool PaysGems(Casino& casino, int64_t gems) {
  if (AmountOf(casino, "gem") < gems) return false;
  Pay(casino, Json::Object({{"gem", gems}}));
  return true;
}

Json PurchaseStorage(Casino& casino, const Call&) {
  const Json quota = Quota(casino);
  if (quota["expand_until"].Integer() != 0) {
    throw Refusal(422, "a slot is on its way",
                  Json::Array({QuotaEvent(casino), ErrorEvent("Widgets/video_expanding")}));
  }
  if (!PaysGems(casino, quota["buy_storage_cost"].Integer()))
    return Events({Event("render_not_enough_gems")});
  quota.Set("expand_until", casino.Now() + casino.data["videos"]["expansion_seconds"].Integer());
  return Events({QuotaEvent(casino)});
}

// What he has offered beyond the price, because an hour has ended meanwhile, comes back.
Json SpeedUpStorage(Casino& casino, const Call& call) {
  const Json quota = Quota(casino);
  const int64_t left = quota["expand_until"].Integer() - casino.Now();
  const int64_t price = (left + 3599) / 3600 * quota["speed_cost_per_hour"].Integer();
  if (left <= 0 || call.Number("cost") < price)
    throw Refusal(422, "that isn't its price", QuotaEvent(casino));
  if (!PaysGems(casino, price)) return Events({Event("render_not_enough_gems")});
  quota.Set("expand_until", casino.Now());
  const Json answer = Events({QuotaEvent(casino)});
  if (const int64_t change = call.Number("cost") - price) {
    answer["events"].Append(Event("change_balance", Json::Object({{"gem", change}})));
  }
  return answer;
}

// They are as new at each start, so that no ranking is ever empty. What the house no longer shows is gone.
void UploadVideosOfTheHouse(Casino& casino, const Occasion&) {
  const Json ids = casino.Shared("house_videos"), before = ids.Copy();
  for (Json facts : casino.data["videos"]["house"]) {
    if (!IsPlayer(casino, facts["user_id"].Integer())) continue;
    const std::string key = facts["user_id"].Text() + "/" + facts["film"].Text();
    if (ids[key].IsNone()) ids.Set(key, casino.NextId("video"));
    before.RemoveMember(key);
    const Json video = casino.Shared(VideoName(ids[key]));
    SetAll(video, facts);
    video.Set("id", ids[key]);
    video.Set("uploaded", casino.Now());
  }
  for (auto [key, id] : before.Members()) {
    casino.ForgetShared(VideoName(id));
    ids.RemoveMember(key);
  }
}

}  // namespace

Json EnterVideo(Casino& casino, const Json& facts) {
  const Json id = casino.NextId("video"), video = casino.Shared(VideoName(id));
  video.Set("id", id);
  video.Set("user_id", casino.player);
  video.Set("uploaded", casino.Now());
  SetAll(video, facts);
  return video;
}

std::vector<Json> AllVideos(Casino& casino) {
  std::vector<Json> videos;
  for (const std::string& id : casino.SharedNames("videos/")) videos.push_back(casino.Shared(VideoName(id)));
  for (const Json& video : videos) KeptTime(video, "uploaded", casino.Now());
  std::ranges::sort(videos, {}, [](const Json& video) { return video["id"].Integer(); });
  return videos;
}

int64_t FreeSlots(Casino& casino) { return Slots(casino) - std::ssize(OwnVideos(casino)); }

Json QuotaEvent(Casino& casino) { return Event("sync_video_storage", Quota(casino)); }

void AddVideoLibrary(Features& features) {
  features.On(Moment::start, UploadVideosOfTheHouse);
  features.On(Moment::signedIn, [](Casino& casino, const Occasion& occasion) {
    occasion.events.Append(LibraryEvent(casino));
    occasion.events.Append(QuotaEvent(casino));
  });
  features.On(Moment::shown, [](Casino& casino, const Occasion& occasion) {
    occasion.about.Set("replays", OwnReplays(casino));
  });
  features.Add("POST videos", SubmitVideo);
  features.Add("DELETE videos/*", DeleteVideo);
  features.Add("PUT account/purchase_storage", PurchaseStorage);
  features.Add("PUT account/speedup_storage", SpeedUpStorage);
}

}  // namespace tidewheel::server
