#pragma once

#include "shell/lobby/nodes/node_view.h"
#include "shell/resources/res_manager.h"

namespace tidewheel::shell {

// Shows an entrance that is content of its own, under the node's name with "-Entrance" behind it, as soon as
// it can be had.
class EntranceLoader : public NodeView {
 public:
  void SetName(const std::string& name) override;

 private:
  void Enabled() override;
  void Disabled() override { _loading.Cancel(); }
  Task<> LoadAsync(std::string name);

  Ref<Object> placeholder;  // until then
  Injected<ResManager> _resources;
  Injected<ResourceDataSource> _names;
  Injected<Catalog> _catalog;
  std::string _name;
  Ref<Object> _entrance;
  Task<> _loading;

  BOOST_DESCRIBE_CLASS(EntranceLoader, (NodeView), (), (), (placeholder, _resources, _names, _catalog))
};

}  // namespace tidewheel::shell
