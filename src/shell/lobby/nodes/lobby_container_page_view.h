#pragma once

#include "engine/controls/toggle.h"
#include "engine/lists/paged_area.h"
#include "shell/lobby/nodes/node_container_view.h"

namespace tidewheel::shell {

// A banner: each child is a page. It turns them by itself, to the last one and back, while nobody drags it.
class LobbyContainerPageView : public NodeContainerView {
 private:
  void Created() override;
  void Started() override;
  void Enabled() override { Wait(); }
  void Disabled() override { _turning.End(); }
  void CountChanged(int count) override;
  void Wait();
  void Turn();
  void Mark(int page);

  std::string node;  // for one that stands in the scene, where no container gives it its name
  Ref<PagedArea> pages;
  Ref<Toggle> pageIndicatorPrefab;  // hidden: the dot that is copied for each page, beside it
  std::vector<Ref<Toggle>> _dots;
  int _step = 1;
  Subscription _turning;

  BOOST_DESCRIBE_CLASS(LobbyContainerPageView, (NodeContainerView), (), (),
                       (node, pages, pageIndicatorPrefab))
};

}  // namespace tidewheel::shell
