/*
 * Counts frames to write their average rate on a text, and ties the player's controls to the frame
 * rate setting. The switch changes the setting, whose stream then turns the counter on or off; the
 * dropdown stores the number that its chosen option spells.
 */
#include "core/screen/fps_view.h"

#include <fmt/core.h>

#include <algorithm>

#include "core/screen/fps_setting.h"
#include "core/text/number_text.h"
#include "core/utils.h"
#include "engine/task/loop.h"

namespace tidewheel::core {

void FpsView::Created() {
  // Bound to the component's life and not to its being on, since it has to hear when to go on
  // again.
  Utils::FpsSetting().IsEnableObservable().Subscribe([this](bool enabled) { Show(enabled); }).EndWith(*this);
}

void FpsView::Show(bool enabled) {
  GetObject().GetNeeded<Text>().SetText("");
  // Counting starts afresh, so that the time spent switched off doesn't lower the first average.
  _frames = 0;
  _begun = Time::Real();
  SetOn(enabled);
}

void FpsView::Update() {
  ++_frames;
  double seconds = Time::Real() - _begun;
  if (seconds < fpsMeasurePeriod) return;
  // Divided by the time that really passed, which is mostly a little over the period: 31 frames in
  // 0.516 seconds show as 60.08 FPS.
  GetObject().GetNeeded<Text>().SetText(fmt::format("{:.4g} FPS", _frames / seconds));
  _frames = 0;
  _begun = Time::Real();
}

void FpsSettingView::Started() {
  FpsSetting& setting = Utils::FpsSetting();
  // Each control is filled before it is subscribed to, so that showing a setting doesn't store it
  // again.
  sw->SetIsOn(setting.IsEnable());
  sw->ValueChanged().Subscribe([&setting](bool on) { setting.SetIsEnable(on); }).EndWith(*this);

  auto& options = targetFps->GetOptions();
  auto chosen = std::ranges::find(options, std::to_string(setting.TargetFps()));
  // No option is chosen when the rate is not among them, such as 75 where there are 30 and 60.
  targetFps->SetValue(chosen == options.end() ? -1 : static_cast<int>(chosen - options.begin()));
  targetFps->ValueChanged()
      .Subscribe(
          [this, &setting](int index) { setting.SetTargetFps(ToInteger(targetFps->GetOptions()[index])); })
      .EndWith(*this);
}

}  // namespace tidewheel::core
