#include "engine/web/transfer.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <system_error>

#include "engine/base/address.h"

namespace tidewheel {
namespace {

constexpr int64_t largestBody = 100 << 20;  // in memory
constexpr long longestSilence = 60;         // seconds

bool IsOwnMachine(const std::string& url) {
  const std::string_view host = HostOf(url);
  return host.starts_with("127.") || host.starts_with("localhost") || host.starts_with("[::1]");
}

}  // namespace

CookieJars::~CookieJars() {
  for (auto& [server, jar] : _jars) curl_share_cleanup(jar);
}

CURLSH* CookieJars::Of(std::string_view url) {
  const std::string_view host = HostOf(url);
  CURLSH*& jar = _jars[std::string(url.begin(), host.end())];
  if (!jar) {
    jar = curl_share_init();
    curl_share_setopt(jar, CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
  }
  return jar;
}

Transfer::Transfer(WebRequest request, OnProgress progress, CookieJars& cookies)
    : _request(std::move(request)),
      _cookies(cookies),
      _progress(std::move(progress)),
      _file(_request.file.empty() ? nullptr : std::make_unique<AsideFile>(_request.file, _request.goesOn)),
      _curl(curl_easy_init()) {
  SetUp();
}

Transfer::~Transfer() {
  curl_easy_cleanup(_curl);
  curl_slist_free_all(_headers);
}

void Transfer::SetUp() {
  auto set = [this](auto option, auto value) { curl_easy_setopt(_curl, option, value); };

  set(CURLOPT_URL, EncodeUrl(_request.url).c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, 20L);
  if (const char* certificates = std::getenv("SSL_CERT_FILE")) set(CURLOPT_CAINFO, certificates);
  if (IsOwnMachine(_request.url)) set(CURLOPT_PROXY, "");
  if (!_file) set(CURLOPT_ACCEPT_ENCODING, "");
  if (_file) _kept = _fileSize = _file->Size();
  if (_kept > 0) set(CURLOPT_RANGE, (std::to_string(_kept) + "-").c_str());

  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_QUICK_EXIT, 1L);  // a name that is being looked up must not hold up the other transfers
  if (_request.timeout > 0) {
    set(CURLOPT_TIMEOUT_MS, std::max(1L, std::lround(_request.timeout * 1000)));
  } else {
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, longestSilence);
  }

  set(CURLOPT_ERRORBUFFER, _error);
  set(CURLOPT_HEADERDATA, this);
  set(
      CURLOPT_HEADERFUNCTION, +[](char* line, size_t, size_t size, void* self) {
        return static_cast<Transfer*>(self)->ReadHeader({line, size});
      });
  set(CURLOPT_WRITEDATA, this);
  set(
      CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t, size_t size, void* self) {
        return static_cast<Transfer*>(self)->Receive({bytes, size});
      });
  if (_progress) {
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFODATA, this);
    set(
        CURLOPT_XFERINFOFUNCTION,
        +[](void* self, curl_off_t total, curl_off_t now, curl_off_t toSend, curl_off_t sent) {
          auto& transfer = *static_cast<Transfer*>(self);
          const bool sends = transfer._request.method == WebMethod::Post;
          return sends ? transfer.Moved(sent, toSend) : transfer.Moved(now, total);
        });
  }

  if (_request.hasCookies) {
    set(CURLOPT_COOKIEFILE, "");  // none is read, but without this none is sent
    set(CURLOPT_PREREQDATA, this);
    set(
        CURLOPT_PREREQFUNCTION, +[](void* self, char*, char*, int, int) {
          static_cast<Transfer*>(self)->TakeCookies();
          return CURL_PREREQFUNC_OK;
        });
  }
  if (_request.method == WebMethod::Head) set(CURLOPT_NOBODY, 1L);
  if (_request.method == WebMethod::Post) SetUpBody();
  for (auto& [name, value] : _request.headers) {
    _headers = curl_slist_append(_headers, (value.empty() ? name + ";" : name + ": " + value).c_str());
  }
  set(CURLOPT_HTTPHEADER, _headers);
}

// Whoever the request is sent to now: a redirect may lead to another server.
void Transfer::TakeCookies() {
  const char* url = nullptr;
  curl_easy_getinfo(_curl, CURLINFO_EFFECTIVE_URL, &url);
  curl_easy_setopt(_curl, CURLOPT_SHARE, _cookies.Of(url));
}

// When a kept connection is cut before the answer, curl sends the request again by itself, though the server
// may have acted already. It can't where the body can't be rewound; where there is none, only a new
// connection helps.
void Transfer::SetUpBody() {
  curl_easy_setopt(_curl, CURLOPT_POST, 1L);
  curl_easy_setopt(_curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_request.body.size()));
  curl_easy_setopt(_curl, CURLOPT_READDATA, this);
  curl_easy_setopt(
      _curl, CURLOPT_READFUNCTION, +[](char* buffer, size_t, size_t size, void* self) {
        return static_cast<Transfer*>(self)->ReadBody(buffer, size);
      });
  curl_easy_setopt(_curl, CURLOPT_SEEKDATA, this);
  curl_easy_setopt(
      _curl, CURLOPT_SEEKFUNCTION,
      +[](void* self, curl_off_t, int) { return static_cast<Transfer*>(self)->Rewind(); });
  if (_request.body.empty()) curl_easy_setopt(_curl, CURLOPT_FRESH_CONNECT, 1L);
  // Without this a large body waits a second for a leave that most servers never give.
  _headers = curl_slist_append(_headers, "Expect:");
}

size_t Transfer::ReadBody(char* buffer, size_t size) {
  size = std::min(size, _request.body.size() - _sent);
  std::memcpy(buffer, _request.body.data() + _sent, size);
  _sent += size;
  return size;
}

int Transfer::Rewind() {
  if (!std::exchange(_sentOn, false)) return CURL_SEEKFUNC_FAIL;
  _sent = 0;
  return CURL_SEEKFUNC_OK;
}

size_t Transfer::ReadHeader(std::string_view line) {
  size_t size = line.size();
  while (!line.empty() && (line.back() == '\r' || line.back() == '\n' || line.back() == ' '))
    line.remove_suffix(1);
  if (line.starts_with("HTTP/")) {
    _response.headers.clear();  // of an answer that only sent on
    std::string_view status = line.substr(std::min(line.find(' '), line.size()));
    _sentOn = status.starts_with(" 307") || status.starts_with(" 308");
  } else if (size_t colon = line.find(':'); colon != line.npos) {
    std::string_view value = line.substr(colon + 1);
    value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
    _response.headers.emplace_back(line.substr(0, colon), value);
  }
  return size;
}

size_t Transfer::Receive(std::string_view bytes) {
  long status = 0;
  curl_easy_getinfo(_curl, CURLINFO_RESPONSE_CODE, &status);
  _response.status = static_cast<int>(status);
  try {
    if (_file && _response.IsSuccess()) {
      if (_kept > 0 && status != 206) {  // it comes from its beginning
        _file->Clear();
        _kept = _fileSize = 0;
      }
      _fileSize += static_cast<int64_t>(bytes.size());
      if (_fileSize > _request.largest) return Refuse(_request.largest);
      _file->Write(bytes);
    } else {
      const int64_t most = _file ? largestBody : std::min(_request.largest, largestBody);
      if (std::ssize(_response.body) + std::ssize(bytes) > most) return Refuse(most);
      _response.body += bytes;
    }
    return bytes.size();
  } catch (const std::system_error& failure) {
    _response = {.failure = WebFailure::File, .error = failure.what()};
    return 0;
  }
}

size_t Transfer::Refuse(int64_t most) {
  _response = {.failure = WebFailure::Network,
               .error = "the answer is longer than " + std::to_string(most) + " bytes"};
  return 0;
}

int Transfer::Moved(int64_t received, int64_t total) {
  if (std::exchange(_received, received) != received) _progress(_kept + received, total ? _kept + total : 0);
  return 0;
}

WebResponse Transfer::End(CURLcode result) {
  long status = 0;
  curl_easy_getinfo(_curl, CURLINFO_RESPONSE_CODE, &status);
  _response.status = static_cast<int>(status);
  if (_file && _response.status == 416) _file->Clear();  // there is no more of it than was kept
  if (result != CURLE_OK || !_response.IsSuccess()) _file = nullptr;
  if (result == CURLE_OK) return std::move(_response);

  if (_response.failure != WebFailure::None) return {.failure = _response.failure, .error = _response.error};
  return {.failure = result == CURLE_OPERATION_TIMEDOUT ? WebFailure::Timeout : WebFailure::Network,
          .error = *_error ? _error : curl_easy_strerror(result),
          .isUnsent = result == CURLE_COULDNT_CONNECT || result == CURLE_COULDNT_RESOLVE_HOST};
}

}  // namespace tidewheel
