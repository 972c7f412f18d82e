/*
 * Takes a replay's picture and film from players in numbered parts and hands them out again as
 * files. BeginUpload claims the folder for the player and gives out a number; TakePart and
 * CompleteUpload want that number together with the same key, and completing joins the parts into
 * one file. Two records carry this: the shared one of a folder, with its owner, latest upload and
 * seal, and the player's own one of a running upload. A timer set at each beginning removes the
 * folder again unless SealReplayFiles has marked it by then.
 */
#include "server/videos/object_storage.h"

#include <fmt/core.h>

#include <algorithm>
#include <functional>
#include <map>

#include "engine/json/record.h"
#include "engine/platform/aside_file.h"
#include "server/base/features.h"
#include "server/videos/upload_checks.h"
#include "server/videos/videos.h"

namespace tidewheel::server {
namespace {

constexpr int64_t mostParts = 80;  // an hour of film
// In bytes, 5 MiB; with 80 parts, one file comes to 400 MiB at most.
constexpr size_t largestPart = 5 << 20;
constexpr double secondsToSubmit = 3600;

// Neither a slash nor a dot passes, so the text can stand as a single folder name in paths and
// record names. Capital letters fail.
bool IsGuid(std::string_view text) {
  return text.size() == 36 && text.find_first_not_of("0123456789abcdef-") == text.npos;
}

Folder Objects(Casino& casino) { return casino.files.Within("replays"); }
Json FolderOf(Casino& casino, const std::string& guid) { return casino.Shared("replay_folders/" + guid); }

// Of "/storage/replays/<guid>/<name>/…".
struct ObjectKey {
  explicit ObjectKey(const Call& call) : guid(call.Part(2)), name(call.Part(3)) {
    if (!IsGuid(guid) || (name != "thumbnail.jpg" && name != "video.mp4")) throw Refusal(404, "no such key");
  }
  std::string Text() const { return guid + "/" + name; }
  std::string guid, name;
};

void CheckSignedIn(Casino& casino) {
  if (casino.player == nobody) throw Refusal(401, "only players write here");
}

// Each is a part of what is kept of the player, and a folder with its pieces.
std::string UploadName(int64_t number) { return fmt::format("uploads/{}", number); }

// Looks the number up among what is kept of the calling player, and wants the key in that record
// to be the one in the path. So a part of the film can't end up in the upload of the picture.
std::string RunningUpload(Casino& casino, const Call& call) {
  CheckSignedIn(casino);
  const std::string name = UploadName(call.Number("upload"));
  if (casino.Kept(name)["key"].Text() != ObjectKey(call).Text()) throw Refusal(404, "no such upload");
  return name;
}

void EndUpload(Casino& casino, const std::string& name) {
  casino.files.Remove(name);
  casino.Forget(name);
}

void EndUploads(Casino& casino, const std::function<bool(const Json& upload)>& which) {
  for (const std::string& number : casino.KeptNames("uploads/")) {
    const std::string name = "uploads/" + number;
    if (which(casino.Kept(name))) EndUpload(casino, name);
  }
}

// The key is a beginning: a bare guid ends the uploads of both files in the folder,
// "<guid>/video.mp4" that of the film alone.
void EndUploadsTo(Casino& casino, const std::string& key) {
  EndUploads(casino, [&](const Json& upload) { return upload["key"].Text().starts_with(key); });
}

Answer AbortOldUploads(Casino& casino, const Call& call) {
  CheckSignedIn(casino);
  EndUploads(casino, [&](const Json& upload) { return upload["begun"].Integer() < call.Number("before"); });
  return Answer::Text({});
}

// Runs from the timer and, before the hour is over, from MakeRoom. In the second case the timer is
// still waiting, so it is called off, or it could strike a folder begun anew under the same guid.
void DropUnlessSubmitted(Casino& casino, const std::string& guid) {
  if (!FolderOf(casino, guid)["isSealed"].IsNone()) return;
  EndUploadsTo(casino, guid);
  RemoveReplayFiles(casino, guid);
  casino.CallOff("storage/drop", Json::Object({{"guid", guid}}));
}

// What he hasn't submitted may be one more than there is room for, so that he learns that when he submits it.
// Beyond that, the replays begun first make way.
void MakeRoom(Casino& casino) {
  std::map<int64_t, std::string> begun;
  for (const std::string& guid : casino.SharedNames("replay_folders/")) {
    const Json folder = FolderOf(casino, guid);
    if (folder["owner"].Integer() == casino.player && folder["isSealed"].IsNone())
      begun[FromJson<int64_t>(folder["upload"])] = guid;
  }
  // With 2 free slots, 3 unsealed folders may stay, and of 4 the one with the lowest upload number
  // goes. With none free, one may still stay.
  for (int64_t most = std::max<int64_t>(FreeSlots(casino), 0) + 1; std::ssize(begun) > most;)
    DropUnlessSubmitted(casino, begun.extract(begun.begin()).mapped());
}

Answer BeginUpload(Casino& casino, const Call& call) {
  CheckSignedIn(casino);
  const ObjectKey key(call);
  const Json folder = FolderOf(casino, key.guid);
  if (folder["owner"].IsNone()) folder.Set("owner", casino.player);
  if (folder["owner"].Integer() != casino.player) throw Refusal(403, "this folder is somebody else's");
  // Beginning the same file again discards the parts sent so far, while an upload of the folder's
  // other file goes on.
  EndUploadsTo(casino, key.Text());
  const int64_t number = casino.NextId("upload");
  // MakeRoom sorts by this number, so it has to be set first; the folder then counts as begun
  // last.
  folder.Set("upload", number);
  casino.After(secondsToSubmit, "storage/drop", Json::Object({{"guid", key.guid}}));
  MakeRoom(casino);
  const Json upload = casino.Kept(UploadName(number));
  upload.Set("key", key.Text());
  upload.Set("begun", casino.Now());
  return Answer::Text(std::to_string(number));
}

Answer TakePart(Casino& casino, const Call& call) {
  const std::string upload = RunningUpload(casino, call);
  const int64_t part = call.Number("part");
  if (part < 1 || part > mostParts || call.bytes.size() > largestPart) throw Refusal(413, "it is too large");
  casino.files.Within(upload).Write(std::to_string(part), call.bytes);
  return Answer::Text({});
}

// A replay that has been entered stays as it is. Who sends it again, for want of an answer, learns that next.
Answer CompleteUpload(Casino& casino, const Call& call) {
  const std::string upload = RunningUpload(casino, call);
  const ObjectKey key(call);
  const Folder parts = casino.files.Within(upload);
  const int64_t last = call.Number("parts");
  if (last < 1) throw Refusal(422, "it has no parts");
  // Parts count from 1 without gaps. As TakePart keeps none above 80, a call that claims 1,000
  // parts is refused at the 81st at the latest. These refusals leave the upload running, so the
  // missing part can still be sent.
  for (int64_t part = 1; part <= last; ++part) {
    if (!parts.Has(std::to_string(part))) throw Refusal(422, "a part is missing");
  }
  // What a film is stands at its start; all of it would be much to hold.
  const std::string start = parts.Read("1").value_or("");
  // The first part is enough to judge a film, but a picture has to be whole in it: one in two
  // parts is refused however its start looks.
  const bool isRight = key.name == "video.mp4" ? IsReplayFilm(start) : last == 1 && IsThumbnail(start);
  if (isRight && FolderOf(casino, key.guid)["isSealed"].IsNone()) {
    AsideFile whole(Objects(casino).PathOf(key.Text()));
    for (int64_t part = 1; part <= last; ++part) whole.Write(*parts.Read(std::to_string(part)));
    whole.Commit();
  }
  // Ends the upload whether the file was right or not; after a wrong one, the player has to begin
  // again.
  EndUpload(casino, upload);
  if (isRight) return Answer::Text({});
  Answer refusal = Json::Object({{"error", "the game makes no such files"}});
  refusal.status = 422;
  return refusal;
}

Answer GetObject(Casino& casino, const Call& call) {
  const ObjectKey key(call);
  return Answer::File(Objects(casino).PathOf(key.Text()),
                      key.name.ends_with(".jpg") ? "image/jpeg" : "video/mp4");
}

}  // namespace

bool HasReplayFiles(Casino& casino, const std::string& guid) {
  return IsGuid(guid) && FromJson<PlayerId>(FolderOf(casino, guid)["owner"]) == casino.player &&
         Objects(casino).Has(guid + "/thumbnail.jpg") && Objects(casino).Has(guid + "/video.mp4");
}

// The seal keeps CompleteUpload from writing and DropUnlessSubmitted from removing.
// RemoveReplayFiles doesn't look at it.
void SealReplayFiles(Casino& casino, const std::string& guid) {
  FolderOf(casino, guid).Set("isSealed", true);
}

void RemoveReplayFiles(Casino& casino, const std::string& guid) {
  // What is no guid, an empty text included, must not reach Remove, which takes it as a path under
  // the replays.
  if (!IsGuid(guid)) return;
  Objects(casino).Remove(guid);
  casino.ForgetShared("replay_folders/" + guid);
}

std::string ReplayFilePath(const std::string& guid, std::string_view name) {
  return fmt::format("/storage/replays/{}/{}", guid, name);
}

void AddObjectStorage(Features& features) {
  features.Add("POST /storage/replays/abort", AbortOldUploads);
  features.Add("POST /storage/replays/*/*/begin", BeginUpload);
  features.Add("POST /storage/replays/*/*/part", TakePart);
  features.Add("POST /storage/replays/*/*/complete", CompleteUpload);
  features.Add("GET /storage/replays/*/*", GetObject);
  features.Add("timer storage/drop", [](Casino& casino, const Call& call) {
    DropUnlessSubmitted(casino, call.Field("guid"));
    return Json();
  });
}

}  // namespace tidewheel::server
