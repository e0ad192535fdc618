#pragma once
// Functions for paths as texts. They accept slashes and backslashes as separators, and return paths with slashes.
#include <string>
#include <string_view>
#include <vector>

std::string NormalPath(std::string_view path);
std::string AbsolutePath(std::string_view path);  // relative paths begin in the working folder

// Returns the path of `name` inside `folder`. A separator at the beginning of `name` is ignored.
std::string JoinPath(std::string_view folder, std::string_view name);
template <class... More>
std::string JoinPath(std::string_view folder, std::string_view name, const More&... more) {
  return JoinPath(JoinPath(folder, name), more...);
}

std::string GetFolder(std::string_view path);     // without the last separator; empty if there is none
std::string GetFileName(std::string_view path);   // the part after the last separator
std::string GetFileTitle(std::string_view path);  // the file name without its extension
std::string GetExtension(std::string_view path);  // with its point, as in .qzb; empty if there is none
std::string WithExtension(std::string_view path, std::string_view extension);  // `extension` includes the point

// Returns the path as it is on the disk, ignoring upper and lower case, or an empty text if it doesn't exist.
std::string FindPath(std::string_view path);
bool FileExists(std::string_view path);
bool FolderExists(std::string_view path);
// Returns the path for writing: that of an existing file, ignoring upper and lower case, else the given path.
std::string PathForWriting(std::string_view path);

// Returns the complete paths of the files in a folder that match a pattern such as *.ox*, sorted by name.
// Ignores upper and lower case, and sub-folders.
std::vector<std::string> ListFiles(std::string_view folder, std::string_view pattern = "*");
bool MatchesPattern(std::string_view name, std::string_view pattern);
