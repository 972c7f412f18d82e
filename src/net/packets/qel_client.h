#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/stream/subject.h"

namespace tidewheel::net {

// A TCP connection to a server of packets. It does nothing by itself: its owner calls Update in each frame.
class QelClient : public Scoped {
 public:
  QelClient();
  ~QelClient() override;

  // To an IPv4 address, in place of the connection before. Fails when there is none, with a
  // std::system_error; is cancelled by the next call, and by Close.
  Task<> ConnectAsync(std::string address, uint16_t port);
  bool IsConnected() const { return _line != nullptr; }

  // Never waits: what the line can't take yet goes out in the next updates. False when it is broken, or there
  // is none.
  bool Send(std::string_view bytes);

  // Hands out what has come. When the other side has closed the connection, closes it after that.
  void Update();
  void Close();

  // Once for each connection, before anything is received.
  Stream<Nothing> OnAccept() const { return _onAccept; }
  Stream<std::string> OnReceive() const { return _onReceive; }
  // Once for each connection, whoever closes it.
  Stream<Nothing> OnClose() const { return _onClose; }

 private:
  struct Line;

  CancelSource _connecting;
  std::unique_ptr<Line> _line;
  std::string _unsent;
  Subject<std::string> _onReceive;
  Signal _onAccept, _onClose;
};

}  // namespace tidewheel::net
