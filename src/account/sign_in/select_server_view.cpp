/*
 * Fills a group of toggles with the servers and waits on one Completion, which either the play
 * button or the countdown sets. Entries and `list.servers` share their indexes, so ShowServers has
 * to add one toggle for each server, those in maintenance too. The object is shown for as long as
 * ChooseAsync runs.
 */
#include "account/sign_in/select_server_view.h"

#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"
#include "engine/task/waits.h"

namespace tidewheel::account {

Task<SelectServerView::Choice> SelectServerView::ChooseAsync(net::ServerListInfo list, Choice last) {
  Subscription shown = core::ShowDisposable(GetObject());
  Completion<Choice> chosen;
  _countDown.Cancel();
  std::vector<Ref<Toggle>> entries = ShowServers(list, last);
  if (last) _countDown = CountDownAsync(*last, chosen);

  core::SetOnClickListener(*play, [=, this] {
    _countDown.Cancel();
    bool canChoose = false;
    for (size_t i = 0; i < entries.size(); ++i) {
      if (entries[i]->IsOn()) chosen.Set(list.servers[i]);
      canChoose |= !list.servers[i].in_maintenance;
    }
    // Gives none when the list is empty or all of it is in maintenance. If a server could be
    // chosen but no toggle is on, nothing is set, and the wait goes on with the countdown stopped.
    if (!canChoose) chosen.Set(std::nullopt);
  });
  co_return co_await chosen.GetTask();
}

std::vector<Ref<Toggle>> SelectServerView::ShowServers(const net::ServerListInfo& list, const Choice& last) {
  core::DestroyChildren(serverOptions->GetObject());
  std::vector<Ref<Toggle>> entries;
  for (const net::ServerInfo& server : list.servers) {
    Toggle& entry = World::Get().Copy(*serverOption, &serverOptions->GetObject());
    entry.SetGroup(serverOptions.Get());
    entry.SetInteractable(!server.in_maintenance);
    Text& label = *core::GetAt<Text>(entry.GetObject(), "Label");
    if (server.in_maintenance) {
      label.SetText(server.name + "(" + core::Localized("in_maintenance") + ")");
    } else {
      label.SetText(server.name);
      if (server.recommended) label.SetColor(recommended);
      if (last ? server.name == last->name : server.recommended) entry.SetIsOn(true);
    }
    entries.push_back(entry);
  }
  // Subscribed after the loop above has made its preselection, so that one isn't taken for a touch
  // by the player.
  for (auto& entry : entries) {
    entry->ValueChanged().Subscribe([this](bool) { _countDown.Cancel(); }).EndWith(*entry);
  }
  return entries;
}

Task<> SelectServerView::CountDownAsync(net::ServerInfo last, Completion<Choice> chosen) {
  Subscription shown = core::ShowDisposable(autoSelectText->GetObject());
  for (int left = 3; left > 0; --left) {
    autoSelectText->SetText(
        core::Localized("auto_select", {{"{D}", std::to_string(left)}, {"{S}", last.name}}));
    co_await Seconds(1);
  }
  chosen.Set(last);
}

}  // namespace tidewheel::account
