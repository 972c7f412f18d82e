#include "core/data/asked.h"

#include "engine/task/loop.h"

namespace tidewheel::core {

bool AskedData::IsFresh() const { return Time::Real() < _freshUntil; }

Task<bool> AskedData::GetDataReadyAsync() {
  if (IsFresh()) co_return true;
  if (!_request.IsRunning()) _request = RequestAsync();
  co_return co_await _request;
}

Task<bool> AskedData::RequestAsync() {
  _fetching.Set(Fetch::Running);
  int sent = 0;
  do {
    _isTold = _isOutdated = false;
    co_await LoadAsync().WhenEnded();
    if (_isOutdated) _freshUntil = 0;
  } while (_isTold && _isOutdated && ++sent < 2);
  _fetching.Set(_isTold ? Fetch::None : Fetch::Failed);
  co_return _isTold;
}

void AskedData::Expire() {
  _freshUntil = 0;
  _isOutdated = true;
  _outdated.Send();
}

void AskedData::Renew() {
  Expire();
  if (_isReady.Current()) GetDataReadyAsync().Forget();
}

void AskedData::SetReady() {
  _isTold = true;
  _freshUntil = Time::Real() + _freshSeconds;
  if (_fetching.Current() == Fetch::Failed) _fetching.Set(Fetch::None);
  _isReady.Set(true);
}

}  // namespace tidewheel::core
