#pragma once
#include <string>
#include <vector>

// Deletes a folder with everything in it. `below` has the names of the folders that lead to it from `root`. Links
// aren't followed, and mounted folders aren't touched. Returns 0, also if the folder doesn't exist, or the system's
// error number. What was deleted before an error stays deleted.
int DeleteDirectory(const std::string& root, const std::vector<std::string>& below);
