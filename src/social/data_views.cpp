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
  CombineLatest(source.IsDataReady().Values(), source.IsInitializing().Values(), count.Values())
      .Subscribe(status,
                 [&status](bool isReady, bool isLoading, int items) {
                   if (isReady || items > 0) return status.ShowCount(items);
                   status.Show(isLoading ? widgets::ListState::Loading : widgets::ListState::Failed);
                 })
      .EndWith(status);
}

}  // namespace tidewheel::social
