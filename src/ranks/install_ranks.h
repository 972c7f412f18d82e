#pragma once

namespace tidewheel {
class Container;
class Types;
}  // namespace tidewheel

namespace tidewheel::ranks {

void InstallRanks(Container& game);
void AddRankTypes(Types& types);

}  // namespace tidewheel::ranks
