#include "core/data/asked.h"

#include "engine/task/waits.h"

namespace tidewheel::core {

bool AskedData::IsFresh() const { return Time::Real() < _freshUntil; }

Task<bool> AskedData::GetDataReadyAsync() {
  if (IsFresh()) co_return true;
  if (!_request.IsRunning()) _request = RequestAsync();
  co_return co_await _request;
}

Task<bool> AskedData::RequestAsync() {
  int sent = 0;
  do {
    _isTold = _isOutdated = false;
    _fetching.Set(Fetch::Running);
    co_await LoadAsync().WhenEnded();
    if (_isTold) co_await NextFrame();  // its answer may bring a change with it, behind what it tells
    if (_isOutdated) _freshUntil = 0;
  } while (_isOutdated && ++sent < 2);
  _fetching.Set(_isTold ? Fetch::None : Fetch::Failed);
  co_return _isTold;
}

void AskedData::Expire() {
  _freshUntil = 0;
  _isOutdated = true;
  if (_request.IsRunning()) _fetching.Set(Fetch::Running);
  _outdated.Send();
}

void AskedData::Renew() {
  Expire();
  if (_isReady.Current()) GetDataReadyAsync().Forget();
}

void AskedData::SetReady() {
  _isTold = true;
  _freshUntil = Time::Real() + _freshSeconds;
  _fetching.Set(Fetch::None);  // also while the rest of the answer takes its time
  _isReady.Set(true);
}

}  // namespace tidewheel::core
