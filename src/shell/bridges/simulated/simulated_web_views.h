#pragma once

#include <set>

#include "engine/content/catalog.h"
#include "engine/platform/url_opener.h"
#include "shell/bridges/web/web_view.h"

namespace tidewheel::shell {

// Web pages for machines that can't show them in the game: a sheet with the address, a button that opens it
// in the player's browser, and one that closes it.
class SimulatedWebViews : public IWebViews, public Scoped {
 public:
  SimulatedWebViews(Catalog& catalog, IUrlOpener& urls) : _catalog(catalog), _urls(urls) {}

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
  IUrlOpener& _urls;
  Manner _manner;
};
BOOST_DESCRIBE_STRUCT(SimulatedWebViews::Manner, (), (seconds, error))

}  // namespace tidewheel::shell
