/*
 * Shows the name of the current language and lets the player pick another. The view follows the
 * language observable, so a choice made in the window reaches it without a call between the two.
 * The window marks the current code only once, in Created, which is enough because each choice
 * closes it.
 */
#include "account/settings/language_setting.h"

#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "widgets/windows/close_able.h"

namespace tidewheel::account {
namespace {

const char* NameOf(core::GameLanguage language) {
  switch (language) {
    case core::GameLanguage::ChineseSimplified:
      return "简体中文";
    case core::GameLanguage::ChineseTradition:
      return "正體中文";
    // A language without a case of its own is shown as English too.
    default:
      return "English";
  }
}

}  // namespace

void LanguageSettingView::Created() {
  core::Utils::LocalizeManager()
      .CurrentLanguageObservable()
      .Subscribe([this](core::GameLanguage language) { currentLanguage->SetText(NameOf(language)); })
      .EndWith(*this);
}

void LanguageSettingWindow::Created() {
  const std::string& current = core::Utils::LocalizeManager().CurrentLanguageCode();
  for (const CodeButton& each : languageCodeButtons) {
    each.mark->SetActive(each.languageCode == current);
    each.button->Clicked()
        .Subscribe([this, code = each.languageCode] {
          ChangeLanguage(code);
          GetObject().Get<widgets::CloseAble>()->Close();
        })
        .EndWith(*this);
  }
}

void LanguageSettingWindow::ChangeLanguage(const std::string& languageCode) {
  auto& language = core::Utils::LocalizeManager();
  // Picking the current language skips both the switch and the update; the window closes all the
  // same.
  if (languageCode == language.CurrentLanguageCode()) return;
  language.SetCurrentLanguageCode(languageCode);
  _player->UpdateLocale(languageCode).Forget();
}

}  // namespace tidewheel::account
