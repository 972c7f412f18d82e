/*
 * Lets random things happen to a tree of objects, also from within the steps of its components,
 * and checks that these steps keep their order. Each Actor writes a letter per step into a life
 * kept in Chaos. Note tests the step against that life and then calls Act, which may hide, move,
 * copy or destroy something and so set off further steps. After a disturbed frame come two quiet
 * ones, and then Check compares the tree with the actors that were updated.
 */
#include <gtest/gtest.h>

#include <map>
#include <random>

#include "engine/object/scene_event.h"
#include "engine/object/world.h"
#include "engine/task/routines.h"
#include "engine/task/waits.h"

// Anything may happen to the tree at any time, also in the steps of those that it happens to. Whatever that
// comes to, each component must see its steps in order, and nobody a thing that is gone.

namespace tidewheel {
namespace {

class Actor;

struct Chaos {
  std::mt19937 random;
  int acts = 0;  // still allowed, or it would never end
  std::vector<Ref<Object>> objects;
  // Keyed by address and erased in the destructor, so that a new actor at the same address starts
  // with an empty life.
  std::map<const Actor*, std::string> lives;  // a letter for each step
  std::vector<const Actor*> updated;
  const Object* original = nullptr;

  int Pick(size_t count) { return static_cast<int>(random() % count); }
  Object* Any() { return objects.empty() ? nullptr : objects[Pick(objects.size())].Get(); }
  void Act(Actor* self);
};
Chaos* chaos = nullptr;

class Actor : public Component {
 public:
  Actor() { chaos->lives[this]; }
  // An actor that was never shown still has an empty life; any other must have ended with '-'.
  ~Actor() override {
    EXPECT_TRUE(Life().empty() || Life().ends_with("-")) << Life();
    chaos->lives.erase(this);
  }
  std::string& Life() const { return chaos->lives.at(this); }

  SceneEvent<> happened;
  Ref<Actor> other;

 private:
  // The caller works out isDue before the letter is added. The letter goes in before Act, since
  // Act may set off further steps of this same actor, whose checks read the life.
  void Note(char step, bool isDue) {
    EXPECT_TRUE(isDue) << Life() << " then " << step;
    Life() += step;
    if (other) {
      EXPECT_TRUE(chaos->lives.contains(other.Get()));
    }
    chaos->Act(this);
  }
  bool Has(char step) const { return Life().find(step) != std::string::npos; }
  // rfind gives npos for a missing letter, and npos + 1 is 0. So "+" gives 0 > 0, false; "+e"
  // gives 2 > 0, true; "+ed" gives 2 > 3, false.
  bool IsEnabled() const { return Life().rfind('e') + 1 > Life().rfind('d') + 1; }
  bool IsDueInFrame() const {
    return IsEnabled() && Has('s') && !Has('-') && IsOn() && GetObject().IsActiveInTree();
  }

  void Created() override {
    // Starts ahead of the note, because the act in there may end this actor, and Destroyed expects
    // the 'x' that this wait leaves when it is cancelled.
    WaitAsync().Forget();
    Note('+', Life().empty() && GetObject().IsActiveInTree());
  }
  void Enabled() override {
    Note('e', Has('+') && !IsEnabled() && !Has('-') && IsRunning());
    // The act within Note may have hidden the object again, so this is asked anew before a routine
    // starts. Stopping the former one by its name keeps it to one loop per actor.
    if (!GetObject().IsActiveInTree()) return;
    GetRoutines().Stop("each frame");
    GetRoutines().Start([this] { return RunAsync(); }, "each frame").Forget();
  }
  void Started() override { Note('s', IsEnabled() && !Has('s')); }
  void Disabled() override { Note('d', IsEnabled() && !Has('-')); }
  void Destroyed() override { Note('-', Has('+') && !IsEnabled() && !Has('-') && Has('x')); }
  void FixedUpdate() override { Note('f', IsDueInFrame()); }
  void Update() override {
    chaos->updated.push_back(this);
    Note('u', IsDueInFrame());
  }
  void LateUpdate() override { Note('l', IsDueInFrame()); }
  void EndOfFrame() override { Note('n', IsDueInFrame()); }

  Task<> WaitAsync() {
    try {
      co_await Forever();
    } catch (const Cancelled&) {
      Note('x', !Has('-'));
    }
  }

  Task<> RunAsync() {
    for (;; co_await NextFrame()) Note('r', GetObject().IsActiveInTree() && !Has('-'));
  }

  BOOST_DESCRIBE_CLASS(Actor, (Component), (happened, other), (), ())
};

void Chaos::Act(Actor* self) {
  if (acts == 0 || Pick(4) == 0) return;
  // Counted before anything is done, as an act can lead through Note back into Act; this bounds
  // the nesting too.
  --acts;
  World& world = World::Get();
  Object* object = self && Pick(2) ? &self->GetObject() : Any();
  if (object && Pick(3) == 0) object = object->Parent();
  Object* target = Any();
  if (!object) object = &world.Make("Made");
  Ref<Object> made = nullptr;
  try {
    switch (Pick(17)) {
      case 0:
        return object->SetActive(false);
      case 1:
      case 2:
        return object->SetActive(true);
      case 3:
        return object->Destroy();
      case 4:
        return object->DestroyNow();
      case 5:
        return object->SetParent(target, Object::Keep::LocalPlace);
      case 6:
        return object->SetIndex(Pick(3));
      case 7:
        return object->SetScene(Pick(2) ? world.Lasting() : world.ActiveScene());
      case 8:
        if (auto* actor = object->Get<Actor>()) object->Remove(*actor);
        return;
      case 9:
        if (auto* actor = object->Get<Actor>()) actor->SetOn(!actor->IsOn());
        return;
      case 10:
        if (auto* actor = object->Get<Actor>()) {
          // The handler destroys the owner of the event while that event is being raised.
          auto destroy = actor->happened.Subscribe([object = Ref(object)] {
            if (object) object->DestroyNow();
          });
          actor->happened.Raise();
        }
        return;
      case 11:
        if (Pick(10) == 0) world.Unload(world.ActiveScene());
        return;
      case 12:
        if (auto* services = object->Get<OwnServices>())
          object->Remove(*services);
        else
          object->Add<OwnServices>();
        return;
      case 13:
        made = &world.Copy(target ? *target : *original, object);
        break;
      case 14:
        made = &world.Copy(*original, object);
        break;
      default:
        made = &world.Make("Made", object);
        made->Add<Actor>().other = target ? target->Get<Actor>() : nullptr;
    }
  } catch (const std::exception&) {
    // Below itself, or into what is going: refused.
  }
  if (made) objects.push_back(made);
}

// When nothing is going on: who is enabled, in the order of the tree.
void Check(const Object& object, bool parentShown, std::vector<const Actor*>& enabled) {
  bool shown = parentShown && object.IsActive();
  EXPECT_EQ(object.IsActiveInTree(), shown);
  for (Component* component : object.Components()) {
    EXPECT_EQ(component->IsRunning(), shown && component->IsOn());
    auto* actor = dynamic_cast<const Actor*>(component);
    if (!actor) continue;
    EXPECT_TRUE(!shown || actor->Life().starts_with('+')) << actor->Life();
    // Parents come before children, and components in their order on the object; the updates must
    // have run in the same order.
    if (actor->IsRunning()) enabled.push_back(actor);
  }
  for (const Object* child : object.Children()) {
    EXPECT_EQ(child->Parent(), &object);
    EXPECT_EQ(child->GetScene(), object.GetScene());
    Check(*child, shown, enabled);
  }
}

TEST(Chaos, EachLifeIsInOrder) {
  size_t steps = 0;
  for (int seed = 900; seed < 1020; ++seed) {  // some of these have found faults
    SCOPED_TRACE(seed);
    // Declared before the world and so destroyed after it, since the destructors of the actors
    // still write to lives.
    Chaos now;
    now.random.seed(seed);
    chaos = &now;
    Loop loop;
    Container app;
    {
      World world(loop, app);
      Object& original = world.MakeTemplate("Original");
      original.Add<Actor>().other = &world.MakeTemplate("Child", &original).Add<Actor>();
      now.original = &original;
      for (int frame = 0; frame < 20 && !testing::Test::HasFailure(); ++frame) {
        if (world.Scenes().size() < 2) world.AddScene("Scene");
        // This loop and the steps in the frame after it share the 30 acts. It ends with a chance
        // of 1 in 6 each time, which makes 5 calls on average.
        for (now.acts = 30; now.Pick(6);) now.Act(nullptr);
        loop.Frame(0.02);

        std::erase_if(now.objects, [](auto& object) { return !object; });
        now.acts = 0;
        loop.Frame(0.02);  // what was destroyed too late for the frame before goes here
        now.updated.clear();
        loop.Frame(0.02);
        std::vector<const Actor*> enabled;
        for (const Object* root : world.Lasting().Roots()) Check(*root, true, enabled);
        for (const Scene* scene : world.Scenes()) {
          for (const Object* root : scene->Roots()) Check(*root, true, enabled);
        }
        EXPECT_EQ(now.updated, enabled);
      }
      for (auto& [actor, life] : now.lives) steps += life.size();
      // Lets the end of the world be disturbed as well. No actor may be left after it, those of
      // the templates included.
      now.acts = 10;
    }
    EXPECT_TRUE(now.lives.empty());
    if (testing::Test::HasFailure()) break;
  }
  EXPECT_GT(steps, 10'000);
}

}  // namespace
}  // namespace tidewheel
