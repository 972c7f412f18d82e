#pragma once

#include "engine/base/log.h"
#include "engine/content/catalog.h"
#include "engine/inject/injected.h"

namespace tidewheel::shell {

// Begins to download content that will soon be needed, by its keys. Nobody waits for it.
class SilentAssetsDownloader : public Component {
 private:
  void Created() override {
    for (const std::string& key : keys) {
      LogInfo("SilentAssetsDownloader", "start download {} silently", key);
      _catalog->Download(key);
    }
  }

  std::vector<std::string> keys;
  Injected<Catalog> _catalog;

  BOOST_DESCRIBE_CLASS(SilentAssetsDownloader, (Component), (), (), (keys, _catalog))
};

}  // namespace tidewheel::shell
