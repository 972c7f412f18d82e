#pragma once

#include <any>
#include <concepts>
#include <functional>
#include <map>
#include <memory>

#include "net/packets/packet_fields.h"
#include "net/packets/qel_client.h"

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

  // Lets packets of this type be read. False when its id is taken: the first type keeps it.
  template <Packable T>
  bool RegPack() {
    return _readers.try_emplace(T::ID, std::make_unique<ReaderOf<T>>()).second;
  }

  // Each packet is told by these three, in this order. The latter two register their type; where another has
  // its id, nothing comes.
  Stream<std::any> EveryPacket() const { return _everyPacket; }
  template <Packable T>
  Stream<T> Received() {
    auto* reader = ReaderFor<T>();
    return reader ? Stream<T>(reader->packets) : Empty<T>();
  }
  // Of the connection that is there, or else of the next one, and of none after it.
  template <Packable T>
  Stream<T> ReceivedInSession() {
    auto* reader = ReaderFor<T>();
    if (!reader) return Empty<T>();
    return reader->ofSession.TakeWhile([this, session = _session](const T&) { return session == _session; });
  }

 private:
  struct Reader {
    virtual ~Reader() = default;
    virtual void Read(std::string_view fields, Ref<Packager> packager) = 0;
  };
  template <class T>
  struct ReaderOf final : Reader {
    void Read(std::string_view fields, Ref<Packager> packager) override {
      T packet;
      ReadField(fields, packet);
      packager->_everyPacket.Send(packet);
      if (packager) packets.Send(packet);  // whoever gets a packet may end it
      if (packager) ofSession.Send(packet);
    }
    Subject<T> packets, ofSession;
  };
  template <class T>
  ReaderOf<T>* ReaderFor() {
    RegPack<T>();
    return dynamic_cast<ReaderOf<T>*>(_readers[T::ID].get());
  }

  bool Send(uint16_t id, const std::function<void(std::string&)>& writeFields);
  void Receive(const std::string& bytes);
  void Read(std::string_view packet);

  QelClient& _client;
  std::map<uint16_t, std::unique_ptr<Reader>> _readers;
  Subject<std::any> _everyPacket;
  std::string _unfinished;
  int _session = 0;  // how many connections have ended
};

}  // namespace tidewheel::net
