#pragma once

#include "engine/inject/injected.h"
#include "engine/tween/tween.h"
#include "engine/ui/alpha_group.h"
#include "shell/scene_loader.h"

namespace tidewheel::shell {

// Covers the screen with its object while one scene takes another's place. Until then it is hidden.
class SceneTransitionView : public Component, public ISceneTransition {
 public:
  Task<> Begin() override;
  void End() override;

 private:
  void Started() override;
  Task<> CloseAsync();
  Tween FadeTo(float alpha);

  Ref<AlphaGroup> group;
  float seconds = 0.25f;  // that it takes to come, and to go
  Injected<ISceneLoader> _sceneLoader;
  Task<> _closing;
  Tween _fade;

  BOOST_DESCRIBE_CLASS(SceneTransitionView, (Component), (), (), (group, seconds, _sceneLoader))
};

}  // namespace tidewheel::shell
