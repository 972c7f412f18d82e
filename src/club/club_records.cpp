/*
 * Adds up and picks out a club's amounts, ranks its members and words its roles and join types.
 * Both First functions look amounts up through Of, so a currency name that Of doesn't list would
 * count as 0.
 */
#include "club/club_records.h"

#include "core/data/amounts.h"
#include "core/text/localize_manager.h"

namespace tidewheel::club {

int64_t ClubAmounts::Of(std::string_view type) const {
  return type == "coffer" ? coffer : type == "chip" ? chip : type == "coin" ? coin : 0;
}

ClubAmount ClubAmounts::FirstFromCoffers() const {
  // With coffer 0, chip 5 and coin 9 this picks chip 5.
  const char* type = coffer != 0 ? "coffer" : chip != 0 ? "chip" : "coin";
  return {type, Of(type)};
}

ClubAmount ClubAmounts::FirstFromCoins() const {
  for (const char* type : {"coin", "chip", "coffer"}) {
    if (Of(type) > 0) return {type, Of(type)};
  }
  return {"coin", 0};
}

ClubAmounts& ClubAmounts::operator+=(const ClubAmounts& other) {
  // The sum is built in full before it is assigned, so adding an object to itself reads only old
  // values.
  return *this = {core::Sum(coffer, other.coffer), core::Sum(chip, other.chip), core::Sum(coin, other.coin)};
}

bool RanksHigher(const ClubMember& one, const ClubMember& other) {
  // A Leader with 0 contributions ranks above a Member with 500. Equal pairs rank neither way, as
  // sorting requires.
  return std::pair(one.Role, one.Contributions) > std::pair(other.Role, other.Contributions);
}

std::string TextOf(RoleInClub role) {
  if (role == RoleInClub::Leader) return core::Localized("Club/Leader");
  return core::Localized(role == RoleInClub::CoLeader ? "Club/CoLeader" : "Club/Member");
}

std::string TextOf(ClubJoinType type) {
  return core::Localized(type == ClubJoinType::Public ? "Club/public" : "Club/private");
}

}  // namespace tidewheel::club
