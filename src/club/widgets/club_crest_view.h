#pragma once

#include "club/club_records.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel::club {

// The image beside it shows one of the clubs' pictures: a part of a crest, a division's badge, a currency.
class ClubSpriteImage : public Component {
 public:
  // Nothing, for a name that no picture has.
  void Set(const std::string& name);
  const std::string& Name() const { return _name; }

 private:
  std::shared_ptr<const SpriteAtlas> clubIcons;
  std::string _name;

  BOOST_DESCRIBE_CLASS(ClubSpriteImage, (Component), (), (), (clubIcons))
};

class ClubCrestView : public Component {
 public:
  // None is the empty state.
  void Set(const std::optional<ClubCrest>& crest);
  // As it was set, also where there are no such pictures.
  ClubCrest CurrentCrest() const { return {background->Name(), foreground->Name()}; }

 private:
  Ref<ClubSpriteImage> background, foreground;
  Ref<Object> unknownFlag;

  BOOST_DESCRIBE_CLASS(ClubCrestView, (Component), (), (), (background, foreground, unknownFlag))
};

}  // namespace tidewheel::club
