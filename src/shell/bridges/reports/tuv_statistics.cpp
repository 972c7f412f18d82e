/*
 * Reports what players do under two names, a short key for analytics and a longer one for
 * attribution. Log writes the values to the log and serves analytics; LogBoth also gives them to
 * attribution. Events with one bare value call Log and then the attribution manager's method for a
 * single value, and some events skip attribution. Keys and value letters are what the services
 * receive, so renaming one changes the reports.
 */
#include "shell/bridges/reports/tuv_statistics.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"

namespace tidewheel::shell {
namespace {

// The services take nothing but texts.
Json Texts(const Json& values) {
  // A new object, so the caller's values keep their types; LogBoth still needs them for the log
  // line after this.
  Json texts = Json::Object();
  for (auto [name, value] : values.Members()) texts.Set(name, value.Text());
  return texts;
}

const char* Digit(bool yes) { return yes ? "1" : "0"; }

}  // namespace

void TuvStatistics::Log(const char* key, const Json& values) {
  // Written whether or not there is an analytics service, so events can be followed in the log
  // without one.
  LogInfo("TuvStatistics", "{} {}", key, values.Write());
  if (_analytics) _analytics->CustomEvent(key, Texts(values));
}

void TuvStatistics::LogBoth(const char* key, const char* attributionKey, const Json& values) {
  // This needs no check for a missing service, unlike analytics in Log, because TrackRichEvent
  // makes it.
  _attribution.TrackRichEvent(attributionKey, Texts(values));
  Log(key, values);
}

void TuvStatistics::LogDration(int64_t seconds) {
  Log("T02", std::to_string(seconds));
  // TrackEvent puts the text under "event_value" itself: 90 seconds are sent as "90".
  _attribution.TrackEvent("DURATION", std::to_string(seconds));
}

void TuvStatistics::LogLoginSuccess(const std::string& type, const std::string& account,
                                    const std::string& uid) {
  bool isGuest = type == "guest";
  // A guest's account is reported as "0", whatever was passed for it, while his uid is sent as it
  // is. For the type "guest", T is "1" and A is "0".
  LogBoth("T05", "LOGIN_SUCCESS",
          Json::Object({{"T", Digit(isGuest)}, {"A", isGuest ? "0" : account}, {"U", uid}}));
}

void TuvStatistics::LogClickIcon(const std::string& iconName) {
  Log("T06", iconName);
  // For attribution each icon is an event of its own, such as "click_shop" for "shop", while the
  // analytics key is T06 for all of them.
  _attribution.TrackClickEvent(iconName);
}

void TuvStatistics::LogEnterLobby(int64_t coins, int level, int vip, int uid, int mission) {
  LogBoth("T0F", "ENTER_LOBBY",
          Json::Object({{"C", coins}, {"M", mission}, {"L", level}, {"V", vip}, {"U", uid}}));
}

void TuvStatistics::LogEnterThem(const std::string& theme) {
  Log("T07", theme);
  _attribution.TrackEvent("ENTER_THEME", theme);
}

void TuvStatistics::LogDownloadThem(const std::string& theme, bool isThere) {
  // S is "1" when the theme is there and "2" when it isn't. Digit doesn't fit here, since its no
  // is "0".
  LogBoth("T04", "DL_THEME", Json::Object({{"T", theme}, {"S", isThere ? "1" : "2"}}));
}

void TuvStatistics::LogExitThem(const std::string& theme, int64_t duration, int64_t spins, int64_t revenue,
                                int64_t cost) {
  // A letter has its meaning within one event: C is the cost here, but the coins in LogEnterLobby
  // and the count in LogGetCoins.
  LogBoth("T08", "EXIT_THEM",
          Json::Object({{"T", theme}, {"D", duration}, {"S", spins}, {"R", revenue}, {"C", cost}}));
}

void TuvStatistics::LogGetStars(const std::string& theme, int stars) {
  Log("T0L", Json::Object({{"T", theme}, {"S", stars}}));
}

void TuvStatistics::LogGetCoins(const std::string& event, int64_t count) {
  LogBoth("T0A", "GET_COINS", Json::Object({{"E", event}, {"C", count}}));
}

void TuvStatistics::LogOutofCoins(const std::string& theme, int64_t count) {
  LogBoth("T0B", "OUT_OF_COINS", Json::Object({{"T", theme}, {"C", count}}));
}

void TuvStatistics::LogReceiveTransfer(const Json& event) {
  // Events of another category, and transfers without a "coin" field, are passed over. A transfer
  // of 500 coins becomes LogGetCoins("01", 500).
  if (event["category"] == Json("IapTransfer") && core::ContainsKey(event, "coin"))
    LogGetCoins("01", core::GetLongAttr(event, "coin"));
}

void TuvStatistics::LogShop1(const std::string& source, const std::string& theme) {
  // The source is also stored, each call in place of the last. LogShop2 and LogShop3 don't read it
  // from there but take theirs as a parameter.
  _preferences.SetText("shop_source", source);
  LogBoth("T0C", "SHOP_1", Json::Object({{"S", source}, {"T", theme}}));
}

void TuvStatistics::LogShop2(const std::string& source, const std::string& theme, int item) {
  LogBoth("T0D", "SHOP_2", Json::Object({{"S", source}, {"T", theme}, {"I", item}}));
}

void TuvStatistics::LogShop3(const std::string& source, const std::string& theme, int item, int money,
                             int64_t coins, int level, int vip, int payTable) {
  LogBoth("T0E", "SHOP_3",
          Json::Object({{"S", source},
                        {"T", theme},
                        {"I", item},
                        {"M", money},
                        {"C", coins},
                        {"L", level},
                        {"V", vip},
                        {"P", payTable}}));
}

void TuvStatistics::LogErrorExit(const std::string& mode, const std::string& theme, const std::string& source,
                                 int64_t time) {
  // T is the time here, so the theme goes under G, unlike in the other shop events.
  LogBoth("T0C1", "SHOP_ERROREXIT", Json::Object({{"M", mode}, {"G", theme}, {"S", source}, {"T", time}}));
}

void TuvStatistics::LogBuyStrongBox(const std::string& theme, int64_t restCoins, int money, int64_t coins,
                                    int level, int vip) {
  Log("T0N",
      Json::Object({{"R", restCoins}, {"T", theme}, {"M", money}, {"C", coins}, {"L", level}, {"V", vip}}));
}

void TuvStatistics::LogADVClick(const std::string& theme, bool isReady, const std::string& status) {
  LogBoth("T0O", "ADV_RDA_ENTRY_CLICK", Json::Object({{"I", theme}, {"R", Digit(isReady)}, {"S", status}}));
}

void TuvStatistics::LogADVShow(const std::string& theme, bool isReady, const std::string& error,
                               const std::string& status) {
  LogBoth("T0R", "ADV_RDA_ENTRY_SHOW",
          Json::Object({{"I", theme}, {"R", Digit(isReady)}, {"E", error}, {"S", status}}));
}

void TuvStatistics::LogAPNsMessage(int item, int type) {
  Log("T0J", Json::Object({{"I", item}, {"T", type}}));
}

void TuvStatistics::LogAPNsClick(int item, int type) { Log("T0K", Json::Object({{"I", item}, {"T", type}})); }

void ButtonStatistic::Created() {
  // With an empty id nothing is subscribed, and the object isn't asked for a button.
  if (StatisticID.empty()) return;
  auto report = [this] { _statistics->LogClickIcon(StatisticID); };
  // The subscription ends with this component, because the callback reads its members.
  GetObject().GetNeeded<Button>().Clicked().Subscribe(report).EndWith(*this);
}

}  // namespace tidewheel::shell
