#include "server/social/house_players.h"

#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/words.h"
#include "server/base/features.h"
#include "server/social/conversations.h"
#include "server/social/friends.h"

namespace tidewheel::server {
namespace {

constexpr double thinking = 2;  // seconds

// None for whom the house doesn't play.
Json RoleOf(Casino& casino, PlayerId id) {
  return FindBy(casino.data["social"]["people"], "id", std::to_string(id));
}

void AskThePlayer(Casino& casino, std::string_view when) {
  for (Json role : casino.data["social"]["people"]) {
    const PlayerId id = role["id"].Integer();
    if (role["asks"].Text() != when || HaveAsked(casino, id) || HasBlock(casino, id)) continue;
    AskForFriendship(casino.As(id), casino.player, role["remark"].Text());
  }
}

Json AcceptInTime(Casino& casino, const Call& call) {
  if (!HasBlock(casino, call.Number("of"))) AnswerFriendRequest(casino, call.Field("request"), true);
  return {};
}

Json GreetInTime(Casino& casino, const Call& call) {
  const PlayerId other = call.Number("friend");
  if (HasBlock(casino, other)) return {};
  WriteMessage(casino, PersonalConversation(casino, other), casino.player,
               RoleOf(casino, casino.player)["greeting"].Text());
  return {};
}

Json AnswerInTime(Casino& casino, const Call& call) {
  const Json conversation = casino.Shared("conversations/" + call.Field("conversation"));
  const PlayerId speaker = call.Number("speaker");
  if (!Holds(conversation["members"], speaker)) return {};
  const Json role = RoleOf(casino, speaker);
  const Json answers =
      role.IsNone() ? InHisLanguage(casino, casino.data["social"]["service_answers"]) : role["answers"];
  WriteMessage(casino, conversation, speaker,
               answers[size_t(casino.NextId("answers") % answers.Size())].Text());
  return {};
}

}  // namespace

void LetTheHouseAccept(Casino& casino, PlayerId asked, const Json& requestId) {
  if (RoleOf(casino, asked).IsNone()) return;
  casino.As(asked).After(thinking, "social/accept",
                         Json::Object({{"request", requestId}, {"of", casino.player}}));
}

void LetTheHouseGreet(Casino& casino, PlayerId newFriend) {
  for (auto [house, guest] : {std::pair(casino.player, newFriend), {newFriend, casino.player}}) {
    if (RoleOf(casino, house).IsNone()) continue;
    casino.As(house).After(thinking, "social/greet", Json::Object({{"friend", guest}}));
    casino.As(guest).Kept("house").Set("has_friend", true);
  }
}

void LetTheHouseAnswer(Casino& casino, const Json& conversation) {
  std::vector<PlayerId> speakers = MembersOf(conversation, casino.player);
  std::erase_if(speakers, [&](PlayerId id) { return IsPlayer(casino, id) && RoleOf(casino, id).IsNone(); });
  if (speakers.empty()) return;
  const PlayerId speaker = speakers[casino.NextId("speakers") % speakers.size()];
  casino.After(thinking, "social/answer",
               Json::Object({{"conversation", conversation["id"]}, {"speaker", speaker}}));
}

void AddHousePlayers(Features& features) {
  features.On(Moment::signingIn, [](Casino& casino, const Occasion&) { AskThePlayer(casino, "at_first"); });
  features.On(Moment::returned, [](Casino& casino, const Occasion&) {
    if (!casino.Kept("house")["has_friend"].IsNone()) AskThePlayer(casino, "later");
  });
  features.Add("timer social/accept", AcceptInTime);
  features.Add("timer social/greet", GreetInTime);
  features.Add("timer social/answer", AnswerInTime);
}

}  // namespace tidewheel::server
