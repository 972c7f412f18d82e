#include "social/data_container.h"

#include "net/calls/server_calls.h"

namespace tidewheel::social {

void DataContainer::GetDataReady(bool isAsked) {
  _isAsked = isAsked;
  GetDataReadyAsync().Forget();  // a request that it needs goes out at once
  _isAsked = false;
}

void DataContainer::FollowBreaks(const net::ActionCableManager& cable) {
  cable.OnReturn().Subscribe(*this, [this] { return RenewAsync(); }).EndWith(*this);
}

// After a request that is under way: each is sent again only once, which a change may need meanwhile.
Task<> DataContainer::RenewAsync() {
  if (Fetching().Current() == Fetch::Running) co_await GetDataReadyAsync();
  Expire();
  if (IsDataReady().Current()) co_await GetDataReadyAsync();
}

net::RunFromServerCallbacks DataContainer::LoadCallbacks() const { return net::Quietly(!_isAsked); }

}  // namespace tidewheel::social
