#pragma once

#include "engine/platform/folder.h"
#include "shell/bridges/disk_space.h"

// Where films are, and the room that they take.
namespace tidewheel::video {

// The address of a file of this device, and the way back; none for any other address.
std::string FileAddress(std::string_view path);
std::optional<std::string> FilePathOf(std::string_view address);

// Whether more than so many megabytes are free.
bool CheckDiskAvailable(const shell::IDiskSpace& disk, int needFreeSpace);

// These log what can't be deleted, and go on. What isn't there is no fault.
void DeleteFile(const std::string& path);
void DeleteFilesIn(const Folder& folder);

}  // namespace tidewheel::video
