#include <filesystem>
#include <iostream>

#include "app/app.h"
#include "engine/content/check.h"
#include "server/base/premises.h"
#include "server/lobby/collisions.h"
#include "server/slots/check_deals.h"

using namespace tidewheel::server;

int main(int count, char** arguments) {
  int result = tidewheel::RunCheck(count, arguments, tidewheel::app::AddAllTypes);
  for (int i = 1; i < count && result < 2; ++i) {
    const std::string house = std::string(arguments[i]) + "/server";
    if (!std::filesystem::is_directory(house)) continue;
    try {
      for (const auto& lines : {FindCollisions(ReadData(house)["games"]), FindBadDeals(house)}) {
        for (const std::string& line : lines) {
          std::cout << house << '/' << line << '\n';
          result = 1;
        }
      }
    } catch (const std::exception& failure) {
      std::cout << failure.what() << '\n';
      result = 1;
    }
  }
  return result;
}
