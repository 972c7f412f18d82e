/*
 * Builds page addresses from the server's base, the language, the path and the user's id: page
 * "dice" of kind "tutorials" gives <base>/en/tutorials/dice?user_id=... in English.
 */
#include "shell/bridges/web/web_view_url_mgr.h"

#include <fmt/core.h>

#include "core/text/localize_manager.h"
#include "core/utils.h"

namespace tidewheel::shell {
namespace {

const char* LanguageCode() {
  switch (core::Utils::LocalizeManager().CurrentLanguage()) {
    case core::GameLanguage::ChineseSimplified:
      return "zh-CN";
    case core::GameLanguage::ChineseTradition:
      return "zh-TW";
    // Players of other languages get the English pages.
    default:
      return "en";
  }
}

}  // namespace

std::string CommonWebViewUrlMgr::GetWebUrl(const std::string& path) const {
  if (path.empty()) throw std::invalid_argument("a web page without a name");
  return fmt::format("{}/{}/{}?user_id={}", _httpClient.GetUrlBase(), LanguageCode(), path,
                     _currentUser.UserId());
}

std::string CommonWebViewUrlMgr::GetWebUrl(const std::string& page, const std::string& kind) const {
  // Passed on alone so that the other form throws; joined to its kind, "tutorials/" would count as
  // a path.
  if (page.empty()) return GetWebUrl(page);
  return GetWebUrl(kind + "/" + page);
}

}  // namespace tidewheel::shell
