#pragma once

#include <map>
#include <set>

#include "engine/content/sound_key.h"
#include "engine/tween/tween.h"
#include "engine/ui/graphics/graphic.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::neon_encore {

// Bars that dance to a piece of music, each to a band of it. They go by what the file holds at the time
// played, so they need no speakers.
class AudioVisualization : public Component {
 public:
  void Render();  // from its beginning
  // That bar no longer follows; with `stopAll` the music ends, too.
  void Stop(int barIndex, bool stopAll);

 private:
  void Disabled() override;
  Task<> LoadAsync();
  Task<> RenderAudio();
  void Visualization();

  SoundKey clip;
  std::string sound;  // the group that plays it
  std::vector<Ref<Graphic>> barsSprites;
  legacy::Objects barsRects;  // one for each bar, as large as that
  float heightMultiplier = 0, height = 0, baseHeight = 363.66f;
  float lerpTime = 1;
  bool _colorChange = false;
  float colorMultiplier = 1, s = 1, v = 1;
  int Length = 64;
  legacy::Objects effects;  // seen while it plays

  Task<> _loading, _refreshing;
  std::vector<float> _samples;
  double _begun = 0;
  bool _stopped = true;
  std::set<int> _stoppingBars;
  std::map<int, std::pair<Tween, Tween>> _moves;

  BOOST_DESCRIBE_CLASS(AudioVisualization, (Component), (Render), (),
                       (clip, sound, barsSprites, barsRects, heightMultiplier, height, baseHeight, lerpTime,
                        _colorChange, colorMultiplier, s, v, Length, effects))
};

}  // namespace tidewheel::neon_encore
