#include "net/calls/run_from_server_callbacks.h"

namespace tidewheel::net {

using Self = RunFromServerCallbacks;

Self& Self::On(std::string type, EventHandler handler) {
  _own->eventMap.Register(std::move(type), std::move(handler));
  return *this;
}
Self& Self::OnStart(std::string type, EventHandler action) {
  _own->eventMap.AddOnStart(std::move(type), std::move(action));
  return *this;
}
Self& Self::OnFinish(std::string type, EventHandler action) {
  _own->eventMap.AddOnFinish(std::move(type), std::move(action));
  return *this;
}

Self& Self::OutliveScenes() {
  _own->eventMap.outlivesScenes = true;
  return *this;
}

Self& Self::OnSucceeded(Hook hook) {
  _own->succeeded.push_back(std::move(hook));
  return *this;
}
Self& Self::OnSucceededEventsCompleted(Hook hook) {
  _own->succeededEventsCompleted = std::move(hook);
  return *this;
}
Self& Self::OnFailed(Hook hook) {
  _own->failed.push_back(std::move(hook));
  return *this;
}
Self& Self::OnError(Hook hook) {
  _own->error.push_back(std::move(hook));
  return *this;
}
Self& Self::OnErrorOrFailed(Hook hook) { return OnError(hook).OnFailed(std::move(hook)); }
Self& Self::OnUnclear(Handler<std::optional<bool>()> ask) {
  _own->findOut = std::move(ask);
  return *this;
}
Self& Self::OnMissed(Hook gain) {
  _own->missed = std::move(gain);
  return *this;
}
Self& Self::OverrideErrorHandle(Hook hook) {
  _own->handleError = std::move(hook);
  return *this;
}
Self& Self::SayOnce() {
  _own->saysOnce = true;
  return *this;
}

bool Self::HandleError() const {
  // One whose owner is gone doesn't run: its call is cancelled.
  return _own->handleError && _own->handleError().Status() != TaskStatus::Cancelled;
}

Task<std::optional<bool>> Self::FindOutAsync(bool isAnswered) const {
  if (isAnswered && _own->missed) {
    _own->missed().Forget();
    co_return true;
  }
  const Task<std::optional<bool>> asking = _own->findOut();
  co_await asking.WhenEnded();
  co_return asking.Status() == TaskStatus::Done ? asking.Value() : std::nullopt;
}

void Self::Run(const std::vector<Hook>& hooks) {
  for (const Hook& hook : std::vector(hooks)) hook().Forget();
}

}  // namespace tidewheel::net
