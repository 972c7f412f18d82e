/*
 * Adds a list of event amounts to a title's scene and checks that a played bet converts just
 * those.
 */
#include "engine/platform/folder.h"
#include "tests/slots/titles/common/title.h"

namespace tidewheel::legacy {

namespace {

TEST_F(SampleTitleTest, ItsSceneNamesTheAmountsOfItsOwnEvents) {
  const Json scene = Json::Parse(Folder("content").Read("games/zava/main.scene.json").value());
  scene["children"].Append(Json::Parse(R"({"slots.ConvertedAmounts":{"amounts":["battle.prizes[].win"]}})"));
  WriteContent("games/zava/main.scene.json", scene.Write());
  Visit("zava", BetOf(R"({"type":"battle","prizes":[{"win":3},{"win":5}],"win":7})"));
  Bet();
  ASSERT_TRUE(BetEnds());
  // The path names only the wins inside the prizes, so 3 and 5 come out doubled while the event's
  // own win stays 7.
  EXPECT_EQ(Game().SpinResult().FindEvent("battle").Write(),
            R"({"type":"battle","prizes":[{"win":6},{"win":10}],"win":7})");
}

}  // namespace

}  // namespace tidewheel::legacy
