/*
 * Turns values into text, as JSON through Writer or as plain text through Text. Writer goes down
 * the tree recursively and appends to one string; a depth and a first-item flag, shared by all
 * levels, place commas, line breaks and blanks. The two use each other: Writer takes integers from
 * Text, and Text hands arrays and objects to Writer.
 */
#include <charconv>
#include <cmath>
#include <ostream>

#include "engine/json/json.h"

namespace tidewheel {
namespace {

// The shortest digits that read back as the same number, without an exponent wherever people would.
std::string RealText(double value) {
  // Enough for the longest plain form: a minus, "0.00000" and 17 digits make 25.
  char digits[32];
  double size = std::abs(value);
  bool plain = size == 0 || (size >= 1e-6 && size < 1e21);
  // 1e20 is written out with its twenty zeros, 1e21 becomes 1e+21.
  auto format = plain ? std::chars_format::fixed : std::chars_format::scientific;
  return {digits, std::to_chars(digits, std::end(digits), value, format).ptr};
}

void WriteText(std::string& out, std::string_view text) {
  out += '"';
  for (char c : text) {
    // The cast matters where char is signed: the bytes of characters beyond ASCII would be
    // negative and count as control characters.
    if (static_cast<uint8_t>(c) >= 0x20 && c != '"' && c != '\\') {
      out += c;
    } else if (size_t i = std::string_view("\"\\\b\f\n\r\t").find(c); i != std::string_view::npos) {
      out += '\\';
      // Both strings have the same order: a line feed is at 4 in the first, its n at 4 in this
      // one.
      out += "\"\\bfnrt"[i];
    } else {
      out += c < 0x10 ? "\\u000" : "\\u001";
      out += "0123456789abcdef"[c & 15];
    }
  }
  out += '"';
}

class Writer {
 public:
  explicit Writer(bool indented) : _indented(indented) {}

  void Write(const Json& value) {
    switch (value.Kind()) {
      case JsonKind::Absent:
      case JsonKind::Null:
        out += "null";
        break;
      case JsonKind::Boolean:
        out += value.Boolean() ? "true" : "false";
        break;
      case JsonKind::Integer:
        out += value.Text();
        break;
      case JsonKind::Real:
        WriteReal(value.Real());
        break;
      case JsonKind::Text:
        WriteText(out, value.View());
        break;
      case JsonKind::Array:
        Begin('[');
        for (Json element : value) {
          NextItem();
          Write(element);
        }
        End(']');
        break;
      case JsonKind::Object:
        Begin('{');
        for (auto [name, member] : value.Members()) {
          NextItem();
          WriteText(out, name);
          out += _indented ? ": " : ":";
          Write(member);
        }
        End('}');
        break;
    }
  }

  std::string out;

 private:
  // A real stays one: 2.0. What JSON has no word for becomes null.
  void WriteReal(double value) {
    if (!std::isfinite(value)) {
      out += "null";
      return;
    }
    std::string text = RealText(value);
    out += text;
    // Without the ".0", 2 would be parsed back as an integer; 1e+21 is read as a real anyway.
    if (text.find_first_of(".e") == text.npos) out += ".0";
  }

  void Begin(char bracket) {
    out += bracket;
    _depth += 2;
    _first = true;
  }
  void NextItem() {
    if (!_first) out += ',';
    _first = false;
    NewLine();
  }
  void End(char bracket) {
    _depth -= 2;
    // With no item written, the brackets stay together as [] or {}.
    if (!_first) NewLine();
    // The enclosing list has an item now, so its next one needs a comma: otherwise [[],1] would
    // come out as [[]1].
    _first = false;
    out += bracket;
  }
  void NewLine() {
    if (_indented) out.append(1, '\n').append(_depth, ' ');
  }

  bool _indented, _first = true;
  size_t _depth = 0;
};

std::string Written(const Json& value, bool indented) {
  Writer writer(indented);
  writer.Write(value);
  return std::move(writer.out);
}

}  // namespace

std::string Json::Write() const { return Written(*this, false); }
std::string Json::WriteIndented() const { return Written(*this, true); }

std::ostream& operator<<(std::ostream& out, const Json& value) { return out << value.Write(); }

std::string Json::Text() const {
  switch (_kind) {
    case JsonKind::Absent:
    case JsonKind::Null:
      return {};
    case JsonKind::Boolean:
      return Boolean() ? "True" : "False";
    case JsonKind::Integer:
      return _mark == aboveSigned ? std::to_string(Unsigned()) : std::to_string(Integer());
    case JsonKind::Real:
      return RealText(Real());
    case JsonKind::Text:
      return std::string(View());
    default:
      // Only arrays and objects get here, and Writer calls Text for integers alone, so the two
      // can't go round in circles.
      return Write();
  }
}

}  // namespace tidewheel
