#include "shell/scene_transition_view.h"

#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::shell {

void SceneTransitionView::Started() {
  _sceneLoader->SetTransition(*this);
  group->SetAlpha(0);
  GetObject().SetActive(false);
}

Task<> SceneTransitionView::Begin() {
  _closing.Cancel();
  GetObject().SetActive(true);
  co_await FadeTo(1);
  co_await Frames(2);
}

void SceneTransitionView::End() { _closing = CloseAsync(); }

Task<> SceneTransitionView::CloseAsync() {
  co_await Frames(3);  // the first ones of a scene may take long
  co_await FadeTo(0);
  GetObject().SetActive(false);
}

Tween SceneTransitionView::FadeTo(float alpha) {
  _fade.Kill();
  return _fade = TweenAlpha(group, alpha, seconds);
}

}  // namespace tidewheel::shell
