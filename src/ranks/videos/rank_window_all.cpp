/*
 * Shows video rankings as tabs, with the player's own standing below the chosen list. Each answer
 * of the manager goes to Show, which stores the lists and builds the tabs; a selected tab then
 * leads to ShowList, which fills the list and picks the form of the personal row. ShowList reads
 * _ranks, so that has to be set before the tabs.
 */
#include "ranks/videos/rank_window_all.h"

#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"

namespace tidewheel::ranks {
namespace {

std::string TabName(std::string title) {
  const std::string word = core::Localized("bet");
  // Goes on behind the inserted word, or a translation that contains "Bet" itself would be
  // replaced without end.
  for (size_t at = 0; (at = title.find("Bet", at)) != title.npos; at += word.size())
    title.replace(at, 3, word);
  return title;
}

}  // namespace

void RankPersonalView::ShowUserRankInfo(const RankInfo& userRankInfo) {
  // Places count from 1: an order of 0 shows the row with its tag and the gap hint.
  const bool hasPlace = userRankInfo.order >= 1;
  hint->SetActive(false);
  item->GetObject().SetActive(true);
  notOnRankListTag->SetActive(!hasPlace);
  core::SetTextAndVisible(*gapDescription, hasPlace ? "" : userRankInfo.gap_hint);
  item->SetData(userRankInfo);
}

void RankPersonalView::ShowJumpToUserRankList(const std::string& jumpToTabName, Handler<void()> onJump) {
  ShowHint(
      core::Localized("Dialog/already_on_rank", {{"{N}", "<color=#E4EA23>" + jumpToTabName + "</color>"}}),
      "Dialog/go_now", std::move(onJump));
}

void RankPersonalView::ShowNoUserRankInfo() {
  ShowHint(core::Localized("Dialog/rank_uploaded_hint"), "Dialog/upload_now",
           {*this, [this] { _objects->ShowTaskAsync<video::VideoReplayWindow>().Forget(); }});
}

void RankPersonalView::ShowHint(const std::string& text, std::string_view buttonTerm, Handler<void()> onTap) {
  item->GetObject().SetActive(false);
  hint->SetActive(true);
  hintTxt->SetText(text);
  jumpLabel->SetText(core::Localized(buttonTerm));
  core::SetOnClickListener(*jumpButton, std::move(onTap));
}

void RankWindowAll::Started() {
  // Before Follow, so that a selection made by the first answer is heard.
  tabs->TabSelected().Subscribe([this](int index) { ShowList(static_cast<size_t>(index)); }).EndWith(*this);
  status->Follow(_manager->GetRanks(video::RankConstant::AllTag),
                 [this](const video::RankLists& ranks) { Show(ranks); });
}

void RankWindowAll::Show(const video::RankLists& ranks) {
  if (ranks.empty()) {
    // With _ranks empty, the next lists open on the player's own rather than on an old tab.
    _ranks.clear();
    tabs->SetTabs({});
    list->Clear();
    status->ShowCount(0);
    return personal->ShowNoUserRankInfo();
  }
  size_t shown = video::FindUserRankList(ranks).value_or(ranks.size() - 1);
  // Index 2 stays selected while there are at least three lists; with two, the choice above holds.
  if (!_ranks.empty() && tabs->Selected() < std::ssize(ranks)) shown = tabs->Selected();
  _ranks = ranks;
  // By their numbers, for two lists may have the same title.
  std::vector<Tab> named;
  for (const video::RankListData& each : _ranks)
    named.push_back({.name = std::to_string(named.size() + 1), .label = TabName(each.title)});
  tabs->SetDefault(named[shown].name);
  tabs->SetTabs(std::move(named));
}

void RankWindowAll::ShowList(size_t index) {
  status->ShowCount(static_cast<int>(_ranks[index].videos.size()));
  list->SetItems(_ranks[index].videos);
  const std::optional<size_t> own = video::FindUserRankList(_ranks);
  if (own == index) return personal->ShowUserRankInfo(_ranks[index].personal);
  // A list in which he has no place shows his row there, but isn't worth a jump from another tab.
  if (!own || _ranks[*own].personal.order < 1) return personal->ShowNoUserRankInfo();
  personal->ShowJumpToUserRankList(TabName(_ranks[*own].title),
                                   {*this, [this, own] { tabs->Select(static_cast<int>(*own)); }});
}

void RankTopAvatarsAll::Started() {
  // Placeholders until the first leaders come.
  ShowTopRanks({});
  _manager->ObserveTopRanks(video::RankConstant::AllTag)
      .Subscribe([this](const std::vector<RankInfo>& leaders) { ShowTopRanks(leaders); })
      .EndWith(*this);
}

}  // namespace tidewheel::ranks
