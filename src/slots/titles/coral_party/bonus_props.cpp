/*
 * Animates two props of a bonus: a light that runs over chests and stops on the picked ones, and a
 * wheel that slides in, spins and marks its sectors. The light's rounds share _selected, so chests
 * taken earlier are left out of later runs until Reset. For the wheel, RenderInitial writes the
 * boosts and picks the offset that Spin needs, so it comes before Render.
 */
#include "slots/titles/coral_party/bonus_props.h"

#include <cmath>

#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/kit/bonus/three_wheels.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::coral_party {
namespace {

constexpr int lightLaps = 3, wheelTurns = 40;
constexpr float wheelHiddenY = -300;

// How long the light stays, at this part of its run: it is fastest in the middle.
double LightSeconds(double part) { return 2 * std::pow(part - 0.5, 4) + 0.2; }

}  // namespace

Object& NewUnderseaLightController::Light(int round, size_t number) {
  // Copies are made on first use and kept per round; Reset just hides them, so they can be used
  // again.
  legacy::Objects& made = _lights[round];
  while (made.size() <= number) made.emplace_back(World::Get().Copy(*lightPrefs[round], &GetObject()));
  return *made[number];
}

Task<> NewUnderseaLightController::RenderSelect(int round, std::vector<PickedChest> picked) {
  // Removed before picked[0] is read below. A negative index turns into a huge size_t and goes
  // too.
  std::erase_if(picked, [this](const PickedChest& each) {
    const bool isMissing = static_cast<size_t>(each.index) >= lightPositions.size();
    if (isMissing) LogError("NewUnderseaLightController", "there is no light for chest {}", each.index);
    return isMissing;
  });
  if (round >= std::ssize(lightPrefs) || picked.empty()) co_return;

  std::vector<int> free;
  for (int index = 0; index < std::ssize(lightPositions); ++index) {
    if (!_selected.contains(index)) free.push_back(index);
  }
  const size_t upToFirst = std::ranges::upper_bound(free, picked[0].index) - free.begin();
  // With chests 0, 2 and 5 free and 5 picked, upToFirst is 3 and steps 3 * 3 + 3 = 12: eleven
  // blinks, the last on 2, and the twelfth stop is the picked chest itself. Round 2 has a single
  // blink.
  const size_t steps = free.empty() ? 0 : round == 2 ? 2 : lightLaps * free.size() + upToFirst;
  auto put = [this, round](size_t number, int index, const char* sound) {
    Light(round, number).SetLocalPosition(lightPositions[index]);
    Light(round, number).SetActive(true);
    legacy::FireAudioEventSafely(sound);
  };
  for (size_t step = 1; step < steps; ++step) {
    put(0, free[(step - 1) % free.size()], "light_move");
    // About 0.325 seconds near both ends of a long run and 0.2 in the middle.
    co_await Seconds(LightSeconds(static_cast<double>(step) / static_cast<double>(steps)));
    Light(round, 0).SetActive(false);
    co_await Seconds(blinkInterval);
  }
  for (size_t number = 0; number < picked.size(); ++number) {
    // Number 0 is the light that ran; it and the others stay lit after this returns.
    put(number, picked[number].index, "light_stop");
    _selected.insert(picked[number].index);
    co_await Seconds(2 * blinkInterval);
  }
}

void NewUnderseaLightController::Reset() {
  _selected.clear();
  for (const auto& [round, made] : _lights) legacy::SetActive(made, false);
}

void NewUnderseaWheel::RenderInitial(const std::vector<int>& boosts) {
  const size_t count = multipliers.size();
  if (boosts.size() != count) LogError("NewUnderseaWheel", "{} boosts for {} sectors", boosts.size(), count);
  _randomOffset = Random::Int(0, std::ssize(multipliers));
  disk->SetLocalAngles({});
  // With offset 3 of 8 sectors, boost 0 stands in sector 3 and boost 7 in sector 2. Sectors
  // without a boost are cleared.
  for (size_t i = 0; i < count; ++i)
    multipliers[(_randomOffset + i) % count]->SetText(i < boosts.size() ? fmt::format("×{}", boosts[i]) : "");
}

Tween NewUnderseaWheel::Spin() {
  // The part of a turn belongs to the offset of RenderInitial: 3 of 8 gives 40.375 turns, 14535
  // degrees.
  const float turns = static_cast<float>(_randomOffset) / static_cast<float>(multipliers.size()) + wheelTurns;
  return legacy::TurnWheel(disk, turns * 360, 7.1);
}

void NewUnderseaWheelController::RenderInitial(const std::vector<int>& boosts) {
  legacy::SetActive(lights, false);
  wheel->RenderInitial(boosts);
}

Tween NewUnderseaWheelController::Show(double seconds) {
  bgMask->SetActive(true);
  legacy::FireAudioEventSafely("wheel_show");
  return TweenLocalY(wheel->GetObject(), 0.f, seconds);
}

Task<> NewUnderseaWheelController::Render(std::vector<PickedChest> picked) {
  startIndicator->SetActive(true);
  co_await Seconds(1.1);
  startIndicator->SetActive(false);
  spinningIndicator->SetActive(true);
  legacy::FireAudioEventSafely("wheel_spin");
  co_await wheel->Spin();
  spinningIndicator->SetActive(false);
  co_await Seconds(1);
  for (const PickedChest& each : picked)
    legacy::SetActive(legacy::Objects{lights[each.sector], sectorPointers[each.sector]}, true);
}

Task<> NewUnderseaWheelController::Hide(double seconds) {
  legacy::SetActive(lights, false);
  legacy::SetActive(sectorPointers, false);
  legacy::FireAudioEventSafely("wheel_hide");
  // The mask stays on until the wheel has slid away; Reset then leaves the wheel at this same
  // height.
  co_await TweenLocalY(wheel->GetObject(), wheelHiddenY, seconds);
  Reset();
}

void NewUnderseaWheelController::Reset() {
  legacy::SetActive(lights, false);
  legacy::SetActive(sectorPointers, false);
  legacy::SetActive(legacy::Objects{bgMask, startIndicator, spinningIndicator}, false);
  wheel->GetObject().SetLocalPosition({0, wheelHiddenY, 0});
}

}  // namespace tidewheel::coral_party
