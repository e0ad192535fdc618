#pragma once
#include <string>
#include <vector>

// Removes a folder with everything in it. `below` names the way to it from `root`, one folder each; no link is followed
// on that way or inside, and nothing that is mounted there is touched. A folder that is not there is no error. Returns
// 0 or the system's error number; what was deleted until then stays deleted.
int DeleteDirectory(const std::string& root, const std::vector<std::string>& below);
