/*
 * Fills a container with the services for ads, web pages, reports and sign-in, and registers the
 * components that scenes may name. What the container holds already decides which ads it gets.
 */
#include "shell/bridges/install_bridges.h"

#include "shell/bridges/ads/ads_sdk_network.h"
#include "shell/bridges/ads/watch_ad_view.h"
#include "shell/bridges/qr/qr_picture.h"
#include "shell/bridges/qr/scan_qr_code_window.h"
#include "shell/bridges/reports/tuv_statistics.h"
#include "shell/bridges/social_sign_in.h"
#include "shell/bridges/web/chart_web_view.h"
#include "shell/bridges/web/web_view_controller.h"
#include "shell/bridges/web/web_view_window.h"

namespace tidewheel::shell {

void InstallBridges(Container& game) {
  // Asked once, at this moment: an IAdNetwork has to be bound before this call, or the disabled
  // ads are chosen.
  if (game.Has<IAdNetwork>()) {
    game.Bind<AdsSdkNetwork>().As<IAdsSdk>();
  } else {
    game.Bind<AdsSdkDisabled>().As<IAdsSdk>();
  }
  game.Bind<AdsFacade>();

  game.Bind<CommonWebViewUrlMgr>();
  game.Bind<WebViewWindowManager>().AtStart();

  game.Bind<AttributionManager>();
  game.Bind<TuvStatistics>();

  // Default settings, for a container that has none of its own.
  game.BindValue(WechatSettings()).IfMissing();
  game.Bind<WechatBridge>();
  game.Bind<SignWithAppleBridge>();
}

void InstallGameWebPages(Container& game) { game.Bind<WebViewUrlMgr>(); }

void AddBridgeTypes(Types& types) {
  types.Add<ButtonStatistic, ChartWebView, QrPicture, ScanQRCodeWindow, WatchAdView, WatchAdViewOnce,
            WebViewController, WebViewWindow>();
}

}  // namespace tidewheel::shell
