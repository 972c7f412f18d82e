#pragma once

#include "engine/animate/animator.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel::dragon_playhouse {

// A row of blocks with a letter on the front and one on the back of each. It rolls over to say something
// else.
class TitleController : public Component {
 public:
  // On the side that is seen, and on the other. A character without a letter, or a block, is left out.
  void SetFrontTitle(std::string_view title) { Write(title, _frontLetters, _currentLookAt); }
  void SetBackTitle(std::string_view title) { Write(title, _backLetters, Opposite(_currentLookAt)); }
  Task<> RollOver();

  std::string Title() const;  // as its letters read

 private:
  enum class LookAt { Front, Back };
  static LookAt Opposite(LookAt side) { return side == LookAt::Front ? LookAt::Back : LookAt::Front; }

  void Created() override { SetFrontTitle(defaultTitle); }
  void Write(std::string_view title, std::vector<Ref<Object>>& letters, LookAt side);

  std::string defaultTitle;
  std::vector<Ref<Object>> blocks;                  // 100 deep
  Ref<Image> letter;                                // a template
  std::shared_ptr<const SpriteAtlas> lettersPrefs;  // by character
  Ref<Animator> rollOverAnimator, gearsAnimator;

  LookAt _currentLookAt = LookAt::Front;
  std::vector<Ref<Object>> _frontLetters, _backLetters;

  BOOST_DESCRIBE_CLASS(TitleController, (Component), (), (),
                       (defaultTitle, blocks, letter, lettersPrefs, rollOverAnimator, gearsAnimator))
};

}  // namespace tidewheel::dragon_playhouse
