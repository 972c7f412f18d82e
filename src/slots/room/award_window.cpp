/*
 * Shows a bonus's results and gets the player's own win paid. The installer opens a window for
 * each result event and hands it the results. RenderAward keeps the id of the player's pending win
 * and fills the list, whose items fill their own lists of bets. Both buttons lead to Receive,
 * which asks the server to complete the win and passes a callback that destroys the window. _tries
 * counts these requests: CloseAsync offers to give up by it, and ReceiveUnasked stays out once
 * there has been one.
 */
#include "slots/room/award_window.h"

#include "core/text/number_text.h"

namespace tidewheel::slots {
namespace {

template <class View, class Item>
void ShowOnList(ListView<View>& list, const std::vector<Item>& items) {
  ObservableList<Item> shown;
  for (const Item& each : items) shown.Add(each);
  list.SetItems(shown);
}

}  // namespace

void NewUnderseaAwardBetCellView::SetData(const std::vector<double>& pair) {
  GetObject().SetActive(pair.size() >= 2);
  if (pair.size() < 2) return LogError("NewUnderseaAwardBetCellView", "a bet without its multiplier");
  bet->SetText(core::ToShortNumber(pair[0]));
  multiplier->SetText("×" + Json(pair[1]).Text());
}

void NewUnderseaAwardListViewItem::SetData(const AwardInfo& award) {
  userProfileEntrance->SetData(award.user_uuid);
  totalWin->SetText(core::ToShortNumber(static_cast<double>(award.total_win)));
  background->SetSprite(myselfBg);
  background->GetObject().SetActive(award.user_uuid == _accountInfo->UuId());
  bestLabel->SetActive(false);
  ShowOnList(*cells, award.bets);
}

// Has to come after SetData, which hides the label and puts the player's own background back.
void NewUnderseaAwardListViewItem::ShowAsBest() {
  background->SetSprite(bestBg);
  background->GetObject().SetActive(true);
  bestLabel->SetActive(true);
}

void NewUnderseaAwardWindow::Created() {
  receive->Clicked().Subscribe([this] { Receive(); }).EndWith(*this);
  close->Clicked().Subscribe([this] { return CloseAsync(); }).EndWith(*this);
}

void NewUnderseaAwardWindow::RenderAward(const BonusAwardsInfo& info) {
  const auto own = info.pending_win_ids.find(_currentUser->UuId());
  // An empty id means that nothing waits to be paid, and Receive then just closes the window.
  _pendingWinId = own == info.pending_win_ids.end() ? "" : own->second;
  ShowOnList(*awardList, info.result);
  if (awardList->Count() > 0) awardList->ViewAt(0).ShowAsBest();
  // The list was filled in the order of info.result, so the position found here is also the row.
  const auto award = std::ranges::find(info.result, _currentUser->UuId(), &AwardInfo::user_uuid);
  if (award == info.result.end()) return;
  _win = award->total_win;
  ScrollTo(static_cast<int>(award - info.result.begin()));
}

// No farther than it takes to see all of it.
void NewUnderseaAwardWindow::ScrollTo(int row) {
  scrollRect->SetFraction(0);  // lays the rows out
  const float rowsUpToIt = static_cast<float>(row + 1) / static_cast<float>(awardList->Count());
  // Brings the row's lower edge to the bottom of the view, taking rows as equally high: row 4 of
  // 10, with a content of 1000 and a view of 300, gives 1000 * 0.5 - 300 = 200.
  scrollRect->ScrollTo(scrollRect->ContentSize() * rowsUpToIt - scrollRect->ViewSize(), 0);
}

void NewUnderseaAwardWindow::Receive(bool isAsked) {
  if (_pendingWinId.empty()) return GetObject().Destroy();
  ++_tries;
  _gameSyncService->CompletePendingWin(_pendingWinId, isAsked, {*this, [this] { GetObject().Destroy(); }});
}

Task<> NewUnderseaAwardWindow::CloseAsync() {
  // The first two requests, from either button, are made without a question; closing after that
  // asks him first.
  if (_tries < 2) co_return Receive();
  if (co_await _dialogs->AskToGiveUpAsync(_win)) GetObject().Destroy();
}

void NewUnderseaAwardWindowInstaller::Created() {
  auto show = [this](const BonusAwardsInfo& info) {
    auto fill = [self = Ref(this), info](NewUnderseaAwardWindow& opened) {
      opened.RenderAward(info);
      // The installer may be gone by the time the window opens; the window is filled all the same.
      if (!self) return;
      if (self->_last) self->_last->ReceiveUnasked();
      self->_last = &opened;
    };
    _objects->ShowTaskAsync<NewUnderseaAwardWindow>(newUnderseaAwardWindowPref, fill).Forget();
  };
  _events->Register("room_bonus_result", {*this, show});
}

}  // namespace tidewheel::slots
