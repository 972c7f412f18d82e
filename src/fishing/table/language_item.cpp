#include "fishing/table/language_item.h"

#include "engine/base/log.h"
#include "engine/ui/graphics/text.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

std::string LanguageItem::CurrentText() const {
  if (Texts.empty()) return {};
  return Texts[static_cast<size_t>(Game().BSSetting().LaguageUsing.Val()) % Texts.size()];
}

std::string LanguageItem::CurrentText(int64_t number) const {
  constexpr std::string_view mark = "{0}";
  std::string text = CurrentText();
  for (size_t at; (at = text.find(mark)) != std::string::npos;)
    text.replace(at, mark.size(), std::to_string(number));
  return text;
}

void LanguageAutoSelect::Enabled() {
  if (NumEntries() == 0) {
    LogError(LogName(), "its data is not set");
    return GetObject().Remove(*this);
  }
  _changes =
      Game().EvtLanguageChange.Subscribe([this](Language language) { Handle_LanguageChanged(language); });
  Handle_LanguageChanged(Game().BSSetting().LaguageUsing.Val());
}

void LanguageAutoSelect::Handle_LanguageChanged(Language language) {
  if (const auto entry = static_cast<size_t>(language); entry < NumEntries()) Apply(entry);
}

// Its item has a text for any language.
size_t TextMeshEx_LanguageAutoSelect::NumEntries() const {
  return LItem && GetObject().Get<Text>() ? SIZE_MAX : 0;
}

void TextMeshEx_LanguageAutoSelect::Apply(size_t) { GetObject().Get<Text>()->SetText(LItem->CurrentText()); }

}  // namespace tidewheel::fishing
