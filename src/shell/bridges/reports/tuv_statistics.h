#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/platform/preferences.h"
#include "net/analytics.h"
#include "shell/bridges/reports/attribution_manager.h"

namespace tidewheel::shell {

// Reports what players do, under the short codes of the statistics: to the analytics service, and most of it
// also for attribution. "Them" is the theme of a game.
class TuvStatistics : public Scoped {
 public:
  TuvStatistics(AttributionManager& attribution, Preferences& preferences, net::IAnalytics* analytics)
      : _attribution(attribution), _preferences(preferences), _analytics(analytics) {}

  void LogOpen() { Log("T01"); }
  void LogDration(int64_t seconds);
  void LogClickLogin(const std::string& loginType) { Log("T03", loginType); }
  void LogLoginSuccess(const std::string& type, const std::string& account, const std::string& uid);
  void LogClickIcon(const std::string& iconName);
  void LogEnterLobby(int64_t coins, int level, int vip, int uid, int mission);
  void LogInviteSend() { Log("T0G"); }
  void LogInviteSuccess() { Log("T0H"); }

  void LogEnterThem(const std::string& theme);
  void LogDownloadThem(const std::string& theme, bool isThere);
  void LogExitThem(const std::string& theme, int64_t duration, int64_t spins, int64_t revenue, int64_t cost);
  void LogGetStars(const std::string& theme, int stars);

  void LogGetCoins(const std::string& event, int64_t count);
  void LogOutofCoins(const std::string& theme, int64_t count);
  // Of a transfer, as the server's event tells it: the coins that were bought.
  void LogReceiveTransfer(const Json& event);

  // The way through the shop: opened, an item chosen, bought. Where it was opened from stays known.
  void LogShop1(const std::string& source, const std::string& theme);
  void LogShop2(const std::string& source, const std::string& theme, int item);
  void LogShop3(const std::string& source, const std::string& theme, int item, int money, int64_t coins,
                int level, int vip, int payTable);
  void LogErrorExit(const std::string& mode, const std::string& theme, const std::string& source,
                    int64_t time);
  void LogBuyStrongBox(const std::string& theme, int64_t restCoins, int money, int64_t coins, int level,
                       int vip);

  // The way into a video that is worth a reward.
  void LogADVClick(const std::string& theme, bool isReady, const std::string& status);
  void LogADVShow(const std::string& theme, bool isReady, const std::string& error,
                  const std::string& status);

  // Push notifications. The two kinds of phone share their codes.
  void LogGCMLogin(int item) { Log("T0I", std::to_string(item)); }
  void LogGCMMessage(int item) { Log("T0J", std::to_string(item)); }
  void LogGCMClick(int item) { Log("T0K", std::to_string(item)); }
  void LogAPNsLogin(int item) { Log("T0I", std::to_string(item)); }
  void LogAPNsMessage(int item, int type);
  void LogAPNsClick(int item, int type);

 private:
  void Log(const char* key, const Json& values = {});
  void Log(const char* key, const std::string& value) { Log(key, Json::Object({{"value", value}})); }
  void LogBoth(const char* key, const char* attributionKey, const Json& values);

  AttributionManager& _attribution;
  Preferences& _preferences;
  net::IAnalytics* _analytics;
};

// Reports the clicks of the button beside it.
class ButtonStatistic : public Component {
 private:
  void Created() override;

  std::string StatisticID;
  Injected<TuvStatistics> _statistics;

  BOOST_DESCRIBE_CLASS(ButtonStatistic, (Component), (), (), (StatisticID, _statistics))
};

}  // namespace tidewheel::shell
