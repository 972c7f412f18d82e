#pragma once

#include "engine/inject/injected.h"
#include "engine/object/object.h"
#include "net/calls/system_status.h"

namespace tidewheel::shell {

// Shows something while the device has no network.
class NoNetView : public Component {
 private:
  void Created() override {
    auto show = [this](bool hasNetwork) { noNetFlag->SetActive(!hasNetwork); };
    _systemStatus->HasNetworkObservable().Subscribe(show).EndWith(*this);
  }

  Ref<Object> noNetFlag;
  Injected<net::SystemStatus> _systemStatus;

  BOOST_DESCRIBE_CLASS(NoNetView, (Component), (), (), (noNetFlag, _systemStatus))
};

}  // namespace tidewheel::shell
