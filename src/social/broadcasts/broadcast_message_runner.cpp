/*
 * Queues messages that arrive as events and scrolls them through a strip. The manager sorts an
 * arriving batch into two queues and raises a signal; the runner answers it by starting its loop,
 * unless that is already running. Each pass empties one queue as a whole, and the loop goes on
 * until nothing is due.
 */
#include "social/broadcasts/broadcast_message_runner.h"

#include "core/scene/scene_objects.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::social {
namespace {

bool IsTrumpet(const core::MessageI18n& message) { return message.Type == "trumpet"; }

}  // namespace

BroadcastMessageRunnerMgr::BroadcastMessageRunnerMgr(net::EventHandleMethodMap& events,
                                                     account::BroadcastSettings& settings)
    : _settings(settings) {
  events.Register("rolling_notifications",
                  {*this, [this](const Json& event) { Receive(event["messages"]); }});
}

void BroadcastMessageRunnerMgr::Receive(const Json& messages) {
  if (!_settings.SystemBroadcastEnabled() || messages.IsNone()) return;
  for (const auto& each : FromJson<std::vector<core::MessageI18n>>(messages)) {
    (IsTrumpet(each) ? _trumpetMessages : _messages).push_back(each);
  }
  // Sent once, after the whole batch is queued, not once for each message.
  _received.Send();
}

bool BroadcastMessageRunnerMgr::IsAnyDue() const {
  return _settings.SystemBroadcastEnabled() && !(_messages.empty() && _trumpetMessages.empty());
}

std::vector<core::MessageI18n> BroadcastMessageRunnerMgr::TakeNext() {
  // The exchange leaves the chosen queue empty, which is what keeps a message from passing twice.
  // With 2 trumpet messages and 3 others, the first call returns the 2 and the next call the 3.
  return std::exchange(_trumpetMessages.empty() ? _messages : _trumpetMessages, {});
}

void MessageRunnerItem::Set(const core::MessageI18n& message) {
  _officialIcon->SetActive(IsTrumpet(message));
  _txt->SetText(core::GetMessage(message));
}

void BroadcastMessageRunner::Created() {
  _manager->OnReceiveMessageAction().Subscribe([this] { Move(); }).EndWith(*this);
}

void BroadcastMessageRunner::Disabled() {
  // Messages taken for the pass aren't put back. The next run starts with what the manager still
  // holds.
  _running.Cancel();
  _scroll.Kill();
}

void BroadcastMessageRunner::Move() {
  // Also reached from Enabled, so messages that were queued while the strip was hidden start a run
  // when it is shown.
  if (GetObject().IsActiveInTree() && !_running.IsRunning()) _running = RunAsync();
}

Task<> BroadcastMessageRunner::RunAsync() {
  while (_manager->IsAnyDue()) co_await PassAsync();
  core::DestroyChildren(*_container);
  _parent->SetActive(false);
}

Task<> BroadcastMessageRunner::PassAsync() {
  core::DestroyChildren(*_container);
  // The last pass left the container far to the left; the new one has to start from 0 again.
  _container->SetAnchoredPosition({});
  _parent->SetActive(true);
  co_await NextFrame();

  const std::vector<core::MessageI18n> messages = _manager->TakeNext();
  _bg->SetColor(std::ranges::any_of(messages, IsTrumpet) ? _trumpetColor : _normalColor);
  for (const core::MessageI18n& each : messages) World::Get().Copy(*_item, _container.Get()).Set(each);
  co_await Frames(2);  // for the layout

  // The strip's width plus that of the items takes the last item out past the left end. With a
  // strip of 800, items of 450 and a speed of 250, way is 1250 and the tween lasts 5 seconds. The
  // width is right only after the layout, hence the wait above.
  const float way = _parent->Size().x + _container->Size().x;
  _scroll = TweenAnchoredX(_container, -way, way / _speed).SetEase(Ease::Linear);
  co_await _scroll;
}

}  // namespace tidewheel::social
