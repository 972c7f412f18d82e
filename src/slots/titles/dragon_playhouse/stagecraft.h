#pragma once

#include <string>

#include "engine/json/json.h"
#include "slots/framework/spins/render_task.h"
#include "slots/legacy/scenery/audio_helper.h"

// What all states use.
namespace tidewheel::dragon_playhouse {

// What a state needs to know of the bet that it is played for.
class IStakes {
 public:
  virtual ~IStakes() = default;
  virtual int64_t GetRealWinFromPays(double pays) const = 0;
  // What the server has accepted, now or before; none when it refuses.
  virtual Task<std::optional<int>> SetFreeModeAsync(int freeMode, bool isByClock) = 0;
};

using legacy::FireAudioEventSafely;

// A step that the result can do without: when it fails, that is logged, and the next one plays.
slots::RenderTaskRef Dispensable(Handler<void()> show);

// In short, 12.3K, for a label whose icons are these glyphs.
std::string ShortAmountAsSprites(int64_t amount, std::string_view glyphs);

}  // namespace tidewheel::dragon_playhouse
