#pragma once

#include <stdexcept>

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/stream/subject.h"

// For developers, whose machine has no pipeline yet.
namespace tidewheel::slots {

class ISpinManager {
 public:
  virtual ~ISpinManager() = default;

  virtual bool IsSpinning() const = 0;
  Signal OnIsSpinningChanged, OnSpinStart, OnSpinFail, OnStop;

  virtual void Spin() = 0;
  virtual void EnableStop() = 0;
  virtual bool ValidateCanStartSpin() = 0;
};

// Holds the place of one: it never spins, and fails when it is asked to.
class SpinManager : public ISpinManager, public Scoped {
 public:
  bool IsSpinning() const override { return false; }
  void Spin() override { Fail(); }
  void EnableStop() override { Fail(); }
  bool ValidateCanStartSpin() override { Fail(); }

 private:
  [[noreturn]] static void Fail() { throw std::logic_error("not implemented"); }
};

// A button that spins, and can be pressed while nothing does.
class MockSpinUI : public Component {
 private:
  void Created() override {
    auto show = [this] { _spinButton->SetInteractable(!_spinManager->IsSpinning()); };
    show();
    _spinManager->OnIsSpinningChanged.Subscribe(show).EndWith(*this);
    _spinButton->Clicked().Subscribe([this] { _spinManager->Spin(); }).EndWith(*this);
  }

  Ref<Button> _spinButton;
  Injected<ISpinManager> _spinManager;

  BOOST_DESCRIBE_CLASS(MockSpinUI, (Component), (), (), (_spinButton, _spinManager))
};

}  // namespace tidewheel::slots
