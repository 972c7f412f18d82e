#include "engine/web/web_request.h"

#include <strings.h>

#include <stdexcept>

namespace tidewheel {
namespace {

template <class IsPlain>
std::string Encode(std::string_view text, IsPlain isPlain) {
  constexpr char digits[] = "0123456789ABCDEF";
  std::string encoded;
  for (unsigned char c : text) {
    if (isPlain(c)) {
      encoded += static_cast<char>(c);
    } else {
      encoded += {'%', digits[c >> 4], digits[c & 15]};
    }
  }
  return encoded;
}

bool IsPlainInField(unsigned char c) {
  return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '.' ||
         c == '_' || c == '~';
}

}  // namespace

std::string WriteFields(const WebFields& fields) {
  std::string text;
  for (auto& [name, value] : fields) {
    if (!text.empty()) text += '&';
    text += Encode(name, IsPlainInField) + "=" + Encode(value, IsPlainInField);
  }
  return text;
}

std::string EncodeUrl(std::string_view url) {
  return Encode(url, [](unsigned char c) { return c > ' ' && c < 0x7f; });
}

std::string PathSegment(std::string_view id) {
  if (id == "." || id == "..") throw std::invalid_argument("dots are no id");
  return Encode(id, IsPlainInField);
}

WebRequest FormPost(std::string url, const WebFields& fields) {
  WebRequest request;
  request.url = std::move(url);
  request.method = WebMethod::Post;
  request.headers = {{"Content-Type", "application/x-www-form-urlencoded"}};
  request.body = WriteFields(fields);
  return request;
}

std::string_view WebResponse::Header(std::string_view name) const {
  for (auto& [own, value] : headers) {
    if (own.size() == name.size() && strncasecmp(own.data(), name.data(), name.size()) == 0) return value;
  }
  return {};
}

}  // namespace tidewheel
