#include "server/baccarat/rules.h"

namespace tidewheel::server {
namespace {

int PointsOf(const std::vector<int>& cards) {
  int sum = 0;
  for (int card : cards) sum += card / 10 <= 9 ? card / 10 : 0;
  return sum % 10;
}

bool BankerDraws(int points, const std::vector<int>& player) {
  if (player.size() == 2) return points <= 5;
  const int third = PointsOf({player[2]});
  if (points <= 3) return points < 3 || third != 8;
  return points <= 6 && third >= 2 * (points - 3) && third <= 7;
}

}  // namespace

Coup Coup::Deal(const std::function<int()>& draw) {
  Coup coup;
  for (auto* hand : {&coup.player, &coup.banker, &coup.player, &coup.banker}) hand->push_back(draw());
  if (PointsOf(coup.player) >= 8 || PointsOf(coup.banker) >= 8) return coup;
  if (PointsOf(coup.player) <= 5) coup.player.push_back(draw());
  if (BankerDraws(PointsOf(coup.banker), coup.player)) coup.banker.push_back(draw());
  return coup;
}

int Coup::Result() const {
  auto isPair = [](const std::vector<int>& hand) { return hand[0] / 10 == hand[1] / 10; };
  const int lead = PointsOf(player) - PointsOf(banker);
  return 10 * isPair(player) + 20 * isPair(banker) + (lead > 0 ? 1 : lead < 0 ? 2 : 0);
}

bool IsBaccaratSide(const std::string& side) {
  return side == "player" || side == "banker" || side == "tie" || side == "player_pair" ||
         side == "banker_pair";
}

int64_t Payout(int result, const std::string& side, int64_t stake) {
  const int winner = result % 10, pairs = result / 10;
  if (side == "player_pair") return pairs & 1 ? stake * 12 : 0;
  if (side == "banker_pair") return pairs & 2 ? stake * 12 : 0;
  if (winner == 0) return side == "tie" ? stake * 9 : stake;
  if (side == "player") return winner == 1 ? stake * 2 : 0;
  return side == "banker" && winner == 2 ? stake + stake * 95 / 100 : 0;
}

}  // namespace tidewheel::server
