#pragma once

#include "fishing/menus/menu_window.h"
#include "fishing/menus/server_news.h"

namespace tidewheel::fishing {

// Beside the InputField of the rank window's "改名字".
class NameChange : public Component {
 public:
  const std::string& getName() const;

  BOOST_DESCRIBE_CLASS(NameChange, (Component), (), (), ())
};

// Five rows about the player's rank. Until he has a name, a button stands for it, which asks for one.
class Module_Rank : public Component {
 public:
  void Handle_GameRank();

  net::CS_RequestChangeName reqChangeName;  // nothing sends it

 private:
  void Started() override;
  void RankShow() const;
  void SettingName();
  void CloseNamePanel();
  void Tijiao();
  Task<> BlinkCursorAsync();
  Object& Part(const std::string& path) const { return NeededChild(*_window.Get(), path); }
  const std::string& TypedName() const;

  Ref<Object> Prefab_Rank;
  Ref<ServerNews> News;
  MenuWindow _window;
  Task<> _cursor;

  BOOST_DESCRIBE_CLASS(Module_Rank, (Component), (Handle_GameRank), (), (Prefab_Rank, News))
};

}  // namespace tidewheel::fishing
