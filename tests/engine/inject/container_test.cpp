#include "engine/inject/container.h"

#include <gtest/gtest.h>

namespace tidewheel {
namespace {

std::string events;

struct IGreeter {
  virtual ~IGreeter() = default;
  virtual std::string Greet() = 0;
};

struct Clock : Scoped, IInitializable, IDisposable {
  Clock() { events += "clock "; }
  ~Clock() override { events += "~clock "; }
  void Initialize() override { events += "clock! "; }
  void Dispose() override { events += "clock. "; }
};

struct Owner : Scoped {
  explicit Owner(Clock& clock) : clock(clock) {}
  Clock& clock;
};

struct Greeter : Scoped, IGreeter, IInitializable, IDisposable {
  Greeter(Clock& clock, const std::string& name, Container* none, std::vector<Clock*> clocks,
          Lazy<IGreeter> self, int times)
      : name(name + std::to_string(clocks.size()) + std::to_string(times)), self(self) {
    events += none ? "wrong" : "greeter ";
  }
  ~Greeter() override { events += "~greeter "; }
  void Initialize() override { events += "greeter! "; }
  void Dispose() override { events += "greeter. "; }
  std::string Greet() override { return &*self == this ? "hello " + name : "another"; }
  std::string name;
  Lazy<IGreeter> self;
};

TEST(Container, ConstructsAllThenInitialisesAndEndsInReverse) {
  events.clear();
  {
    Container app;
    app.Bind<Greeter>().As<IGreeter>();
    app.Bind<Clock>();
    app.BindValue(std::string("Ann")).For<Greeter>();
    app.BindValue(7);
    app.Start();
    Container scene(&app);
    EXPECT_EQ(scene.Get<IGreeter>().Greet(), "hello Ann17");
    EXPECT_EQ(scene.Find<std::string>(), nullptr);
  }
  EXPECT_EQ(events, "clock greeter greeter! clock! greeter. clock. ~greeter ~clock ");
}

TEST(Container, TheNearestBindingCounts) {
  Container app;
  app.Bind<Clock>().IntoChildren();
  app.Bind<Owner>();
  app.BindValue(1);
  Container scene(&app);
  scene.BindValue(2);
  scene.BindValue(3).IfMissing();
  EXPECT_EQ(scene.Get<int>(), 2);
  EXPECT_EQ(app.Get<int>(), 1);
  EXPECT_NE(&scene.Get<Clock>(), &app.Get<Clock>());
  EXPECT_EQ(&scene.Get<Owner>().clock, &app.Get<Clock>());
  EXPECT_THROW(app.Get<IGreeter>(), std::runtime_error);
}

}  // namespace
}  // namespace tidewheel
