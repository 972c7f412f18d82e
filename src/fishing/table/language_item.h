#pragma once

#include "engine/object/object.h"
#include "engine/stream/subscription.h"
#include "fishing/base/defines.h"

// A cabinet speaks the language that its operator has set, whatever that of the app is.
namespace tidewheel::fishing {

class LanguageItem : public Component {
 public:
  // A single text serves all languages; empty when there is none.
  std::string CurrentText() const;
  // The same, with this number in place of "{0}".
  std::string CurrentText(int64_t number) const;

  std::vector<std::string> Texts;  // by Language

  BOOST_DESCRIBE_CLASS(LanguageItem, (Component), (Texts), (), ())
};

// Base of those that make their object follow the language while they are shown. One that lacks its data says
// so, and goes.
class LanguageAutoSelect : public Component {
 protected:
  // For how many languages it has something; 0 without what that is for. In the others, it does nothing.
  virtual size_t NumEntries() const = 0;
  virtual void Apply(size_t entry) = 0;

 private:
  void Enabled() override;
  void Disabled() override { _changes.End(); }
  void Handle_LanguageChanged(Language language);

  Subscription _changes;

  BOOST_DESCRIBE_CLASS(LanguageAutoSelect, (Component), (), (), ())
};

// For the text beside it.
class TextMeshEx_LanguageAutoSelect : public LanguageAutoSelect {
 private:
  size_t NumEntries() const override;
  void Apply(size_t entry) override;

  Ref<LanguageItem> LItem;

  BOOST_DESCRIBE_CLASS(TextMeshEx_LanguageAutoSelect, (LanguageAutoSelect), (), (), (LItem))
};

}  // namespace tidewheel::fishing
