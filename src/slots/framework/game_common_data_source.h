#pragma once

#include "engine/inject/container.h"
#include "engine/platform/preferences.h"
#include "engine/stream/property.h"
#include "net/events/event_handle_method_map.h"
#include "net/events/newest.h"
#include "net/session/session_limits.h"

namespace tidewheel::slots {

// What the server sets for all slot games, and the player's own speed. It is there from game to game.
class GameCommonDataSource : public IInitializable, public Scoped {
 public:
  GameCommonDataSource(net::EventHandleMethodMap& events, Preferences& preferences)
      : _events(events), _preferences(preferences) {}
  void Initialize() override;

  struct RawData : net::SessionLimits {
    int default_fast_mode = 0;
    // How many times the bet a win has to be above for these.
    double big_win_ratio = 20, mega_win_ratio = 40, share_big_win_ratio = 20, force_save_win_ratio = 60;
    int force_save_count = 10;
    bool trend_chart = false;
    float record_win_ratio = 10;
    float gem_bet_exp_ratio = 1, chip_bet_exp_ratio = 1;  // experience for each gem or chip of a bet
  };
  const RawData& Data() const { return _data; }
  net::SessionLimits& Limits() { return _data; }

  // 0, 1 or 2; see FastMode.
  const ReadOnlyProperty<int>& FastMode() const { return _fastMode; }
  void ChangeFastMode();

 private:
  net::EventHandleMethodMap& _events;
  Preferences& _preferences;
  net::Newest _told;
  RawData _data;
  Property<int> _fastMode;
};
BOOST_DESCRIBE_STRUCT(GameCommonDataSource::RawData, (net::SessionLimits),
                      (default_fast_mode, big_win_ratio, mega_win_ratio, share_big_win_ratio,
                       force_save_win_ratio, force_save_count, trend_chart, record_win_ratio,
                       gem_bet_exp_ratio, chip_bet_exp_ratio))

}  // namespace tidewheel::slots
