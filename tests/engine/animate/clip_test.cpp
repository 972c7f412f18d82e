/*
 * Reads clips from JSON and checks the numbers a track gives at a time, and what is told about
 * mistakes. ClipReader collects the problems as text, so one reading can show many of them.
 */
#include "engine/animate/clip.h"

#include "tests/engine/animate/clips.h"

namespace tidewheel {
namespace {

// Before the first key and after the last, the nearest key holds. An easing shapes the way to the
// key that names it: InQuad halfway to 10 is 2.5. The way down has none and gives 6.25, above the
// 5 of a straight line. Booleans don't blend but wait for the next key.
TEST(Clip, TracksGoThroughTheirKeys) {
  struct {
    const char* keys;
    float time;
    std::vector<float> numbers;
  } cases[] = {
      {"[[0,10],[1,20]]", 0.5f, {15}},
      {"[[0,10],[1,20]]", -1, {10}},
      {"[[0,10],[1,20]]", 3, {20}},
      {"[[0,0],[1,10],[2,0]]", 1, {10}},
      {"[[0,0],[1,10,\"InQuad\"],[2,0]]", 0.5f, {2.5f}},
      {"[[0,0],[1,10,\"InQuad\"],[2,0]]", 1.5f, {6.25f}},
      {"[[0,[0,4]],[1,[10,6]]]", 0.5f, {5, 5}},
      {"[[0,\"#ff0000\"],[1,\"#00000000\"]]", 0.5f, {0.5f, 0, 0, 0.5f}},
      {"[[0,false],[1,true]]", 0.9f, {0}},
      {"[[0,false],[1,true],[2,false]]", 1, {1}},
      {"[[0,false],[1,true],[2,false]]", 1.9f, {1}},
      {"[[0.5,3]]", 0, {3}},
  };
  for (auto& c : cases) {
    ClipReader reader;
    Clip clip = reader.Read(fmt::format(R"({{"tracks":{{".":{{"at":{}}}}}}})", c.keys));
    EXPECT_EQ(reader.problems, "") << c.keys;
    const ClipTrack& track = clip.tracks[0].second[0].second;
    Numbers at = track.At(c.time);
    EXPECT_THAT(std::vector(at.begin(), at.begin() + track.Size()),
                testing::Pointwise(testing::FloatNear(0.01f), c.numbers))
        << c.keys;
  }
}

TEST(Clip, SaysWhatIsWrong) {
  ClipReader reader;
  Clip clip = reader.Read(R"({"lenght":3,"events":[{"at":2,"call":"B"},{"at":1,"call":"A"}],"tracks":{
      "Box":{"at":[],"scale":[[0,1],[0,2],[1],[1.5,[1,2]],[1,3,"Sideways"]],"turn":7,"size":[[0,[1,2,3,4,5]]]}}})");
  EXPECT_EQ(reader.problems, R"(lenght: there is no such field
tracks.Box.at: needs a list of keys: [[time, value], …]
tracks.Box.scale[1]: needs a later time than the key before
tracks.Box.scale[2]: needs a time and a value
tracks.Box.scale[3]: has more or fewer numbers than the key before
tracks.Box.scale[4]: there is no "Sideways"
tracks.Box.turn: needs a list of keys: [[time, value], …]
tracks.Box.size[0]: needs a time and a value
)");
  // The misspelt field sets nothing, so the length comes from the latest event, at 2. Events are
  // sorted by time, which puts A first.
  EXPECT_EQ(clip.length, 2);
  EXPECT_EQ(clip.events[0].call, "A");
}

}  // namespace
}  // namespace tidewheel
