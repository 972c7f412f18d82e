#pragma once

namespace tidewheel {

class Container;
class Types;

namespace social {

// Binds chats, friends and the social centre, beside the services of the account. They are the game's
// shell::IChat, shell::ICustomerService, account::IFriends and slots::IFriendSelector.
void InstallSocial(Container& game);

// Lets scenes name their components.
void AddSocialTypes(Types& types);

}  // namespace social
}  // namespace tidewheel
