/*
 * Collects the free coins and shows whether they are ready. The common part gives the manager its
 * flight of coins as the effect of collecting, and runs the countdown. The lobby and the store
 * each follow `IsFreeCoinAvailable` and switch the common part's button and text to suit their own
 * looks, so these fields have more than one writer.
 */
#include "store/shop/free_coin_collector.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "core/utils.h"
#include "engine/object/world.h"
#include "engine/platform/audio_manager.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "widgets/time/time_left.h"

namespace tidewheel::store {

void FreeCoinCollectorCommon::Started() {
  collectButton->Clicked().Subscribe([this] { _manager->Collect(Flight()); }).EndWith(*this);
  widgets::ShowTimeLeft(_manager->FreeCoinTimeLeft(), timeLeft, widgets::TimeForm::Short).EndWith(*this);
}

Task<> FreeCoinCollectorCommon::FlyCoinsAsync() {
  // Coins set out at 0, 0.2, … 1.4 seconds and each flies for 1, so the last lands about 2.4
  // seconds after the first has started.
  constexpr int coins = 8;
  constexpr double between = 0.2;
  core::Utils::AudioManager().FireCustomEvent("collect_free_coin");
  std::vector<Task<>> flights;
  for (int i = 0; i < coins; ++i) flights.push_back(FlyCoinAsync(i * between));
  co_await WhenAll(std::move(flights));
}

Task<> FreeCoinCollectorCommon::FlyCoinAsync(double delay) {
  if (delay > 0) co_await Seconds(delay);
  // Worked out after the delay, so each coin follows the points as they lie when it sets out. The
  // copy is made under this object, hence the local coordinates. There must be at least one point:
  // `at(0)` throws on an empty path.
  std::vector<Vector3> path;
  for (const Ref<Object>& point : flyPathPoints) path.push_back(GetObject().PointToLocal(point->Position()));
  Ref<Object> flying = World::Get().Copy(*coin, &GetObject());
  flying->SetLocalPosition(path.at(0));
  // The first point is where the coin already is; the tween gets only those still to be reached.
  path.erase(path.begin());
  co_await TweenLocalPath(flying, std::move(path), 1).SetEase(Ease::InOutSine);
  flying->Destroy();
}

void FreeCoinCollectorLobby::Started() {
  if (watchAdView) watchAdView->SetRenderReceiveEffect(common->Flight());
  auto show = [this](bool isAvailable) {
    common->collectButton->SetInteractable(isAvailable);
    // Only the ready text is written here; the time until then comes from the countdown in the
    // common part.
    if (isAvailable) common->timeLeft->SetText(core::Localized("READY"));
    if (readyLook) readyLook->SetActive(isAvailable);
    // The whole offer is switched, not just the view inside it, so the two ways to get coins take
    // turns.
    if (watchAdView) watchAdView->GetObject().Parent()->SetActive(!isAvailable);
  };
  _manager->IsFreeCoinAvailable().Subscribe(show).EndWith(*this);
}

void FreeCoinCollectorStore::Started() {
  _manager->AmountObservable()
      .Subscribe([this](int64_t coins) { amount->SetText(core::ToFormatNumber(coins)); })
      .EndWith(*this);
  auto show = [this](bool isAvailable) {
    common->collectButton->GetObject().SetActive(isAvailable);
    freeCollectIcon->SetActive(isAvailable);
    common->timeLeft->GetObject().SetActive(!isAvailable);
  };
  _manager->IsFreeCoinAvailable().Subscribe(show).EndWith(*this);
}

}  // namespace tidewheel::store
