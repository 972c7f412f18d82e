#pragma once

#include <functional>
#include <limits>
#include <map>

#include "engine/stream/property.h"

namespace tidewheel::core {

// Something that the server is asked for again and again, but not while its last answer is fresh. It may also
// come unasked. Base of services that have lists of their own for what they are told; a value is an Asked<T>.
class AskedData : public Scoped {
 public:
  static constexpr double untilExpired = std::numeric_limits<double>::infinity();

  // It has been told, at whatever time.
  const ReadOnlyProperty<bool>& IsDataReady() const { return _isReady; }
  virtual bool IsFresh() const;

  // How the latest request goes, or has ended. What is told ends a failure.
  enum class Fetch { None, Running, Failed };
  const ReadOnlyProperty<Fetch>& Fetching() const { return _fetching; }

  // Asks for it, unless it is fresh. Who comes while a request is under way shares that. Whether it has been
  // told then; an answer without it is a failure.
  Task<bool> GetDataReadyAsync();

  // Something has changed since it was told, or since the request that is under way was sent: that is sent
  // again then, once. Who shows the data asks for them anew.
  void Expire();
  // The same for a change that has come by itself, and is in place: only an answer that is under way may be
  // older.
  void Overtake() {
    if (_request.IsRunning()) Expire();
  }
  const Stream<Nothing>& Outdated() const { return _outdated; }
  // The same, and what has been told is asked for anew, shown or not.
  void Renew();

 protected:
  explicit AskedData(double freshSeconds = untilExpired) : _freshSeconds(freshSeconds) {}

  // Asks the server, and ends when the answer has been dealt with.
  virtual Task<> LoadAsync() = 0;
  // It has been told, by that answer or unasked.
  void SetReady();

 private:
  Task<bool> RequestAsync();

  double _freshSeconds, _freshUntil = 0;
  bool _isTold = false, _isOutdated = false;  // since the latest request was sent
  Property<bool> _isReady;
  Property<Fetch> _fetching;
  Signal _outdated;
  Task<bool> _request;
};

// A value that is asked for:
//
//   core::Asked<VipLobbyData> _hall{[this] { return net::AskAsync<VipLobbyData>(_httpClient, …); }, 60};
//
// `widgets::ListStatus` shows how it goes, and has the value shown.
template <class T>
class Asked final : public AskedData {
 public:
  // None where the server doesn't tell.
  using Ask = std::function<Task<std::optional<T>>()>;
  explicit Asked(Ask ask, double freshSeconds = untilExpired)
      : AskedData(freshSeconds), _ask(std::move(ask)) {}
  ~Asked() override { EndScope(); }

  // As it was told last, however long ago; empty before that.
  const T& Current() const { return _value.Current(); }
  // Whatever is told from now on.
  Stream<T> Changes() const { return _value.Changes(); }
  // The same, after what was told last, if there is that; and only if it is fresh.
  Stream<T> Values() const { return IsDataReady().Current() ? _value.Values() : Changes(); }
  Stream<T> Latest() const { return IsFresh() ? _value.Values() : Changes(); }

  // See GetDataReadyAsync. None where that gives false.
  Task<std::optional<T>> GetAsync() {
    if (co_await GetDataReadyAsync()) co_return Current();
    co_return std::nullopt;
  }

  // The server has told it unasked.
  void Tell(T value) {
    _value.SetAndTell(std::move(value));
    SetReady();
  }

 private:
  Task<> LoadAsync() override {
    if (std::optional<T> value = co_await _ask()) Tell(std::move(*value));
  }

  Ask _ask;
  Property<T> _value;
};

// One for each key, such as the id of a player.
template <class Key, class T>
class AskedByKey {
 public:
  using Ask = std::function<Task<std::optional<T>>(Key)>;
  explicit AskedByKey(Ask ask, double freshSeconds = AskedData::untilExpired)
      : _ask(std::move(ask)), _freshSeconds(freshSeconds) {}

  // It stays where it is.
  Asked<T>& operator[](const Key& key) {
    return _all
        .try_emplace(
            key, [ask = _ask, key] { return ask(key); }, _freshSeconds)
        .first->second;
  }
  void Expire() {
    for (auto& [key, each] : _all) each.Expire();
  }

 private:
  Ask _ask;
  double _freshSeconds;
  std::map<Key, Asked<T>> _all;
};

}  // namespace tidewheel::core
