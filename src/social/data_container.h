#pragma once

#include "engine/stream/property.h"
#include "engine/task/task.h"
#include "net/channel/action_cable_manager.h"

namespace tidewheel::social {

// A source that loads its data from the server when they are first needed, and counts what waits for the
// player.
class IDataContainer {
 public:
  virtual ~IDataContainer() = default;

  virtual const ReadOnlyProperty<int>& TotalUnhandledDataCount() const = 0;
  virtual const ReadOnlyProperty<bool>& IsDataReady() const = 0;
  // While a load runs.
  virtual const ReadOnlyProperty<bool>& IsInitializing() const = 0;

  // Begins to load, unless it is ready or loads already. After a failure it is neither.
  virtual void GetDataReady() = 0;
};

// Base of the sources that have one call for that.
class DataContainer : public IDataContainer, public Scoped {
 public:
  const ReadOnlyProperty<int>& TotalUnhandledDataCount() const override { return _count; }
  const ReadOnlyProperty<bool>& IsDataReady() const override { return _isReady; }
  const ReadOnlyProperty<bool>& IsInitializing() const override { return _isInitializing; }
  void GetDataReady() override;

 protected:
  // Whether the data are there now. A load that fails or is cancelled counts as false.
  virtual Task<bool> LoadAsync() = 0;

  // For data that may also come unasked.
  void SetReady();
  // What is there is loaded anew whenever the player may have missed something.
  void FollowBreaks(const net::ActionCableManager& cable);
  void SetUnhandledCount(int count) { _count.Set(count); }

 private:
  Task<> AwaitLoadAsync();

  Property<int> _count;
  Property<bool> _isReady, _isInitializing;
  Task<bool> _anew;
};

}  // namespace tidewheel::social
