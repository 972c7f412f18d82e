#include "social/conversations/current_chat_views.h"

#include "engine/stream/combine.h"
#include "engine/text/characters.h"
#include "engine/text/text_tags.h"

namespace tidewheel::social {
namespace {

constexpr int64_t systemUserId = 1;

bool IsGroup(const Chat* chat) { return chat && chat->Type().Current() == ChatType::Group; }

// As much of a name as a label has room for before the suffix, in one line.
std::string FitName(const Text& label, std::string name, const std::string& suffix) {
  std::ranges::replace(name, '\n', ' ');
  auto fits = [&](const std::string& text) {
    return SizeOfText(label, EscapeTags(text) + suffix, 0).x <= label.GetObject().Size().x;
  };
  if (fits(name)) return name;
  const std::vector<size_t> ends = CharacterEnds(name);
  const auto cut =
      std::ranges::partition_point(ends, [&](size_t end) { return fits(name.substr(0, end) + "…"); });
  return name.substr(0, cut == ends.begin() ? 0 : *std::prev(cut)) + "…";
}

}  // namespace

void CurrentChatView::Created() {
  _chats->CurrentChat()
      .Values()
      .Subscribe([this](const Ref<Chat>& chat) {
        _changes.End();
        if (!chat) return Show(nullptr);
        _changes = CombineLatest(chat->Members(), chat->Title().Values()).Subscribe([this, chat] {
          Show(chat.Get());
        });
      })
      .EndWith(*this);
}

void ChatTitleView::Show(const Chat* chat) {
  _width = title->GetObject().Size().x;
  if (!chat) return title->SetText({});
  std::string suffix = IsGroup(chat) ? fmt::format("({})", chat->Participants().Current().size()) : "";
  title->SetText(fmt::format("<color=white>{}</color><color=#F4C77A>{}</color>",
                             EscapeTags(FitName(*title, chat->Title().Current(), suffix)), suffix));
}

void ChatTitleView::LateUpdate() {
  if (title->GetObject().Size().x != _width) Show(CurrentChat());
}

void ChatManageEntrance::Show(const Chat* chat) {
  GetObject().SetActive(chat && !chat->HasParticipant(systemUserId));
}

void ChatDismissView::Created() {
  button->Clicked().Subscribe([this] { _service->Dismiss(CurrentChat()->ChatId()); }).EndWith(*this);
  CurrentChatView::Created();
}

void ChatDismissView::Show(const Chat* chat) {
  GetObject().SetActive(IsGroup(chat) && chat->LauncherId() == _player->Id());
}

void GroupChatMembersListView::SetMembers(ChatParticipants members, int64_t launcherId) {
  std::ranges::stable_sort(members, {}, [launcherId](const ChatParticipant& each) {
    return std::pair(each.Id != launcherId, each.Id);
  });
  SetItems(members);
}

void GroupChatMembersPanel::Show(const Chat* chat) {
  GetObject().SetActive(IsGroup(chat));
  if (IsGroup(chat)) members->SetMembers(chat->Participants().Current(), chat->LauncherId());
}

}  // namespace tidewheel::social
