#include <fcntl.h>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>

#include "app/app.h"
#include "app/driver.h"
#include "engine/base/log.h"

using namespace tidewheel;

namespace {

// The graphics driver takes much memory at the start. In small pages, the system needs longer to hand it out
// than the game to use it.
void TakeMemoryInLargePages() {
  constexpr size_t room = 64 << 20, page = 2 << 20;
  mallopt(M_MMAP_THRESHOLD, 16 << 20);
  mallopt(M_TOP_PAD, room);
  void* volatile first = std::malloc(page);
  std::free(first);
  size_t end = reinterpret_cast<size_t>(sbrk(0)) / page * page;
  madvise(reinterpret_cast<void*>(end - room), room, MADV_HUGEPAGE);
}

}  // namespace

int main(int count, char** arguments) {
  TakeMemoryInLargePages();
  // The next file that is opened would take the place of a closed one.
  for (int standard : {0, 1, 2}) {
    if (fcntl(standard, F_GETFD) < 0) open("/dev/null", O_RDWR);
  }
  // Whoever reads the answers, or is at the other end of a line, may go at any time.
  std::signal(SIGPIPE, SIG_IGN);
  try {
    app::Options options = app::Options::Parse(count, arguments);
    if (options.help) return std::fputs(app::Options::Help(), stdout) < 0;
    SetLogInfo(options.dev);
    app::App app(options);
    app.Start();
    if (options.drive) {
      MakeOwned<app::Driver>(app)->Run();
    } else {
      app.Run();
    }
    return 0;
  } catch (const std::invalid_argument& wrong) {
    std::fprintf(stderr, "%s\n\n%s", wrong.what(), app::Options::Help());
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
  }
  return 1;
}
