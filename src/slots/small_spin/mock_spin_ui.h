#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "slots/small_spin/spin_manager_v2.h"

namespace tidewheel::slots {

// For developers, whose machine has no bars yet: a button that spins, and can be pressed while nothing does.
class MockSpinUI : public Component {
 private:
  void Created() override {
    _spinManager->IsSpinning()
        .Values()
        .Subscribe([this](bool isSpinning) { _spinButton->SetInteractable(!isSpinning); })
        .EndWith(*this);
    _spinButton->Clicked().Subscribe([this] { _spinManager->Spin(); }).EndWith(*this);
  }

  Ref<Button> _spinButton;
  Injected<SpinManagerV2> _spinManager;

  BOOST_DESCRIBE_CLASS(MockSpinUI, (Component), (), (), (_spinButton, _spinManager))
};

}  // namespace tidewheel::slots
