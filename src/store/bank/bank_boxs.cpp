/*
 * Lets the player pick boxes and opens the ones left over. PickAsync only returns the tapped box:
 * the caller has to call RenderOpen on it before the next pick, since that sets the flag by which
 * OnTap and AutoTap pass over opened boxes.
 */
#include "store/bank/bank_boxs.h"

#include <fmt/core.h>

#include "core/utils.h"
#include "engine/base/random.h"
#include "engine/platform/audio_manager.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::store {

Stream<Nothing> Box::OnTap() const {
  // The flag is read at each click, so a stream made earlier also falls silent once the box is
  // open.
  return button->Clicked().Map([] { return Nothing(); }).Filter([this](Nothing) { return !_isTap; });
}

TweenSequence Box::RenderOpen(int bonus, bool mark) {
  _isTap = true;
  bonusText->SetText(fmt::format("×{}", bonus));
  animator->SetValue("open", true);
  const float light = mark ? 1 : 0.5f;
  for (Graphic* each : animator->GetObject().GetAllInChildren<Graphic>(true)) {
    // Only the colour is dimmed; each graphic keeps its alpha, so transparent ones stay so.
    each->SetColor({light, light, light, each->GetAlpha()});
  }
  core::Utils::AudioManager().FireCustomEvent("box_open");
  return MakeSequence()
      .Append(TweenAlpha(Ref<Graphic>(bonusImage), 1.f, 0.5))
      .Join(TweenAlpha(Ref<Graphic>(bonusText), 1.f, 0.5))
      .Wait(2);
}

Task<Ref<Box>> BankBoxs::PickAsync() {
  Completion<Ref<Box>> picked;
  Subscriptions taps;
  // The subscriptions last as long as `taps`, that is until this call ends.
  for (const Ref<Box>& box : boxes) box->OnTap().Subscribe([picked, box] { picked.Set(box); }).EndWith(taps);
  ChangeState(true);
  Ref<Box> box = co_await picked.GetTask();
  ChangeState(false);
  co_return box;
}

// Opens the boxes without waiting for their tweens. It calls nextBonus once for each closed box,
// so that many values must be left.
void BankBoxs::AutoTap(const std::function<int()>& nextBonus) {
  std::vector<Ref<Box>> closed = boxes;
  std::erase_if(closed, [](const Ref<Box>& box) { return box->IsTap(); });
  while (!closed.empty()) {
    auto next = closed.begin() + Random::Int(0, std::ssize(closed));
    (*next)->RenderOpen(nextBonus(), false);
    closed.erase(next);
  }
}

void BankBoxs::ChangeState(bool enable) {
  for (const Ref<Box>& box : boxes) box->ChangeTapState(enable);
}

}  // namespace tidewheel::store
