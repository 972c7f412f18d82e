/*
 * Keeps the lobby's tree as a flat list and changes it on the server's events. A change is made on
 * a separate list, which is then set as a whole, so that nobody observes a half-made tree. All
 * nodes enter through Insert, which turns away one that would close a circle; code that walks the
 * tree by parent names can therefore count on coming to an end.
 */
#include "shell/lobby/nodes/lobby_node_data_source.h"

#include <algorithm>
#include <limits>
#include <set>

#include "engine/base/log.h"

namespace tidewheel::shell {
namespace {

using NodeList = LobbyNodeDataSource::NodeList;

struct NodeData {
  int index = 0;
  GalleryNode node;
};
BOOST_DESCRIBE_STRUCT(NodeData, (), (index, node))

struct NameData {
  std::string name;
};
BOOST_DESCRIBE_STRUCT(NameData, (), (name))

// Whether a node would lie somewhere below itself. Its view would be made within itself, without an end.
bool HoldsItself(const GalleryNode& node, const NodeList& nodes) {
  // Names already climbed from. As a name may be there several times, it can have several parents,
  // and the ways up may meet again.
  std::set<std::string_view> above;
  std::vector<std::string_view> open{node.parent};
  while (!open.empty()) {
    std::string_view name = open.back();
    open.pop_back();
    // With "b" in "a", a new "a" in "b" is found out so: its parent is "b", and the parent of that
    // is "a".
    if (name == node.name) return true;
    if (!above.insert(name).second) continue;
    for (const GalleryNode& each : nodes) {
      if (each.name == name) open.push_back(each.parent);
    }
  }
  return false;
}

void Insert(NodeList& nodes, size_t index, const GalleryNode& node) {
  if (HoldsItself(node, nodes))
    return LogWarning("LobbyNodeDataSource", "node {} would lie in itself", node.name);
  nodes.insert(nodes.begin() + static_cast<int64_t>(std::min(index, nodes.size())), node);
}

}  // namespace

LobbyNodeDataSource::LobbyNodeDataSource(net::EventHandleMethodMap& events) {
  events.Register("add_lobby_node", {*this, [this](const NodeData& data) { AddNode(data.node); }});
  events.Register("insert_lobby_node",
                  {*this, [this](const NodeData& data) { InsertNode(data.index, data.node); }});
  events.Register("remove_lobby_node", {*this, [this](const NameData& data) { RemoveNode(data.name); }});
}

void LobbyNodeDataSource::SetNodes(const NodeList& nodes) {
  NodeList taken;
  // Checks each node against those taken before it, so the order decides which one is dropped: of
  // "a" in "b" followed by "b" in "a", the first stays.
  for (const GalleryNode& node : nodes) Insert(taken, taken.size(), node);
  _nodes.Set(std::move(taken));
}

void LobbyNodeDataSource::AddNode(const GalleryNode& node) {
  InsertNode(std::numeric_limits<int>::max(), node);
}

void LobbyNodeDataSource::InsertNode(int index, const GalleryNode& node) {
  if (Contains(node.name)) return LogWarning("LobbyNodeDataSource", "already exists node  {}", node.name);
  NodeList nodes = _nodes.Current();
  // Negative indexes become 0 before the change to size_t, where -1 would be a huge number and
  // mean the end. The index counts in the whole list, not among siblings.
  Insert(nodes, std::max(index, 0), node);
  _nodes.Set(std::move(nodes));
}

void LobbyNodeDataSource::RemoveNode(std::string name) {
  if (!Contains(name)) return LogWarning("LobbyNodeDataSource", "no node  {}", name);
  NodeList nodes = _nodes.Current();
  for (;;) {
    auto node = std::ranges::find(nodes, name, &GalleryNode::name);
    if (node == nodes.end()) break;
    // Copied before the erase, which invalidates the iterator. The loop then goes on with the
    // parent if no node is left in it: removing "a", alone in "g", removes "g" too. It stops at a
    // parent that still has children or is no node, such as "root".
    name = node->parent;
    nodes.erase(node);
    if (std::ranges::find(nodes, name, &GalleryNode::parent) != nodes.end()) break;
  }
  _nodes.Set(std::move(nodes));
}

bool LobbyNodeDataSource::Contains(std::string_view name) const {
  return std::ranges::find(_nodes.Current(), name, &GalleryNode::name) != _nodes.Current().end();
}

}  // namespace tidewheel::shell
