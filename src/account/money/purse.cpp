#include "account/money/purse.h"

#include <algorithm>
#include <compare>
#include <map>
#include <utility>

#include "core/data/amounts.h"

namespace tidewheel::account {
namespace {

constexpr size_t mostTellings = 10, mostSteps = 8, mostEntries = 100;

int64_t AmountIn(const net::Assets& assets, std::string_view name) {
  const auto found = std::ranges::find(assets, name, &net::Assets::value_type::first);
  return found == assets.end() ? 0 : found->second;
}

// What the server books at once: all that a call takes, or all that it gives. In the order of sending; but
// what has ended doesn't wait for what is older, and still under way.
struct Step {
  bool isUnderWay;
  int64_t since, by;
  bool isGain;
  auto operator<=>(const Step&) const = default;
};

// Those that a telling holds, which may hold them all: the ones that wholly explain what he has gained since
// the last one; or else the first none, one, two …, as many as leave the least. That is from others, who
// rarely take; but the game may have worked out a win a little too high.
std::vector<Step> HeldBy(int64_t gain, const std::map<Step, int64_t>& steps) {
  auto oddity = [](int64_t left) { return static_cast<double>(left) * (left < 0 ? -10 : 1); };
  unsigned best = 0;
  int64_t least = gain;
  for (unsigned some = 1; some < 1u << std::min(steps.size(), mostSteps); ++some) {
    int64_t left = gain;
    unsigned bit = 1;
    for (const auto& [step, amount] : steps) {
      if (some & bit) left = core::Difference(left, amount);
      bit <<= 1;
    }
    const bool areFirst = (some & (some + 1)) == 0;
    if ((left != 0 && !areFirst) || oddity(left) >= oddity(least)) continue;
    best = some;
    least = left;
  }
  std::vector<Step> held;
  for (const auto& [step, amount] : steps) {
    if (best & 1) held.push_back(step);
    best >>= 1;
  }
  return held;
}

}  // namespace

void Purse::Tell(net::Assets all) {
  net::Booking by = net::Booking::Present();
  if (by.Ended() == net::Booking::never) (by = {}).End();  // the event of a result that is played
  if (_tellings.empty()) _entries.clear();
  const auto place = std::ranges::upper_bound(_tellings, by.Ended(), {},
                                              [](const Telling& telling) { return telling.by.Ended(); });
  if (place == _tellings.begin() && !_tellings.empty()) return;  // long overtaken
  _tellings.insert(place, {std::move(all), by});
  if (_tellings.size() > mostTellings) ForgetFirst();
  _changed();
}

Purse::Entry Purse::Add(net::Assets amounts, const net::Booking& booking) {
  std::erase_if(amounts, [](const auto& asset) { return asset.second == 0; });
  // The server may have told of it by a message already.
  const auto same = std::ranges::find_if(_entries, [&](const Entry& entry) {
    const int64_t told = entry->by.IsMessage() ? entry->by.Ended() : 0;
    return told > booking.Sent() && told < booking.Ended() && entry->amounts == amounts;
  });
  if (same != _entries.end()) {
    (*same)->since = (*same)->by = booking;
    return *same;
  }
  auto entry = std::make_shared<Change>(std::move(amounts), booking, booking);
  if (entry->amounts.empty() || booking.IsRefused()) return entry;
  _entries.push_back(entry);
  if (_entries.size() > mostEntries && !_tellings.empty()) TidyUp();
  return entry;
}

Purse::Entry Purse::Take(net::Assets price, const net::Booking& booking) {
  for (auto& [name, amount] : price) amount = core::Difference(0, amount);
  Entry entry = Add(std::move(price), booking);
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

void Purse::Refuse(const net::Booking& booking) {
  booking.Refuse();
  for (const Entry& entry : _entries) {
    const bool isOfSameCall = entry->by.Sent() == booking.Sent() && booking.Sent() != net::Booking::never;
    if (isOfSameCall) entry->by.Refuse();
  }
  std::erase_if(_entries, [](const Entry& entry) { return entry->by.IsRefused(); });
  _changed();
}

std::vector<Purse::Entry> Purse::OnTop(std::string_view name, size_t tellings) const {
  std::vector<Entry> open;
  std::ranges::copy_if(_entries, std::back_inserter(open),
                       [&](const Entry& entry) { return AmountIn(entry->amounts, name) != 0; });
  for (size_t i = 0; i < tellings; ++i) {
    const Telling& telling = _tellings[i];
    int64_t gain = AmountIn(telling.all, name);
    if (i > 0) gain = core::Difference(gain, AmountIn(_tellings[i - 1].all, name));
    auto isBooked = [&](const Entry& entry) { return entry->by.IsBefore(telling.by); };
    for (const Entry& entry : open) {
      if (isBooked(entry)) gain = core::Difference(gain, AmountIn(entry->amounts, name));
    }
    std::erase_if(open, isBooked);
    if (i == 0) continue;

    auto stepOf = [&](const Entry& entry) {
      return Step{entry->by.Ended() > telling.by.Ended(), entry->since.Sent(), entry->by.Sent(),
                  AmountIn(entry->amounts, name) > 0};
    };
    std::map<Step, int64_t> steps;
    for (const Entry& entry : open) {
      if (entry->since.Sent() > telling.by.Ended()) continue;
      int64_t& amount = steps[stepOf(entry)];
      amount = core::Sum(amount, AmountIn(entry->amounts, name));
    }
    const std::vector<Step> held = HeldBy(gain, steps);
    std::erase_if(open, [&](const Entry& entry) { return std::ranges::count(held, stepOf(entry)) > 0; });
  }
  return open;
}

bool Purse::IsOnTop(std::string_view name, const Entry& entry) const {
  return std::ranges::count(OnTop(name, _tellings.size()), entry) > 0;
}

int64_t Purse::Sum(std::string_view name, bool isAll) const {
  int64_t sum = AmountIn(Told(), name);
  for (const Entry& entry : OnTop(name, _tellings.size())) {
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
  add(Told());
  for (const Entry& entry : _entries) add(entry->amounts);
  return names;
}

// The amounts begin with the next one, which keeps what it holds for good.
void Purse::ForgetFirst() {
  for (const std::string& name : Names()) {
    const std::vector<Entry> left = OnTop(name, 2);
    for (const Entry& entry : _entries) {
      if (std::ranges::count(left, entry) > 0) continue;
      std::erase_if(entry->amounts, [&](const auto& asset) { return asset.first == name; });
    }
  }
  std::erase_if(_entries, [](const Entry& entry) { return entry->amounts.empty(); });
  _tellings.erase(_tellings.begin());
}

// Some servers tell rarely. What has been done since then becomes a part of the last telling.
void Purse::TidyUp() {
  const auto oldest = std::ranges::find_if(_entries, [this](const Entry& entry) {
    return entry->isSeen && entry->by.Ended() != net::Booking::never &&
           entry->since.Sent() > _tellings.back().by.Ended();
  });
  if (oldest == _entries.end()) return;
  net::Assets& told = _tellings.back().all;
  for (const auto& [name, amount] : (*oldest)->amounts) {
    auto place = std::ranges::find(told, name, &net::Assets::value_type::first);
    if (place == told.end()) place = told.insert(place, {name, 0});
    place->second = core::Sum(place->second, amount);
  }
  _entries.erase(oldest);
}

}  // namespace tidewheel::account
