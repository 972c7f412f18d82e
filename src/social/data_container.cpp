#include "social/data_container.h"

namespace tidewheel::social {

void DataContainer::FollowBreaks(const net::ActionCableManager& cable) {
  cable.OnReturn().Subscribe(*this, [this] { Renew(); }).EndWith(*this);
}

}  // namespace tidewheel::social
