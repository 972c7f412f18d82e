#pragma once

#include <random>
#include <vector>

#include "engine/json/json.h"

// Draws from a player's luck, Casino::random.
namespace tidewheel::server {

inline bool Happens(std::mt19937_64& random, double chance) {
  return std::bernoulli_distribution(chance)(random);
}

// One of a list, each as likely as the others. There must be one.
inline Json AnyOf(std::mt19937_64& random, const Json& list) { return list[random() % list.Size()]; }
template <class T>
T AnyOf(std::mt19937_64& random, const std::vector<T>& list) {
  return list[random() % list.size()];
}

}  // namespace tidewheel::server
