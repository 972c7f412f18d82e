#include <cstdio>
#include <exception>

#include "app/app.h"
#include "app/driver.h"

using namespace tidewheel;

int main(int count, char** arguments) {
  try {
    app::Options options = app::Options::Parse(count, arguments);
    app::App app(options);
    app.Start();
    if (options.drive) {
      app::Driver(app).Run();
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
