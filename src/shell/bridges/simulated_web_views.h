#pragma once

#include <set>

#include "engine/content/catalog.h"
#include "shell/bridges/web_view.h"

namespace tidewheel::shell {

// Web pages for machines that can't show them in the game: a sheet with the address, and a button that
// closes it.
class SimulatedWebViews : public IWebViews, public Scoped {
 public:
  explicit SimulatedWebViews(Catalog& catalog) : _catalog(catalog) {}

  // How pages load from now on.
  struct Manner {
    double seconds = 0.2;
    std::string error;  // empty: they come
  };
  void Set(Manner manner) { _manner = std::move(manner); }

  std::unique_ptr<IWebView> Open(IWebViewListener& listener) override;

 private:
  class Page;

  Catalog& _catalog;
  Manner _manner;
};
BOOST_DESCRIBE_STRUCT(SimulatedWebViews::Manner, (), (seconds, error))

}  // namespace tidewheel::shell
