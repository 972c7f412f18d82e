/*
 * Turns the closing of a window into a task that others can wait for, and ties its layer and its
 * button to the component's life.
 */
#include "widgets/windows/close_able.h"

#include "core/screen/layer_sorter.h"
#include "core/utils.h"

namespace tidewheel::widgets {
namespace {

Task<> RunAfter(Task<> closed, Handler<void()> run) {
  // If the window goes without being closed, this wait is cancelled and `run` is never reached.
  co_await std::move(closed);
  co_await run();
}

}  // namespace

void CloseAble::Created() {
  core::Utils::LayerSorter().Set(GetObject()).EndWith(*this);
  if (close) close->Clicked().Subscribe([this] { Close(); }).EndWith(*this);
}

void CloseAble::Close() {
  // This must come before Destroy: Destroyed cancels the completion, and those who wait would take
  // a closed window for one that went with its scene.
  _closed.Set();
  GetObject().Destroy();
}

void CloseAble::OnClose(Handler<void()> run) { RunAfter(OnCloseAsync(), std::move(run)).Forget(); }

}  // namespace tidewheel::widgets
