/*
 * Plays clips on a small scene, a Chest with a Lid, and checks what is shown after a counted
 * number of frames. Clips are entered by name in the fixture, Show builds a scene whose animator
 * refers to them, and Frames moves time on by a tenth of a second each. The Lid's own turn of 10
 * and the Chest's own place differ from what the clips set, so it shows whether a clip or the
 * scene has the last word. Events of the clips call methods of Chest, which write to a shared
 * string.
 */
#include "engine/animate/animator.h"

#include "engine/base/log.h"
#include "engine/ui/graphics/image.h"
#include "tests/engine/animate/clips.h"

namespace tidewheel {
namespace {

// What the events have called, in order. It outlives a test, so the fixture clears it.
std::string told;

// The target of the clips' events. They name its methods as text, so a method has to be in the
// description below to be called.
class Chest : public Component {
 public:
  void Creak() { told += "creak "; }
  void Sing(std::string_view sound) { told += fmt::format("{} ", sound); }
  void Break() { GetObject().DestroyNow(); }
  void Hide() { GetObject().SetActive(false); }
  BOOST_DESCRIBE_CLASS(Chest, (Component), (Creak, Sing, Break, Hide), (), ())
};

class AnimatorTest : public ClipsTest {
 protected:
  AnimatorTest() {
    types.Add<Chest>();
    clips["open"] = R"({"tracks":{"Lid":{"turn":[[0,0],[1,90]],"Image.color":[[0,"#ffffff"],[1,"#000000"]]}},
                        "events":[{"at":0,"call":"Creak"},{"at":0.5,"call":"Sing","with":"music"},
                                  {"at":1,"call":"Creak"}]})";
    clips["shake"] = R"({"repeats":true,"tracks":{".":{"at":[[0,[0,0]],[0.4,[40,0]]],"scale":[[0,2]]}}})";
    clips["hide"] = R"({"tracks":{"Lid":{"active":[[0,true],[0.5,false]]}}})";
    told.clear();
  }
  // Replaces the scene, so the references are looked up anew. The text in more goes into the
  // Animator right behind its states and has to begin with a comma.
  void Show(const std::string& states, const std::string& more = "") {
    Load(R"({"name":"Chest","at":[5,6],"size":[10,10],"Chest":{},"Animator":{"states":{)" + states + "}" +
         more + R"(},"children":[{"name":"Lid","turn":10,"Image":{}}]})");
    chest = Find("Chest");
    lid = Find("Lid");
    animator = chest->Get<Animator>();
  }
  // Rounded to whole degrees, which hides the small errors of adding up frames. Angles are within
  // one turn: -14 reads as 346.
  float Turn() { return std::round(lid->LocalAngles().z); }

  Ref<Object> chest, lid;
  Ref<Animator> animator;
};

TEST_F(AnimatorTest, PlaysAState) {
  Show(R"("Closed":{},"Open":{"clip":"open","speed":2},"Shake":{"clip":"shake"})");
  EXPECT_EQ(Turn(), 10);
  animator->Play("Open");
  // The clip is one second long and the state plays it at speed 2.
  EXPECT_EQ(animator->Length(), 0.5) << "known at once";
  EXPECT_EQ(Turn(), 0) << "and shown at once";
  Frames(2);
  // Two frames at double speed reach 0.4 of the clip, and 0.4 of 90 degrees is 36.
  EXPECT_EQ(Turn(), 36);
  EXPECT_NEAR(lid->Get<Image>()->GetColor().r, 0.6f, 0.01f);
  EXPECT_EQ(told, "creak ");
  Frames(4);
  EXPECT_EQ(Turn(), 90);
  EXPECT_EQ(told, "creak music creak ");

  lid->SetLocalAngles({0, 0, 45});
  Frames(2);
  EXPECT_EQ(Turn(), 45) << "its clip has ended";

  // The 45 set by hand is not what comes back, but the 10 from before the first clip.
  animator->Play("Shake");
  EXPECT_EQ(Turn(), 10) << "what the new clip doesn't move is as it was before";
  EXPECT_EQ(lid->Get<Image>()->GetColor(), Color());
  EXPECT_EQ(chest->LocalScale(), Vector3(2, 2, 2));
  // Half a second into a clip of 0.4 that repeats is 0.1 into the second round, a quarter of the
  // way to 40.
  Frames(5);
  EXPECT_NEAR(chest->AnchoredPosition().x, 10, 0.1f) << "round again";

  animator->PutBack();
  EXPECT_EQ(chest->AnchoredPosition(), Vector2(5, 6));
  EXPECT_EQ(chest->LocalScale(), Vector3(1, 1, 1));
}

// Each letter is the state after one frame. A way without conditions waits for the end of the
// clip, hence ten times A before B, while one with conditions is taken in the first frame in which
// they all hold. A trigger is used up: back is set together with go, yet must not lead from B to A
// in a later frame.
TEST_F(AnimatorTest, ChangesItsStateByItself) {
  struct {
    const char* what;
    const char *next, *fromAny;
    std::function<void()> act;
    const char* states;  // in each of the next frames
  } cases[] = {
      {"at the end", R"({"to":"B"})", "", [] {}, "AAAAAAAAAAB"},
      {"a trigger, once", R"({"to":"B","when":["go"]})", R"({"to":"A","when":["back"]})",
       [&] {
         animator->SetTrigger("go");
         animator->SetTrigger("back");
       },
       "BBBBBBBBBBB"},
      {"taken back", R"({"to":"B","when":["go"]})", "",
       [&] {
         animator->SetTrigger("go");
         animator->ResetTrigger("go");
       },
       "AAAAAAAAAAA"},
      {"while it holds", R"({"to":"B","when":["open","idle = 3","speed > 0.5"]})",
       R"({"to":"C","when":["!open"]})",
       [&] {
         animator->SetValue("open", true);
         animator->SetValue("idle", 3);
         animator->SetValue("speed", 0.7f);
       },
       "BBBBBBBBBBB"},
      {"one doesn't hold", R"({"to":"B","when":["open","idle = 3"]})", "",
       [&] { animator->SetValue("open", true); }, "AAAAAAAAAAA"},
      {"it begins so", R"({"to":"B","when":["first < -1"]})", "", [] {}, "BBBBBBBBBBB"},
      {"round in a circle", R"({"to":"B","when":["!never"]})", R"({"to":"A","when":["!never"]})", [] {},
       nullptr},
  };
  for (auto& c : cases) {
    // A new scene for each case, so no trigger or value is left from the one before.
    Show(fmt::format(R"("A":{{"clip":"open","next":[{}]}},"B":{{}},"C":{{}})", c.next),
         fmt::format(R"(,"fromAny":[{}],"values":{{"first":-2}})", c.fromAny));
    c.act();
    std::string states;
    for (int i = 0; i < 11; ++i) {
      Frames(1);
      states += animator->State();
    }
    // The circle has no expected states, since A and B lead to each other without end; the case
    // only asks that each frame comes to its end.
    if (c.states) EXPECT_EQ(states, c.states) << c.what;
  }
}

TEST_F(AnimatorTest, FadesFromWhereThingsAre) {
  Show(R"("Open":{"clip":"open"},"Closed":{},"Hidden":{"clip":"hide"})");
  Frames(20);
  animator->CrossFade("Closed", 0.4);
  std::vector<float> turns;
  for (int i = 0; i < 6; ++i) {
    Frames(1);
    turns.push_back(Turn());
  }
  // From 90 to the Lid's own 10 in four frames is 20 degrees a frame.
  EXPECT_THAT(turns, testing::ElementsAre(70, 50, 30, 10, 10, 10));
  animator->Play("Hidden");
  Frames(6);
  EXPECT_FALSE(lid->IsActive());
  animator->Play("Closed");
  // Play puts back whether the Lid is active too, without waiting for a frame.
  EXPECT_TRUE(lid->IsActive());
}

TEST_F(AnimatorTest, FadesTurnTheShortWay) {
  clips["lean"] = R"({"tracks":{"Lid":{"turn":[[0,-22]]}}})";
  clips["spin"] = R"({"tracks":{"Lid":{"turn":[[0,0],[0.4,328]]}}})";
  Show(R"("Lean":{"clip":"lean"},"Closed":{},"Spin":{"clip":"spin"})");
  // From -22 to 10 the short way leads up through zero, 8 degrees a frame. Spin moves on while the
  // fade runs: it is at 82, 164, 246 and 328. The way to 164 is 186 degrees, more than half a
  // turn, yet the fade keeps the direction it began with: -22 + 186 / 2 = 71. Choosing the short
  // way anew in each frame would make the Lid jump.
  struct {
    const char* to;
    std::vector<float> turns;
  } cases[] = {{"Closed", {346, 354, 2, 10}}, {"Spin", {4, 71, 179, 328}}};
  for (auto& c : cases) {
    animator->Play("Lean");
    animator->CrossFade(c.to, 0.4);
    std::vector<float> turns;
    for (size_t i = 0; i < c.turns.size(); ++i) {
      Frames(1);
      turns.push_back(Turn());
    }
    EXPECT_EQ(turns, c.turns) << c.to;
  }
}

TEST_F(AnimatorTest, PlaysAtAnySpeed) {
  Show(R"("Open":{"clip":"open","speedBy":"speed"})");
  // One frame now covers ten seconds and leaps over the whole clip; its events must still be
  // called, once each and in order.
  animator->SetSpeed(100);
  Frames(2);
  EXPECT_EQ(Turn(), 90);
  EXPECT_EQ(told, "creak music creak ") << "nothing is left out";

  animator->SetSpeed(1);
  animator->SetValue("speed", -1);
  animator->Play("Open");
  EXPECT_EQ(Turn(), 90) << "backwards, from the end";
  // Six tenths back from the end leaves 0.4 of the clip, and nine more frames stop at its start.
  Frames(6);
  EXPECT_EQ(Turn(), 36);
  Frames(9);
  EXPECT_EQ(Turn(), 0);
}

TEST_F(AnimatorTest, SwitchedOffAndHidden) {
  Show(R"("Closed":{},"Open":{"clip":"open","next":[{"to":"Closed","when":["close"]}]})");
  animator->Play("Open");
  Frames(6);
  animator->SetOn(false);
  Frames(5);
  EXPECT_EQ(Turn(), 54) << "it stays";
  animator->Play("Open");
  animator->Evaluate(0);
  EXPECT_EQ(Turn(), 0) << "it can be set all the same";
  animator->Evaluate(0.2);
  EXPECT_EQ(Turn(), 18);
  animator->SetOn(true);
  Frames(2);
  // It goes on from where Evaluate left it: 0.2 and two frames make 0.4.
  EXPECT_EQ(Turn(), 36);

  // Hiding returns the animator to its first state and drops the triggers. A state played while it
  // is hidden holds, though: had the trigger been kept, Open would go on to Closed within the four
  // frames.
  animator->SetTrigger("close");
  chest->SetActive(false);
  chest->SetActive(true);
  EXPECT_EQ(animator->State(), "Closed") << "hidden, it begins anew";
  EXPECT_EQ(Turn(), 10);
  chest->SetActive(false);
  animator->Play("Open");
  chest->SetActive(true);
  Frames(4);
  EXPECT_EQ(animator->State(), "Open") << "what was forgotten is the trigger";

  // The event that hides the Chest falls on the end of the clip, where the way to Open would be
  // taken as well. Starting anew has to win.
  clips["out"] = R"({"tracks":{"Lid":{"turn":[[0,0],[0.2,90]]}},"events":[{"at":0.2,"call":"Hide"}]})";
  Show(R"("Out":{"clip":"out","next":[{"to":"Open"}]},"Open":{"clip":"open"})");
  Frames(3);
  EXPECT_FALSE(chest->IsActive());
  chest->SetActive(true);
  EXPECT_EQ(animator->State(), "Out") << "also when its own clip hides it";
}

TEST_F(AnimatorTest, SurvivesWhatIsMissing) {
  std::string log;
  LogListener before = SetLogListener(
      [&](LogLevel, std::string_view, std::string_view text) { log += fmt::format("{}\n", text); });
  // The tracks that can't be played are told and left out, while turn in the same clip still
  // works. Break and Creak are due at the same time, and after the first there is no Chest left to
  // creak.
  clips["odd"] =
      R"({"tracks":{"Gone":{"at":[[0,[1,1]]]},"Lid":{"Text.size":[[0,1]],"Image.sprite":[[0,1]],"turn":[[0,9]]}},
                     "events":[{"at":0.1,"call":"Break"},{"at":0.1,"call":"Creak"}]})";
  Show(R"("Odd":{"clip":"odd"},"Open":{"clip":"open"})");
  EXPECT_EQ(Turn(), 9);
  animator->Play("Nowhere");
  animator->SetTrigger("nothing");
  EXPECT_EQ(animator->State(), "Odd");
  // The clip is still moving the Lid, so the next frames meet a target that is gone.
  lid->DestroyNow();
  Frames(3);
  EXPECT_FALSE(animator) << "a clip may destroy its own object";
  EXPECT_EQ(told, "");
  // The listener writes to a string of this test and must not outlive it.
  SetLogListener(before);
  EXPECT_EQ(log, R"(a clip moves "Gone", which is not there
a clip can't be played in whole: Chest/Lid has no "Text.size"
a clip can't be played in whole: Chest/Lid has no "Image.sprite" that is made of numbers
there is no state "Nowhere"
no state asks for "nothing"
)");
}

}  // namespace
}  // namespace tidewheel
