/*
 * Fills the views that tell where a package comes from: its sender, a place in a ranking, or a
 * month of daily bonuses. Each SetData reads its own fields of the metadata and hands them to its
 * parts.
 */
#include "social/transfers/transfer_meta_views.h"

#include "core/data/json_fields.h"
#include "core/scene/scene_objects.h"
#include "core/time/time_text.h"
#include "widgets/lists/fixed_row.h"

namespace tidewheel::social {

void TransferSenderView::SetData(const Json& metadata) {
  sender->SetData(core::GetString(metadata, "sender_avatar", {}), core::GetLong(metadata, "sender_id", 0));
}

void TransferRankView::SetData(const Json& metadata) {
  const int place = core::GetIntegerAttr(metadata, "rank");
  // Places count from 1, sprites from 0: with three cups, place 3 takes cups[2], while place 4
  // hides the cup and shows "4".
  const bool hasCup = place >= 1 && place <= std::ssize(cups);
  cup->GetObject().SetActive(hasCup);
  if (hasCup) cup->SetSprite(cups[place - 1]);
  core::SetTextAndVisible(*rank, hasCup ? "" : std::to_string(place));
}

void MemberCardTransferItem::Set(int date, int state, bool isToday) {
  day->SetText(fmt::format("{:02}", date));
  today->SetActive(isToday);
  // The day and the tag of today are set by then; the other parts stay as the template has them.
  if (state < NoBonus || state > Unclaimed) return;
  check->SetActive(state == Collected);
  expired->SetActive(state == Expired);
  dimmer->SetActive(state != Unclaimed);
  bonus->SetActive(state != NoBonus);
}

void TransferMemberCardView::SetData(const Json& metadata) {
  month->SetText(core::MonthTxt(core::GetIntegerAttr(metadata, "month")));
  const std::vector<int32_t> states = core::ToIntegerList(metadata["content"]);
  // States 1, 1, 2, 2 give index 2, the third day. Where none is unclaimed, this is the number of
  // states, which no index reaches, so no day is tagged.
  const size_t today = std::ranges::find(states, MemberCardTransferItem::Unclaimed) - states.begin();
  widgets::LayOver(CardItems, states, [today](MemberCardTransferItem& item, int state, size_t index) {
    item.Set(static_cast<int>(index) + 1, state, index == today);
  });
}

}  // namespace tidewheel::social
