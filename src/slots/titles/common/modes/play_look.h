#pragma once

#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/image.h"
#include "slots/framework/spins/spin_flow.h"
#include "slots/legacy/record.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/modes/strips.h"

namespace tidewheel::legacy {

// How a title looks in normal play, which is mode 0, and in each of its free modes, from 1: strips,
// backgrounds, music. It begins in the mode that the session's record tells of.
class PlayLook : public Component {
 public:
  // One that the title doesn't have is logged, and changes nothing.
  void Show(int mode);
  int Mode() const { return _mode; }
  float FadeSeconds() const { return fadeSeconds; }

  // The common screen of that event, and then the first free mode, or normal play.
  Task<> RenderFreeSpinBegin(Json event);
  Task<> RenderFreeSpinEnd(Json event);

  struct Picture {
    Ref<Image> image;
    std::vector<Sprite> sprites;  // by mode; the last is also for those beyond it
  };

 private:
  void Started() override;
  int StoredMode() const;
  void Change(int mode, double seconds);

  Ref<Slots> slots;  // none in a title on the newer reels
  float fadeSeconds = 0.5f;
  int freeModes = 1;
  std::string modeKey;            // of the record; without it, free spins are in mode 1
  int modeOffset = 0;             // 1 where that counts the free modes from 0
  bool followsFreeSpins = false;  // it changes by itself when they begin and end

  std::vector<StripRule> strips;
  std::vector<Picture> pictures;
  Objects onlyNormal, onlyFree;
  std::vector<Ref<AlphaGroup>> fadesInFree;                    // out, over what free play looks like
  std::vector<std::string> music{"normal_spin", "free_spin"};  // events, by mode as the sprites are

  Injected<GameSessionRecord> _record;
  Injected<slots::GameDataSource> _game;
  Injected<slots::ICommonView> _commonView;
  int _mode = 0;

  BOOST_DESCRIBE_CLASS(PlayLook, (Component), (), (),
                       (slots, fadeSeconds, freeModes, modeKey, modeOffset, followsFreeSpins, strips,
                        pictures, onlyNormal, onlyFree, fadesInFree, music, _record, _game, _commonView))
};
BOOST_DESCRIBE_STRUCT(PlayLook::Picture, (), (image, sprites))

}  // namespace tidewheel::legacy
