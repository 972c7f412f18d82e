/*
 * Hands canned results to whatever state the manager holds. A press starts the state's spin, and
 * after a wait the state gets the next event listed under its name. The stakes that states ask for
 * come from a mock bound to the scene.
 */
#include "slots/titles/dragon_playhouse/rehearsal.h"

#include "engine/task/waits.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"

namespace tidewheel::dragon_playhouse {
namespace {

class MockStakes : public IStakes, public Scoped {
 public:
  int64_t GetRealWinFromPays(double pays) const override { return static_cast<int64_t>(1000 * pays); }
  Task<std::optional<int>> SetFreeModeAsync(int freeMode, bool) override { co_return freeMode; }
};

}  // namespace

void ZuvMockInstaller::Install(Container& scene) { scene.Bind<MockStakes>().As<IStakes>(); }

void ZuvSlotsTestSpin::TestSpin() {
  slots::IGameStateRenderer* state = _states->CurrentStateRenderer();
  // A press during a running spin is ignored while its state is still shown. Once that state has
  // gone, its spin is cancelled and a new one starts.
  if (!state || (_spin.IsRunning() && IsSpunStillShown())) return;
  _spin.Cancel();
  _spun = dynamic_cast<Component*>(state);
  _spin = SpinAsync(state);
}

Task<> ZuvSlotsTestSpin::SpinAsync(slots::IGameStateRenderer* state) {
  const Json results = _mockData[state->Name()];
  co_await state->StartRender();
  co_await Seconds(2);
  // The state may have been left during the wait, and an empty list would make the remainder below
  // divide by zero.
  if (!IsSpunStillShown() || results.Size() == 0) co_return;
  // The counter is shared by all states: at 4, a list of three gives its entry 1.
  const slots::RenderTaskRef show = state->RenderResult(results[_spins++ % results.Size()]);
  co_await show->Render();
}

}  // namespace tidewheel::dragon_playhouse
