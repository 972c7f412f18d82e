#pragma once

#include <optional>

#include "account/people/user_data_source.h"
#include "engine/object/object.h"

// What others bring to a player's profile. Their parts of a profile window lie anywhere on it.
namespace tidewheel::account {

// A part of the window that needs to know whose profile it is.
class IProfilePart {
 public:
  virtual ~IProfilePart() = default;
  virtual void SetUser(const UserInfo& user) = 0;
};
// All that lie on the window.
inline void TellParts(const Object& window, const UserInfo& user) {
  for (auto* part : window.GetAllInChildren<IProfilePart>(true)) part->SetUser(user);
}

class IFriends {
 public:
  virtual ~IFriends() = default;
  virtual bool IsFriend(int64_t userId) const = 0;
  virtual void Unfriend(int64_t userId) = 0;
};

struct ClubDescription {
  int64_t ClubId = 0;
  Json Crest;
  static constexpr JsonKey JsonKeys[] = {{"ClubId", "id"}, {"Crest", "icon"}};
};
BOOST_DESCRIBE_STRUCT(ClubDescription, (), (ClubId, Crest))

class IClubService {
 public:
  virtual ~IClubService() = default;
  // None after an error, and when the server refuses.
  virtual Task<std::optional<ClubDescription>> PullClubDescriptionByUserIdAsync(int64_t userId) = 0;
};

// Shows a club's crest, and leads to the club.
class IClubDetailEntrance {
 public:
  virtual ~IClubDetailEntrance() = default;
  virtual void Set(int64_t clubId, const Json& crest) = 0;
};

// The replays of big wins that the player has uploaded, as a list of records.
class IUploadedReplays {
 public:
  virtual ~IUploadedReplays() = default;
  virtual Stream<Json> ReplaysObservable() const = 0;
};

// Shows replays in this order.
class IReplayListView {
 public:
  virtual ~IReplayListView() = default;
  virtual void SetReplays(const std::vector<Json>& replays, const UserInfo& owner) = 0;
};

}  // namespace tidewheel::account
