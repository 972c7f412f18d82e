#include "net/session/confirm_info_data_source.h"

#include <algorithm>

#include "core/data/cipher.h"
#include "core/data/credentials.h"
#include "engine/base/log.h"

namespace tidewheel::net {
namespace {

std::string PreferenceOf(const std::string& server) { return server + "__pending_confirm_infos"; }

Json ReadRecords(const std::string& pendingInfo) {
  Json records = Json::Parse(pendingInfo)["confirm_infos"];
  if (!records.IsArray()) throw JsonError("no list of records");
  return records;
}

}  // namespace

ConfirmInfoDataSource::ConfirmInfoDataSource(EventHandleMethodMap& events, Preferences& preferences,
                                             const CipherKeys& keys)
    : _preferences(preferences), _key(core::FromBase64(keys.key)), _iv(core::FromBase64(keys.iv)) {
  core::Encrypt("", _key, _iv);  // wrong keys are told now, not when the first record is lost
  events.Register("clear_pending_confirm_infos", {*this, [this] {
                                                    Settle(_pendingConfirmInfos);
                                                    _pendingConfirmInfos = Json::Array();
                                                    Delete();
                                                  }});
}

void ConfirmInfoDataSource::SetServer(std::string name) {
  _server = std::move(name);
  _pendingInfoJson.clear();
  _pendingConfirmInfos = Json::Array();
  const std::string kept = _preferences.GetText(PreferenceOf(_server));
  if (kept.empty()) return;
  try {
    std::string text = core::Decrypt(core::FromBase64(kept), _key, _iv);
    _pendingConfirmInfos = ReadRecords(text);
    _pendingInfoJson = std::move(text);
    Log("init pending info:");
  } catch (const std::exception& failure) {
    LogError("ConfirmInfoDataSource", "read pending info error: {}", failure.what());
  }
}

void ConfirmInfoDataSource::AddPending(const std::string& gameSessionId, const Json& record,
                                       const Booking& booking) {
  _pendingConfirmInfos.Append(record);
  _bookings.emplace_back(record, booking);
  Save(gameSessionId);
  Log("add pending info.");
}

void ConfirmInfoDataSource::Send() const {
  const int64_t now = Booking::Now();
  for (const auto& [record, booking] : _bookings) booking.Send(now);
}

void ConfirmInfoDataSource::Settle(const Json& records, int64_t now) {
  for (const Json& record : records) {
    auto settled = std::ranges::find_if(_bookings, [&](auto& each) { return each.first.IsSame(record); });
    if (settled == _bookings.end()) continue;  // of an earlier run
    settled->second.End(now);
    _bookings.erase(settled);
  }
}

void ConfirmInfoDataSource::RemovePending(const std::string& gameSessionId, const Json& records) {
  Settle(records);
  for (Json record : records) _pendingConfirmInfos.RemoveElement(record);
  if (!HasPendingConfirmInfos()) return Delete();
  Save(gameSessionId);
  Log("remove pending info.");
}

Json ConfirmInfoDataSource::GetPendingConfirmInfos() const {
  Json records = Json::Array();
  for (const Json& record : _pendingConfirmInfos) records.Append(record);
  return records;
}

void ConfirmInfoDataSource::Save(const std::string& gameSessionId) {
  _pendingInfoJson =
      Json::Object({{"session_id", gameSessionId}, {"confirm_infos", _pendingConfirmInfos}}).Write();
  _preferences.SetText(PreferenceOf(_server), core::ToBase64(core::Encrypt(_pendingInfoJson, _key, _iv)));
  _preferences.Save();
}

void ConfirmInfoDataSource::Delete() {
  _pendingInfoJson.clear();
  _preferences.Delete(PreferenceOf(_server));
  _preferences.Save();
  Log("clear pending info:");
}

void ConfirmInfoDataSource::Log(const char* what) const {
  if (!IsLogInfoOn()) return;
  LogInfo("ConfirmInfoDataSource", "{} {}\n{}", what, _pendingConfirmInfos.Size(),
          core::WithoutCredentials(_pendingInfoJson));
}

}  // namespace tidewheel::net
