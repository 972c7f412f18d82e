#pragma once

#include "engine/ui/graphics/image.h"
#include "slots/legacy/effects/step_effect.h"
#include "slots/legacy/machine/slots.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::neon_encore {

// A film of the wall, by the symbol that starts it. It plays while its object is shown, over and over.
struct VideoMap {
  std::string Name;
  Ref<Object> VideoPlayer;
};
BOOST_DESCRIBE_STRUCT(VideoMap, (), (Name, VideoPlayer))

// The title's wall of screens.
class ZandrellesVideoPlayer : public Component {
 public:
  // Nothing without such a film, or while it plays.
  void Play(std::string_view playerName);
  void Stop();  // all of them

 private:
  std::vector<VideoMap> _videoMaps;

  BOOST_DESCRIBE_CLASS(ZandrellesVideoPlayer, (Component), (Stop), (), (_videoMaps))
};

// The cell of a symbol becomes a film.
class ZandrellesSymbolVideoEffect : public legacy::StepEffect {
 public:
  void RenderRestore() override;

 private:
  void AddSteps(const TweenSequence& steps) override;
  Then AfterSteps() const override { return Then::Hold; }

  legacy::Objects _videoPlayers, _effectObjs;
  Ref<Object> _defaultObj, _effect;  // the symbol's own picture, and what shows in its place; may be missing
  std::vector<Ref<Image>> _fadeEffects;

  BOOST_DESCRIBE_CLASS(ZandrellesSymbolVideoEffect, (legacy::StepEffect), (), (),
                       (_videoPlayers, _effectObjs, _defaultObj, _effect, _fadeEffects))
};

// High symbols that win start their films, which play until the next result.
class FilmSlots : public legacy::Slots {
 protected:
  void RenderWinning(const Json& lines) override;
  legacy::RenderTaskRef RenderResultWithoutFilms();

  Ref<ZandrellesVideoPlayer> _player;

  BOOST_DESCRIBE_CLASS(FilmSlots, (legacy::Slots), (), (_player), ())
};

// The machine of the plain spins. Some of its reels may turn once more, under a cover.
class ZandrellesSlots : public FilmSlots {
 protected:
  void Created() override;
  Steps CreateSpinRenderTasks() override;
  legacy::RenderTaskRef RenderRespinOnce();
  legacy::RenderTaskRef RenderWinBonusGame();

 private:
  Task<> RespinAsync(legacy::Layout result);

  Ref<Object> _respinReelEffect;

  BOOST_DESCRIBE_CLASS(ZandrellesSlots, (FilmSlots), (), (), (_respinReelEffect))
};

}  // namespace tidewheel::neon_encore
