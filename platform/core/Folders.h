#pragma once
// Finds the standard folders of the desktop. If the variable SUITE_DATA is set, as in tests, its sub-folders "user"
// and "common" replace the two data folders.
#include <string>
#include <string_view>

std::string UserDataRoot();    // XDG_DATA_HOME, else ~/.local/share; empty if the user has no home folder
std::string CommonDataRoot();  // for all users: /var/lib

std::string ProgramPath();                    // of the running program
bool IsNetworkPath(const std::string& path);  // true if the path leads to another machine
// Returns the path of a resource that was installed with the program, such as membrix/strings.txt, or an empty text.
// Resources lie next to the program's folder, or in the folder in SUITE_RESOURCES.
std::string FindResource(std::string_view name);
