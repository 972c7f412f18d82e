#pragma once

#include <cstdint>
#include <random>
#include <string>
#include <string_view>

#include "engine/json/json.h"
#include "engine/platform/folder.h"

namespace tidewheel::server {

// What the calls work on: the data of the house, and all that it keeps of its player from run to run.
class Casino {
 public:
  // `content` holds the data, `folder` what is kept. When that is damaged, it is laid aside, and the player
  // begins anew.
  Casino(const std::string& content, const std::string& folder);

  // A member for each file in `content`, data["settings"], and for each folder: data["games"]["sample"].
  // Nobody writes into it. One folder isn't among them: what games can download.
  const Json data;
  static constexpr std::string_view offered = "offered";

  // A part of what is kept, to be read and written. It begins as the data of the same name, or as an empty
  // object, and gets members that the data has got since. Ask anew in each call.
  Json Kept(std::string_view name);
  // 1, 2, 3, …: a number that was never given before to a thing of this kind.
  int64_t NextId(std::string_view kind);

  // Seconds since 1970, on the clock of the game.
  double Clock() const;
  int64_t Now() const { return static_cast<int64_t>(Clock()); }
  void SetTime(double seconds);

  std::string url;  // "http://127.0.0.1:4711"
  std::mt19937_64 random;

  // At the end of each call: writes down what it has changed, or takes it back. However the program ends, or
  // the power, the file holds all of a call or nothing.
  void Save();
  void Restore();

 private:
  Folder _folder;
  std::string _saved;
  Json _kept;
  double _time, _since;
};

// {"type": type, …members}
Json Event(std::string_view type, const Json& members = {});

}  // namespace tidewheel::server
