#include "account/money/purse.h"

#include <algorithm>
#include <compare>
#include <limits>
#include <map>
#include <utility>

#include "core/data/amounts.h"

namespace tidewheel::account {
namespace {

constexpr size_t mostTellings = 20, mostEntries = 100;
constexpr int mostSteps = 8;  // of which any choice is tried

int64_t AmountIn(const net::Assets& assets, std::string_view name) {
  const auto found = std::ranges::find(assets, name, &net::Assets::value_type::first);
  return found == assets.end() ? 0 : found->second;
}

// What the server books at once: all that a call takes, or all that it gives. In the likely order: what has
// ended comes first, then what was sent first, and last what nobody knows of.
struct Step {
  bool isInDoubt, isUnderWay;
  int64_t since, by;
  bool isGain;
  auto operator<=>(const Step&) const = default;
};

using Steps = std::map<Step, int64_t>;

// Whether some of the next steps explain the gain to the coin. Adds them to `held`.
bool Explain(int64_t gain, Steps::const_iterator next, Steps::const_iterator end, std::vector<Step>& held,
             int choices = mostSteps) {
  if (gain == 0) return true;
  if (next == end || choices == 0) return false;
  const auto& [step, amount] = *next++;
  held.push_back(step);
  if (Explain(core::Difference(gain, amount), next, end, held, choices - 1)) return true;
  held.pop_back();
  return Explain(gain, next, end, held, choices - 1);
}

// Which of the steps a telling holds: those that explain all that he has gained. An answer may be overtaken,
// so it may lack any that has ended; a late message lacks the last ones. Where none explain it, all that has
// ended, and of the others the first so many that leave the least unexplained. What is left comes from
// others, who give rather than take; but a win may also have been worked out a little too high.
std::vector<Step> HeldBy(int64_t gain, const Steps& steps, bool isMessage) {
  auto oddity = [](int64_t left) { return static_cast<double>(left) * (left < 0 ? -10 : 1); };
  const int64_t all = gain;
  std::vector<Step> first, some, likely;
  double least = std::numeric_limits<double>::infinity();
  for (auto next = steps.begin();; ++next) {
    const bool hasAllEnded = next == steps.end() || next->first.isUnderWay || next->first.isInDoubt;
    if (gain == 0 || (hasAllEnded && Explain(gain, next, steps.end(), first))) return first;
    if (hasAllEnded && oddity(gain) < least) {
      likely = first;
      least = oddity(gain);
    }
    if (next == steps.end()) break;
    first.push_back(next->first);
    gain = core::Difference(gain, next->second);
  }
  return !isMessage && Explain(all, steps.begin(), steps.end(), some) ? some : likely;
}

}  // namespace

void Purse::Tell(net::Assets all) {
  const net::Booking event = net::Booking::OfTelling();
  if (_tellings.empty()) _entries.clear();  // the first one holds whatever was before
  const auto place = std::ranges::upper_bound(_tellings, event.Ended(), {},
                                              [](const Telling& each) { return each.event.Ended(); });
  if (place == _tellings.begin() && !_tellings.empty()) return;  // long overtaken
  _tellings.insert(place, {std::move(all), event});
  if (_tellings.size() > mostTellings) ForgetFirstTelling();
  _changed();
}

const net::Assets& Purse::Told() const {
  static const net::Assets none;
  return _tellings.empty() ? none : _tellings.back().all;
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
  if (entry->amounts.empty() || booking.IsRefused()) return entry;  // it counts for nothing
  _entries.push_back(entry);
  if (_entries.size() > mostEntries && !_tellings.empty()) JoinOldestEntries();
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
  if (!entry) return;
  if (entry->since.IsLost()) {
    entry->isInDoubt = true;
  } else {
    std::erase(_entries, entry);
  }
  _changed();
}

void Purse::Refuse(const net::Booking& booking) {
  booking.Refuse();
  for (const Entry& entry : _entries) {
    const bool isOfSameCall = entry->by.Ended() == booking.Ended() && booking.Ended() != net::Booking::never;
    if (isOfSameCall) entry->by.Refuse();
  }
  std::erase_if(_entries, [](const Entry& entry) { return entry->by.IsRefused(); });
  _changed();
}

std::vector<Purse::Entry> Purse::OnTop(std::string_view name, size_t tellings) const {
  auto amountOf = [&](const Entry& entry) { return AmountIn(entry->amounts, name); };
  std::vector<Entry> open;
  std::ranges::copy_if(_entries, std::back_inserter(open),
                       [&](const Entry& entry) { return amountOf(entry) != 0; });
  std::vector<Entry> found;  // of those in doubt: they explain a telling, so they were done
  auto isDone = [&](const Entry& entry) { return !entry->isInDoubt || std::ranges::count(found, entry) > 0; };
  for (size_t i = 0; i < tellings; ++i) {
    const Telling& telling = _tellings[i];
    const int64_t all = AmountIn(telling.all, name);
    int64_t gain = i == 0 ? 0 : core::Difference(all, AmountIn(_tellings[i - 1].all, name));
    // A gain that was known before the answer came may be booked only after that was written.
    auto isSettled = [&](const Entry& entry) {
      const bool mayFollow = amountOf(entry) > 0 && entry->by.IsAnsweredBy(telling.event);
      return entry->by.IsBefore(telling.event) && !mayFollow;
    };
    auto isSurelyHeld = [&](const Entry& entry) { return isSettled(entry) && isDone(entry); };
    for (const Entry& entry : open) {
      if (isSurelyHeld(entry)) gain = core::Difference(gain, amountOf(entry));
    }
    std::erase_if(open, isSurelyHeld);
    if (i == 0) continue;  // nobody knows what he had before
    // It may have been written before the last one, and lack what only that one held. An answer may also lack
    // what is still under way.
    for (const Entry& entry : _entries) {
      const bool mayBeLacking = isDone(entry) && !isSettled(entry) &&
                                (entry->by.Ended() < telling.event.Ended() || !telling.event.IsMessage());
      if (!mayBeLacking || amountOf(entry) == 0 || std::ranges::count(open, entry) > 0) continue;
      open.push_back(entry);
      gain = core::Sum(gain, amountOf(entry));
    }

    auto stepOf = [&](const Entry& entry) {
      return Step{!isDone(entry), entry->by.Ended() > telling.event.Ended(), entry->since.Sent(),
                  entry->by.Sent(), amountOf(entry) > 0};
    };
    Steps steps;
    for (const Entry& entry : open) {
      const bool isLater = entry->since.Sent() > telling.event.Ended();
      if (isLater && !telling.event.MayOvertake(entry->since)) continue;  // the server can't have known of it
      int64_t& amount = steps[stepOf(entry)];
      amount = core::Sum(amount, amountOf(entry));
    }
    const std::vector<Step> held = HeldBy(gain, steps, telling.event.IsMessage());
    std::erase_if(open, [&](const Entry& entry) {
      const bool isHeld = std::ranges::count(held, stepOf(entry)) > 0;
      if (isHeld && !isDone(entry)) found.push_back(entry);
      return isHeld || isSettled(entry);
    });
  }
  std::erase_if(open, [&](const Entry& entry) { return !isDone(entry); });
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

// The next one becomes the first, so what both hold is settled for good.
void Purse::ForgetFirstTelling() {
  for (const std::string& name : Names()) {
    const std::vector<Entry> left = OnTop(name, 2);
    for (const Entry& entry : _entries) {
      const bool mayExplain = entry->isInDoubt && !entry->by.IsBefore(_tellings[1].event);
      if (mayExplain || std::ranges::count(left, entry) > 0) continue;
      std::erase_if(entry->amounts, [&](const auto& asset) { return asset.first == name; });
    }
  }
  std::erase_if(_entries, [](const Entry& entry) { return entry->amounts.empty(); });
  _tellings.erase(_tellings.begin());
}

// Some servers tell rarely. The two oldest changes that each telling to come will hold become one: a new one,
// so that who drops one of the two doesn't drop both.
void Purse::JoinOldestEntries() {
  auto isSettled = [this](const Entry& entry) {
    return entry->isSeen && !entry->isInDoubt && entry->by.Ended() != net::Booking::never &&
           entry->since.Sent() > _tellings.back().event.Ended();
  };
  const auto oldest = std::ranges::find_if(_entries, isSettled);
  if (oldest == _entries.end()) return;
  const auto next = std::find_if(oldest + 1, _entries.end(), isSettled);
  if (next == _entries.end()) return;
  Change both{(*oldest)->amounts, (*oldest)->since, (*next)->by, true};
  for (const auto& [name, amount] : (*next)->amounts) {
    auto place = std::ranges::find(both.amounts, name, &net::Assets::value_type::first);
    if (place == both.amounts.end()) place = both.amounts.insert(place, {name, 0});
    place->second = core::Sum(place->second, amount);
  }
  *next = std::make_shared<Change>(std::move(both));
  _entries.erase(oldest);
}

}  // namespace tidewheel::account
