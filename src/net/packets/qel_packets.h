#pragma once

#include "net/packets/packet_fields.h"

// What the fishing server and its clients say to each other: CS is from client to server, SC the other way.
namespace tidewheel::net {

struct CS_RequestUserID {
  static constexpr uint16_t ID = 11;
  std::string MachineID, Resolution;
};
BOOST_DESCRIBE_STRUCT(CS_RequestUserID, (), (MachineID, Resolution))

struct SC_AllocUserID {
  static constexpr uint16_t ID = 12;
  uint32_t UserID = 0;
};
BOOST_DESCRIBE_STRUCT(SC_AllocUserID, (), (UserID))

struct CS_GamePlayerLogin {
  static constexpr uint16_t ID = 13;
  uint32_t UserID = 0;
};
BOOST_DESCRIBE_STRUCT(CS_GamePlayerLogin, (), (UserID))

struct CS_GamePlayerLogout {
  static constexpr uint16_t ID = 14;
};
BOOST_DESCRIBE_STRUCT(CS_GamePlayerLogout, (), ())

struct CS_RequestRank {
  static constexpr uint16_t ID = 15;
};
BOOST_DESCRIBE_STRUCT(CS_RequestRank, (), ())

// The player's place, and the names and scores of those two and one places above him (2, 1) and below (N1,
// N2).
struct SC_ResponRank {
  static constexpr uint16_t ID = 16;
  uint32_t Rank = 0;
  std::string Name, RankNameOffset2, RankNameOffset1, RankNameOffsetN1, RankNameOffsetN2;
  int32_t RankOffset2 = 0, RankOffset1 = 0, RankOffsetN1 = 0, RankOffsetN2 = 0;
};
BOOST_DESCRIBE_STRUCT(SC_ResponRank, (),
                      (Rank, Name, RankNameOffset2, RankNameOffset1, RankNameOffsetN1, RankNameOffsetN2,
                       RankOffset2, RankOffset1, RankOffsetN1, RankOffsetN2))

struct CS_CommitScore {
  static constexpr uint16_t ID = 17;
  int64_t score = 0;
};
BOOST_DESCRIBE_STRUCT(CS_CommitScore, (), (score))

struct SC_RewardDaily {
  static constexpr uint16_t ID = 18;
};
BOOST_DESCRIBE_STRUCT(SC_RewardDaily, (), ())

struct CS_PayNotify {
  static constexpr uint16_t ID = 19;
  int32_t PayTypeIdx = 0;
};
BOOST_DESCRIBE_STRUCT(CS_PayNotify, (), (PayTypeIdx))

struct CS_RequestChangeName {
  static constexpr uint16_t ID = 20;
  std::string Name;
};
BOOST_DESCRIBE_STRUCT(CS_RequestChangeName, (), (Name))

struct SC_RequestChangeNameResp {
  static constexpr uint16_t ID = 21;
  bool Result = false;
};
BOOST_DESCRIBE_STRUCT(SC_RequestChangeNameResp, (), (Result))

}  // namespace tidewheel::net
