#pragma once

#include "account/sign_in/dev_login_view.h"
#include "engine/platform/folder.h"

namespace tidewheel::account {

// Answers with fixed texts: JSON files of the content, by their keys. All but the first may be missing.
class DevLoginViewGameByJsonFile : public DevLoginViewGameBase {
 public:
  Task<net::ServerResponse> EnterAsync(std::string gameZoneId, std::string userUuid) override;
  Task<net::ServerResponse> ConfirmAsync(std::string id, Json confirmInfos,
                                         std::map<std::string, std::string> parameters) override;
  Task<net::ServerResponse> PerformAsync(std::string id, net::GameAction action) override;

 private:
  Json Read(const std::string& key) const;

  std::string enterJsonInit, confirmJsonInit, setFreeModeJsonInit;
  Injected<Catalog> _catalog;

  BOOST_DESCRIBE_CLASS(DevLoginViewGameByJsonFile, (DevLoginViewGameBase), (), (),
                       (enterJsonInit, confirmJsonInit, setFreeModeJsonInit, _catalog))
};

// Answers with what a game's rules make on this machine. They are a program of the developer's; since content
// may come from anywhere, it doesn't say which, but the file developer.json in the game's data folder:
//
//   {"scriptCommand": "node", "scriptProject": "/home/ann/rules", "scriptFile": "main.js"}
//
// It gets the name of the game and that of a feature, or an empty text, and writes {"responses": […]}, and
// {"choices": {mode: […]}} where the player has to choose.
class DevLoginViewGameByLogicProject : public DevLoginViewGameBase {
 public:
  Task<net::ServerResponse> EnterAsync(std::string gameZoneId, std::string userUuid) override;
  Task<net::ServerResponse> ConfirmAsync(std::string id, Json confirmInfos,
                                         std::map<std::string, std::string> parameters) override;
  Task<net::ServerResponse> PerformAsync(std::string id, net::GameAction action) override;

 private:
  Task<Json> RunScriptAsync(std::string feature);
  // All but the first, which are the next to be played.
  Json TakeBatch(const Json& results);

  // Texts in it stand for values: "$LastConfirmedData", "$GameName", "$Batch".
  std::string enterJsonTemplate;
  Injected<Catalog> _catalog;
  Injected<AppFolders> _folders;
  Task<Json> _entering;
  Json _choices;
  size_t _left = 0;  // results that the game has and hasn't confirmed

  BOOST_DESCRIBE_CLASS(DevLoginViewGameByLogicProject, (DevLoginViewGameBase), (), (),
                       (enterJsonTemplate, _catalog, _folders))
};

}  // namespace tidewheel::account
