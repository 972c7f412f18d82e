#include "club/rewards/wall_views.h"

#include "club/widgets/clock_labels.h"
#include "core/data/amounts.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/stream/combine.h"

namespace tidewheel::club {

namespace {

void ShowUnlessZero(Text& label, int64_t amount, const std::string& text) {
  label.GetObject().SetActive(amount != 0);
  label.SetText(text);
}

}  // namespace

void ClubWallRewardsListViewItem::SetData(const SharedReward& reward) {
  using enum ClubWallReward::Status;
  _shown.Clear();
  core::Utils::LocalizeManager()
      .CurrentLanguageObservable()
      .Subscribe([this, reward] { description->SetText(core::GetMessage(reward->Messages)); })
      .EndWith(_shown);
  coinIcon->SetActive(reward->RewardCoins != 0);
  chipIcon->SetActive(reward->RewardChips != 0);
  cofferIcon->SetActive(reward->RewardCoffers != 0);
  gemIcon->SetActive(reward->RewardGems != 0);
  const int64_t amount = reward->Prize().amount;
  prize->SetText(amount != 0 ? core::ToThousandFormatString(amount) : "");
  shared->SetActive(!reward->IsPersonal());
  ShowAge(reward->Timestamp, *time).EndWith(_shown);
  ShowCountdownTo(reward->Deadline, *collectTime).EndWith(_shown);
  CombineLatest(reward->RewardStatus.Values(), _club->KnownMyself())
      .Subscribe([this, reward](ClubWallReward::Status status, const ClubMember& me) {
        collect->GetObject().SetActive(status == Uncollected && reward->CanBeClaimedBy(me.Role));
        remaining->SetActive(status == Uncollected);
        collectedStatus->SetActive(status == Collected);
        expiredStatus->SetActive(status == Expired);
      })
      .EndWith(_shown);
  collect->Clicked()
      .Subscribe([this, id = reward->Id] {
        _wall->Collect(id);
        _loot->Collect(id);
      })
      .EndWith(_shown);
}

void ClubWallRewardsView::Created() {
  StatusList::Created();
  Follow(_wall->Rewards());
  _wall->ToCollect()
      .Values()
      .Subscribe([this](const std::vector<SharedReward>& rewards) { ShowTotals(rewards); })
      .EndWith(*this);
  _wall->CollectAllGemCost()
      .Values()
      .Subscribe([this](int cost) { gemCost->SetText(std::to_string(cost)); })
      .EndWith(*this);
  collectAll->Clicked().Subscribe([this] { return CollectAllAsync(); }).EndWith(*this);
}

void ClubWallRewardsView::ShowTotals(const std::vector<SharedReward>& rewards) {
  int64_t coins = 0, gems = 0, coffers = 0;
  for (const SharedReward& each : rewards) {
    coins = core::Sum(coins, each->RewardCoins);
    gems += each->RewardGems;
    coffers += each->RewardCoffers;
  }
  count->SetText(fmt::format("{}{}:", rewards.size(), core::Localized("Club/rewards_to_collect")));
  ShowUnlessZero(*coinPrize, coins, core::ToShortNumber(static_cast<double>(coins)));
  ShowUnlessZero(*gemPrize, gems, std::to_string(gems));
  ShowUnlessZero(*cofferPrize, coffers, std::to_string(coffers));
  collectAll->SetInteractable(!rewards.empty());
}

// He never pays another price than the one that he has read: when it has changed meanwhile, he is asked
// again.
Task<> ClubWallRewardsView::CollectAllAsync() {
  using core::Localized;
  int cost;
  do {
    cost = _wall->CollectAllGemCost().Current();
    const std::string question =
        Localized("Club/collect_all_content",
                  {{"{N0}", std::to_string(cost)}, {"{N1}", Localized(cost > 1 ? "Club/gems" : "Club/gem")}});
    if (!co_await _dialogs->CreateOkCancelAsync(Localized("Club/collect_all_title"), question)) co_return;
  } while (cost != _wall->CollectAllGemCost().Current());
  _wall->CollectAll();
}

void ClubWallPurchaseView::Created() {
  const ClubWallPurchase& offer = _manager->Offer();
  GetObject().SetActive(!offer.price.empty());
  content->SetText(offer.content);
  price->SetText(offer.price);
  for (auto [label, amount] : {std::pair(coins, offer.coins), {gems, offer.gems}, {vp, offer.vip}})
    ShowUnlessZero(*label, amount, core::ToThousandFormatString(amount));
  purchase->Clicked()
      .Subscribe([this] { _dialogs->CreateOk("正在开发中", "正在开发中", {}); })
      .EndWith(*this);
}

}  // namespace tidewheel::club
