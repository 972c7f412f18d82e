#pragma once

#include <cstdint>
#include <optional>

#include "engine/stream/property.h"

// What a room can do with, where later floors or its title have it.
namespace tidewheel::slots {

// A component on an avatar's gift button.
class IGiftGivingEntrance {
 public:
  virtual ~IGiftGivingEntrance() = default;
  virtual void SetReceiverId(int64_t userId) = 0;
};

// A service.
class IFriendSelector {
 public:
  virtual ~IFriendSelector() = default;
  // Shows the player his friends. Gives the id of the one that he picks; none when he closes the window.
  virtual Task<std::optional<int64_t>> SelectFriendAsync() = 0;
};

// A service of a room's scene: whether the player sits there, whatever room it is.
class ISittingStatus {
 public:
  virtual ~ISittingStatus() = default;
  // Silent until that is known.
  virtual Stream<bool> IsSitting() const = 0;
};

// A service of a room's scene. Without one, no bonus ever runs.
class IBonusStatus {
 public:
  virtual ~IBonusStatus() = default;
  virtual const ReadOnlyProperty<bool>& IsRendering() const = 0;
};

}  // namespace tidewheel::slots
