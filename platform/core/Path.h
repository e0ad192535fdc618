#pragma once
// Paths as texts. Both separators are understood everywhere, results carry '/'.
#include <string>
#include <string_view>
#include <vector>

std::string NormalPath(std::string_view path);
std::string AbsolutePath(std::string_view path);  // one that is not begins in the working folder

// The later parts count as below the first, whether or not they begin with a separator.
std::string JoinPath(std::string_view folder, std::string_view name);
template <class... More>
std::string JoinPath(std::string_view folder, std::string_view name, const More&... more) {
  return JoinPath(JoinPath(folder, name), more...);
}

std::string GetFolder(std::string_view path);     // without a separator at the end; empty where there is none
std::string GetFileName(std::string_view path);   // behind the last separator
std::string GetFileTitle(std::string_view path);  // the file name without its extension
std::string GetExtension(std::string_view path);  // with its point, ".qzb"; empty where the file name has none
std::string WithExtension(std::string_view path, std::string_view extension);  // the extension with its point

// The path as it stands on the disk, whatever the case of its letters; empty when nothing is there.
std::string FindPath(std::string_view path);
bool FileExists(std::string_view path);
bool FolderExists(std::string_view path);
// Where to write: the file that is already there under another case, else the path itself.
std::string PathForWriting(std::string_view path);

// Whole paths of the files in a folder that match "*.ox*", case ignored, sorted by name. Sub-folders do not count.
std::vector<std::string> ListFiles(std::string_view folder, std::string_view pattern = "*");
bool MatchesPattern(std::string_view name, std::string_view pattern);
