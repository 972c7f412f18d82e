#pragma once

#include <vector>

#include "engine/stream/property.h"
#include "net/events/event_handle_method_map.h"
#include "shell/lobby/nodes/gallery_node.h"

namespace tidewheel::shell {

// The lobby as a tree of nodes: one list, in which siblings have their order. The server changes it by the
// events "add_lobby_node", "insert_lobby_node" and "remove_lobby_node".
class LobbyNodeDataSource : public Scoped {
 public:
  using NodeList = std::vector<GalleryNode>;

  explicit LobbyNodeDataSource(net::EventHandleMethodMap& events);

  const ReadOnlyProperty<NodeList>& Nodes() const { return _nodes; }

  // In place of all. A name may be there several times.
  void SetNodes(const NodeList& nodes);
  // These leave out a name that is there already. An index beyond the end means the end.
  void AddNode(const GalleryNode& node);
  void InsertNode(int index, const GalleryNode& node);
  // With each parent that is left empty.
  void RemoveNode(std::string name);

  bool Contains(std::string_view name) const;

  // Where the player has scrolled to in one of the lobby's lists.
  struct Place {
    std::string game;          // the first that is whole in view, if there is one
    float before = 0;          // how far from there the list's view begins
    bool isHorizontal = true;  // the list
  };
  Place LastPlace;

 private:
  Property<NodeList> _nodes;
};

}  // namespace tidewheel::shell
