#include "shell/scenes/scene_transition_animator_view.h"

#include "engine/task/waits.h"

namespace tidewheel::shell {

void SceneTransitionAnimatorView::Created() {
  _sceneLoader->SetTransition(*this);
  GetObject().SetActive(false);
}

Task<> SceneTransitionAnimatorView::Begin() {
  _closing.Cancel();
  GetObject().SetActive(true);
  animator->Play("Open");
  co_await Seconds(animator->Length());
  co_await Frames(2);
}

Task<> SceneTransitionAnimatorView::CloseAsync() {
  co_await Frames(3);  // the first ones of a scene take longer
  animator->Play("Close");
  co_await Seconds(animator->Length());
  GetObject().SetActive(false);
}

}  // namespace tidewheel::shell
