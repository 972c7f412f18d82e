/*
 * Checks in which order components are created, enabled, started, updated and destroyed, and what
 * the references in a copy lead to. Each Probe adds its label and a sign for the step to one
 * shared text, which the fixture empties before each test. Starting, updating and the end of a
 * destroyed object wait for loop.Frame, so the place of those calls decides what the text holds.
 */
#include <gtest/gtest.h>

#include "engine/inject/injected.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

std::string steps;

struct Service : Scoped {
  std::string name = "service";
};

class Probe : public Component {
 public:
  std::string label;
  Ref<Probe> friendly;
  Injected<Service> service;
  int runs = 0;

 private:
  void Note(const char* step) { steps += label + step + " "; }
  void Created() override { Note(service ? "+" : "?"); }
  void Enabled() override { Note("e"); }
  void Started() override { Note("s"); }
  void Update() override { ++runs; }
  void Disabled() override { Note("d"); }
  void Destroyed() override { Note("-"); }

  BOOST_DESCRIBE_CLASS(Probe, (Component), (label, friendly, service), (), ())
};

class Life : public testing::Test {
 protected:
  Life() {
    steps.clear();
    app.Bind<Service>();
  }
  // The label is set after Add has returned, so steps that run within Add are noted without it.
  // Labels on a template are there from the first step of its copy.
  Probe& Add(Object& object, std::string label) {
    Probe& probe = object.Add<Probe>();
    probe.label = std::move(label);
    return probe;
  }

  Loop loop;
  Container app;
  World world{loop, app};
};

TEST_F(Life, HiddenObjectsAreCreatedAtTheirFirstShowing) {
  Object& original = world.MakeTemplate("Window");
  Add(original, "a");
  Object& hidden = world.MakeTemplate("Row", &original);
  Add(hidden, "b");
  hidden.SetActive(false);

  Object& window = world.Copy(original);
  EXPECT_EQ(steps, "a+ ae ");
  loop.Frame(0.01);
  window.FindChild("Row")->SetActive(true);
  EXPECT_EQ(steps, "a+ ae as b+ be ");
  window.SetActive(false);
  // No frame lies between hiding and showing, so b is enabled twice before it is started, once, in
  // the next frame.
  window.SetActive(true);
  EXPECT_EQ(steps, "a+ ae as b+ be ad bd ae be ");
  loop.Frame(0.01);
  EXPECT_EQ(steps, "a+ ae as b+ be ad bd ae be bs ");
  Ref<Probe> probe = window.Get<Probe>();
  EXPECT_EQ(probe->runs, 2);
  steps.clear();
  window.Destroy();
  EXPECT_TRUE(probe);
  loop.Frame(0.01);
  EXPECT_FALSE(probe);
  EXPECT_EQ(steps, "ad bd a- b- ");
}

TEST_F(Life, AComponentAddedLaterRunsToo) {
  Object& object = world.Make("Window");
  Add(object, "a");
  loop.Frame(0.01);
  Probe& late = Add(object, "b");
  loop.Frame(0.01);
  EXPECT_EQ(late.runs, 1);
}

TEST_F(Life, ACopyRefersToItself) {
  Object& live = world.Make("Live");
  Object& child = world.Make("Child", &live);
  Probe& outside = Add(world.Make("Outside"), "o");
  Add(live, "a").friendly = &Add(child, "b");
  child.Get<Probe>()->friendly = &outside;

  Object& copy = world.Copy(live);
  Probe* inner = copy.FindChild("Child")->Get<Probe>();
  EXPECT_EQ(copy.Get<Probe>()->friendly.Get(), inner);
  EXPECT_NE(inner, child.Get<Probe>());
  EXPECT_EQ(inner->friendly.Get(), &outside);

  // Live has two probes by now, and copying one of them must return its counterpart, not the first
  // in the copy.
  EXPECT_EQ(world.Copy(Add(live, "second")).label, "second") << "the same one of several";
}

}  // namespace
}  // namespace tidewheel
