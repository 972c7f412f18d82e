/*
 * Plays the event that begins free games and checks that the lion named by the mode waits for its
 * tap, however long, and then brings a card on the opposite side. The picks make no "perform"
 * call.
 */
#include "tests/slots/titles/common/title.h"

namespace tidewheel::lion_lanterns {

namespace {

using namespace testing;

class LionLanternsTest : public legacy::SampleTitleTest {};

TEST_F(LionLanternsTest, EachPickWaitsForItsOwnCardOnTheOtherSideAndAsksNobody) {
  Visit("lion_lanterns");
  Task<> first = Play(R"({"type":"freespin_begin","free_mode":1,"times":8,"wild_add":2})");
  ASSERT_TRUE(Comes("leftLion"));
  Pass(0.5);
  Tap("leftLion");
  ASSERT_TRUE(Comes("FreeGameCard"));
  EXPECT_GT(Find("FreeGameCard")->LocalPosition().x, 0);
  EXPECT_EQ(TextOf("FreeGameCard/Times") + " " + TextOf("FreeGameCard/Wilds"), "8 2");
  Await(first);

  Task<> second = Play(R"({"type":"freespin_begin","free_mode":2})");
  // Ten seconds without a tap must not open the card.
  Pass(10);
  EXPECT_FALSE(Find("FreeGameCard"));
  Tap("rightLion");
  ASSERT_TRUE(Comes("HoldSpinCard"));
  EXPECT_LT(Find("HoldSpinCard")->LocalPosition().x, 0);
  EXPECT_NEAR(SecondsOf([&] { return Goes("leftLion"); }), 3.1, 0.2);
  Await(second);
  EXPECT_THAT(Calls("perform"), IsEmpty());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(LionLanternsTest, AnUnknownModeGoesOnWithoutAPick) {
  Visit("lion_lanterns");
  // Nothing is tapped, so this would never return if an unknown mode waited for a pick.
  Await(Play(R"({"type":"freespin_begin","free_mode":3})"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no free mode 3")));
}

}  // namespace

}  // namespace tidewheel::lion_lanterns
