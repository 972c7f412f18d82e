#pragma once

#include "engine/stream/property.h"
#include "net/events/event_handle_method_map.h"
#include "net/events/newest.h"

namespace tidewheel::account {

class ICurrentUserVipListener {
 public:
  virtual ~ICurrentUserVipListener() = default;
  virtual void OnNotVip() = 0;
  virtual void OnNotReachVip(int vipLevel) = 0;
};

struct Vip {
  int Level = 0, SubLevel = 0;
  friend bool operator==(const Vip&, const Vip&) = default;
};

// The player's VIP grade. Its streams may repeat a value.
class CurrentUserVip : public Scoped {
 public:
  CurrentUserVip(net::EventHandleMethodMap& events, ICurrentUserVipListener& listener);

  bool IsVip() const { return IsReachVip(1); }
  Vip CurrentVip() const { return _data.Current().CurrentVip(); }
  Vip NextVip() const { return _data.Current().NextVip(); }
  bool IsMaxVip() const { return CurrentVip() == NextVip(); }
  int64_t Vp() const { return _data.Current().vp; }           // his VIP points
  int64_t VpNext() const { return _data.Current().vp_next; }  // those that the next grade takes
  bool IsReachVip(int vipLevel) const { return CurrentVip().Level >= vipLevel; }

  Stream<bool> IsVipObservable() const { return IsReachVipObservable(1); }
  Stream<Vip> VipObservable() const;
  Stream<bool> IsReachVipObservable(int vipLevel) const;
  Stream<int64_t> ChipMaxBetObservable() const;
  Stream<int64_t> GemMaxBetObservable() const;

  // Whether he is so far. If not, he is told how to get there.
  bool ValidateIsVip();
  bool ValidateIsReachVip(int vipLevel);
  void OnNotReachVip(int vipLevel) { _listener.OnNotReachVip(vipLevel); }

 private:
  struct SyncData {
    int64_t vp = 0, vp_next = 0;
    int vip_level = 0, vip_sub_level = 0, next_vip_level = 0, next_vip_sub_level = 0;
    int64_t chip_max_bet = 0, gem_max_bet = 0;

    Vip CurrentVip() const { return {vip_level, vip_sub_level}; }
    Vip NextVip() const { return {next_vip_level, next_vip_sub_level}; }
    friend bool operator==(const SyncData&, const SyncData&) = default;

    BOOST_DESCRIBE_CLASS(SyncData, (),
                         (vp, vp_next, vip_level, vip_sub_level, next_vip_level, next_vip_sub_level,
                          chip_max_bet, gem_max_bet),
                         (), ())
  };

  ICurrentUserVipListener& _listener;
  net::Newest _told;
  Property<SyncData> _data;
};

}  // namespace tidewheel::account
