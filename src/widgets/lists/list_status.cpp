/*
 * Picks the notice to show over an empty list. The count and the state of the fetch come by
 * separate subscriptions and are kept in _count and _fetch; a change of either runs Update, which
 * shows one notice at most, and none unless the count is 0.
 */
#include "widgets/lists/list_status.h"

#include "engine/object/object.h"

namespace tidewheel::widgets {

void ListStatus::ShowCount(int count) {
  _count = count;
  Update();
}

void ListStatus::Follow(const ReadOnlyProperty<int>& count) {
  _counting = count.Values().Subscribe(*this, [this](int items) { ShowCount(items); });
}

void ListStatus::Follow(core::AskedData& data, const ReadOnlyProperty<int>& count) {
  Follow(count);
  Follow(data);
}

void ListStatus::Follow(core::AskedData& data) {
  // Ends the requests and states of the data followed before. _values must stay: the template
  // overload has set it just before it calls this.
  _data.Clear();
  // Holds a Ref and tests it at each call, as a retry may come when the data are gone.
  auto ask = [data = Ref(data)] {
    if (data) data->GetDataReadyAsync().Forget();
  };
  data.Outdated().Subscribe(*this, ask).EndWith(_data);
  retry->Clicked().Subscribe(*this, ask).EndWith(_data);
  ask();
  data.Fetching()
      .Values()
      .Subscribe(*this,
                 [this](core::AskedData::Fetch fetch) {
                   _fetch = fetch;
                   Update();
                 })
      .EndWith(_data);
}

void ListStatus::Hide() {
  _counting.End();
  _values.End();
  _data.Clear();
  for (const Ref<Object>& each : {loading, failed, empty}) each->SetActive(false);
}

void ListStatus::Update() {
  using enum core::AskedData::Fetch;
  loading->SetActive(_count == 0 && _fetch == Running);
  failed->SetActive(_count == 0 && _fetch == Failed);
  empty->SetActive(_count == 0 && _fetch == None);
}

}  // namespace tidewheel::widgets
