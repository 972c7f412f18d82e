#include "slots/kit/bonus/bonus_game.h"

#include <fmt/core.h>

#include "core/sequences.h"
#include "engine/task/guard.h"
#include "engine/task/waits.h"
#include "slots/framework/game_manager.h"

namespace tidewheel::legacy {

Task<> BonusGame::RenderAsync(Ref<shell::GameObjectFactory> objects, std::string name, Json event) {
  auto begin = [event](BonusGame& game) {
    game.resultData = event;
    try {
      game.Setup();
    } catch (...) {
      LogFailure(game);
      game.GetObject().Destroy();
    }
  };
  co_await objects->ShowTaskAsync<BonusGame>(std::move(name), net::SystemStatus::Type::Dimmer, begin);
  co_await Seconds(0.8);
}

void BonusGame::RenderEnd(double delay) {
  core::Delay(delay, {*this, [this] { GetObject().Destroy(); }});
}

void BonusGameWindows::Created() {
  for (const auto& [type, window] : windows) {
    if (_games->Find(type)) continue;
    _games->Register(type, {*this, [this, name = window](const Json& event) {
                              return BonusGame::RenderAsync(*_objects, name, event);
                            }});
  }
}

void RaiseBonusOrFreeSelected() {
  if (auto* game = core::ActiveSceneContainerResolve<slots::GameManager>()) game->OnBonusOrFreeSelected();
}

std::string AmountAsSprites(std::string_view amount, std::string_view glyphs) {
  std::string tags;
  for (char each : amount) {
    size_t glyph = glyphs.find(each);
    tags += glyph == glyphs.npos ? std::string(1, each) : fmt::format("<sprite={}>", glyph);
  }
  return tags;
}

}  // namespace tidewheel::legacy
