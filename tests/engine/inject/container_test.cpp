/*
 * Checks how a container makes, shares, initialises and ends its services. Some services write to
 * `events` at the stages of their lives, so that one string shows the order across several of
 * them; a test clears it before the part it compares. Constructor parameters are filled by type,
 * and a binding can be narrowed to some askers, made anew in children or taken from outside. The
 * later tests cover failures, services made after Start and objects the container does not own.
 */
#include "engine/inject/container.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/inject/injected.h"

namespace tidewheel {
namespace {

// For a clock, "clock " is its construction, "clock! " Initialize, "clock. " Dispose and "~clock "
// its destruction.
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
  Owner(Clock& clock, Container& container) : clock(clock), container(container) {}
  Clock& clock;
  Container& container;
};

// Its parameters ask in different ways: for a service, a value, a pointer that is null when
// nothing is bound, all services of a type, and a Lazy on itself, which is followed only in Greet,
// once construction is over. One clock and the value 7 turn "Ann" into "Ann17".
struct Greeter : Scoped, IGreeter, IInitializable, IDisposable {
  Greeter(Clock& clock, const std::string& name, Owner* none, std::vector<Clock*> clocks, Lazy<IGreeter> self,
          int times)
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
    // The string was bound for Greeter only, so a lookup that names no asker does not find it.
    EXPECT_EQ(scene.Find<std::string>(), nullptr);
  }
  // Greeter is bound first, but the Clock it takes has to be constructed before it. Dispose and
  // destruction run against the order of construction.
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
  // Owner is bound in app, so it gets app's clock and container even when scene asks for it.
  EXPECT_EQ(&scene.Get<Owner>().clock, &app.Get<Clock>());
  EXPECT_EQ(&scene.Get<Owner>().container, &app);
  EXPECT_EQ(scene.All<Clock>(), std::vector{&scene.Get<Clock>()});
  EXPECT_THROW(app.Get<IGreeter>(), std::runtime_error);
}

struct ISource {
  virtual ~ISource() = default;
};
template <char name>
struct Source : Scoped, ISource {
  std::string Name() const { return {name}; }
};
struct Reader : Scoped {
  explicit Reader(std::vector<ISource*> sources) : sources(std::move(sources)) {}
  std::vector<ISource*> sources;
};
struct ChoosyReader : Reader {
  using Reader::Reader;
};

TEST(Container, BindingsForSomeOnly) {
  Container app;
  app.Bind<Source<'a'>>().As<ISource>();
  app.Bind<Source<'b'>>().As<ISource>().NotFor<ChoosyReader>();
  app.Bind<Source<'c'>>().As<ISource>().For<ChoosyReader>();
  // Appears in neither list below, since ISource already has bindings at this point.
  app.Bind<Source<'d'>>().As<ISource>().IfMissing();
  app.Bind<Reader>();
  app.Bind<ChoosyReader>().EachTime();
  ISource *a = &app.Get<Source<'a'>>(), *b = &app.Get<Source<'b'>>();
  // The mark stands for the asker, which a binding made with For depends on.
  ISource* c = &app.Get<Source<'c'>>(&typeMark<ChoosyReader>);
  EXPECT_EQ(app.Get<Reader>().sources, (std::vector{a, b}));
  EXPECT_EQ(app.Get<ChoosyReader>().sources, (std::vector{a, c}));
  EXPECT_NE(&app.Get<ChoosyReader>(), &app.Get<ChoosyReader>());
  // Of a and b, which apply to this asker, the one bound last wins.
  EXPECT_EQ(&app.Get<ISource>(), b);

  InjectedAll<ISource> all;
  InjectedIfBound<Owner> none;
  Injected<ISource> one;
  EXPECT_TRUE(all.Fill(app, &typeMark<ChoosyReader>) && none.Fill(app) && one.Fill(app));
  EXPECT_EQ(all.Get(), (std::vector{a, c}));
  EXPECT_FALSE(none);
  EXPECT_EQ(one.Get(), b);
}

struct Broken : Scoped, IInitializable {
  Broken() { throw std::runtime_error("no disk"); }
  void Initialize() override {}
};
struct NeedsBroken : Scoped {
  explicit NeedsBroken(Broken&) {}
};
// Hen needs Nest, Nest needs Egg and Egg needs Hen: no order of construction can satisfy this
// circle.
struct Hen;
struct Egg : Scoped {
  explicit Egg(Hen& hen) {}
};
struct Nest : Scoped {
  explicit Nest(Egg& egg) {}
};
struct Hen : Scoped {
  explicit Hen(Nest& nest) {}
};

TEST(Container, WhatCanNotBeMadeSaysWhy) {
  std::string logged;
  auto before = SetLogListener([&](LogLevel, std::string_view, std::string_view text) { logged += text; });
  Container app;
  app.Bind<Broken>();
  app.Bind<Clock>();
  app.Bind<NeedsBroken>();
  app.Bind<Hen>();
  app.Bind<Nest>();
  app.Bind<Egg>();
  events.clear();
  // Start logs the failure of Broken and still makes the clock, while Get below throws the reason
  // to its caller.
  app.Start();
  SetLogListener(before);
  EXPECT_TRUE(logged.ends_with("Broken: no disk")) << logged;
  EXPECT_EQ(events, "clock clock! ");

  auto failure = [](auto get) -> std::string {
    try {
      get();
    } catch (const std::exception& e) {
      std::string text = e.what();
      // 34 is the length of the prefix. A message can name several types, so the search repeats
      // until none is left.
      for (size_t at; (at = text.find("tidewheel::(anonymous namespace)::")) != text.npos;)
        text.erase(at, 34);
      return text;
    }
    return "none";
  };
  EXPECT_EQ(failure([&] { app.Get<NeedsBroken>(); }), "NeedsBroken: Broken: no disk");
  EXPECT_EQ(failure([&] { app.Get<Nest>(); }),
            "Nest needs Egg needs Hen needs Nest again: one of them has to take a Lazy");
  EXPECT_EQ(failure([&] { app.Get<Owner>(); }), "nothing is bound as Owner");
}

TEST(Container, AServiceThatIsMadeLateIsWhole) {
  struct Late : Scoped, IInitializable {
    Late(Clock&) { events += "late "; }
    void Initialize() override { events += "late! "; }
    ScopeRef madeIn;
  };
  struct Window : Scoped {};

  Container app;
  app.Start();
  app.Bind<Clock>();
  app.Bind<Late>();
  events.clear();
  Late* late = nullptr;
  {
    Owned<Window> window(std::in_place);
    // Late is first asked for while the window's scope is entered; the window is gone before
    // madeIn is checked.
    Scope::Enter enter(window->GetScope());
    late = &app.Get<Late>();
  }
  EXPECT_EQ(events, "clock clock! late late! ");
  EXPECT_FALSE(late->madeIn->HasEnded());  // not the scope of who happened to ask first
}

TEST(Container, WhatLivesElsewhereMayGo) {
  Owned<Clock> hall;
  Container app;
  app.BindFrom<Clock>([&](Container&) { return hall.Get(); });
  app.Start();
  EXPECT_THROW(app.Get<Clock>(), std::runtime_error);
  hall = MakeOwned<Clock>();
  Injected<Clock> clock;
  Lazy<Clock> lazy(app);
  EXPECT_TRUE(clock.Fill(app));
  EXPECT_EQ(clock.Get(), hall.Get());
  EXPECT_EQ(&*lazy, hall.Get());
  // Both handles throw while there is no clock. Once there is a new one, the Lazy finds it without
  // being set up again.
  hall = {};
  EXPECT_FALSE(clock);
  EXPECT_THROW(*clock, std::runtime_error);
  EXPECT_THROW(*lazy, std::runtime_error);
  hall = MakeOwned<Clock>();
  EXPECT_EQ(&app.Get<Clock>(), hall.Get());
  EXPECT_EQ(&*lazy, hall.Get());
  // Emptied before the events are cleared, so that whatever is recorded afterwards would come from
  // End.
  hall = {};
  events.clear();
  app.End();
  EXPECT_EQ(events, "");
}

}  // namespace
}  // namespace tidewheel
