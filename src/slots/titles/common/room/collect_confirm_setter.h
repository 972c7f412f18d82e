#pragma once

#include "slots/framework/spins/spin_flow.h"

namespace tidewheel::slots {

// Tells the server, with each confirmation, what the result has let the player "collect".
class KeyBoxGameConfirmSetter : public IConfirmInfoSetter, public Scoped {
 public:
  void Set(Json& confirmInfo, const SpinResult& spinResult) override {
    if (const Json collect = spinResult.Data()["collect"]; collect.Kind() != JsonKind::Absent)
      confirmInfo.Set("collect", collect.Copy());
  }
};

}  // namespace tidewheel::slots
