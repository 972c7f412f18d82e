/*
 * Runs sequences, timers and repeated tasks, and the slider and bubble animations, on a loop that
 * the tests advance by hand. Measured times are therefore compared with a tolerance of 0.05 s. The
 * fixture loads a slider and an inactive bubble for each test; the slider also serves as the owner
 * of the routines.
 */
#include "core/scene/sequences.h"

#include "tests/core/stage.h"

namespace tidewheel::core {
namespace {

class SequencesTest : public CoreTest {
 protected:
  SequencesTest() {
    Load(Box("Bar", {0, 0, 100, 10}, R"(,"Slider":{})") + "," +
         Box("Bubble", {0, 50, 100, 50}, R"(,"active":false,"AlphaGroup":{})"));
    bar = Get<Slider>("Bar");
    bubble = bar->GetObject().Parent()->FindChild("Bubble")->Get<AlphaGroup>();
  }

  Ref<Slider> bar;
  Ref<AlphaGroup> bubble;
};

// It goes on 0.8 s after the routine, whatever ends that.
TEST_F(SequencesTest, WaitsForRoutines) {
  // A routine of 2 s that is left alone lets the callback run at 2.8 s. Hiding or destroying its
  // owner after 1 s ends it there, so the callback comes at 1.8 s.
  struct {
    const char* what;
    std::function<void()> end;
    double after;
  } cases[] = {
      {"done", [] {}, 2},
      {"hidden", [&] { bar->GetObject().SetActive(false); }, 1},
      {"destroyed", [&] { bar->GetObject().DestroyNow(); }, 1},
      {"gone before", [] {}, 0},
  };
  for (auto& c : cases) {
    double begun = Time::Now(), ended = 0;
    MakeSequence().Append(StartRoutineToSequence(*bar, []() -> Task<> { co_await Seconds(2); })).Append([&] {
      ended = Time::Now() - begun;
    });
    loop.Advance(1);
    c.end();
    loop.Advance(3);
    EXPECT_NEAR(ended, c.after + 0.8, 0.05) << c.what;
    if (!bar) break;
    bar->GetObject().SetActive(true);
  }
}

// What it does later doesn't cut the next pause short.
TEST_F(SequencesTest, GoesOnAfterWorkThatHasFailed) {
  std::vector<Resume> resumes;
  bool hasEnded = false;
  TweenSequence sequence = MakeSequence();
  // This step never calls its resume. It throws after 1 s, and that failure has to release the
  // pause, or the second step would never add its own resume.
  AppendCallbackAndPause(sequence, [&](Resume resume) -> Task<> {
    resumes.push_back(resume);
    co_await Seconds(1);
    throw std::runtime_error("the window is broken");
  });
  AppendCallbackAndPause(sequence, [&](Resume resume) { resumes.push_back(resume); });
  sequence.Append([&] { hasEnded = true; });
  loop.Advance(2);
  ASSERT_EQ(resumes.size(), 2);
  // The first pause is over by now, so its resume must do nothing; only the second one's own
  // resume lets the sequence end.
  resumes[0]();
  loop.Advance(2);
  EXPECT_FALSE(hasEnded);
  resumes[1]();
  loop.Advance(0.9);
  EXPECT_TRUE(hasEnded);
}

TEST_F(SequencesTest, Workflow) {
  std::string told;
  auto tell = [&](char what) { return [&told, what] { told += what; }; };
  // Nothing runs before Play, hence no letters after the first 3 s. Then the sequences follow one
  // another: side by side, 'b' would come first, as 'a' waits for 1 s.
  TweenSequence all =
      CreateWorkflow({MakeSequence().Wait(1).Append(tell('a')), MakeSequence().Append(tell('b'))});
  Delay(0.5, tell('-'));
  OnTimer(tell('.'), 1, 2);
  loop.Advance(3);
  EXPECT_EQ(told, "-..");
  all.Play();
  loop.Advance(1.1);
  EXPECT_EQ(told, "-..ab");

  int times = 0;
  // The first run comes at once, within the call. The 2.5 s after it add two more at 1 s and 2 s,
  // and after Cancel the count stays at 3.
  Task<> repeated = WaitAndExcute([&] { ++times; }, 1);
  EXPECT_EQ(times, 1);
  loop.Advance(2.5);
  repeated.Cancel();
  loop.Advance(2);
  EXPECT_EQ(times, 3);
}

TEST_F(SequencesTest, TheBarFillsUp) {
  struct {
    float from, to;
    int fills;
    double seconds;
  } cases[] = {{0, 0.5, 0, 1.3}, {0.6, 0.4, 0, 0}, {0.5, 0.25, 2, 4.4}};
  // With fills the bar may end lower than it began, 0.5 to 0.25 in 4.4 s. With none, a lower
  // target is set without any animation, as 0.6 to 0.4 takes 0 s.
  for (auto& c : cases) {
    bar->SetValue(c.from);
    Tween change = RenderChangeOver(c.fills, bar, c.to);
    double begun = Time::Now();
    loop.RunUntil([&] { return !change.IsActive(); }, 10);
    EXPECT_NEAR(Time::Now() - begun, c.seconds, 0.05) << c.to;
    EXPECT_FLOAT_EQ(bar->GetValue(), c.to);
  }
  RenderChange(bar, 0.1f);  // never down
  loop.Advance(1);
  EXPECT_FLOAT_EQ(bar->GetValue(), 0.25);
}

TEST_F(SequencesTest, Bubble) {
  Object& object = bubble->GetObject();
  Task<> shown = ShowBubbleAsync(bubble);
  loop.Advance(0.4);
  EXPECT_TRUE(object.IsActive());
  EXPECT_EQ(bubble->GetAlpha(), 1);
  EXPECT_EQ(object.LocalScale(), Vector3(1, 1, 1));
  loop.Advance(4.3);
  EXPECT_EQ(shown.Status(), TaskStatus::Done);
  EXPECT_FALSE(object.IsActive());

  CancelSource cancel;
  shown = ShowBubbleAsync(bubble, cancel.Token());
  loop.Advance(2);
  // Cancelling hides the bubble within the call, without a frame. A token that is cancelled
  // beforehand keeps it from showing at all.
  cancel.Cancel();
  EXPECT_FALSE(object.IsActive());
  EXPECT_EQ(shown.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(ShowBubbleAsync(bubble, cancel.Token()).Status(), TaskStatus::Cancelled);
  EXPECT_FALSE(object.IsActive());
}

}  // namespace
}  // namespace tidewheel::core
