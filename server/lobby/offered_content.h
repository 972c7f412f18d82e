#pragma once

#include <string>
#include <string_view>

#include "engine/platform/folder.h"

namespace tidewheel::server {

// The content that games can download from here: files of a folder, with the index of them as they are now.
class OfferedContent {
 public:
  explicit OfferedContent(Folder folder) : _folder(std::move(folder)) {}

  // Refuses what isn't there.
  std::string Read(std::string_view name) const;

 private:
  Folder _folder;
};

}  // namespace tidewheel::server
