#pragma once
// Where the desktop keeps things. With SUITE_DATA set, its sub-folders "user" and "common" stand in for the two data
// folders; tests set it.
#include <string>
#include <string_view>

std::string UserDataRoot();    // of the user: XDG_DATA_HOME, else ~/.local/share; empty when the user has no home
std::string CommonDataRoot();  // for all users: /var/lib

std::string ProgramPath();                    // of the running program
bool IsNetworkPath(const std::string& path);  // lies on another machine
// A file of the resources that came with the program, "membrix/strings.txt"; empty when there is none. SUITE_RESOURCES
// names another folder, else they lie beside the program's folder.
std::string FindResource(std::string_view name);
