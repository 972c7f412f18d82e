#include "slots/legacy/record.h"

#include "core/json_fields.h"

namespace tidewheel::legacy {

void Record::Update(const Json& data) {
  _before = std::exchange(_data, data.Copy());
  for (auto [key, value] : _data.Members()) {
    Json before = _before[key];
    if (_before.IsNone() || (!before.IsNone() && before != value)) _keyChanged.Send(std::string(key));
  }
  _changed.Send(_data);
}

int Record::ID() const { return core::GetInt(_data, "id", 0); }

Stream<Nothing> Record::OnChange(std::string key) const {
  return _keyChanged.Filter([key = std::move(key)](const std::string& each) { return each == key; }).Map([] {
    return Nothing();
  });
}

int64_t GameSessionRecord::GetLong(std::string_view key) const {
  Json value = GetAttr(key);
  return value.IsNone() ? 0 : core::ToLong(value);
}

}  // namespace tidewheel::legacy
