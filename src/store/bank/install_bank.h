#pragma once

namespace tidewheel {

class Container;
class Types;

namespace store {

// All about boxes: the blast machine that makes them, the bank, and the exchange.
void InstallBank(Container& game);
void AddBankTypes(Types& types);

}  // namespace store
}  // namespace tidewheel
