#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace tidewheel::core {

// "I" to "V", then as usual: "6"; empty for 0.
std::string RomaText(int number);
// Of keys and values in turn: "box_num", "3", … Empty when one is left over. The last value of a key counts.
std::map<std::string, std::string> ToDictionary(const std::vector<std::string>& keyValues);
// What to tell the player of an error that has this text.
std::string ParseError(std::string_view text);
// Whether there is the address of a file or a server in it.
bool IsUrl(std::string_view text);

// Opens the player's mail program with a letter that is begun; whether there is one.
bool OpenEmail(std::string_view address, std::string_view subject, std::string_view body = {});

}  // namespace tidewheel::core
