#pragma once

#include <string>

#include "engine/json/record.h"

namespace tidewheel::net {

// The keys of the game: settings, of which the code has no values.
struct CipherKeys {
  std::string eDataKey;  // 32 characters, shared with the server, which hides its answers by it
  // For what is kept on the device, as Base64 of 32 and 16 bytes. They stay the same from build to build:
  // what was kept with others can't be read.
  std::string key, iv;

  static constexpr JsonKey JsonKeys[] = {
      {"eDataKey", "answer_key"}, {"key", "pending_key"}, {"iv", "pending_iv"}};
};
BOOST_DESCRIBE_STRUCT(CipherKeys, (), (eDataKey, key, iv))

}  // namespace tidewheel::net
