/*
 * Answers a game's requests without a server, from JSON of the content or from the output of a
 * program. With the program, entering runs it and fills a template, and confirming counts down the
 * results that the game still holds, then runs it again when none are left. Where the answer
 * brings choices, the program waits until the game has performed one. _choices and _left carry
 * this from one request to the next.
 */
#include "account/sign_in/dev_game_sources.h"

#include "engine/platform/process.h"
#include "engine/task/worker.h"

namespace tidewheel::account {
namespace {

struct Script {
  std::string scriptCommand, scriptProject, scriptFile;
};
BOOST_DESCRIBE_STRUCT(Script, (), (scriptCommand, scriptProject, scriptFile))

constexpr int longestRun = 60;  // seconds

// Goes down through arrays and objects and replaces texts that name a value: {"game": "$GameName"}
// becomes {"game": "fortune"}. The whole text has to match. Member names stay, and so does a text
// for which there is no value.
Json Fill(const Json& form, const Json& values) {
  if (form.IsArray()) {
    Json filled = Json::Array();
    for (Json each : form) filled.Append(Fill(each, values));
    return filled;
  }
  if (form.IsObject()) {
    Json filled = Json::Object();
    for (auto [name, member] : form.Members()) filled.Set(name, Fill(member, values));
    return filled;
  }
  Json value = form.Kind() == JsonKind::Text ? values[form.Text()] : Json();
  return value.IsNone() ? form : value;
}

}  // namespace

Json DevLoginViewGameByJsonFile::Read(const std::string& key) const {
  return key.empty() ? Json::Object() : _catalog->GetData(key).Copy();
}

Task<net::ServerResponse> DevLoginViewGameByJsonFile::EnterAsync(std::string, std::string) {
  co_return {Read(enterJsonInit)};
}

Task<net::ServerResponse> DevLoginViewGameByJsonFile::ConfirmAsync(std::string, Json,
                                                                   std::map<std::string, std::string>) {
  co_return {Read(confirmJsonInit)};
}

Task<net::ServerResponse> DevLoginViewGameByJsonFile::PerformAsync(std::string, net::GameAction) {
  co_return {Read(setFreeModeJsonInit)};
}

Task<Json> DevLoginViewGameByLogicProject::RunScriptAsync(std::string feature) {
  auto script = FromJson<Script>(Json::Parse(_folders->data.Read("developer.json").value_or("{}")));
  // The header's example runs as: env --chdir=/home/ann/rules node main.js fortune "", so the
  // script file is looked up in the project's folder.
  std::vector<std::string> program = {"env",
                                      "--chdir=" + script.scriptProject,
                                      script.scriptCommand,
                                      script.scriptFile,
                                      gameName,
                                      std::move(feature)};
  // On a worker, since the program may take up to a minute.
  auto output = co_await OnWorker([program] { return RunProgram(program, {}, longestRun); });
  if (!output) throw std::runtime_error("the program that developer.json names has failed");
  co_return Json::Parse(*output);
}

// Of three results, two make the batch and _left becomes 2; one or none gives an empty batch and
// 0.
Json DevLoginViewGameByLogicProject::TakeBatch(const Json& results) {
  Json batch = Json::Array();
  for (size_t i = 1; i < results.Size(); ++i) batch.Append(results[i]);
  _left = batch.Size();
  return batch;
}

Task<net::ServerResponse> DevLoginViewGameByLogicProject::EnterAsync(std::string, std::string) {
  // Entering again while the program runs gets an empty response instead of a second run.
  if (_entering.IsRunning()) co_return {};
  _entering = RunScriptAsync("");
  Json answer = co_await _entering;
  _choices = answer["choices"];
  Json responses = answer["responses"], batch = TakeBatch(responses);
  // The first result goes in as already confirmed. While a choice is due the batch stays empty,
  // for PerformAsync brings the results of the chosen mode.
  co_return {Fill(_catalog->GetData(enterJsonTemplate),
                  Json::Object({{"$LastConfirmedData", responses[0]},
                                {"$GameName", gameName},
                                {"$Batch", _choices.IsNone() ? batch : Json::Array()}}))};
}

Task<net::ServerResponse> DevLoginViewGameByLogicProject::ConfirmAsync(
    std::string, Json confirmInfos, std::map<std::string, std::string> parameters) {
  // The minimum keeps the unsigned count from wrapping. With 3 left, confirming 2 leaves 1 and
  // gets an empty answer; confirming 2 more leaves 0, and the program runs.
  _left -= std::min(_left, confirmInfos.Size());
  if (!_choices.IsNone() || _left > 0) co_return {Json::Object()};
  Json answer = co_await RunScriptAsync(parameters["feature"]);
  _choices = answer["choices"];
  // Here the whole array is the batch, its first result included, so TakeBatch would count one too
  // few.
  _left = answer["responses"].Size();
  co_return {Json::Object({{"batch", answer["responses"]}})};
}

Task<net::ServerResponse> DevLoginViewGameByLogicProject::PerformAsync(std::string, net::GameAction action) {
  // Taking the choices also clears them; otherwise ConfirmAsync would go on giving empty answers.
  Json results = std::exchange(_choices, Json())[action.parameters["free_mode"]];
  Json event = Json::Object({{"type", "result"}, {"data", results[0]}});
  co_return {Json::Object({{"events", Json::Array({event})}, {"batch", TakeBatch(results)}})};
}

}  // namespace tidewheel::account
