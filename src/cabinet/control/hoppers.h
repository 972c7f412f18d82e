#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

namespace tidewheel::cabinet {

// The hoppers, or the ticket dispensers, of a simulated board. Each pays ten pieces a second, until it is
// told to take longer.
class Hoppers {
 public:
  // `lacks` tells what is left of an order when there is nothing more; that rest is forgotten.
  Hoppers(int count, std::function<void(int at)> paid, std::function<void(int at, uint32_t unpaid)> lacks)
      : _hoppers(count), _paid(std::move(paid)), _lacks(std::move(lacks)) {}

  // What they hold from now on, and the seconds that each piece takes; what isn't given stays.
  void Change(int at, std::optional<uint32_t> contents, std::optional<double> pace);
  // Where there is no hopper, nothing is paid.
  void Order(int at, uint32_t pieces);
  void ForgetOrder(int at) { _hoppers.at(at).ordered = 0; }
  void ForgetOrders();
  void Run(double seconds);

 private:
  struct Hopper {
    uint32_t contents = 1000, ordered = 0;
    double pace = 0.1, running = 0;  // for the next piece
  };
  std::vector<Hopper> _hoppers;
  std::function<void(int)> _paid;
  std::function<void(int, uint32_t)> _lacks;
};

}  // namespace tidewheel::cabinet
