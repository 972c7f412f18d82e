#include "social/data_views.h"

#include "engine/stream/combine.h"

namespace tidewheel::social {

void DataEntrance::Created() {
  Source().GetDataReady();
  if (unreadHint) ShowUnhandledCount(*unreadHint, Source());
  button->Clicked()
      .Subscribe([this] { Source().IsDataReady().Current() ? Open() : Source().GetDataReady(); })
      .EndWith(*this);
}

void ShowUnhandledCount(widgets::UnreadHint& badge, const IDataContainer& source) {
  source.TotalUnhandledDataCount()
      .Values()
      .Subscribe(badge, [&badge](int count) { badge.SetUnreadCount(count); })
      .EndWith(badge);
}

void ShowListStatus(widgets::ListStatus& status, IDataContainer& source, const ReadOnlyProperty<int>& count) {
  source.GetDataReady();
  status.Retried().Subscribe(status, [&source] { source.GetDataReady(); }).EndWith(status);
  ListStateOf(source, count)
      .Subscribe(status, [&status](widgets::ListState state) { status.Show(state); })
      .EndWith(status);
}

Stream<widgets::ListState> ListStateOf(const IDataContainer& source, const ReadOnlyProperty<int>& count) {
  return CombineLatest(source.IsDataReady().Values(), source.IsInitializing().Values(), count.Values())
      .Map([](bool isReady, bool isLoading, int items) {
        using enum widgets::ListState;
        return items > 0 ? Filled : isReady ? Empty : isLoading ? Loading : Failed;
      });
}

}  // namespace tidewheel::social
