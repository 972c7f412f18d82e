/*
 * Presents several data sources as one and opens the window that shows them. A change in any
 * source's count or state leads to Combine, which reads all sources afresh instead of adding up
 * differences. Requests for data go the other way, from here to every source.
 */
#include "social/center/social_center_manager.h"

#include "engine/stream/combine.h"

namespace tidewheel::social {

SocialCenterManager::SocialCenterManager(std::vector<IDataContainer*> sources, ChatManager& chats,
                                         shell::GameObjectFactory& objects)
    : _sources(std::move(sources)), _chats(chats), _objects(objects) {
  for (IDataContainer* source : _sources) {
    CombineLatest(source->TotalUnhandledDataCount().Values(), source->IsDataReady().Values(),
                  source->IsInitializing().Values())
        .Subscribe(*this, [this] { Combine(); })
        .EndWith(*this);
  }
}

void SocialCenterManager::Combine() {
  // With 3 and 2 unhandled, the first source ready and the second still initializing, the result
  // is 5, not ready, and initializing.
  int count = 0;
  bool isReady = true, isInitializing = false;
  for (IDataContainer* source : _sources) {
    count += source->TotalUnhandledDataCount().Current();
    isReady &= source->IsDataReady().Current();
    isInitializing |= source->IsInitializing().Current();
  }
  _count.Set(count);
  _isReady.Set(isReady);
  _isInitializing.Set(isInitializing);
}

void SocialCenterManager::GetDataReady(bool isAsked) {
  // One source that is still initializing holds the request back from all of them.
  if (_isInitializing.Current()) return;
  for (IDataContainer* source : _sources) source->GetDataReady(isAsked);
}

// The conversation first: the one that was open before isn't seen, stays unread, and gets nothing that is
// meant for another.
Task<> SocialCenterManager::OpenChatAsync(std::string userId) {
  if (co_await _chats.FindOrBuildPrivateChat(std::move(userId)) == ChatManager::Outcome::Refused) co_return;
  // Matters when the window is already open on the friends' page: its tabs follow this property
  // and turn to the chats.
  CurrentContainer.Set(&_chats);
  Open();
}

}  // namespace tidewheel::social
