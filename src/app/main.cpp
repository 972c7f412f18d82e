#include <fcntl.h>

#include <csignal>
#include <cstdio>
#include <exception>

#include "app/app.h"
#include "app/driver.h"

using namespace tidewheel;

int main(int count, char** arguments) {
  // The next file that is opened would take the place of a closed one.
  for (int standard : {0, 1, 2}) {
    if (fcntl(standard, F_GETFD) < 0) open("/dev/null", O_RDWR);
  }
  // Whoever reads the answers, or is at the other end of a line, may go at any time.
  std::signal(SIGPIPE, SIG_IGN);
  try {
    app::Options options = app::Options::Parse(count, arguments);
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
