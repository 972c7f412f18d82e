/*
 * Gathers the log of the player's club in a list sorted by id. LoadMore goes back page by page,
 * RenewAsync fetches the newest on a return, and events bring what has just happened; all of it
 * passes through Take. Each fresh start raises _beginnings, and an answer that was asked for
 * before it is dropped, so entries of a former club don't get in.
 */
#include "club/feed/club_log_manager.h"

#include "net/calls/server_calls.h"

namespace tidewheel::club {

namespace {

constexpr int logsOnAPage = 15;

}  // namespace

ClubLogManager::ClubLogManager(ClubService& service, ClubManager& clubs, MyClubManager& club,
                               net::EventHandleMethodMap& events)
    : _service(service),
      _clubs(clubs),
      _logs([](const ClubLog& one, const ClubLog& other) { return one.Id < other.Id; }) {
  events.Register("sync_club_activity_logs", {*this, [this](const ClubLogPage& page) { Take(page); }});
  club.OnReturn().Subscribe(*this, [this] { return RenewAsync(); }).EndWith(*this);
  clubs.IsInClub()
      .Values()
      .Subscribe(*this,
                 [this](bool isIn) {
                   if (!isIn) _clubId = 0;
                   BeginAnew();
                 })
      .EndWith(*this);
  // He may never have heard that he was out of the last one.
  club.KnownDescription()
      .Subscribe(*this,
                 [this](const ClubDescription& own) {
                   // From 0 to 7 nothing restarts, as the first page is already under way; from 5
                   // to 7 the club has changed unnoticed.
                   const int64_t before = std::exchange(_clubId, own.ClubId);
                   if (before != 0 && before != own.ClubId) BeginAnew();
                 })
      .EndWith(*this);
}

void ClubLogManager::BeginAnew() {
  ++_beginnings;
  _loading = {};
  _currentPage = 0;
  _logs.Clear();
  LoadMore();
}

void ClubLogManager::LoadMore() {
  if (_clubs.IsInClub().Current() && !_loading.IsRunning()) _loading = LoadAsync();
}

Task<> ClubLogManager::LoadAsync() {
  const int beginning = _beginnings;
  // After a fresh start this asks for page 1. Widening before the addition keeps it from
  // overflowing.
  const auto page = co_await _service.PullLogsAsync(static_cast<int64_t>(_currentPage) + 1, logsOnAPage);
  if (page && beginning == _beginnings) Take(*page);
}

// Where more has happened since than a page holds, the older ones are to be fetched anew, too: also the page
// that is on its way.
Task<> ClubLogManager::RenewAsync() {
  const int beginning = _beginnings;
  const auto newest = co_await _service.PullLogsAsync(1, logsOnAPage, net::Quietly());
  if (!newest || newest->club_activity_logs.empty() || beginning != _beginnings) co_return;
  const int64_t oldest = std::ranges::min(newest->club_activity_logs, {}, &ClubLog::Id).Id;
  // If the oldest new entry is known, both stretches meet. If 31 to 45 arrive and the list ends at
  // 20, a gap could remain, so all below 31 goes and paging restarts.
  if (!_logs.Find(oldest)) {
    _logs.RemoveAll([oldest](const ClubLog& each) { return each.Id < oldest; });
    ++_beginnings;
    _loading = {};
    _currentPage = 0;
  }
  Take(*newest);
}

void ClubLogManager::Take(const ClubLogPage& page) {
  if (!_clubs.IsInClub().Current()) return;
  _currentPage = std::max(_currentPage, page.current_page);
  for (const ClubLog& each : page.club_activity_logs) {
    // Pages shift as entries are added, so one may come twice.
    if (!_logs.Find(each.Id)) _logs.Put(each);
  }
}

}  // namespace tidewheel::club
