#pragma once

#include <charconv>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/platform/own_key.h"

namespace tidewheel::fishing {

// Where all persistent values lie.
Preferences& PersistentStore();
// Whether it has been damaged, now or at an earlier start, and began anew.
bool HasLostStore();

// A value that stays from run to run. It is only a name: all that have the same one share what is stored,
// which reads as 0 until something is.
template <class T>
class PersistentData {
 public:
  explicit PersistentData(const std::string& name) : PersistentData(name, false) {}

  std::string Key() const { return _isOfPlayer ? OwnKey(PersistentStore(), _key) : _key; }
  // Throws std::runtime_error where somebody else has stored a text that is no such number.
  T Val() const {
    if constexpr (isKeptAsDigits) {
      return Parse(PersistentStore().GetText(Key(), "0"));
    } else if constexpr (std::same_as<T, std::string>) {
      return PersistentStore().GetText(Key());
    } else if constexpr (std::same_as<T, float>) {
      return PersistentStore().GetFloat(Key());
    } else {
      return static_cast<T>(PersistentStore().GetInteger(Key()));
    }
  }

  // Reaches the disk when the store is next saved.
  void SetVal(const T& value) {
    if constexpr (isKeptAsDigits) {
      PersistentStore().SetText(Key(), std::to_string(value));
    } else if constexpr (std::same_as<T, std::string>) {
      PersistentStore().SetText(Key(), value);
    } else if constexpr (std::same_as<T, float>) {
      PersistentStore().SetFloat(Key(), value);
    } else {
      PersistentStore().SetInteger(Key(), static_cast<int64_t>(value));
    }
  }
  void Add(const T& amount) { SetVal(Val() + amount); }

  // This value, and all that were set before, are on the disk when it returns.
  void SetImmdiately(const T& value) {
    SetVal(value);
    PersistentStore().Save();
  }

 protected:
  PersistentData(const std::string& name, bool isOfPlayer)
      : _key("Fishingv1_" + name), _isOfPlayer(isOfPlayer) {}

 private:
  static constexpr bool isKeptAsDigits = std::same_as<T, int64_t> || std::same_as<T, uint32_t>;

  T Parse(const std::string& digits) const {
    T number{};
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (error != std::errc() || end != digits.data() + digits.size())
      throw std::runtime_error(Key() + " holds \"" + digits + "\", which is no number of its kind");
    return number;
  }

  std::string _key;
  bool _isOfPlayer;
};

// One that each player has for himself, where players sign in.
template <class T>
class PlayersData : public PersistentData<T> {
 public:
  explicit PlayersData(const std::string& name) : PersistentData<T>(name, true) {}

  // So many, one for each seat, with their numbers behind the name.
  static std::vector<PlayersData> Numbered(const std::string& name, size_t count) {
    std::vector<PlayersData> all;
    for (size_t i = 0; i < count; ++i) all.emplace_back(name + std::to_string(i));
    return all;
  }
};

}  // namespace tidewheel::fishing
