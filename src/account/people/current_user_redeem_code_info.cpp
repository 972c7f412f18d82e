/*
 * Holds the redemption info that the server sends as an event, and makes the requests around it.
 * Neither request reads an answer here: new data comes in only through the handler registered in
 * the constructor, which replaces the whole info.
 */
#include "account/people/current_user_redeem_code_info.h"

#include "net/calls/server_calls.h"

namespace tidewheel::account {

CurrentUserRedeemCodeInfo::CurrentUserRedeemCodeInfo(net::EventQueueHttpClient& httpClient,
                                                     net::EventHandleMethodMap& events)
    : _httpClient(httpClient) {
  events.Register("sync_redemption_info", {*this, [this](const RedemptionInfo& info) { _info.Set(info); }});
}

// Searches from the end, so "a=b=XY12" gives "XY12". Both "XY12", without a sign, and "a=", with
// nothing behind it, give an empty text.
std::string CurrentUserRedeemCodeInfo::RedeemCode() const {
  const std::string& code = _info.Current().redeem_code;
  size_t sign = code.rfind('=');
  return sign == std::string::npos ? "" : code.substr(sign + 1);
}

Task<bool> CurrentUserRedeemCodeInfo::GetData() {
  return net::RunFromServer(_httpClient, {.api = "redemptions", .isBusy = false}, net::Quietly()).played;
}

void CurrentUserRedeemCodeInfo::GetAward(std::string code) {
  net::RunFromServer(_httpClient, {.api = "redemptions",
                                   .httpMethod = "POST",
                                   .parameters = {{"code", std::move(code)}},
                                   .isBusy = true,
                                   .isSentOnce = true});
}

}  // namespace tidewheel::account
