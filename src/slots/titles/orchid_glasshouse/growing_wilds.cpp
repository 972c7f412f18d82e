#include <ranges>

#include "slots/framework/game_manager.h"
#include "slots/titles/common/modes/play_look.h"

namespace tidewheel::orchid_glasshouse {

namespace {

// In free games the wilds that roll by come in longer and longer blocks, on all reels but the first.
class GrowingWildsGame : public Component {
  void Started() override {
    look->FollowFreeSpins();  // its own strips, which come back at the end, have wilds of one cell
    _manager->BeforeSpinStart().Subscribe(*this, [this] { SetWildBlockSize(); }).EndWith(*this);
  }

  void SetWildBlockSize() {
    if (!look->IsFree()) return;
    const int left = std::max(1, _game->FreeLeft());  // the last game is like the one before
    const int grown = (left <= 10 ? 10 : 15) - left;
    const std::vector<slots::SymbolBlockSizeRange> size{
        grown < 1 ? slots::SymbolBlockSizeRange{"W", 1, 2}
                  : slots::SymbolBlockSizeRange{"W", grown / 5 + 2, grown / 2 + 2}};
    for (const Ref<legacy::Reel>& reel : slots->Reels() | std::views::drop(1)) reel->SetSymbolBlockSize(size);
  }

  Ref<legacy::Slots> slots;
  Ref<legacy::PlayLook> look;
  Injected<slots::GameManager> _manager;
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(GrowingWildsGame, (Component), (), (), (slots, look, _manager, _game))
};

}  // namespace

void AddTypes(Types& types) { types.Add<GrowingWildsGame>(); }

}  // namespace tidewheel::orchid_glasshouse
