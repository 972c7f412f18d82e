#pragma once

#include <optional>

#include "engine/content/catalog.h"
#include "shell/bridges/ads/ad_network.h"

namespace tidewheel::shell {

// Ads for machines that have none: a picture covers the game for a while. Now and then one fails.
class SimulatedAdNetwork : public IAdNetwork, public Scoped {
 public:
  explicit SimulatedAdNetwork(Catalog& catalog) : _catalog(catalog) {}

  // How it goes on from now.
  enum class Ending { Any, Rewarded, Skipped, Failed };
  struct Manner {
    bool available = true;
    std::vector<std::string> capped;  // placements
    double seconds = 2;
    Ending ends = Ending::Any;
  };
  void Set(Manner manner);

  void Start(IAdNetworkListener& listener) override;
  void Stop() override { _listener = nullptr; }
  bool IsPlacementCapped(const std::string& placement) const override;
  void ShowRewardedVideo(const std::string& placement, int video) override { ShowAsync(video).Forget(); }
  void LoadInterstitial() override;
  bool IsInterstitialReady() const override { return _isInterstitialReady; }
  void ShowInterstitial(const std::string& placement) override { ShowAsync({}).Forget(); }

 private:
  Task<> ShowAsync(std::optional<int> video);

  Catalog& _catalog;
  Manner _manner;
  IAdNetworkListener* _listener = nullptr;
  bool _isInterstitialReady = false;
};
BOOST_DESCRIBE_ENUM(SimulatedAdNetwork::Ending, Any, Rewarded, Skipped, Failed)
BOOST_DESCRIBE_STRUCT(SimulatedAdNetwork::Manner, (), (available, capped, seconds, ends))

}  // namespace tidewheel::shell
