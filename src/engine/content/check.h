#pragma once

#include <iosfwd>
#include <string>

namespace tidewheel {

class Types;

// Reads all of a content folder as the game does, on the stage that is there, and prints a line for each
// thing that is wrong; gives their number. When there are none, it can write the index by which a game
// downloads the content from there (see RemoteContent).
//
// Folders in it that are named "offered" are what servers offer to a game that has the rest.
int CheckContent(const std::string& folder, const Types& types, bool writeIndex, std::ostream& out);

// The program of that, for the app's component types: tidewheel_check FOLDER [--index]. Its exit code is 0
// when nothing is wrong, 1 when something is, and 2 when that can't be told.
int RunCheck(int count, char** arguments, void (*addTypes)(Types& types));

}  // namespace tidewheel
