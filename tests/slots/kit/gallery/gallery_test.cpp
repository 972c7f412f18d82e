/*
 * Walks through the gallery scene as a player would and checks that its looks, pages, reel sets
 * and machines show what they should. Symbol looks are compared in two ways: Appearance writes
 * down the whole visible state of an object, to prove that an ended look leaves no trace, and
 * Pictures lists just the visible sprites. Later tests reach other pages with the Tour buttons,
 * where Previous leads from the first page to the last.
 */
#include <fmt/core.h>

#include "engine/controls/button.h"
#include "engine/lists/scroll_area.h"
#include "engine/tween/tweens.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphics/image.h"
#include "slots/legacy/machine/slots.h"
#include "slots/reel_set/single_slots.h"
#include "tests/whole_game.h"

namespace tidewheel::legacy {
namespace {

// All that can be seen of it.
std::string Appearance(const Object& object) {
  // An inactive object hides its children as well, so the walk stops here. An image that is off or
  // fully transparent is left out, but its children are still visited. Numbers are rounded to two
  // decimals, so that tiny remainders of a tween don't count as a difference.
  if (!object.IsActive()) return "";
  std::string text;
  auto* image = object.Get<Image>();
  if (image && image->IsOn() && image->GetAlpha() > 0) {
    Color color = image->GetColor();
    auto* canvas = object.Get<Canvas>();
    text = fmt::format("{} {} at {:.2f},{:.2f} facing {:.2f} size {:.2f} colour {:.2f},{:.2f} {}{}order {}; ",
                       object.Name(), image->GetSprite().name, object.Position().x, object.Position().y,
                       object.Right().x, object.Size().x * object.WorldScale().x, color.r, color.a,
                       image->GetMaterial() ? "lit " : "", image->IsGrey() ? "grey " : "",
                       canvas ? canvas->GetOrder() : 0);
  }
  for (const Object* child : object.Children()) text += Appearance(*child);
  return text;
}

class GalleryTest : public WholeGameTest {
 protected:
  GalleryTest() {
    Start("slots/kit/gallery");
    Pass(0.2);
  }
  void Do(const std::string& look, const char* what) { Find(look)->Call(what); }
  // The names of the pictures that a look's symbol shows.
  std::string Pictures(const std::string& look) {
    std::string names;
    for (Image* each : Find(look)->FindChild("Symbol")->GetAllInChildren<Image>()) {
      if (each->IsOn() && each->GetAlpha() > 0) names += (names.empty() ? "" : " ") + each->GetSprite().name;
    }
    return names;
  }
};

// Ended late or early, played once or twice at once: with its "reset" looks, the symbol is as new.
TEST_F(GalleryTest, EveryLookShowsSomethingAndLeavesNothing) {
  std::vector<std::pair<Object*, std::string>> looks;  // and how each is at rest
  for (Symbol* each : Find("Looks")->GetAllInChildren<Symbol>()) {
    Object& symbol = each->GetObject();
    // These are kept out of the comparison: two count as changes for good, and the sounds have
    // nothing to be seen.
    bool isForGood = symbol.Find("legacy.JellyEffect") || symbol.Find("legacy.ResetFreeModeEffect");
    if (!isForGood && !symbol.Find("legacy.PlaySoundsEffect"))
      looks.emplace_back(&symbol, Appearance(symbol));
  }
  EXPECT_EQ(looks.size(), 41);
  // Taken at rest, so that copies or tweens which a look leaves behind show up as a higher count
  // after it has ended.
  const size_t objects = World::Get().ObjectCount(), tweens = Tweens::Get().Count();
  // With the 0.2 seconds after each play, a look is ended 6.2 seconds after it began, then after
  // 0.21, and at last 0.5 seconds after a second play that started on top of the first.
  for (auto [plays, seconds] : {std::pair(1, 6.), {1, 0.01}, {2, 0.3}}) {
    for (int i = 0; i < plays; ++i) {
      for (auto& [symbol, atRest] : looks) symbol->Parent()->Call("Play");
      Pass(0.2);
    }
    for (auto& [symbol, atRest] : looks) {
      if (plays == 1) EXPECT_NE(Appearance(*symbol), atRest) << symbol->Path();
    }
    Pass(seconds);
    for (auto& [symbol, atRest] : looks) symbol->Parent()->Call("End");
    Pass(0.6);
    for (auto& [symbol, atRest] : looks)
      EXPECT_EQ(Appearance(*symbol), atRest) << symbol->Path() << ' ' << seconds;
    EXPECT_EQ(World::Get().ObjectCount(), objects);
    EXPECT_LE(Tweens::Get().Count(), tweens);
  }
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(GalleryTest, LooksComeToTheirEnds) {
  struct {
    const char* look;
    double seconds;
    const char *before, *after;  // so many seconds
  } cases[] = {
      {"ChangeImageEffect", 5, "minor", "minor"},       {"TransformEffect", 0.5, "grand", "minor"},
      {"AddFreeGameEffect", 1, "grand minor", "grand"}, {"ReplaceEffect", 1, "grand minor", "minor"},
      {"ResetFreeModeEffect", 5, "minor", "minor"},     {"JellyEffect", 5, "grand minor", "grand minor"},
      {"PlayAnimationEffect", 0.6, "minor", "grand"},   {"ShinningEffect", 0.5, "grand halo", "grand"},
      {"CoinCollectEffect", 1.1, "coin coin", ""},
  };
  // Looks 0.06 seconds before and after the given moment: TransformEffect still shows grand at
  // 0.44 seconds and minor at 0.56. Where both names are the same, the look must last.
  for (auto& c : cases) {
    Do(c.look, "Play");
    Pass(c.seconds - 0.06);
    EXPECT_EQ(Pictures(c.look), c.before) << c.look;
    Pass(0.12);
    EXPECT_EQ(Pictures(c.look), c.after) << c.look;
  }
}

TEST_F(GalleryTest, ALookThatIsPlayedAgainHasOneCopy) {
  auto& look = *Find("AnimationEffect/Symbol")->Get<SymbolEffect>();
  Tween first = look.Render();
  Pass(0.1);
  Tween second = look.Render();
  Pass(0.1);
  EXPECT_EQ(Pictures("AnimationEffect"), "halo");
  // The first tween has been replaced, so completing it must not take away the copy of the second.
  // Two copies at once would read "halo halo".
  first.Complete();
  Pass(0.1);
  EXPECT_EQ(Pictures("AnimationEffect"), "halo");
  second.Complete();
  Pass(0.1);
  EXPECT_EQ(Pictures("AnimationEffect"), "grand");
}

TEST_F(GalleryTest, PagesScrollOneByOne) {
  auto canTurn = [&](const char* way) {
    return Find(std::string("Turner/") + way)->Get<Button>()->IsInteractable();
  };
  EXPECT_FALSE(canTurn("Previous"));
  // Two steps lead from the first page to the end, so there are three pages. Neither button works
  // while the page moves, and Next stays off at the end.
  for (float part : {0.5f, 1.f}) {
    Tap("Turner/Next");
    EXPECT_FALSE(canTurn("Next") || canTurn("Previous"));
    Pass(0.6);
    EXPECT_NEAR(Find("Looks/View")->Get<ScrollArea>()->Fraction(), part, 0.001);
    EXPECT_TRUE(canTurn("Previous"));
    EXPECT_EQ(canTurn("Next"), part < 1);
  }
  EXPECT_EQ(Find("Turner/Mark3")->Get<Image>()->GetSprite().name, "page_mark_on");
}

TEST_F(GalleryTest, WhatStandsAboutTheReelsFollowsItsButtons) {
  Tap("Tour/Previous");  // the last page
  Pass(0.1);
  EXPECT_EQ(TextOf("coin&MINI/Award"), "MINI");
  EXPECT_FALSE(Find("Chick") || Find("Crown"));
  // All are tapped before any time passes, so they run side by side. The two taps on Collect make
  // the 2 of "2 / 5".
  for (const char* each : {"Collect", "Collect", "Mark", "Use", "Boosts/X3", "Win", "Balance"}) Tap(each);
  Pass(1.2);
  EXPECT_EQ(TextOf("Collection/Progress"), "2 / 5");
  EXPECT_TRUE(Find("Wild2"));
  EXPECT_EQ(TextOf("Panel/Left"), "5");
  EXPECT_EQ(TextOf("Boost/Times"), "3");
  EXPECT_TRUE(Find("Crown") && Find("Star3"));
  EXPECT_EQ(TextOf("Total"), "1.25M");
  Pass(3);
  EXPECT_TRUE(Find("Chick"));
  EXPECT_FALSE(Find("Wild2") || Find("Boost"));
  EXPECT_EQ(TextOf("BalanceTopBar/Coins/Amount"), "1,250,000");
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(GalleryTest, AReelSetDropsItsResults) {
  for (int i = 0; i < 2; ++i) Tap("Tour/Previous");
  slots::Reel& reel = *Find("ReelSet")->Get<slots::SingleSlots>()->Reels()[0];
  for (const char* column : {"A1 S A2 ", "A2 A1 A3 ", "S A1 A2 "}) {
    Tap("Spin");
    Pass(8);
    std::string shown;
    for (int row = 0; row < 3; ++row) shown += reel.GetSymbol(row)->Name() + " ";
    EXPECT_EQ(shown, column);
    // True for the second column alone, "A2 A1 A3 ". The third spin thus also proves that the
    // material of a win is taken off again.
    const bool hasWon = column[0] == 'A' && column[1] == '2';
    EXPECT_EQ(reel.GetSymbol(0)->GetObject().GetInChildren<Image>()->GetMaterial() != nullptr, hasWon);
  }
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(GalleryTest, EachMachinePlaysItsResults) {
  int machines = 0;
  // The tour goes round: it ends when the page with the looks comes back, and pages without a
  // machine are passed over.
  for (Tap("Tour/Next"); !Find("Looks"); Tap("Tour/Next")) {
    if (!Find("Machine")) continue;
    ++machines;
    Slots& machine = *Find("Machine")->Get<Slots>();
    for (int i = 0; i < 2; ++i) {
      Tap("Spin");
      EXPECT_TRUE(machine.Reels()[0]->IsSpinning()) << machine.LogName();
      Pass(30);
      for (const Ref<Reel>& reel : machine.Reels()) {
        if (reel->Result().empty()) continue;  // it has sat out the last round
        std::vector<std::string> shown = reel->GetInitialData();
        // The reel's data may hold more symbols than can be seen, so it is cut to the visible rows
        // before it is compared with the result.
        shown.resize(reel->VisibleRows());
        EXPECT_EQ(shown, reel->Result()) << machine.LogName() << ' ' << reel->Index();
      }
    }
  }
  // Guards against a tour that skips machines without a word; a machine added to the gallery has
  // to be counted here.
  EXPECT_EQ(machines, 13);
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

}  // namespace

}  // namespace tidewheel::legacy
