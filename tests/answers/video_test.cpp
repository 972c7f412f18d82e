/*
 * Records short films and brings about the calls of the replay library, for TryEach to spoil their
 * answers. The four rows with upload run the same act, since one upload makes all of these calls
 * in turn.
 */
#include "tests/answers/regular.h"
#include "tests/video/recording/film.h"
#include "video/library/video_upload_helper.h"
#include "video/library/video_uploaded_manager.h"

namespace tidewheel::video {
namespace {

TEST_F(AnswersTest, OfReplays) {
  records = true;
  width = 640, height = 360;
  const char* library = R"({"component":"video.VideoReplayEntrance"})";
  auto film = [this] { return Await(FilmAsync(15)); };
  auto upload = [&] { film(), Press({library, "LocalRow/Preview", "Action/Upload"}); };
  TryEach({
      {.path = "estimated_ranking",
       .act =
           [&] {
             film(), Press({library, "LocalRow/Preview"});
           }},
      {.path = "video.mp4/begin", .act = upload},
      {.path = "video.mp4/part", .act = upload},
      {.path = "video.mp4/complete", .act = upload},
      {.path = "videos", .holding = "guid=", .act = upload},
      {.path = "videos/*",
       .holding = "DELETE",
       .act =
           [&] {
             // Awaited, so that one of the three places is taken before the tab's text is looked
             // for: 1/3 here, 0/3 in the next row.
             Await(Get<VideoUploadHelper>().SendAsync(film()));
             Press({library, "Uploaded (1/3)!", "Facts/Delete", "Ok"});
           }},
      {.path = "speedup_storage",
       .act =
           [&] {
             Press({library, "Uploaded (0/3)!", "Uploaded/Buy", "Expansion/SpeedUp"});
           },
       .needsSignIn = true},
  });
}

}  // namespace
}  // namespace tidewheel::video
