/*
 * Ties components of a scene to the language: each subscribes to a stream that sends at once and
 * then on each change, so one function both fills and refreshes it. LocalizedText holds its
 * subscription itself, since its term may be replaced; the others end theirs with the component.
 */
#include "core/text/localized_components.h"

#include "core/utils.h"
#include "engine/content/catalog.h"

namespace tidewheel::core {

void LocalizedText::SetTerm(const std::string& value) {
  term = value;
  _text = {};
  if (term.empty()) return;
  _text = Utils::LocalizeManager().Subscribe(
      term, [this](const std::string& text) { GetObject().GetNeeded<Text>().SetText(text); });
}

void SpriteLocalizeImageSetter::Created() {
  spriteLocalize.CurrentObservable()
      .Subscribe([this](const Sprite& sprite) { target->SetSprite(sprite); })
      .EndWith(*this);
}

void TabsIconsLocalizer::Created() {
  auto show = [this] {
    for (int i = 0; i < static_cast<int>(tabsIcons->GetTabs().size()); ++i) {
      tabsIcons->SetLabel(i, Localized(tabsIcons->GetTabs()[i].name));
    }
  };
  Utils::LocalizeManager().CurrentLanguageObservable().Subscribe(show).EndWith(*this);
}

void ResourceTextLoader::Created() {
  auto show = [this] {
    std::string name = resourceName;
    // "rules" becomes "rules_tc" in traditional Chinese; a language that is Other takes "_en".
    if (_considerLanguage) name += '_' + Utils::LocalizeManager().CurrentLanguageAcronym();
    Json text = Utils::Services().Get<Catalog>().GetData(name);
    if (text.Kind() == JsonKind::Text) GetObject().GetNeeded<Text>().SetText(text.Text());
  };
  Utils::LocalizeManager().CurrentLanguageObservable().Subscribe(show).EndWith(*this);
}

}  // namespace tidewheel::core
