#pragma once

#include "engine/stream/event.h"
#include "fishing/base/defines.h"
#include "fishing/touch/knobs.h"

namespace tidewheel::fishing {

// Tells when a finger comes, and when it goes.
class TouchKey : public Component, public IPointerPress {
 public:
  Event<bool> EvtDown;

 private:
  void PointerPressed(const PointerEvent&) override { EvtDown.Raise(true); }
  void PointerReleased(const PointerEvent&) override { EvtDown.Raise(false); }

  BOOST_DESCRIBE_CLASS(TouchKey, (Component), (), (), ())
};

// Three buttons and a stick on the screen give the keys of seat 0.
class MobileController : public Component {
 private:
  void Started() override;
  void Update() override;

  Ref<TouchKey> Btn_Fire, Btn_ChangeScore, Btn_UpScore;
  Ref<UI_DirectController> DirectContrller;
  std::optional<YorInputKey> _held;  // by the stick

  BOOST_DESCRIBE_CLASS(MobileController, (Component), (), (),
                       (Btn_Fire, Btn_ChangeScore, Btn_UpScore, DirectContrller))
};

}  // namespace tidewheel::fishing
