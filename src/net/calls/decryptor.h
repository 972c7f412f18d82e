#pragma once

#include "net/calls/cipher_keys.h"
#include "net/calls/event_queue_http_client.h"

namespace tidewheel::net {

// Opens what the server hides in an answer: members "_data", whose text holds further members of the object
// that they stand in.
class Decryptor : public Scoped {
 public:
  explicit Decryptor(const CipherKeys& keys) : _key(keys.eDataKey) {}

  // The answer with all of it opened. Fails when something can't be.
  Task<ServerResponse> HandleRequest(Task<ServerResponse> request) const;

  // Opens this value in place, and gives it back. Within an object or array, only objects that have a "_data"
  // are looked into.
  Json ExtractJsonData(const Json& value) const;

 private:
  Json Decrypt(std::string_view text) const;

  std::string _key;
};

}  // namespace tidewheel::net
