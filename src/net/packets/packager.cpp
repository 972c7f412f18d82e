#include "net/packets/packager.h"

#include "engine/base/log.h"

namespace tidewheel::net {
namespace {

// Around each packet stand a first byte, the length of the packet, and a last byte.
constexpr char head = '\xff', end = '\xfe';
constexpr size_t lengthAt = 1, packetAt = 3;

uint16_t ReadNumber(std::string_view bytes) {
  uint16_t number = 0;
  ReadField(bytes, number);
  return number;
}

}  // namespace

Packager::Packager(QelClient& client) : _client(client) {
  client.OnReceive().Subscribe(*this, [this](const std::string& bytes) { Receive(bytes); }).EndWith(*this);
  client.OnClose()
      .Subscribe(*this,
                 [this] {
                   _unfinished.clear();
                   ++_session;
                 })
      .EndWith(*this);
}

bool Packager::Send(uint16_t id, const std::function<void(std::string&)>& writeFields) {
  std::string packet;
  try {
    WriteField(packet, id);
    writeFields(packet);
    if (packet.size() > UINT16_MAX) throw PacketError("it is too long");
  } catch (const PacketError& error) {
    LogError("Packager", "packet {} can't be sent: {}", id, error.what());
    return false;
  }
  std::string frame(1, head);
  WriteField(frame, static_cast<uint16_t>(packet.size()));
  return _client.Send(frame + packet + end);
}

void Packager::Receive(const std::string& bytes) {
  const std::string all = std::exchange(_unfinished, {}) + bytes;
  const Ref<Packager> self = this;  // whoever gets a packet may end it, or the connection
  for (size_t at = 0; self && _client.IsConnected() && (at = all.find(head, at)) != all.npos;) {
    const std::string_view frame = std::string_view(all).substr(at);
    const size_t endAt = frame.size() < packetAt ? packetAt : packetAt + ReadNumber(frame.substr(lengthAt));
    if (frame.size() <= endAt) {
      _unfinished = frame;
      return;
    }
    if (frame[endAt] == end) {
      at += endAt + 1;
      Read(frame.substr(packetAt, endAt - packetAt));
    } else {
      ++at;  // it was no head
    }
  }
}

void Packager::Read(std::string_view packet) {
  if (packet.size() < sizeof(uint16_t)) return;
  const uint16_t id = ReadNumber(packet);
  auto found = _readers.find(id);
  if (found == _readers.end()) return;
  try {
    found->second->Read(packet.substr(sizeof id), this);
  } catch (const PacketError& error) {
    LogError("Packager", "packet {} can't be read: {}", id, error.what());
  }
}

}  // namespace tidewheel::net
