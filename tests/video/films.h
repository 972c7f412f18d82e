#pragma once

#include "engine/platform/folder.h"
#include "server/server.h"
#include "tests/whole_game.h"
#include "video/video_replay_view_helper.h"

namespace tidewheel::video {

// The game on a server that offers two films: "tone", five seconds of red and five of green with a note, and
// "damaged".
class FilmsTest : public WholeGameTest {
 protected:
  FilmsTest() {
    const std::string film = Folder("tests/engine/video").Read("tone.mp4").value();
    WriteContent("server/offered/tone.mp4", film);
    WriteContent("server/offered/damaged.mp4", film.substr(0, 2000));
  }
  std::string UrlOf(const std::string& film) { return Server().Url() + "/content/" + film + ".mp4"; }
  VideoPlayer& Player() const { return *Ref(Find("Player/Display"))->Get<VideoPlayer>(); }
  bool IsPlaying() const { return Find("Player/Display") && Player().Position() > 0 && Player().IsPlaying(); }
  void Confirm() {
    ASSERT_TRUE(Comes("Ok"));
    Pass(0.5);
    Tap("Ok");
    Pass(1);
  }
};

}  // namespace tidewheel::video
