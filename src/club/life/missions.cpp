#include "club/life/missions.h"

#include "club/list_events.h"
#include "club/widgets/clock_labels.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"

namespace tidewheel::club {

ClubEventsManager::ClubEventsManager(net::EventHandleMethodMap& events) {
  FollowEvents(_events, *this, events,
               {.fill = "sync_club_tasks",
                .records = "club_tasks",
                .add = "update_club_task",
                .record = "club_task",
                .beginsAnew = true});
}

void ClubEventsListViewItem::SetData(const ClubEvent& mission) {
  description->SetText(mission.Description);
  progress->SetFillAmount(std::clamp(mission.Progress, 0.f, 1.f));
  coins->SetText(core::ToShortNumber(static_cast<double>(mission.RewardCoins)));
  points->SetText(core::ToShortNumber(static_cast<double>(mission.RewardScore)));
  _countdown = ShowCountdownTo(mission.ExpiredAt, *countdown);
}

void ClubEventsView::Created() {
  StatusList::Created();
  _manager->Events()
      .Values()
      .Subscribe([this](const ListChange<ClubEvent>& change) { Take(change); })
      .EndWith(*this);
  Follow(_listed);
  ShowMessage();
  Tapped().Subscribe([this] { GoToTheGames(); }).EndWith(*this);
}

void ClubEventsView::GoToTheGames() {
  window->Destroy();
  if (auto* club = GetObject().GetScene()->FindFirst<ClubWindow>()) club->GetObject().Destroy();
}

void ClubEventsView::Take(const ListChange<ClubEvent>& change) {
  if (change.kind == ChangeKind::Added && !change.item.Completed) _listed.Put(change.item);
  if (change.kind == ChangeKind::Replaced) _listed.Update(change.item);
  if (change.kind == ChangeKind::Reset) _listed.Clear();
  ShowMessage();
}

void ClubEventsView::ShowMessage() {
  const std::vector<ClubEvent>& all = _manager->Events().Current();
  const auto done = std::ranges::count(all, true, &ClubEvent::Completed);
  message->SetText(core::Localized("Club/missions_done",
                                   {{"{0}", std::to_string(done)}, {"{1}", std::to_string(all.size())}}));
}

}  // namespace tidewheel::club
