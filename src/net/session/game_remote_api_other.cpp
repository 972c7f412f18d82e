#include "net/session/game_remote_api_other.h"

#include "net/calls/server_calls.h"

namespace tidewheel::net {
namespace {

struct DoubleWinCostData {
  std::vector<CostInfo> cost;
};
BOOST_DESCRIBE_STRUCT(DoubleWinCostData, (), (cost))

}  // namespace

Task<IGameRemoteApiOther::Prices> GameRemoteApiOther::GetDoubleWinGemCost(int64_t bet, int64_t win) {
  const auto isRefused = std::make_shared<bool>();  // a refusal may name them, too: this has ended by then
  auto told = co_await AskAsync<DoubleWinCostData>(
      _client,
      {.api = "double_win",
       .parameters = {{"bet", std::to_string(bet)}, {"win", std::to_string(win)}},
       .isBusy = false,
       .brings = "set_double_win_cost"},
      "set_double_win_cost", Quietly().OnFailed([isRefused] { *isRefused = true; }));
  if (told) co_return std::move(told->cost);
  co_return *isRefused ? Prices(std::in_place) : std::nullopt;
}

Task<std::optional<DoubleWinResultData>> GameRemoteApiOther::DoubleWinAsync(CostInfo costInfo) {
  return GetObjectAsync<DoubleWinResultData>(_client,
                                             {.api = "double_win",
                                              .httpMethod = "POST",
                                              .parameters = {{"chosen_cost", ToJson(costInfo).Write()}},
                                              .isBusy = true,
                                              .isSentOnce = true});
}

Task<IGameRemoteApiOther::Prices> GameRemoteApiOther::GetGemCost(const char* offer, int64_t bet) {
  const ServerResponse answer =
      co_await _client.GetResponseAsync({.api = offer,
                                         .parameters = {{"bet", std::to_string(bet)}},
                                         .isBusy = false,
                                         .overrideApiVersion = _apiVersion},
                                        false);
  if (answer.isError) co_return std::nullopt;
  // It may also refuse by a list of events.
  co_return answer.content.IsArray() ? FromJson<std::vector<CostInfo>>(answer.content)
                                     : std::vector<CostInfo>();
}

Task<Json> GameRemoteApiOther::Buy(const char* offer, std::string id, CostInfo costInfo) {
  RunFromServerRequest request = {
      .api = offer,
      .httpMethod = "POST",
      .parameters = {{"id", std::move(id)}, {"chosen_cost", ToJson(costInfo).Write()}},
      .isBusy = true,
      .isSentOnce = true,
      .overrideApiVersion = _apiVersion};
  co_return (co_await _decryptor.HandleRequest(_client.GetResponseAsync(std::move(request)))).content;
}

}  // namespace tidewheel::net
