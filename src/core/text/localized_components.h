#pragma once

#include "core/scene/scene_values.h"
#include "engine/controls/tab_bar.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

// Texts and pictures of scenes in the player's language. They follow it.
namespace tidewheel::core {

// The text beside it is that of a term; without one, it stays as it is.
class LocalizedText : public Component {
 public:
  void SetTerm(const std::string& value);

 private:
  void Created() override { SetTerm(term); }

  std::string term;
  Subscription _text;

  BOOST_DESCRIBE_CLASS(LocalizedText, (Component), (SetTerm), (), (term))
};

class SpriteLocalizeImageSetter : public Component {
 private:
  void Created() override;

  LocalizeSprite spriteLocalize;
  Ref<Image> target;

  BOOST_DESCRIBE_CLASS(SpriteLocalizeImageSetter, (Component), (), (), (spriteLocalize, target))
};

// The names of the tabs are terms: their buttons show the texts.
class TabsIconsLocalizer : public Component {
 private:
  void Created() override;

  Ref<TabBar> tabsIcons;

  BOOST_DESCRIBE_CLASS(TabsIconsLocalizer, (Component), (), (), (tabsIcons))
};

// The text beside it is a long one, which has a JSON file of its own in the content. Where there is one for
// each language, their names end in "_en", "_sc" and "_tc".
class ResourceTextLoader : public Component {
 private:
  void Created() override;

  std::string resourceName;
  bool _considerLanguage = false;

  BOOST_DESCRIBE_CLASS(ResourceTextLoader, (Component), (), (), (resourceName, _considerLanguage))
};

}  // namespace tidewheel::core
