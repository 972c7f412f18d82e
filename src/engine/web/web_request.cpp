#include "engine/web/web_request.h"

#include <strings.h>

namespace tidewheel {
namespace {

void AppendEncoded(std::string& out, std::string_view text) {
  constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~",
                             digits = "0123456789ABCDEF";
  for (unsigned char c : text) {
    if (plain.find(static_cast<char>(c)) != std::string_view::npos) {
      out += static_cast<char>(c);
    } else {
      out += {'%', digits[c >> 4], digits[c & 15]};
    }
  }
}

}  // namespace

std::string WriteFields(const WebFields& fields) {
  std::string text;
  for (auto& [name, value] : fields) {
    if (!text.empty()) text += '&';
    AppendEncoded(text, name);
    text += '=';
    AppendEncoded(text, value);
  }
  return text;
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
