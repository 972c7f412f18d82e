/*
 * Takes over the server's common settings and keeps the player's fast mode, which is stored in the
 * preferences and moves in a circle.
 */
#include "slots/framework/game_common_data_source.h"

namespace tidewheel::slots {
namespace {

constexpr const char* fastModeKey = "___slots_fast_mode";
constexpr int fastModes = 3;

}  // namespace

void GameCommonDataSource::Initialize() {
  _events.Register("sync_game_common_config", {*this, [this](const RawData& data) {
                                                 // Where Take declines, the settings and the mode
                                                 // stay as they are.
                                                 if (!_told.Take()) return;
                                                 _data = data;
                                                 // The server's mode is only the fallback for a key
                                                 // that isn't stored yet.
                                                 int64_t mode = _preferences.GetInteger(
                                                     fastModeKey, data.default_fast_mode);
                                                 // Brings a larger stored number back into range: 7
                                                 // becomes 1.
                                                 _fastMode.Set(static_cast<int>(mode % fastModes));
                                                 _preferences.SetInteger("trend_chart", data.trend_chart);
                                               }});
}

void GameCommonDataSource::ChangeFastMode() {
  _fastMode.Set((_fastMode.Current() + 1) % fastModes);
  _preferences.SetInteger(fastModeKey, _fastMode.Current());
}

}  // namespace tidewheel::slots
