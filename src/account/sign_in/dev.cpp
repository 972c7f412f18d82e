/*
 * Holds one feature text and one start time for the whole program, shared by all callers.
 */
#include "account/sign_in/dev.h"

#include <chrono>
#include <utility>

#include "engine/base/log.h"

namespace tidewheel::account {
namespace {

std::string spinFeature;
std::chrono::steady_clock::time_point watchStart;

}  // namespace

void Dev::SetSpinFeature(std::string feature) { spinFeature = std::move(feature); }
// Leaves an empty text behind, so a feature is given out once; one set before that replaces it.
std::string Dev::GetSpinFeatureAndReset() { return std::exchange(spinFeature, {}); }

void Dev::StartWatch() { watchStart = std::chrono::steady_clock::now(); }

void Dev::StopWatch(std::string_view message) {
  // The start stays as it is, so several stops after one start each give the time since then.
  const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - watchStart;
  LogInfo("Dev", "<color=yellow>{:.6f} s -- {}</color>", passed.count(), message);
}

}  // namespace tidewheel::account
