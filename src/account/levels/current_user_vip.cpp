#include "account/levels/current_user_vip.h"

#include <tuple>

namespace tidewheel::account {

CurrentUserVip::CurrentUserVip(net::EventHandleMethodMap& events, ICurrentUserVipListener& listener)
    : _listener(listener) {
  // Nobody loses points or a grade, and a message may be late: only a newer answer lowers them.
  auto rank = [](const SyncData& data) { return std::tuple(data.vip_level, data.vip_sub_level, data.vp); };
  events.Register("sync_self_vip_info", {*this, [=, this](const SyncData& data) {
                                           const bool isNewest = _told.Take() && !_told.IsUnclear(),
                                                      isAnswer = !net::Booking::OfTelling().IsMessage();
                                           if ((isAnswer && isNewest) || rank(data) >= rank(_data.Current()))
                                             _data.Set(data);
                                         }});
}

Stream<Vip> CurrentUserVip::VipObservable() const {
  return _data.Values().Map([](const SyncData& data) { return data.CurrentVip(); });
}

Stream<bool> CurrentUserVip::IsReachVipObservable(int vipLevel) const {
  return _data.Values().Map([vipLevel](const SyncData& data) { return data.vip_level >= vipLevel; });
}

Stream<int64_t> CurrentUserVip::ChipMaxBetObservable() const {
  return _data.Values().Map([](const SyncData& data) { return data.chip_max_bet; });
}

Stream<int64_t> CurrentUserVip::GemMaxBetObservable() const {
  return _data.Values().Map([](const SyncData& data) { return data.gem_max_bet; });
}

bool CurrentUserVip::ValidateIsVip() {
  if (IsVip()) return true;
  _listener.OnNotVip();
  return false;
}

bool CurrentUserVip::ValidateIsReachVip(int vipLevel) {
  if (IsReachVip(vipLevel)) return true;
  OnNotReachVip(vipLevel);
  return false;
}

}  // namespace tidewheel::account
