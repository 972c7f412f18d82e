#pragma once

#include "server/base/call.h"
#include "server/base/casino.h"

// What players write to each other. A conversation is named by its id, and has
//
//   {"id", "type", "launcher_id", "group_name", "updated_at", "members": [7, 1001], "read_to": {"7": 12}}
//
// Those of the types "personal" and "group" are in their members' lists. One of any other type, a club's or a
// room's, is for its feature to hand over and to keep the members of; writing and reading are the same in
// all.
namespace tidewheel::server {

// The ids of those in the player's list.
Json ListedConversations(Casino& casino);

// A new one, of which the player is the founder. Nobody is told.
Json OpenConversation(Casino& casino, std::string_view type, const std::vector<PlayerId>& members);
// That of the player and the other one, which is new if they have none.
Json PersonalConversation(Casino& casino, PlayerId other);
// Refuses the call unless the player is in it.
Json OwnConversation(Casino& casino, const std::string& id);

void AddMember(Casino& casino, const Json& conversation, PlayerId member);
void RemoveMember(Casino& casino, const Json& conversation, PlayerId member);
std::vector<PlayerId> MembersOf(const Json& conversation, PlayerId but = nobody);

// As the player is to see it; its latest messages, or those before one. He sees and hears nothing of whom he
// has blocked.
Json ConversationRecord(Casino& casino, const Json& conversation);
Json PageOfMessages(Casino& casino, const Json& conversation, int64_t beforeId = INT64_MAX);
// "id", "nickname" and "avatar" of a player, or of one of the customer service; none for anybody else.
Json Participant(Casino& casino, PlayerId id);

// Tells the other members, and gives the event for the sender.
Json WriteMessage(Casino& casino, const Json& conversation, PlayerId sender, const std::string& content);

// Forgets it, with all that was said.
void CloseConversation(Casino& casino, const Json& conversation);

}  // namespace tidewheel::server
