/*
 * Plays tweens frame by frame and compares what their callbacks log. Log makes a callback that
 * writes a name; Play runs some frames and returns what was logged since the last call, each name
 * followed by its frame. Frames last 0.1 seconds and are counted anew by each Play, with 0 for
 * what happened before its first frame. The tests pause, complete, kill, restart and await tweens,
 * often from inside a callback while others are being advanced.
 */
#include "engine/task/waits.h"
#include "tests/engine/tween/stage.h"

namespace tidewheel {
namespace {

using ControlTest = Stage;

// The tween is taken by value: the coroutine goes on after the callback that started it has
// returned.
Task<> PlayAfter(Tween tween, double seconds) {
  co_await Seconds(seconds);
  tween.Play();
}

TEST_F(ControlTest, CallbackPausesItsSequence) {
  struct {
    const char* what;
    std::function<void(TweenSequence)> pausing;
    // No time lies between a and b, so a pause has to take hold before the next step of the same
    // frame. In "resumed later" the wait of 0.4 starts in frame 1, first advances in frame 2 and
    // ends in frame 5; the sequence has had its turn by then and goes on in frame 6.
    const char* expected;
  } cases[] = {
      {"never resumed", [](auto s) { s.Pause(); }, "a1"},
      {"resumed before the callback returns", [](auto s) { s.Pause(), s.Play(); }, "a1 b1 end2"},
      {"resumed later",
       [](auto s) {
         s.Pause();
         MakeSequence().Wait(0.4).Append([s] { s.Play(); });
       },
       "a1 b6 end7"},
      {"resumed by a task", [](auto s) { s.Pause(), PlayAfter(s, 0.2).Forget(); }, "a1 b3 end4"},
      {"completed while it is paused", [](auto s) { s.Pause(), s.Complete(); }, "a1 b1 end1"},
  };
  for (auto& c : cases) {
    TweenSequence sequence = MakeSequence().Append(Log("a")).OnComplete(Log("end"));
    sequence.Append([&, sequence] { c.pausing(sequence); }).Append(Log("b")).Wait(0.15);
    EXPECT_EQ(Play(9), c.expected) << c.what;
    // Ends the sequence that was never resumed, which would otherwise live on into the next case.
    sequence.Kill();
  }
}

TEST_F(ControlTest, PausedStepHoldsUpOnlyWhatFollowsIt) {
  TweenSequence inner = MakeSequence();
  inner.Append([inner] { inner.Pause(); }).Append(Log("inner"));
  // The joined tween goes on to its end at 0.3 while the inner one is paused, but the step after
  // them needs both.
  MakeSequence().Append(inner).Join(Lasting(0.3, "beside")).Append(Log("after"));
  EXPECT_EQ(Play(5), "beside3");
  inner.Play();
  EXPECT_EQ(Play(5), "inner1 after1");
}

TEST_F(ControlTest, CompleteRunsWhatItSkips) {
  struct {
    const char* what;
    std::function<void(TweenSequence)> build;
    const char* expected;
    // What is logged when callbacks are skipped: those of the steps stay silent, but the
    // sequence's own completion still runs.
    const char* silent = "end1";
  } cases[] = {
      {"in the order of their times, nested ones included",
       [&](auto s) {
         s.Append(MakeSequence().Append(Log("a")).Wait(2).Append(Log("c")));
         // Joined at time 0, its b comes at 1 and its d at 3, between and after the a at 0 and the
         // c at 2 of the first; e follows the longer one.
         s.Join(MakeSequence().Wait(1).Append(Log("b")).Wait(2).Append(Log("d"))).Append(Log("e"));
       },
       "a1 b1 c1 d1 e1 end1"},
      {"completion actions of steps", [&](auto s) { s.Append(Lasting(1, "a")).Insert(0.5, Log("b")); },
       "b1 a1 end1"},
      {"one that pauses itself",
       [&](auto s) { s.Append([s] { s.Pause(); }).Append(Log("a")).Wait(999).Append(Log("b")); },
       "a1 b1 end1"},
      {"a repeated one, once",
       [&](auto s) { s.Append(Log("a")).Wait(1).Append(Log("b")).Wait(1).SetLoops(99'999); }, "a1 b1 end1"},
      {"a repeated one inside",
       [&](auto s) { s.Append(MakeSequence().Append(Log("a")).Wait(1).SetLoops(99'999)).Append(Log("b")); },
       "a1 b1 end1"},
      {"endless: not at all", [&](auto s) { s.Append(Log("a")).Wait(1).SetLoops(Tween::endless); }, "", ""},
      {"endless inside: not at all",
       [&](auto s) { s.Append(Log("a")).Append(MakeSequence().Wait(1).SetLoops(Tween::endless)); }, "", ""},
  };
  for (auto& c : cases) {
    for (bool runs : {true, false}) {
      TweenSequence sequence = MakeSequence().OnComplete(Log("end"));
      c.build(sequence);
      // Paused so that nothing plays before the other sequence completes it, in the middle of
      // advancing the first frame.
      sequence.Pause();
      MakeSequence().Append([&] { sequence.Complete(runs ? Callbacks::Run : Callbacks::Skip); });
      EXPECT_EQ(Play(1), runs ? c.expected : c.silent) << c.what;
      sequence.Kill();
    }
  }
}

TEST_F(ControlTest, CompleteFinishesTheRoundUnderWay) {
  TweenSequence sequence = MakeSequence().Append(Log("show")).Wait(0.3).Append(Log("hide")).Wait(0.3);
  sequence.SetLoops(999).OnComplete(Log("end"));
  EXPECT_EQ(Play(8), "show1 hide3 show6");
  // After 0.8 seconds the second round has shown and would hide at 0.9. Completing runs just that
  // and drops the 997 rounds left.
  sequence.Complete();
  EXPECT_EQ(Play(1), "hide0 end0");
}

TEST_F(ControlTest, TweensOfOneFrameCompleteInStartOrder) {
  // Created first but played last, and the order goes by the latter. All three end within frame 2,
  // and their different end times there don't matter.
  Tween late = Lasting(0.11, "late");
  late.Pause();
  Lasting(0.19, "a");
  Lasting(0.11, "b");
  late.Play();
  EXPECT_EQ(Play(2), "a2 b2 late2");
}

TEST_F(ControlTest, CallbackChangesWhatIsAdvancedBesideIt) {
  Tween before = Lasting(1, "before"), after, killed;
  // Takes the tweens by reference, because two of them are assigned only below, before the first
  // frame runs.
  MakeSequence().Append([&] {
    before.Complete();
    after.Complete();
    killed.Kill();
    Lasting(0.1, "started");
  });
  after = Lasting(1, "after");
  killed = Lasting(0.1, "killed");
  // The killed one would have ended in frame 1. The one started in the callback isn't advanced
  // until the next frame, so it ends in 2.
  EXPECT_EQ(Play(3), "before1 after1 started2");
}

TEST_F(ControlTest, TagsReachNestedOnes) {
  Scoped icon, other;
  auto build = [&](const TweenTag& tag) {
    // Would hold up the sequence for 999 seconds, so whatever follows it shows that the call has
    // ended it.
    Tween look = MakeSequence().Append(Log("look")).Wait(999).OnComplete(Log("restored")).SetTag(tag);
    Tween later = MakeSequence().Append(Log("later")).OnComplete(Log("done")).SetTag(tag);
    look.OnKill(Log("killed")), later.OnKill(Log("never"));
    return MakeSequence().Append(look).Wait(0.2).Append(later).Append(Log("next"));
  };
  struct {
    TweenTag tag;
    std::function<void()> call;
    // Complete reaches only the nested tween under way; the later one still plays in its turn.
    // Kill takes both, even the one that hasn't begun, and the sequence passes over them to its
    // next step.
    const char* expected;
  } cases[] = {
      {"looks", [] { Tweens::Complete("looks"); }, "restored0 later2 done2 next2"},
      {icon, [&] { Tweens::Complete(icon); }, "restored0 later2 done2 next2"},
      {"looks", [] { Tweens::Kill("looks"); }, "killed0 never0 next2"},
      {icon, [&] { Tweens::Kill(icon); }, "killed0 never0 next2"},
      {"looks", [] { Tweens::Complete("other"); }, ""},
      {icon, [&] { Tweens::Kill(other); }, ""},
      {"", [] { Tweens::Kill(""); }, ""},
      {Ref<Scoped>(), [] { Tweens::Kill(Ref<Scoped>()); }, ""},
  };
  for (auto& c : cases) {
    Tween sequence = build(c.tag);
    EXPECT_EQ(Play(3), "look1");
    c.call();
    EXPECT_EQ(Play(3), c.expected) << &c - cases;
    sequence.Kill();
    // Empties the log of what killing may have added, so that the next case starts afresh.
    Play(0);
  }
}

TEST_F(ControlTest, KeptTweenRestartsFromItsCompletion) {
  Scoped target;
  float x = 0;
  Tween tween = TweenValue<float>(
                    target, [&] { return x; }, [&](float to) { x = to; }, By(1), 0.2)
                    .Keep();
  int rounds = 0;
  tween.OnComplete([&, tween] {
    Log(std::to_string(x))();
    if (++rounds < 3) tween.Restart();
  });
  // Each entry is the value 1.000000 followed by the frame, 2, 4 or 6. The value would grow to 2
  // and 3 if restarting didn't first take it back to 0.
  EXPECT_EQ(Play(9), "1.0000002 1.0000004 1.0000006");
  EXPECT_FALSE(tween.IsActive());
  tween.Restart();
  EXPECT_EQ(x, 0);
  EXPECT_EQ(Play(3), "1.0000002");
  tween.Kill();
  // Being kept lets a tween restart after its end, but not after it was killed.
  tween.Restart();
  EXPECT_EQ(Play(3), "");
  EXPECT_EQ(tweens.Count(), 0);
}

Task<> Await(Tween tween, CancelToken token, std::function<void()> after) {
  // Goes on when the tween ends in any way, killed ones included; a cancelled token ends the task
  // here instead.
  co_await tween.With(token);
  after();
}

TEST_F(ControlTest, AwaitingEndsWithTheTween) {
  struct {
    const char* what;
    std::function<void(Tween)> end;
    const char* expected;
  } cases[] = {
      {"played", [](Tween) {}, "end5 waited5"},
      {"completed", [](Tween tween) { tween.Complete(); }, "end0 waited0"},
      {"killed", [](Tween tween) { tween.Kill(); }, "waited0"},
  };
  for (auto& c : cases) {
    Tween tween = Lasting(0.5, "end");
    Await(tween, {}, Log("waited")).Forget();
    c.end(tween);
    EXPECT_EQ(Play(6), c.expected) << c.what;
    // A tween that is already over, or none at all, isn't waited for.
    Await(tween, {}, Log("gone")).Forget();
    Await({}, {}, Log("none")).Forget();
    EXPECT_EQ(Play(0), "gone0 none0");
  }
  CancelSource source;
  Task<> task = Await(Lasting(0.5, "end"), source.Token(), Log("waited"));
  source.Cancel();
  EXPECT_EQ(task.Status(), TaskStatus::Cancelled);
  // Cancelling gives up the waiting only: the tween plays to its end.
  EXPECT_EQ(Play(6), "end5");
}

TEST_F(ControlTest, OwnersAndScopes) {
  auto owner = MakeOwned<Scoped>();
  Scoped other;
  Lasting(0.2, "transition");
  {
    Scope::Enter enter(owner->GetScope());
    // Callbacks belong to the scope they are made in unless they name another owner. When the
    // owner goes, its step and the completion fall silent, but the sequence still reaches the step
    // of the other.
    MakeSequence().Wait(0.2).Append(Log("owner's")).Append({other, Log("other's")}).OnComplete(Log("end"));
  }
  owner = {};
  EXPECT_EQ(Play(3), "transition2 other's2");
}

TEST_F(ControlTest, TimeIsGameTimeUnlessToldOtherwise) {
  Time::SetScale(2);
  Lasting(1, "scaled");
  Lasting(1, "quick").SetSpeed(2);
  Lasting(1, "real").SetRealTime();
  Tween still = Lasting(1, "still").SetSpeed(0);
  EXPECT_EQ(Play(2), "");
  Time::SetScale(0);
  MakeSequence().Append(Log("begins"));
  EXPECT_EQ(Play(4), "");
  Time::SetScale(1);
  // At double scale, two frames bring scaled to 0.4, quick to 0.8 and real to 0.2. At scale 0 only
  // real moves on, to 0.6, and nothing new begins. That leaves quick one frame, real four and
  // scaled six.
  EXPECT_EQ(Play(10), "quick1 begins1 real4 scaled6");
  still.Complete();
  EXPECT_EQ(Play(0), "still0");
}

}  // namespace
}  // namespace tidewheel
