#pragma once

#include "club/club_records.h"

// What players choose from when they found, change or look for a club.
namespace tidewheel::club {

struct ClubDefaultSettings {
  static std::vector<int> ClubGuardOptions() { return {1, 7, 14, 21}; }
  static std::vector<ClubJoinType> ClubAccessibilityOptions() {
    return {ClubJoinType::Public, ClubJoinType::Private};
  }
  static std::vector<int> ClubMemberLevelLimitOptions() { return {1, 10, 25, 50, 100, 200}; }
  static std::vector<int> ClubLevelLimitOptions() { return {1, 2, 3, 5, 10, 15, 20}; }
  static constexpr int fewestMembers = 1, mostMembers = 100;
};

}  // namespace tidewheel::club
