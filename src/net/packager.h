#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <memory>

#include "net/packet_fields.h"
#include "net/qel_client.h"

namespace tidewheel::net {

// A record that travels as a packet of its own; see qel_packets.h.
template <class T>
concept Packable = requires {
  { T::ID } -> std::convertible_to<uint16_t>;
};

// Exchanges packets over a connection:
//
//   packager.Received<SC_AllocUserID>().Subscribe([](const SC_AllocUserID& user) { … });
//   packager.Send(CS_GamePlayerLogin{.UserID = 7});
//
// Packets that nobody asked for, or that can't be read, are left out; what comes after them is heard.
class Packager : public Scoped {
 public:
  explicit Packager(QelClient& client);

  // False when there is no connection, or the packet is longer than 65,535 bytes.
  template <Packable T>
  bool Send(const T& packet) {
    return Send(T::ID, [&](std::string& fields) { WriteField(fields, packet); });
  }

  // All that come. Throws std::bad_cast when another type has the same id.
  template <Packable T>
  Stream<T> Received() {
    auto& reader = _readers[T::ID];
    if (!reader) reader = std::make_unique<ReaderOf<T>>();
    return dynamic_cast<ReaderOf<T>&>(*reader).packets;
  }

 private:
  struct Reader {
    virtual ~Reader() = default;
    virtual void Read(std::string_view fields) = 0;
  };
  template <class T>
  struct ReaderOf final : Reader {
    void Read(std::string_view fields) override {
      T packet;
      ReadField(fields, packet);
      packets.Send(std::move(packet));
    }
    Subject<T> packets;
  };

  bool Send(uint16_t id, const std::function<void(std::string&)>& writeFields);
  void Receive(const std::string& bytes);
  void Read(std::string_view packet);

  QelClient& _client;
  std::map<uint16_t, std::unique_ptr<Reader>> _readers;
  std::string _unfinished;
};

}  // namespace tidewheel::net
