/*
 * Shows the VIP hall as a recycling list of its games, led by an entry for the tournament when
 * there is one. The answer to the request fills _entries, and the list asks this window for count,
 * sizes and cells from it. The scroll position and whether the hall is open are kept in
 * GameInfoDataSource, outside the window, so the hall can be opened again where it was.
 */
#include "shell/lobby/entering/vip_lobby_window.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "widgets/windows/close_able.h"

namespace tidewheel::shell {

void VipLobbyGameEntrance::Created() {
  entrance->Clicked()
      .Subscribe([this] {
        // The lock is asked first, then the download; the game is entered only when neither has
        // taken the click.
        if (!vipLockView->HandleClick() && !downloadView->HandleClick()) _manager->EnterVipGame(*_game);
      })
      .EndWith(*this);
}

void VipLobbyGameEntrance::SetData(std::shared_ptr<const VipGameInfo> game) {
  _game = std::move(game);
  gameMachineView->SetName(_game->OldName());
  vipLockView->SetLockUntil(_game->vip_locked_until);
  downloadView->SetScene(_game->OldName());
  minBet->SetText(core::Localized("min_bet") + ": " +
                  core::ToShortNumber(static_cast<double>(_game->min_bet)));
  coinIcon->SetActive(_game->BetType() == CurrencyType::Coin);
  gemIcon->SetActive(_game->BetType() == CurrencyType::Gem);
  chipIcon->SetActive(_game->BetType() == CurrencyType::Chip);
  // The answer can change with time alone, so it is asked anew as the server time runs; Distinct
  // drops the repeated ones.
  _pending =
      core::Utils::ServerTime()
          .ObserveNow()
          .Map([this] { return _manager->GetGameTournamentPending(_game->name); })
          .Distinct()
          .Subscribe(*this, [this](bool isPending) { competition->SubscribeCompetitionStatus(isPending); });
}

void VipLobbyWindow::Started() {
  _games->IsVipLobbyOpened = true;
  // The flag is cleared on closing and not in Disabled, because VipLobbyEntrance reads it when it
  // starts, to open the hall again.
  GetObject().GetNeeded<widgets::CloseAble>().OnClose([this] { _games->IsVipLobbyOpened = false; });
  if (_tournaments) _tournaments->Changed().Subscribe([this] { _scroller->ReloadAt(0); }).EndWith(*this);
  status->Follow(_hall, [this](const VipLobbyData& hall) { Show(hall); });
}

void VipLobbyWindow::Show(const VipLobbyData& hall) {
  // The flag serves as a count: true gives one null entry, which stands for the tournament, and
  // false gives none.
  _entries.assign(hall.enable_tournament, nullptr);
  for (const auto& game : hall.games) {
    // A game is listed only if it has both an asset and a scene here, so there may be fewer
    // entries than hall.games.
    if (_assets->Find(game->OldName()) && _scenes->ContainsScene(game->OldName())) _entries.push_back(game);
  }
  status->ShowCount(static_cast<int>(_entries.size()));
  _scroller->ReloadAt(_games->VipLobbyScrollContainerNormalizedScrollPosition);
}

void VipLobbyWindow::Adjust(bool isLandscape) {
  // Must come before _scroller changes: the place is read from the list that has shown until now,
  // and the other one then starts at the same fraction.
  NotePlace();
  lying->GetObject().SetActive(isLandscape);
  standing->GetObject().SetActive(!isLandscape);
  _scroller = isLandscape ? lying : standing;
  _scroller->SetSource(this);
  _scroller->ReloadAt(_games->VipLobbyScrollContainerNormalizedScrollPosition);
}

void VipLobbyWindow::Disabled() {
  OrientationFollower::Disabled();
  NotePlace();
}

void VipLobbyWindow::NotePlace() {
  // Without entries the stored place is kept, so it survives until the games have arrived. This
  // also leaves _scroller alone while it is still unset.
  if (!_entries.empty()) _games->VipLobbyScrollContainerNormalizedScrollPosition = _scroller->Fraction();
}

int VipLobbyWindow::GetNumberOfCells(RecyclingList&) { return static_cast<int>(_entries.size()); }

float VipLobbyWindow::GetCellViewSize(RecyclingList& list, int index) {
  return Along(TemplateOf(index).Size(), list.Direction());
}

Object& VipLobbyWindow::GetCellView(RecyclingList& list, int index) {
  Object& cell = list.GetCell(TemplateOf(index));
  if (_entries[index]) cell.GetNeeded<VipLobbyGameEntrance>().SetData(_entries[index]);
  return cell;
}

// Size and cell both choose their template here, so they agree for each index.
const Object& VipLobbyWindow::TemplateOf(int index) const {
  return _entries[index] ? *gameEntrancePrefab : *competitionEntrancePrefab;
}

void VipLobbyEntrance::Started() {
  if (_games->IsVipLobbyOpened) Open();
}

void VipLobbyEntrance::Open() { _factory->ShowTaskAsync<VipLobbyWindow>().Forget(); }

}  // namespace tidewheel::shell
