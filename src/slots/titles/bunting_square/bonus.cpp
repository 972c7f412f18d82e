/*
 * Plays a bonus as a timed show: in each round but the last, bars run clockwise around the grid
 * and stop at the lines that the round names, whose cells are then shown as selected. The last
 * round has no bars, and its ratio goes to the first cell that is still unselected. ShowAsync
 * leads through this after Prepare has filled the cells and the lists of rounds. The rounds share
 * _barInfos: a line that has been taken is marked there, and the bars of later rounds skip both
 * its ends.
 */
#include "slots/titles/bunting_square/bonus.h"

#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"
#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::bunting_square {
namespace {

constexpr double stepSeconds = 0.5;

std::string RatioText(double ratio) { return "×" + Json(ratio).Text(); }
std::string RoundText(double ratio) {
  return core::Localized("bunting_square/round", {{"{0}", Json(ratio).Text()}});
}

}  // namespace

// One particle serves all rounds, so switching any round off hides it. The old round therefore has
// to be switched off before the next is switched on, as ShowAsync does; the other way round the
// light would be lost.
void VotingGameBonusRoundIndicator::Set(size_t round, bool isActive) {
  if (round >= bgs.size()) return;
  bgs[round]->SetSprite(isActive ? activeBg : inactiveBg);
  texts[round]->SetColor(isActive ? activeColor : inactiveColor);
  particle->SetActive(isActive);
  if (isActive) particle->SetLocalPosition(bgs[round]->GetObject().LocalPosition());
}

void VotingGameBonusRoundIndicator::SetText(size_t round, const std::string& text) {
  if (round >= texts.size()) return;
  texts[round]->SetText(text);
  bgs[round]->GetObject().SetActive(true);
}

void VotingGameBonusRoundIndicator::Reset() {
  for (size_t round = 0; round < bgs.size(); ++round) {
    Set(round, false);
    bgs[round]->GetObject().SetActive(false);
  }
}

// Lists the ends in the order in which bars pass them. Rows count from the bottom, so the right
// side runs from the highest index down. Three columns and two rows give Col_T 0 1 2, Row_R 1 0,
// Col_B 2 1 0, Row_L 0 1.
void VotingGameBonus::Created() {
  const int columns = colRow.at(0), rows = colRow.at(1);
  auto add = [this](const char* type, int index) { _barInfos.push_back({type, index}); };
  for (int column = 0; column < columns; ++column) add("Col_T", column);
  for (int row = rows; row-- > 0;) add("Row_R", row);
  for (int column = columns; column-- > 0;) add("Col_B", column);
  for (int row = 0; row < rows; ++row) add("Row_L", row);
  Reset();
}

void VotingGameBonus::Reset() {
  legacy::SetActive(legacy::Objects{bonusPanel, roundPanel, &bestLuckPanel->GetObject()}, false);
  legacy::SetActive(barPrefabs, false);
  core::DestroyChildren(*barParent);
}

void VotingGameBonus::SetRound(size_t round, bool isActive) {
  for (const auto& each : roundIndicators) each->Set(round, isActive);
}

void VotingGameBonus::Prepare(const ShowBonusData& data) {
  bonusPanel->SetActive(true);
  animator->Play(data.WinGroup + "Win");
  // The marks of the last bonus would otherwise keep bars off lines that are free again.
  for (BarInfo& each : _barInfos) each.isUsed = false;
  const auto bg = voteSlotBgSprites.find(data.WinGroup);
  for (const Ref<VoteSlot>& cell : voteSlots) {
    cell->SetUnSelected();
    if (bg != voteSlotBgSprites.end()) cell->SetBg(bg->second);
    cell->Set(FindNamed(data.VoteSlots, [&](const VoteSlotData& each) { return cell->IsAt(each); }), false);
  }
  for (const auto& each : roundIndicators) {
    each->Reset();
    for (size_t round = 0; round < data.Rounds.size(); ++round)
      each->SetText(round, RatioText(data.Rounds[round].ratio));
  }
}

Task<> VotingGameBonus::ShowAsync(ShowBonusData data) {
  const slots::PutBack after(*this, [this] { Reset(); });
  Prepare(data);
  co_await Seconds(1);
  co_await ShowBannerAsync(core::Localized("bunting_square/bonus_start"));
  // The last round is left out here, since it belongs to the best luck: of four rounds, three have
  // bars. Written as round + 1, because size() - 1 would wrap around for an empty list.
  for (size_t round = 0; round + 1 < data.Rounds.size(); ++round) {
    SetRound(round, true);
    co_await ShowBannerAsync(RoundText(data.Rounds[round].ratio));
    co_await RoundAsync(data.Rounds[round]);
    SetRound(round, false);
  }
  if (data.Rounds.empty()) co_return;
  SetRound(data.Rounds.size() - 1, true);
  co_await ShowBestLuckAsync(data.Rounds.back().ratio);
}

Task<> VotingGameBonus::ShowBannerAsync(std::string text) {
  roundText->SetText(text);
  roundPanel->SetActive(true);
  co_await Seconds(1);
  roundPanel->SetActive(false);
}

Task<> VotingGameBonus::RoundAsync(BonusRoundData round) {
  const int64_t free = std::ranges::count(_barInfos, false, &BarInfo::isUsed);
  // Drawn once for the whole round, so its bars take equally many steps and stop together. More
  // steps than free ends means at least one full lap: ten free ends give the bounds 11 and 15, a
  // single one gives 2 and 3.
  const int64_t steps = Random::Int(free + 1, std::max(free + 2, free * 3 / 2));
  std::vector<Task<>> bars;
  for (const BonusRoundInfoData& line : round.infos) {
    // A negative column means that the line is a row. Bars stop at the top of a column or the
    // right of a row; the other two sides are just passed.
    const auto target = std::ranges::find_if(_barInfos, [&](const BarInfo& each) {
      return line.col < 0 ? each.type == "Row_R" && each.index == line.row
                          : each.type == "Col_T" && each.index == line.col;
    });
    if (target == _barInfos.end()) {
      LogError("VotingGameBonus", "the grid has no column {} or row {}", line.col, line.row);
    } else {
      bars.push_back(MoveBarAsync(round.ratio, WayTo(target - _barInfos.begin(), steps)));
    }
  }
  co_await WhenAll(std::move(bars));
  co_await Seconds(2);
}

// Collects the way backwards from the target and then turns it round, so that the bar ends exactly
// there. With eight free ends, target 2 and four steps, it gathers 2, 1, 0, 7 and returns 7, 0, 1,
// 2. The target is in it even if its line has been taken. The pointers hold because _barInfos gets
// no entries after Created.
std::vector<VotingGameBonus::BarInfo*> VotingGameBonus::WayTo(size_t target, int64_t steps) {
  std::vector<BarInfo*> way{&_barInfos[target]};
  // Without a free end the loop would find nothing to add and never finish; the way is then the
  // target alone.
  const bool isAnyFree = std::ranges::count(_barInfos, false, &BarInfo::isUsed) > 0;
  for (size_t at = target; isAnyFree && std::ssize(way) < steps;) {
    // The size is added first because the index is unsigned: from 0 it has to go to the last end,
    // not below zero.
    at = (at + _barInfos.size() - 1) % _barInfos.size();
    if (!_barInfos[at].isUsed) way.push_back(&_barInfos[at]);
  }
  std::ranges::reverse(way);
  return way;
}

Task<> VotingGameBonus::MoveBarAsync(double ratio, std::vector<BarInfo*> way) {
  Ref<Object> bar;
  for (const BarInfo* each : way) {
    if (bar) bar->Destroy();
    bar = &ShowBar(ratio, *each);
    co_await Seconds(stepSeconds);
  }
  co_await Seconds(1);
  if (bar) bar->Destroy();
  const BarInfo& last = *way.back();
  std::vector<Task<>> cells;
  for (const Ref<VoteSlot>& cell : CellsOf(last)) cells.push_back(cell->ShowSelected());
  co_await WhenAll(std::move(cells));
  // Both ends of the line go, so a bar at Col_T 1 also takes Col_B 1 out of later ways. This comes
  // after the run, and RoundAsync works out all ways before it waits, so bars of one round may
  // still pass each other's targets.
  for (BarInfo& each : _barInfos)
    each.isUsed |= each.index == last.index && each.IsColumn() == last.IsColumn();
}

std::vector<Ref<VoteSlot>> VotingGameBonus::CellsOf(const BarInfo& info) const {
  std::vector<Ref<VoteSlot>> cells = voteSlots;
  std::erase_if(cells, [&](const Ref<VoteSlot>& cell) {
    return (info.IsColumn() ? cell->Col() : cell->Row()) != info.index;
  });
  return cells;
}

// A column's bar takes its x from a cell, a row's bar its y, and the other coordinate is 0 within
// barParent. Bars pass free ends on all four sides, so each side needs a prefab and each line a
// cell, even those that no round takes.
Object& VotingGameBonus::ShowBar(double ratio, const BarInfo& info) {
  Object* prefab = core::FirstOrDefault(barPrefabs, info.type);
  const std::vector<Ref<VoteSlot>> cells = CellsOf(info);
  if (!prefab || cells.empty()) throw std::runtime_error("there is no place for a bar " + info.type);
  Object& bar = World::Get().Copy(*prefab, &*barParent);
  const Vector3 place = cells[0]->GetObject().LocalPosition();
  bar.SetLocalPosition(info.IsColumn() ? Vector3(place.x, 0, 0) : Vector3(0, place.y, 0));
  core::SetText(bar, "Text", RatioText(ratio));
  bar.SetActive(true);
  return bar;
}

Task<> VotingGameBonus::ShowBestLuckAsync(double ratio) {
  const auto cell = std::ranges::find(voteSlots, false, [](const auto& each) { return each->Selected(); });
  if (cell == voteSlots.end() || !(*cell)->Data()) {
    LogError("VotingGameBonus", "no vote is left for the best luck");
    co_return;
  }
  // Copied before the effect, so that the panel shows the vote as it was when the cell was picked.
  const VoteSlotData vote = *(*cell)->Data();
  co_await (*cell)->ShowSelectEffect(2);
  bestLuckPanel->GetObject().SetActive(true);
  bestLuckPanel->Show(vote.user_uuid, vote.bet, ratio);
  legacy::FireAudioEventSafely("best_luck");
  co_await Seconds(3);
}

}  // namespace tidewheel::bunting_square
