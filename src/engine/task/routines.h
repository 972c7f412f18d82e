#pragma once

#include <string>
#include <string_view>

#include "engine/task/handler.h"

namespace tidewheel {

// The routines of one component, which stops them all when it is hidden or destroyed.
class Routines {
 public:
  Routines() = default;
  Routines(const Routines&) = delete;
  ~Routines() { StopAll(); }

  // Runs a routine, up to its first wait inside this call. Cancelling its task stops it; another routine that
  // awaits it may be stopped without it. Several can have one name.
  Task<> Start(Handler<void()> routine, std::string name = {});
  void Stop(std::string_view name);
  void StopAll();

 private:
  // In the list until it ends or is stopped.
  struct Running : Link {
    std::string name;
    Task<> task;  // none during the first step
  };
  static void Stop(List<Running>& routines);
  static Task<> KeepAsync(std::unique_ptr<Running> routine);

  List<Running> _running;
};

}  // namespace tidewheel
