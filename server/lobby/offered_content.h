#pragma once

#include <string_view>

#include "engine/platform/folder.h"
#include "server/base/call.h"

namespace tidewheel::server {

// The content that games can download from here: files of a folder, with the index of them as they are now.
class OfferedContent {
 public:
  explicit OfferedContent(Folder folder) : _folder(std::move(folder)) {}

  // Refuses what isn't there.
  Answer Find(std::string_view name) const;

 private:
  Folder _folder;
};

}  // namespace tidewheel::server
