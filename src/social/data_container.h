#pragma once

#include "core/data/asked.h"
#include "net/calls/run_from_server_callbacks.h"
#include "net/channel/action_cable_manager.h"
#include "net/events/renewal.h"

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

  // Begins to load, unless it is ready or loads already. Who has asked for it by a tap is told when that
  // fails.
  virtual void GetDataReady(bool isAsked) = 0;
};

// Base of those that ask by themselves.
class DataContainer : public IDataContainer, public core::AskedData {
 public:
  const ReadOnlyProperty<int>& TotalUnhandledDataCount() const override { return _count; }
  const ReadOnlyProperty<bool>& IsDataReady() const override { return AskedData::IsDataReady(); }
  const ReadOnlyProperty<bool>& IsInitializing() const override { return _isInitializing; }
  void GetDataReady(bool isAsked) override;

 protected:
  // What is there is loaded anew whenever the player may have missed something.
  void FollowBreaks(const net::ActionCableManager& cable);
  // The same when what he has been told may be old.
  void AskAgain() { _renewal.Ask(); }
  // For the call that loads them.
  net::RunFromServerCallbacks LoadCallbacks() const;
  void SetUnhandledCount(int count) { _count.Set(count); }

 private:
  Task<> RenewAsync();

  bool _isAsked = false;
  net::Renewal _renewal{{*this, [this] { return RenewAsync(); }}};
  Property<int> _count;
  ReadOnlyProperty<bool> _isInitializing{
      Fetching().Values().Map([](Fetch fetch) { return fetch == Fetch::Running; })};
};

}  // namespace tidewheel::social
