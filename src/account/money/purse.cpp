#include "account/money/purse.h"

#include <algorithm>

#include "core/data/amounts.h"

namespace tidewheel::account {
namespace {

constexpr size_t mostEntries = 100;

int64_t AmountIn(const net::Assets& assets, std::string_view name) {
  const auto found = std::ranges::find(assets, name, &net::Assets::value_type::first);
  return found == assets.end() ? 0 : found->second;
}

}  // namespace

void Purse::Tell(net::Assets all) {
  const int64_t now = net::Booking::Present().At();
  if (now < _toldAt) return;
  _told = std::move(all);
  _toldAt = now;
  std::erase_if(_entries, [=](const Entry& entry) {
    const int64_t booked = entry->booking.At();
    return booked > 0 && booked <= now;
  });
  _changed();
}

Purse::Entry Purse::Add(net::Assets amounts, net::Booking booking) {
  std::erase_if(amounts, [](const auto& asset) { return asset.second == 0; });
  auto entry = std::make_shared<Change>(std::move(amounts), std::move(booking));
  const int64_t booked = entry->booking.At();
  const bool isTold = booked > 0 && booked < _toldAt;
  if (isTold || entry->booking.IsRefused() || entry->amounts.empty()) return entry;
  _entries.push_back(entry);
  TidyUp();
  return entry;
}

Purse::Entry Purse::Take(net::Assets price, net::Booking booking) {
  for (auto& [name, amount] : price) amount = core::Difference(0, amount);
  Entry entry = Add(std::move(price), std::move(booking));
  Show(entry);
  return entry;
}

void Purse::Show(const Entry& entry) {
  entry->isSeen = true;
  _changed();
}

void Purse::Drop(const Entry& entry) {
  if (std::erase(_entries, entry)) _changed();
}

void Purse::DropRefused() {
  if (std::erase_if(_entries, [](const Entry& entry) { return entry->booking.IsRefused(); })) _changed();
}

bool Purse::IsOpen(const Entry& entry) const { return std::ranges::count(_entries, entry) > 0; }

int64_t Purse::Sum(std::string_view name, bool isAll) const {
  int64_t sum = AmountIn(_told, name);
  for (const Entry& entry : _entries) {
    if (isAll || entry->isSeen) sum = core::Sum(sum, AmountIn(entry->amounts, name));
  }
  return sum;
}

std::vector<std::string> Purse::Names() const {
  std::vector<std::string> names;
  auto add = [&](const net::Assets& assets) {
    for (const auto& [name, amount] : assets) {
      if (std::ranges::count(names, name) == 0) names.push_back(name);
    }
  };
  add(_told);
  for (const Entry& entry : _entries) add(entry->amounts);
  return names;
}

// Some servers tell rarely. What is long done with becomes a part of the last telling.
void Purse::TidyUp() {
  auto isDone = [](const Entry& entry) { return entry->isSeen && entry->booking.At() > 0; };
  const auto oldest = std::ranges::find_if(_entries, isDone);
  if (_entries.size() <= mostEntries || oldest == _entries.end()) return;
  for (const auto& [name, amount] : (*oldest)->amounts) {
    auto told = std::ranges::find(_told, name, &net::Assets::value_type::first);
    if (told == _told.end()) told = _told.insert(told, {name, 0});
    told->second = core::Sum(told->second, amount);
  }
  _entries.erase(oldest);
}

}  // namespace tidewheel::account
