#pragma once

#include <memory>
#include <optional>
#include <string>

namespace tidewheel {

// The player's keyring, which holds one text for the game. He may have to open it first, so each call can
// take 20 seconds: they are for worker threads.
class IKeyring {
 public:
  virtual ~IKeyring() = default;
  // Empty when it holds none yet; nothing when it stays locked, or doesn't work.
  virtual std::optional<std::string> Read() = 0;
  virtual bool Write(const std::string& text) = 0;
  // From any thread, when the game ends: no call takes longer than a second any more.
  virtual void Hurry() = 0;
};

// That of the desktop.
std::unique_ptr<IKeyring> OpenDesktopKeyring();

}  // namespace tidewheel
