#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/tween/sequence.h"
#include "engine/tween/tweens.h"
#include "engine/tween/value.h"

namespace tidewheel {

// Frames of a tenth of a second, and a log of what happens in which of them.
class Stage : public testing::Test {
 protected:
  auto Log(std::string text) {
    return [this, text] { log += (log.empty() ? "" : " ") + text + std::to_string(Time::Frame() - _first); };
  }
  Tween Lasting(double seconds, const char* atEnd) {
    return MakeSequence().Wait(seconds).OnComplete(Log(atEnd));
  }

  // What happened since the last call, and in the frames to come.
  std::string Play(int frames) {
    for (int i = 0; i < frames; ++i) loop.Frame(0.1);
    _first = Time::Frame();
    return std::exchange(log, "");
  }

  Loop loop;
  Tweens tweens{loop};
  std::string log;

 private:
  int64_t _first = 0;
};

}  // namespace tidewheel
