#pragma once

#include <map>

#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/raw_image.h"

// Pictures with a text in them, chosen by the player's language when they are first shown. They lie in the
// scene under their name and the code of the language, such as "title[zh-CN]"; without one, the picture for
// "[en]" shows, and without that what is there already.
namespace tidewheel::widgets {

// For the image or the sprite renderer beside it, or both.
class LocaleImageSetter : public Component {
 public:
  void Set(const std::string& itemName);

 private:
  void Created() override { Set(Name); }

  std::string Name;
  std::map<std::string, Sprite> _localeImagesMap;

  BOOST_DESCRIBE_CLASS(LocaleImageSetter, (Component), (Set), (), (Name, _localeImagesMap))
};

// For the raw image beside it.
class LocaleTextureSetter : public Component {
 public:
  void Set(const std::string& itemName);

 private:
  void Created() override { Set(Name); }

  std::string Name;
  std::map<std::string, std::shared_ptr<const Texture>> _localeImagesMap;

  BOOST_DESCRIBE_CLASS(LocaleTextureSetter, (Component), (Set), (), (Name, _localeImagesMap))
};

}  // namespace tidewheel::widgets
