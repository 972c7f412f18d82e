/*
 * Keeps its own copy of a JSON object, and on Update compares it with the one before to tell
 * watchers which keys have changed. Numbers are read through ValueOf, so a derived record can
 * withhold them.
 */
#include "slots/legacy/record.h"

#include "core/data/json_fields.h"
#include "core/time/server_time.h"
#include "core/utils.h"

namespace tidewheel::legacy {

void Record::Set(const Json& data) {
  BeforeSet(data);
  _data = data.Copy();
  AfterSet(data);
}

void Record::Update(const Json& data) {
  _before = _data;
  Set(data);
  // Told only when all new values are in place. From a = 1, b = 2 to a = 1, b = 3, c = 4, just b
  // is sent.
  for (auto [key, value] : _data.Members()) {
    Json before = _before[key];
    if (_before.IsNone() || (!before.IsNone() && before != value)) _keyChanged.Send(std::string(key));
  }
  _changed.Send(_data);
}

bool Record::isJustUpdated() const {
  // Updated at 100, it still counts at 102; at 103, 100 > 100 fails. Without the key, 0 is long
  // ago.
  return core::GetLong(_data, "updated_at", 0) > core::Utils::ServerTime().Now() - 3;
}

int64_t Record::GetLong(std::string_view key) const {
  Json value = ValueOf(key);
  return value.IsNone() ? 0 : core::ToLong(value);
}

float Record::GetFloat(std::string_view key) const {
  Json value = ValueOf(key);
  return value.IsNone() ? 0 : core::ToFloat(value);
}

bool Record::GetBool(std::string_view key) const { return core::ToBool(ValueOf(key)); }

std::string Record::GetDottedNumber(std::string_view key) const {
  return core::ToThousandFormatString(GetLong(key));
}

Stream<Nothing> Record::OnChange(std::string key) const {
  return _keyChanged.Filter([key = std::move(key)](const std::string& each) { return each == key; }).Map([] {
    return Nothing();
  });
}

}  // namespace tidewheel::legacy
