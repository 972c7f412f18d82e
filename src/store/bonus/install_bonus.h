#pragma once

namespace tidewheel {

class Container;
class Types;

namespace store {

// The daily wheel, and the codes that players redeem.
void InstallBonus(Container& game);
void AddBonusTypes(Types& types);

}  // namespace store
}  // namespace tidewheel
