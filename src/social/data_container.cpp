#include "social/data_container.h"

namespace tidewheel::social {

void DataContainer::GetDataReady() {
  if (_isReady.Current() || _isInitializing.Current()) return;
  _isInitializing.Set(true);
  AwaitLoadAsync().Forget();
}

void DataContainer::FollowBreaks(const net::ActionCableManager& cable) {
  cable.OnReturn()
      .Subscribe(*this,
                 [this] {
                   if (_isReady.Current() && !_anew.IsRunning()) _anew = LoadAsync();
                 })
      .EndWith(*this);
}

void DataContainer::SetReady() {
  _isReady.Set(true);
  _isInitializing.Set(false);
}

Task<> DataContainer::AwaitLoadAsync() {
  Task<bool> load = LoadAsync();
  co_await load.WhenEnded();
  if (load.Status() == TaskStatus::Done && load.Value()) SetReady();
  _isInitializing.Set(false);
}

}  // namespace tidewheel::social
