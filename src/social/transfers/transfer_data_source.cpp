/*
 * Shows the packages that two server events bring, and takes them when the player asks. Both
 * events lead to ShowAsync, which waits for one window to go before it shows the next. That window
 * calls ReceiveAsync, which notes the id in _taken once the call has succeeded, and ShowAsync
 * skips the ids found there.
 */
#include "social/transfers/transfer_data_source.h"

#include "net/calls/server_calls.h"
#include "social/transfers/transfer_receive_window.h"

namespace tidewheel::social {

TransferDataSource::TransferDataSource(net::EventHandleMethodMap& events,
                                       net::EventQueueHttpClient& httpClient, account::CurrentUser& user)
    : _httpClient(httpClient), _user(user) {
  auto sync = [this](const Json& event) {
    std::vector<TransferData> packages;
    ReadInto(packages, event["transfer_data"]);
    return ShowAsync(std::move(packages));
  };
  auto add = [this](const Json& event) {
    return ShowAsync({FromJson<TransferData>(event["pending_transfer"])});
  };
  events.Register("sync_transfer_data", {*this, sync});
  events.Register("add_pending_transfer", {*this, add});
}

void TransferDataSource::SetRenderer(TransferRenderer& renderer) { _renderer = renderer; }

Task<> TransferDataSource::ShowAsync(std::vector<TransferData> packages) {
  // One renderer serves the whole loop: when it goes, the remaining packages are left out, and one
  // that is set meanwhile serves later calls only.
  const Ref<TransferRenderer> renderer = _renderer;
  for (const TransferData& package : packages) {
    if (!renderer) break;
    if (_taken.contains(package.id)) continue;
    // Dropping finished windows lets a package that was closed untaken be shown anew, while one
    // whose window is still open is merely awaited.
    std::erase_if(_windows, [](const auto& each) { return !each.second.IsRunning(); });
    if (!_windows.contains(package.id)) _windows[package.id] = renderer->RenderReceiveTransfer(package);
    // A copy, since another ShowAsync may erase the entry while this one waits.
    Task<> window = _windows[package.id];
    co_await window;
  }
}

Task<bool> TransferDataSource::ReceiveAsync(TransferData package) {
  // Joins the four amounts to the assets, so that the package is gained as one list.
  auto gain = [this, package] {
    net::Assets all = package.assets;
    all.insert(all.end(),
               {{"coin", package.coin}, {"gem", package.gem}, {"box", package.box}, {"chip", package.chip}});
    return _user.GainAsync(std::move(all));
  };
  const net::ServerCall call = net::RunFromServer(
      _httpClient,
      {.api = "transfers/" + PathSegment(package.id) + "/receive", .httpMethod = "PUT", .isBusy = true},
      net::RunFromServerCallbacks().OnMissed({*this, gain}));
  // Noted before the wait for call.played, so that an event handled meanwhile already finds the
  // package taken.
  if (co_await call.done) _taken.insert(package.id);
  co_await call.played;
  // Asks the set and not the call: a repeat that fails still gives true if an earlier call
  // succeeded.
  co_return _taken.contains(package.id);
}

Task<> TransferRenderer::RenderReceiveTransfer(TransferData package) {
  auto window = co_await _objects->CreateTaskAsync<TransferReceiveWindow>(package.category,
                                                                          net::SystemStatus::Type::None);
  if (!window) {
    LogError("TransferRenderer", "create transfer window error category:{}", package.category);
    co_return;
  }
  window->SetData(package);
  co_await window->GetObject().WhenDestroyed();
}

}  // namespace tidewheel::social
