#pragma once

#include "engine/animate/animator.h"
#include "engine/inject/injected.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::shell {

// Covers the screen with its object while one scene takes another's place, and is hidden otherwise. Its
// animator has two states for that, "Open" and "Close".
class SceneTransitionAnimatorView : public Component, public ISceneTransition {
 public:
  Task<> Begin() override;
  void End() override { _closing = CloseAsync(); }

 private:
  void Created() override;
  Task<> CloseAsync();

  Ref<Animator> animator;
  Injected<ISceneLoader> _sceneLoader;
  Task<> _closing;

  BOOST_DESCRIBE_CLASS(SceneTransitionAnimatorView, (Component), (), (), (animator, _sceneLoader))
};

}  // namespace tidewheel::shell
