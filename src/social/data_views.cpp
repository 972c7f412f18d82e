#include "social/data_views.h"

namespace tidewheel::social {

void DataEntrance::Created() {
  Source().GetDataReady(false);
  if (unreadHint) ShowUnhandledCount(*unreadHint, Source());
  button->Clicked()
      .Subscribe([this] { Source().IsDataReady().Current() ? Open() : Source().GetDataReady(true); })
      .EndWith(*this);
}

void ShowUnhandledCount(widgets::UnreadHint& badge, const IDataContainer& source) {
  source.TotalUnhandledDataCount()
      .Values()
      .Subscribe(badge, [&badge](int count) { badge.SetUnreadCount(count); })
      .EndWith(badge);
}

}  // namespace tidewheel::social
