/*
 * Turns a text into a tree of Json values. Parse mends a private copy, then RapidJSON reads that
 * copy in place and reports to a JsonBuilder, which keeps finished values in one row and folds its
 * tail into a list when an array or object ends. What remains is the root. Errors are placed by
 * line and column in the caller's text, since reading in place overwrites the copy.
 */
#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <charconv>
#include <vector>

#include "engine/base/utf8.h"
#include "engine/json/json_nodes.h"

namespace tidewheel {
namespace {

constexpr size_t longestText = 100 << 20;
constexpr int deepest = 500;

[[noreturn]] void Fail(std::string_view text, size_t at, std::string_view why) {
  std::string_view before = text.substr(0, at);
  auto line = 1 + std::count(before.begin(), before.end(), '\n');
  // Without a line break before it, rfind gives npos, and npos + 1 is 0: offset 0 is column 1.
  // Columns count bytes.
  size_t column = at - (before.rfind('\n') + 1) + 1;
  throw JsonError("JSON, line " + std::to_string(line) + ", column " + std::to_string(column) + ": " +
                  std::string(why));
}

// The half of a character that "\uXXXX" stands for, or 0.
unsigned HalfAt(std::string_view text, size_t at) {
  unsigned unit = 0;
  if (at + 6 <= text.size() && text.substr(at, 2) == "\\u") {
    std::from_chars(text.data() + at + 2, text.data() + at + 6, unit, 16);
  }
  return unit >= 0xD800 && unit <= 0xDFFF ? unit : 0;
}

// Replaces each half of a surrogate pair that lacks its partner; the reader would refuse a high
// one alone. The replacement is as long as the escape, so offsets stay the same.
void MendHalves(std::string& text) {
  for (size_t at = text.find('\\'); at < text.size(); at = text.find('\\', at)) {
    unsigned half = HalfAt(text, at);
    if (half == 0) {
      // Steps over both characters, so that after an escaped backslash a plain "ud800" isn't taken
      // for an escape.
      at += 2;
    } else if (half < 0xDC00 && HalfAt(text, at + 6) >= 0xDC00) {
      at += 12;
    } else {
      text.replace(at, 6, "\\ufffd");
      at += 6;
    }
  }
}

}  // namespace

// Hears what the reader finds. Values wait in a row until their array or object ends.
class JsonBuilder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, JsonBuilder> {
 public:
  explicit JsonBuilder(size_t textSize) : _space(std::min(256 + textSize * 2, Json::Block::usualSize)) {}

  bool Null() { return Add(nullptr); }
  bool Bool(bool value) { return Add(value); }
  // Every number comes as text: the reader's own conversion is not exact.
  bool RawNumber(const char* text, unsigned size, bool) {
    // Tried in turn: 7 fits the first, 9223372036854775808 only the second, and 1.5 stops at the
    // dot in both and becomes a real.
    return AddNumber<int64_t>(text, size) || AddNumber<uint64_t>(text, size) ||
           AddNumber<double>(text, size) || Refuse("The number is out of range.");
  }
  bool String(const char* text, unsigned size, bool) { return Add(Json({text, size}, _space)); }
  bool Key(const char* text, unsigned size, bool) { return Add(Json({text, size}, _space)); }
  bool StartObject() { return StartArray(); }
  bool StartArray() { return ++_depth <= deepest || Refuse("Nested too deeply."); }
  bool EndObject(unsigned members) { return End(JsonKind::Object, members * 2); }
  bool EndArray(unsigned elements) { return End(JsonKind::Array, elements); }

  Json Result() { return std::move(_values.front()); }
  const char* Refusal() const { return _refusal; }

 private:
  bool Refuse(const char* why) {
    _refusal = why;
    return false;
  }

  template <class N>
  bool AddNumber(const char* text, size_t size) {
    N number;
    auto [end, error] = std::from_chars(text, text + size, number);
    return error == std::errc() && end == text + size && Add(number);
  }

  bool Add(Json value) {
    _values.push_back(std::move(value));
    return true;
  }

  // For {"a":[1,2]} the row is a, 1, 2: the array takes the last two, then the object takes a and
  // the array.
  bool End(JsonKind kind, size_t count) {
    --_depth;
    Json list(kind, Json::List::New(_space, _values.data() + _values.size() - count, count));
    _values.erase(_values.end() - count, _values.end());
    return Add(std::move(list));
  }

  Json::Space _space;
  std::vector<Json> _values;
  int _depth = 0;
  const char* _refusal = nullptr;
};

Json Json::Parse(std::string_view text) {
  if (text.size() > longestText) throw JsonError("JSON: the text is longer than 100 MB");
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // the mark that some servers and editors put
  std::string buffer(text);
  MendUtf8(buffer);
  MendHalves(buffer);

  JsonBuilder builder(text.size());
  rapidjson::InsituStringStream stream(buffer.data());
  constexpr auto flags = rapidjson::kParseInsituFlag | rapidjson::kParseNumbersAsStringsFlag;
  auto result = rapidjson::Reader().Parse<flags>(stream, builder);
  // A refusal reaches the reader only as a stop without a reason, so the builder's own message
  // goes first.
  if (builder.Refusal()) Fail(text, result.Offset(), builder.Refusal());
  if (result.IsError()) Fail(text, result.Offset(), rapidjson::GetParseError_En(result.Code()));
  // The reader takes a zero byte for the end, so what follows one would be dropped unnoticed.
  if (stream.Tell() < text.size()) Fail(text, stream.Tell(), "A zero byte.");
  return builder.Result();
}

}  // namespace tidewheel
