/*
 * Keeps the server's list of forbidden words and masks them in an input field as its text changes.
 * The tool takes the shared list once, when it starts, and a later event puts a new list in the
 * manager without touching that one.
 */
#include "social/sensitive_words.h"

#include "core/data/json_fields.h"
#include "core/text/text_length.h"

namespace tidewheel::social {
namespace {

std::string Masked(std::string text, const std::vector<std::string>& words) {
  for (const std::string& word : words) {
    // An empty word matches everywhere and moves at by 0, so the loop would not end.
    if (word.empty()) continue;
    for (size_t at = 0; (at = text.find(word, at)) != text.npos;) {
      // Counts UTF-16 units and not bytes: "é" takes two bytes here but becomes one asterisk.
      size_t length = core::Utf16Length(word);
      text.replace(at, word.size(), length, '*');
      // Goes on behind the asterisks, or a listed "*" would be found again for ever.
      at += length;
    }
  }
  return text;
}

}  // namespace

SensitiveWordsMgr::SensitiveWordsMgr(net::EventHandleMethodMap& events) {
  events.Register("sync_sensitive_words", {*this, [this](const Json& event) {
                                             _words = std::make_shared<const std::vector<std::string>>(
                                                 core::ToStringList(event["sensitive_words"]));
                                           }});
}

void SensitiveWordsShieldTool::Started() {
  SensitiveWordsMgr::Words words = _manager->GetWords();
  if (!words) return;
  Ref<InputField> field = GetObject().GetNeeded<InputField>();
  field->ValueChanged()
      .Subscribe([field, words] { field->SetText(Masked(field->GetText(), *words)); })
      .EndWith(*this);
}

}  // namespace tidewheel::social
