#include "server/slots/deals.h"

#include <vector>

namespace tidewheel::server {

Json DrawDeal(std::mt19937_64& random, const Json& deals) {
  std::vector<double> weights;
  for (Json deal : deals) weights.push_back(deal["weight"].IsNone() ? 1 : deal["weight"].Real());
  if (weights.empty()) throw std::runtime_error("there are no results to deal from");
  return deals[std::discrete_distribution<size_t>(weights.begin(), weights.end())(random)].Copy();
}

Json FindDeal(const Json& deals, const std::string& name) {
  for (Json deal : deals) {
    if (deal["name"].Text() == name) return deal.Copy();
  }
  throw std::runtime_error("there is no deal with the name " + name);
}

Json ResultsOf(const Json& deal) {
  if (!deal["run"].IsNone()) return deal["run"];
  for (const char* own : {"name", "weight"}) deal.RemoveMember(own);
  return Json::Array({deal});
}

Json NamedDeals(Casino& casino, const std::string& game) { return casino.Kept("named_deals")[game]; }

Json NameDeals(Casino& casino, const Call& script) {
  casino.Kept("named_deals").Set(script.Field("game"), script.fields["first"].Copy());
  return Json::Object();
}

}  // namespace tidewheel::server
