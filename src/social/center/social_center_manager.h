#pragma once

#include "shell/customer_service.h"
#include "shell/resources/game_object_factory.h"
#include "social/conversations/chat_manager.h"
#include "social/data_container.h"

namespace tidewheel::social {

// The chats and the friends as one source, and the one window that shows them. It is ready when all that are
// bound as an IDataContainer are, and counts what they count.
class SocialCenterManager : public IDataContainer, public shell::ICustomerService, public Scoped {
 public:
  SocialCenterManager(std::vector<IDataContainer*> sources, ChatManager& chats,
                      shell::GameObjectFactory& objects);

  const ReadOnlyProperty<int>& TotalUnhandledDataCount() const override { return _count; }
  const ReadOnlyProperty<bool>& IsDataReady() const override { return _isReady; }
  const ReadOnlyProperty<bool>& IsInitializing() const override { return _isInitializing; }
  void GetDataReady(bool isAsked) override;

  // Whose page the window shows.
  Property<IDataContainer*> CurrentContainer;

  void Open() { _objects.ShowOnlyTaskAsync("social/center/window").Forget(); }
  void OpenChat(std::string userId) override { OpenChatAsync(std::move(userId)).Forget(); }

 private:
  Task<> OpenChatAsync(std::string userId);
  void Combine();

  std::vector<IDataContainer*> _sources;
  ChatManager& _chats;
  shell::GameObjectFactory& _objects;
  Property<int> _count;
  Property<bool> _isReady, _isInitializing;
};

}  // namespace tidewheel::social
