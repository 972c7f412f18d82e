#pragma once

#include <iterator>
#include <vector>

#include "engine/base/log.h"
#include "engine/object/object.h"

namespace tidewheel::widgets {

// Lays records over the views that a template has for them, one on each, and hides the views that are left.
// Records that are left are logged. `fill` takes a view, its record and, if it wants, their index.
//
//   LayOver(rows, members, [](MemberRow& row, const Member& member) { row.Set(member); });
template <class View, class Records, class Fill>
void LayOver(const std::vector<Ref<View>>& views, const Records& records, Fill fill) {
  size_t count = std::size(records);
  for (size_t i = 0; i < views.size(); ++i) {
    View& view = *views[i];
    view.GetObject().SetActive(i < count);
    if (i >= count) continue;
    if constexpr (std::invocable<Fill&, View&, decltype(records[i])>) {
      fill(view, records[i]);
    } else {
      fill(view, records[i], i);
    }
  }
  if (count > views.size()) {
    LogWarning(views.empty() ? "LayOver" : views.back()->LogName(), "there is room for {} of {}",
               views.size(), count);
  }
}

}  // namespace tidewheel::widgets
