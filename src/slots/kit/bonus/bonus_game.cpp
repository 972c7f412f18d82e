/*
 * Opens windows for bonus events, with some helpers for the games in them. BonusGameWindows
 * registers a handler for each of its types; that handler has the window made, hands it the event
 * and sets it up. Its task lasts until the window has gone and a short pause is over, which a game
 * brings about by RenderEnd.
 */
#include "slots/kit/bonus/bonus_game.h"

#include <fmt/core.h>

#include "core/scene/scene_objects.h"
#include "core/scene/sequences.h"
#include "engine/task/guard.h"
#include "engine/task/waits.h"
#include "engine/text/characters.h"
#include "slots/framework/game_manager.h"

namespace tidewheel::legacy {

Task<> BonusGame::RenderAsync(Ref<shell::GameObjectFactory> objects, std::string name, Json event) {
  auto begin = [event](BonusGame& game) {
    game.resultData = event;
    try {
      game.Setup();
    } catch (...) {
      // Destroying the window ends the wait for it, so a failed setup doesn't hold up the caller.
      LogFailure(game);
      game.GetObject().Destroy();
    }
  };
  co_await objects->ShowTaskAsync<BonusGame>(std::move(name), begin, net::SystemStatus::Type::Dimmer);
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
  std::u32string characters;
  // Decoded first, because a sprite's number counts characters, not bytes.
  for (size_t at = 0; at < glyphs.size();) characters += ReadUtf8(glyphs, at);
  std::string tags;
  for (size_t start = 0, end = 0; start < amount.size(); start = end) {
    char32_t character = ReadUtf8(amount, end);
    size_t glyph = characters.find(character);
    // With the default glyphs, "1,0" becomes the sprites 1, 10 and 0; a character that isn't among
    // them stays as text.
    tags += glyph == characters.npos ? amount.substr(start, end - start) : fmt::format("<sprite={}>", glyph);
  }
  return tags;
}

}  // namespace tidewheel::legacy
