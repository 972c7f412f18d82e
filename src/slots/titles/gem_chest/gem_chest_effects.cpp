/*
 * Switches the diamonds of a symbol between a static and a dynamic look. DiamondEffect adds a
 * single step that turns its whole list dynamic, and RenderRestore turns the list static again.
 * Each DiamondStateSwitch changes its picture and its extra object together, so the two don't
 * disagree.
 */
#include "engine/ui/graphics/image.h"
#include "slots/legacy/effects/step_effect.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::gem_chest {

namespace {

class DiamondStateSwitch : public Component {
 public:
  void SetIsDynamic(bool isDynamic) {
    _rawImage->SetSprite(isDynamic ? _dynamicState : _staticState);
    legacy::SetActive(_effectObject, isDynamic);
  }

 private:
  Sprite _staticState, _dynamicState;
  Ref<Image> _rawImage;
  Ref<Object> _effectObject;  // there may be none

  BOOST_DESCRIBE_CLASS(DiamondStateSwitch, (Component), (), (),
                       (_staticState, _dynamicState, _rawImage, _effectObject))
};

// The diamonds of a symbol are alight until it is completed.
class DiamondEffect : public legacy::StepEffect {
 public:
  void RenderRestore() override { Switch(false); }

 private:
  void AddSteps(const TweenSequence& steps) override {
    // The switch waits for its place in the sequence instead of happening while the steps are
    // being put together.
    steps.Append({*this, [this] { Switch(true); }});
  }
  // The step itself is over at once, so the dynamic look has to last beyond it, until
  // RenderRestore.
  Then AfterSteps() const override { return Then::Hold; }
  void Switch(bool isDynamic) {
    for (const Ref<DiamondStateSwitch>& each : _diamonds) each->SetIsDynamic(isDynamic);
  }

  std::vector<Ref<DiamondStateSwitch>> _diamonds;

  BOOST_DESCRIBE_CLASS(DiamondEffect, (legacy::StepEffect), (), (), (_diamonds))
};

}  // namespace

void AddTypes(Types& types) { types.Add<DiamondEffect, DiamondStateSwitch>(); }

}  // namespace tidewheel::gem_chest
