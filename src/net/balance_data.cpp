/*
 * Ties each currency's name to its member of BalanceData in one table, through which amounts are
 * made, read and added. Lookups by name or by type both end at a row of it, so the other code
 * names no members.
 */
#include "net/balance_data.h"

#include "core/data/amounts.h"

namespace tidewheel::net {
namespace {

struct Currency {
  std::string_view name;
  int64_t BalanceData::*amount;
};
// The rows must stay in the order of CurrencyType, whose values are their indexes: Box is 2, the
// third row.
constexpr Currency currencies[] = {{"coin", &BalanceData::coin},
                                   {"gem", &BalanceData::gem},
                                   {"box", &BalanceData::box},
                                   {"chip", &BalanceData::chip}};

// Null for an unknown name leaves the choice to the caller: From throws, Add skips it.
const Currency* Find(std::string_view name) {
  for (const Currency& each : currencies) {
    if (each.name == name) return &each;
  }
  return nullptr;
}

const Currency& Find(CurrencyType type) {
  // Unsigned, a negative value becomes a huge one, so one comparison catches both ends.
  auto index = static_cast<size_t>(type);
  if (index >= std::size(currencies)) throw std::out_of_range("type: there is no such currency");
  return currencies[index];
}

BalanceData Make(const Currency& currency, int64_t value) {
  BalanceData made;
  made.*currency.amount = value;
  return made;
}

}  // namespace

BalanceData BalanceData::From(CurrencyType type, int64_t value) { return Make(Find(type), value); }

BalanceData BalanceData::From(std::string_view type, int64_t value) {
  // Only here does "gems" stand for "gem" as well; Add takes the table's names alone.
  const Currency* currency = Find(type == "gems" ? "gem" : type);
  if (!currency) throw std::out_of_range("type: there is no currency \"" + std::string(type) + '"');
  return Make(*currency, value);
}

int64_t BalanceData::Get(CurrencyType type) const { return this->*Find(type).amount; }

BalanceData& BalanceData::operator+=(const BalanceData& other) {
  for (const Currency& each : currencies) {
    this->*each.amount = core::Sum(this->*each.amount, other.*each.amount);
  }
  return *this;
}

void BalanceData::Add(int64_t amount, std::string_view currencyName) {
  if (const Currency* currency = Find(currencyName)) *this += Make(*currency, amount);
}

void BalanceData::Add(const Assets& assets) {
  for (const auto& [name, amount] : assets) Add(amount, name);
}

}  // namespace tidewheel::net
