#pragma once

#include <boost/describe/class.hpp>
#include <string>

namespace tidewheel::shell {

// A part of the lobby, as the server arranges it. What its name means depends on the type.
struct GalleryNode {
  std::string name;    // a game's, a group's, or that of a template
  std::string type;    // see LobbyNodeType
  std::string parent;  // the name of the node that it lies in; "root" at the top

  friend bool operator==(const GalleryNode&, const GalleryNode&) = default;
};
BOOST_DESCRIBE_STRUCT(GalleryNode, (), (name, type, parent))

namespace LobbyNodeType {

inline constexpr const char *Default = "default", *GameEntrance = "game_entrance",
                            *GameEntranceGroup = "game_entrance_group",
                            *GameEntranceSmall = "game_entrance_small",
                            *GameEntranceGroupSmall = "game_entrance_group_small",
                            *GridContainer = "grid_container", *PromotionEntrance = "promotion_entrance",
                            *EntranceLoader = "entrance_loader";

}  // namespace LobbyNodeType

inline bool IsGame(const GalleryNode& node) {
  return node.type == LobbyNodeType::GameEntrance || node.type == LobbyNodeType::GameEntranceSmall;
}
inline bool IsGroup(const GalleryNode& node) {
  return node.type == LobbyNodeType::GameEntranceGroup || node.type == LobbyNodeType::GameEntranceGroupSmall;
}

}  // namespace tidewheel::shell
