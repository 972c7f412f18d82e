#include "tournaments/info_dialog.h"

#include <algorithm>

#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/utils.h"

namespace tidewheel::tournaments {

void TournamentAwardsItemView::SetData(const PlaceAwards& awards) {
  place->Set(awards.place);
  assets->Set(awards.assets);
}

void TournamentInfoDialog::Created() {
  tabs->TabSelected().Subscribe([this](int tab) { ShowAwards(tab); }).EndWith(*this);
  signUp->Clicked().Subscribe([this] { SignUpAsync().Forget(); }).EndWith(*this);
  play->Clicked().Subscribe([this] { way->OnClick(_match.game_name); }).EndWith(*this);
  core::Utils::ServerTime().ObserveNow().Subscribe([this] { ShowButtons(); }).EndWith(*this);
  _dataSource->Changed()
      .Subscribe([this] {
        auto told = std::ranges::find(_dataSource->List(), _match.id, &TournamentGameInfo::id);
        if (told != _dataSource->List().end()) SetData(*told);
      })
      .EndWith(*this);
}

void TournamentInfoDialog::SetData(const TournamentGameInfo& match) {
  const bool hasOtherRewards = match.rewards != _match.rewards;
  _match = match;
  summary->SetData(_match);
  ShowButtons();
  if (hasOtherRewards) ShowTabs();
}

void TournamentInfoDialog::ShowTabs() {
  std::vector<Tab> rankings;
  for (const auto& [name, places] : _match.rewards)
    rankings.push_back({.name = name, .content = {}, .label = core::Localized(name + "_rank")});
  awards->Clear();
  tabs->SetTabs(std::move(rankings));
}

void TournamentInfoDialog::ShowAwards(int tab) {
  std::vector<PlaceAwards> places;
  for (const net::Assets& assets : _match.rewards.at(tab).second)
    places.push_back({static_cast<int>(places.size()) + 1, assets});
  awards->SetItems(places);
}

void TournamentInfoDialog::ShowButtons() {
  const int64_t now = core::Utils::ServerTime().Now();
  signUp->SetInteractable(!_match.registered && !_isPaying && now < _match.end_at);
  signUpText->SetText(core::Localized(_match.registered ? "Widgets/registered" : "join"));
  play->GetObject().SetActive(_match.registered && now >= _match.start_at && now < _match.end_at);
}

Task<> TournamentInfoDialog::SignUpAsync() {
  _isPaying = true;
  ShowButtons();
  if (co_await _dataSource->RequestSignUpAsync(_match)) co_return window->Close();
  _isPaying = false;
  ShowButtons();
}

}  // namespace tidewheel::tournaments
