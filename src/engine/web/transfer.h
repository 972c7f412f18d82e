#pragma once

#include <curl/curl.h>

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/platform/aside_file.h"
#include "engine/web/web_request.h"

namespace tidewheel {

// The cookies that each server has set. A host has another on each of its ports.
class CookieJars {
 public:
  CookieJars() = default;
  CookieJars(const CookieJars&) = delete;
  ~CookieJars();
  CURLSH* Of(std::string_view url);

 private:
  std::map<std::string, CURLSH*> _jars;
};

// One request on its way through curl.
class Transfer {
 public:
  using OnProgress = std::function<void(int64_t received, int64_t total)>;

  Transfer(WebRequest request, OnProgress progress, CookieJars& cookies);
  Transfer(const Transfer&) = delete;
  ~Transfer();

  CURL* Handle() const { return _curl; }

  // When curl is done with it. A received file still has to take its place.
  WebResponse End(CURLcode result);
  std::unique_ptr<AsideFile> TakeFile() { return std::move(_file); }

 private:
  void SetUp();
  void SetUpBody();
  void TakeCookies();

  size_t ReadBody(char* buffer, size_t size);
  int Rewind();
  size_t ReadHeader(std::string_view line);
  size_t Receive(std::string_view bytes);
  size_t Refuse(int64_t most);
  int Moved(int64_t received, int64_t total);

  WebRequest _request;
  CookieJars& _cookies;
  OnProgress _progress;
  WebResponse _response;
  std::unique_ptr<AsideFile> _file;
  CURL* _curl;
  curl_slist* _headers = nullptr;
  size_t _sent = 0;
  int64_t _received = 0;             // as it was told last
  int64_t _kept = 0, _fileSize = 0;  // of the file, what was there before and what there is
  bool _sentOn = false;              // the last answer asks to send the same again elsewhere
  char _error[CURL_ERROR_SIZE] = "";
};

}  // namespace tidewheel
