#include "club/bank/bank_views.h"

#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"
#include "engine/stream/combine.h"

namespace tidewheel::club {

void ClubBankView::Created() {
  _bank->Balances().Values().Subscribe([this](const ClubAmounts& now) { balances->Set(now); }).EndWith(*this);
  if (!withdraw) return;
  _club->KnownMyself()
      .Subscribe([this](const ClubMember& me) { withdraw->SetInteractable(me.CanWithdraw()); })
      .EndWith(*this);
}

void ClubMemberTotalsView::Created() {
  _club->Members().Changes().Subscribe([this] { _isDue = true; }).EndWith(*this);
  if (!leadersOnly) return;
  _club->Myself()
      .Values()
      .Subscribe([this](const std::optional<ClubMember>& me) {
        leadersOnly->SetActive(me && me->Role == RoleInClub::Leader);
      })
      .EndWith(*this);
}

// Once for all that came in a frame.
void ClubMemberTotalsView::LateUpdate() {
  if (!std::exchange(_isDue, false)) return;
  ClubAmounts assets, limits;
  for (const ClubMember& each : _club->Members().Current()) {
    assets += each.Assets();
    limits += each.WithdrawLimits();
  }
  if (allAssets) ShowAsOne(*allAssets, assets);
  if (allQuota) ShowAsOne(*allQuota, limits);
}

void MyClubBankWithdrawView::Created() {
  CombineLatest(_club->KnownMyself(), core::Utils::ServerTime().ObserveNow())
      .Subscribe([this](const ClubMember& me, int64_t now) {
        const int64_t wait = core::Difference(me.CanWithdrawTime, now);
        image->SetSprite(wait < 1 && me.CanWithdraw() ? canWithdrawSprite : canNotWithdrawSprite);
        statusText->SetText(wait < 1 ? core::Localized("Club/withdraw")
                                     : core::ToAutoFormatCountdownText(wait));
      })
      .EndWith(*this);
}

void MyClubBankWithdrawView::Open() {
  const std::optional<ClubMember>& me = _club->Myself().Current();
  if (!me) return;
  const int64_t wait = core::Utils::ServerTime().Left(me->CanWithdrawTime);
  if (wait < 1 && me->CanWithdraw()) return GameObjectEntrance::Open();
  const std::string why =
      wait < 1 ? core::Localized("Club/withdraw_denied")
               : core::Localized("Club/withdraw_cooldown", {{"{N}", core::ToAutoFormatCountdownText(wait)}});
  _dialogs->CreateOk(core::Localized("Club/club_bank"), why, {});
}

}  // namespace tidewheel::club
