/*
 * Keeps a single win in the preferences, as JSON under one key, so that a new one replaces the
 * last. Forget removes it; TellAsync reads it back and shows it in a dialog.
 */
#include "slots/framework/wins/unseen_win.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"

namespace tidewheel::slots {
namespace {

constexpr const char* keptWin = "unseen_win";

struct KeptWin {
  std::string user, game, currency;
  int64_t amount = 0;
};
BOOST_DESCRIBE_STRUCT(KeptWin, (), (user, game, currency, amount))

}  // namespace

void UnseenWin::Keep(const shell::GameInfo& game, int64_t amount) {
  _preferences.SetText(keptWin, ToJson(KeptWin{_user.UuId(), game.name, game.bet_type, amount}).Write());
}

void UnseenWin::Forget() { _preferences.Delete(keptWin); }

Task<> UnseenWin::TellAsync() {
  if (!_preferences.Has(keptWin)) co_return;
  const std::string kept = _preferences.GetText(keptWin);
  // Deleted before it is parsed or shown, so it is told once at most. A win of another user is
  // dropped here, too.
  Forget();
  const auto win = FromJson<KeptWin>(Json::Parse(kept));
  if (win.user != _user.UuId()) co_return;
  co_await _dialogs.CreateOkAsync(
      core::Localized(win.game),
      core::Localized("unseen_win", {{"{N}", core::ToThousandFormatString(win.amount)},
                                     {"{M}", core::Localized("Asset/name_" + win.currency)}}));
}

}  // namespace tidewheel::slots
