#include "club/club_manager.h"

#include <numeric>

#include "core/data/json_fields.h"
#include "engine/stream/combine.h"

namespace tidewheel::club {
namespace {

template <class Source>
Stream<int> UnreadOf(const std::vector<Source*>& sources) {
  std::vector<Stream<int>> counts{Single(0)};
  for (const Source* each : sources) counts.push_back(each->TotalUnreadCount().Values());
  return CombineLatest(std::move(counts)).Map([](const std::vector<int>& all) {
    return std::reduce(all.begin(), all.end());
  });
}

}  // namespace

ClubManager::ClubManager(ClubService& service, MyClubManager& own, net::EventHandleMethodMap& events,
                         shell::DialogWindow::Factory& dialogs, std::vector<IInClubCountableUnread*> inClub,
                         std::vector<INotInClubCountableUnread*> notInClub)
    : _service(service), _own(own) {
  events.Register("render_leave_club",
                  {*this, [&dialogs](const Json& event) {
                     dialogs.TellAsync({}, core::GetStringAttr(event, "message")).Forget();
                   }});
  events.AddOnFinish("sync_recommend_clubs", {*this, [this] { SetReady(); }});
  IsInClub()
      .Values()
      .Map([inside = UnreadOf(inClub), outside = UnreadOf(notInClub)](bool isIn) {
        return isIn ? inside : outside;
      })
      .Switch()
      .Subscribe(*this, [this](int count) { SetUnhandledCount(count); })
      .EndWith(*this);
}

Task<> ClubManager::LoadAsync() {
  if (co_await _service.GetClubsAsync(LoadCallbacks())) SetReady();
}

}  // namespace tidewheel::club
