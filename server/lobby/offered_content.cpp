#include "server/lobby/offered_content.h"

#include <stdexcept>

#include "engine/platform/content_index.h"
#include "engine/platform/hash.h"
#include "server/base/call.h"

namespace tidewheel::server {

std::string OfferedContent::Read(std::string_view name) const {
  if (name == ContentIndex::name) return ContentIndex::Of(_folder).Write();
  if (name == ContentIndex::hashName) return HashOf(ContentIndex::Of(_folder).Write());
  try {
    if (auto bytes = _folder.Read(name)) return *bytes;
  } catch (const std::invalid_argument&) {  // it leads out of the folder
  }
  throw Refusal(404, "no such content: " + std::string(name));
}

}  // namespace tidewheel::server
