/*
 * Turns a web request into a Call with its method, version, path and fields, and throws a Refusal
 * with an HTTP status for what it can't accept. ReadCall cuts the target at the question mark,
 * builds the path from decoded parts and has ReadFields take the query or the form. Fields are cut
 * at & and = before they are decoded, so an encoded %26 stays within its value. Part, Field and
 * Number then read from the finished Call.
 */
#include "server/base/call.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <vector>

#include "engine/base/utf8.h"
#include "engine/json/record.h"

namespace tidewheel::server {
namespace {

// Empty parts are left out, so "/a//b/" gives "a" and "b". The views point into `text`, which has
// to outlive them.
std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  while (!text.empty()) {
    std::string_view part = text.substr(0, text.find(separator));
    if (!part.empty()) parts.push_back(part);
    // The last part has no separator after it; without the min, this would remove more than is
    // left.
    text.remove_prefix(std::min(text.size(), part.size() + 1));
  }
  return parts;
}

// Whatever bytes these are, the text is one that can be sent on.
std::string Decode(std::string_view encoded) {
  std::string text;
  for (size_t i = 0; i < encoded.size(); ++i) {
    if (encoded[i] != '%') {
      text += encoded[i] == '+' ? ' ' : encoded[i];
      continue;
    }
    std::string_view digits = encoded.substr(i + 1, 2);
    uint8_t byte = 0;
    auto end = std::from_chars(digits.data(), digits.data() + digits.size(), byte, 16).ptr;
    // Both digits must be there and be read: "%41" is "A", while "%4" at the end and "%4g" are
    // refused.
    if (digits.size() < 2 || end != digits.data() + 2) throw Refusal(400, "a % stands for no character");
    text += static_cast<char>(byte);
    i += 2;
  }
  MendUtf8(text);
  return text;
}

// What was played may be long: a game may have had no answer for an evening.
bool IsRecordOfPlay(std::string_view field) {
  return field == "confirm_infos" || field == "pending_confirm_infos" || field == "bets";
}

Json ReadFields(std::string_view form) {
  constexpr size_t mostFields = 100;
  const Json fields = Json::Object();
  while (!form.empty()) {
    const std::string_view field = form.substr(0, form.find('&'));
    form.remove_prefix(std::min(form.size(), field.size() + 1));
    if (field.empty()) continue;
    // Only the first = separates: "a=1=2" is "a" with "1=2", and a field without any = gets an
    // empty value.
    const size_t equals = std::min(field.find('='), field.size());
    const std::string name = Decode(field.substr(0, equals)),
                      value = Decode(field.substr(std::min(equals + 1, field.size())));
    // Lengths are measured after decoding, so an encoded character counts by the bytes that it
    // stands for.
    if (name.size() > longestText || (value.size() > longestText && !IsRecordOfPlay(name)))
      throw Refusal(413, "a field is too long");
    fields.Set(name, value);
    if (fields.Size() > mostFields) throw Refusal(413, "there are too many fields");
  }
  return fields;
}

// The number in "v2"; 0 when it is something else.
int ReadVersion(std::string_view part) {
  int version = 0;
  // The result of from_chars needs no check, as it leaves the 0 in place when there are no digits
  // or too many for an int.
  if (part.starts_with('v')) std::from_chars(part.data() + 1, part.data() + part.size(), version);
  return version;
}

}  // namespace

// Splits the path anew on each call. An index past the last part makes at() throw
// std::out_of_range, which is no Refusal.
std::string Call::Part(size_t index) const { return std::string(Split(path, '/').at(index)); }

std::string Call::Field(std::string_view name) const {
  Json field = fields[name];
  if (field.IsNone()) throw Refusal(400, "the field \"" + std::string(name) + "\" is missing");
  return field.Text();
}

int64_t Call::Number(std::string_view name) const { return FromJson<int64_t>(Field(name)); }

Answer Answer::Bytes(std::string bytes, std::string type) {
  Answer answer;
  answer.bytes = std::move(bytes);
  answer.type = std::move(type);
  return answer;
}

Answer Answer::File(std::string path, std::string type) {
  // Checked when the answer is made; the content isn't read here, only the path is passed on.
  if (!std::filesystem::is_regular_file(path)) throw Refusal(404, "there is no such file");
  Answer answer = Bytes({}, std::move(type));
  answer.file = std::move(path);
  return answer;
}

Call ReadCall(std::string_view method, std::string_view target, std::string_view body) {
  if (method != "GET" && method != "POST") throw Refusal(405, "all calls come as GET or POST");
  size_t query = std::min(target.find('?'), target.size());
  auto parts = Split(target.substr(0, query), '/');
  Call call{.method = std::string(method)};
  // Something must follow the version: "/api/v2/games/7" becomes version 2 with the path
  // "games/7", but "/api/v2" stays a plain path with its leading slash.
  if (parts.size() > 2 && parts[0] == "api") call.version = ReadVersion(parts[1]);
  for (size_t i = call.version ? 2 : 0; i < parts.size(); ++i) {
    if (!call.version || i > 2) call.path += '/';
    call.path += Decode(parts[i]);
  }
  // Outside of the API, a query means that the body is data; the fields then come from the query
  // even for a POST.
  const bool bringsBytes = !call.version && query < target.size();
  if (bringsBytes) call.bytes = body;
  call.fields =
      ReadFields(method == "POST" && !bringsBytes ? body : target.substr(std::min(query + 1, target.size())));
  // Has to come before the check below, so that a method named in the form is held to capitals
  // too.
  if (method == "POST" && !call.fields["_method"].IsNone()) call.method = call.fields["_method"].Text();
  // Messages, scripts and timers have their kind there, in small letters: no web request may pass for one.
  if (std::ranges::any_of(call.method, [](char c) { return c >= 'a' && c <= 'z'; })) {
    throw Refusal(405, "no such method: " + call.method);
  }
  return call;
}

bool IsOn(std::string_view path, std::string_view on) {
  if (!path.ends_with(on)) return false;
  // "confirm" fits "s1/confirm" but not "s1/reconfirm", as a slash must stand before it. Equal
  // sizes are tested first, because there is no character before the match then.
  return on.empty() || path.size() == on.size() || path[path.size() - on.size() - 1] == '/';
}

}  // namespace tidewheel::server
