/*
 * Builds sequences in many ways and checks in which frame each step happens. A case adds steps to
 * an empty sequence, which is then played for ten frames of 0.1 seconds; the log gives each name
 * with its frame. Whatever the case, no tween may be left afterwards.
 */
#include "engine/tween/sequence.h"

#include <gtest/gtest.h>

#include "tests/engine/tween/stage.h"

namespace tidewheel {
namespace {

using SequenceTest = Stage;

TEST_F(SequenceTest, StepsBeginInTheirTurn) {
  struct {
    const char* what;
    std::function<void(TweenSequence)> build;
    // A step at time 0 belongs to frame 1, one at 0.2 to frame 2, as that frame ends there.
    const char* expected;
  } cases[] = {
      {"empty", [&](TweenSequence s) {}, "end1"},
      {"append", [&](TweenSequence s) { s.Append(Log("a")).Wait(0.2).Append(Log("b")).Append(Log("c")); },
       "a1 b2 c2 end2"},
      {"join starts with the step added last, and the longer counts",
       [&](TweenSequence s) {
         // All three start at 0.1, where a does; b lasts until 0.4, so d comes in frame 4.
         s.Wait(0.1).Append(Lasting(0.1, "a")).Join(Lasting(0.3, "b")).Join(Log("c")).Append(Log("d"));
       },
       "c1 a2 b4 d4 end4"},
      {"join an interval", [&](TweenSequence s) { s.Wait(0.2).Join(Lasting(0.4, "a")).Append(Log("b")); },
       "a4 b4 end4"},
      {"prepend", [&](TweenSequence s) { s.Append(Log("a")).Prepend(Lasting(0.2, "b")).Prepend(Log("c")); },
       "c1 b2 a2 end2"},
      {"insert",
       [&](TweenSequence s) { s.Insert(0.3, Log("a")).Insert(0.1, Lasting(0.1, "b")).Append(Log("c")); },
       "b2 a3 c3 end3"},
      {"nested",
       [&](TweenSequence s) {
         // The wait at its end counts too, which puts b at 0.2.
         s.Append(MakeSequence().Wait(0.1).Append(Log("a")).Wait(0.1)).Append(Log("b"));
       },
       "a1 b2 end2"},
      {"what is left of a frame goes to the next step",
       [&](TweenSequence s) {
         // Two steps of 0.05 fit into each frame.
         for (const char* name : {"a", "b", "c", "d"}) s.Append(Lasting(0.05, name));
       },
       "a1 b1 c2 d2 end2"},
      {"loops", [&](TweenSequence s) { s.Append(Log("a")).Wait(0.1).Append(Log("b")).Wait(0.1).SetLoops(2); },
       "a1 b1 a2 b3 end4"},
      {"there and back",
       [&](TweenSequence s) {
         // The way back starts at 0.3 and mirrors the times: b after 0.2 more, a at 0.6.
         s.Append(Log("a")).Wait(0.1).Append(Log("b")).Wait(0.2).SetLoops(2, LoopKind::BackAndForth);
       },
       "a1 b1 b5 a6 end6"},
      {"no rounds", [&](TweenSequence s) { s.Append(Log("a")).SetLoops(0); }, "end1"},
      {"endless without length: once a frame",
       [&](TweenSequence s) {
         // A round takes no time, so without a limit of one per frame the first frame would never
         // end.
         s.Append(Log("a")).SetLoops(Tween::endless);
         MakeSequence().Wait(0.3).Append([s] { s.Kill(); });
       },
       "a1 a2 a3"},
  };
  for (auto& c : cases) {
    TweenSequence sequence = MakeSequence().OnComplete(Log("end"));
    c.build(sequence);
    EXPECT_EQ(Play(10), c.expected) << c.what;
    EXPECT_FALSE(sequence.IsActive()) << c.what;
    EXPECT_EQ(tweens.Count(), 0) << c.what;
  }
}

}  // namespace
}  // namespace tidewheel
