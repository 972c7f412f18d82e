/*
 * Checks how many particles fly, how they look and where they are, on a small stage whose picture
 * is read as rows of letters. Emitter loads a canvas with one emitter that does not start by
 * itself, so a test decides when time begins for it by calling Play. Each test then moves the loop
 * by known times and counts or draws what is there.
 */
#include "engine/particles/particles.h"

#include "engine/base/random.h"
#include "tests/engine/ui/stage.h"

namespace tidewheel {
namespace {

class ParticlesTest : public StageTest {
 protected:
  ParticlesTest() { AddParticleTypes(types); }
  // In the middle of the screen, and not yet playing.
  Particles& Emitter(const std::string& fields, const std::string& more = "") {
    // A test may call this repeatedly, and objects are found by name, so the canvas from before
    // has to be gone first.
    if (Object* before = world.FindByName("Canvas")) before->DestroyNow();
    Load(CanvasWith(R"({"name":"Emitter","size":[0,0],"Particles":{"playsWhenShown":false,"fadeOut":0,)" +
                    fields + "}" + more + "}"));
    return Get<Particles>("Emitter");
  }
};

TEST_F(ParticlesTest, AsManyFlyHoweverLongTheFramesAre) {
  struct {
    const char* fields;
    size_t flying;  // after 2.4 seconds
    bool isEmitting;
  } cases[] = {
      {R"("burst":5,"life":3)", 5, false},
      {R"("burst":5,"life":2)", 0, false},
      {R"("rate":4,"duration":2,"life":1)", 2, false},
      {R"("rate":4,"burst":10,"loops":true,"life":1)", 14, true},
      {R"("rate":1,"loops":true,"warm":true,"life":10)", 10, true},
      {R"("rate":100,"loops":true,"life":9,"most":7)", 7, true},
  };
  for (auto& c : cases) {
    for (int frames : {12, 240}) {
      Particles& particles = Emitter(c.fields);
      particles.Play();
      for (int i = 0; i < frames; ++i) loop.Frame(2.4 / frames);
      EXPECT_EQ(particles.Count(), c.flying) << c.fields << " in " << frames;
      EXPECT_EQ(particles.IsEmitting(), c.isEmitting) << c.fields;
    }
  }
}

TEST_F(ParticlesTest, PlayAndStopReachThoseBelowAndLeaveTheGamesLuckAlone) {
  Particles& outer = Emitter(R"("rate":10,"loops":true)", Children(R"({"name":"Inner",
      "Particles":{"playsWhenShown":false,"rate":10,"loops":true,"startSize":[1,2]}})"));
  Particles& inner = Get<Particles>("Inner");
  Random::Seed(5);
  int64_t luck = Random::Int(0, 1'000'000);
  // The seed is set again after the number was drawn, so the same number comes at the end only if
  // the particles, whose sizes are random, drew nothing from this source.
  Random::Seed(5);
  outer.Play();
  loop.Advance(0.45);
  outer.Stop();
  loop.Advance(0.3);
  // Born at 0, 0.1, 0.2, 0.3 and 0.4. Stop ends the births and lets those five fly on.
  EXPECT_EQ(inner.Count(), 5u);
  loop.Advance(1);
  EXPECT_EQ(outer.Count() + inner.Count(), 0u);
  EXPECT_EQ(Random::Int(0, 1'000'000), luck);

  outer.Play();
  loop.Advance(0.45);
  outer.GetObject().SetActive(false);
  outer.GetObject().SetActive(true);
  loop.Advance(0.1);
  EXPECT_EQ(outer.Count() + inner.Count(), 0u);
}

TEST_F(ParticlesTest, EachKeepsTheColourAndSizeThatItBeganWith) {
  Particles& particles =
      Emitter(R"("burst":1,"duration":0.1,"life":9,"startSize":2,"direction":0,"startSpeed":3,
      "gravity":[0,-2],"startColors":["#410000"])");
  particles.Play();
  loop.Advance(1);
  particles.SetStartColor({'B' / 255.f, 0, 0, 1});
  particles.SetStartSizeByAxis({4, 2, 1});
  particles.SetStartSpeed({0});
  particles.Play();
  // The first went 3 to the right and, under a pull of 2, 1 down in its second, which puts it into
  // the corner. The later settings apply only to the second, still in the middle.
  EXPECT_EQ(Shown(), (Rows{"........", "..BBBB..", "..BBBBAA", "......AA"}));
}

TEST_F(ParticlesTest, TheyStayBehindOnlyWhenToldTo) {
  for (auto [stays, row] : {std::pair("true", "...AA..."), std::pair("false", "AA......")}) {
    Emitter(R"("burst":1,"startSize":2,"startColors":["#410000"],"staysBehind":)" + std::string(stays))
        .Play();
    loop.Frame(0.01);
    Find("Emitter").SetAnchoredPosition({-3, 0});
    EXPECT_EQ(Shown()[1], row);
  }
}

TEST(ParticleMeshTest, ACoinSeenFromItsEdgeIsAsThickAsItsSizeSays) {
  std::vector<Vertex> corners;
  AddParticle(corners, ParticleMesh::Coin, {}, {.size = {100, 100, 200}, .turn = {1, 0}, .tumble = {0, 1}});
  auto [left, right] = std::ranges::minmax(corners, {}, [](const Vertex& each) { return each.position.x; });
  // Its width of 100 is turned out of sight; what remains is the thickness, 24 for a size of 200.
  EXPECT_NEAR(right.position.x - left.position.x, 24, 0.01);
  EXPECT_EQ(corners.size(), 4u * 6) << "only the near half of its rim";
}

}  // namespace
}  // namespace tidewheel
