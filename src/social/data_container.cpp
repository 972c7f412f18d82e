#include "social/data_container.h"

#include "net/calls/server_calls.h"

namespace tidewheel::social {

void DataContainer::FollowBreaks(const net::ActionCableManager& cable) {
  cable.OnReturn().Subscribe(*this, [this] { Renew(); }).EndWith(*this);
}

net::RunFromServerCallbacks DataContainer::LoadCallbacks() const {
  return IsDataReady().Current() ? net::Quietly() : net::RunFromServerCallbacks();
}

}  // namespace tidewheel::social
