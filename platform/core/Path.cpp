#include "platform/core/Path.h"

#include <algorithm>
#include <filesystem>

#include "platform/core/Text.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kSeparators = "/\\";

size_t NameStart(std::string_view path) {
  const size_t separator = path.find_last_of(kSeparators);
  return separator == std::string_view::npos ? 0 : separator + 1;
}

// Returns where the extension starts. A name whose only point is at the beginning has no extension.
size_t ExtensionStart(std::string_view path) {
  const size_t name = NameStart(path);
  const size_t point = path.rfind('.');
  return point == std::string_view::npos || point <= name ? path.size() : point;
}

std::string FindEntry(const std::string& folder, const std::string& name) {
  std::error_code error;
  const std::string exact = folder.empty() ? name : folder.back() == '/' ? folder + name : folder + "/" + name;
  if (fs::exists(exact, error)) return exact;
  std::vector<std::string> found;
  for (fs::directory_iterator entry(folder.empty() ? "." : folder, error), end; !error && entry != end;
       entry.increment(error)) {
    const std::string other = entry->path().filename().string();
    if (EqualNoCase(other, name)) found.push_back(other);
  }
  if (found.empty()) return {};
  const std::string& first = *std::min_element(found.begin(), found.end());
  return exact.substr(0, exact.size() - name.size()) + first;
}

}  // namespace

std::string NormalPath(std::string_view path) {
  std::string normal(path);
  std::replace(normal.begin(), normal.end(), '\\', '/');
  return normal;
}

std::string JoinPath(std::string_view folder, std::string_view name) {
  std::string path = NormalPath(folder);
  const size_t start = std::min(name.find_first_not_of(kSeparators), name.size());
  if (!path.empty() && path.back() != '/') path += '/';
  return path + NormalPath(path.empty() ? name : name.substr(start));
}

std::string GetFolder(std::string_view path) {
  const size_t name = NameStart(path);
  if (name == 0) return {};
  return NormalPath(path.substr(0, name == 1 ? 1 : name - 1));
}

std::string GetFileName(std::string_view path) {
  return std::string(path.substr(NameStart(path)));
}

std::string GetFileTitle(std::string_view path) {
  return GetFileName(path.substr(0, ExtensionStart(path)));
}

std::string GetExtension(std::string_view path) {
  return std::string(path.substr(ExtensionStart(path)));
}

std::string WithExtension(std::string_view path, std::string_view extension) {
  return NormalPath(path.substr(0, ExtensionStart(path))) + std::string(extension);
}

std::string FindPath(std::string_view path) {
  std::error_code error;
  if (path.empty()) return {};
  if (fs::exists(path, error)) return std::string(path);
  const std::string normal = NormalPath(path);
  std::string found = normal[0] == '/' ? "/" : "";
  for (const std::string& name : Split(normal, '/')) {
    if (name.empty()) continue;
    found = FindEntry(found, name);
    if (found.empty()) return {};
  }
  return found;
}

bool FileExists(std::string_view path) {
  std::error_code error;
  return fs::is_regular_file(FindPath(path), error);
}

bool FolderExists(std::string_view path) {
  std::error_code error;
  return fs::is_directory(FindPath(path), error);
}

std::string PathForWriting(std::string_view path) {
  if (const std::string found = FindPath(path); !found.empty()) return found;
  const std::string folder = FindPath(GetFolder(path));
  return folder.empty() ? NormalPath(path) : JoinPath(folder, GetFileName(path));
}

bool MatchesPattern(std::string_view name, std::string_view pattern) {
  const std::string text = ToLower(name), wanted = ToLower(pattern);
  size_t at = 0, in = 0, star = std::string::npos, retry = 0;
  while (at < text.size()) {
    if (in < wanted.size() && wanted[in] == '*') {
      star = in++;
      retry = at;
    } else if (in < wanted.size() && (wanted[in] == '?' || wanted[in] == text[at])) {
      ++in;
      ++at;
    } else if (star != std::string::npos) {
      in = star + 1;
      at = ++retry;
    } else {
      return false;
    }
  }
  return wanted.find_first_not_of('*', in) == std::string::npos;
}

std::vector<std::string> ListFiles(std::string_view folder, std::string_view pattern) {
  std::vector<std::string> files;
  std::error_code error;
  const std::string found = FindPath(folder);
  if (found.empty()) return files;
  for (fs::directory_iterator entry(found, error), end; !error && entry != end; entry.increment(error)) {
    std::error_code unreadable;
    const std::string name = entry->path().filename().string();
    if (entry->is_regular_file(unreadable) && MatchesPattern(name, pattern)) files.push_back(JoinPath(found, name));
  }
  std::sort(files.begin(), files.end());
  return files;
}

std::string AbsolutePath(std::string_view path) {
  std::error_code error;
  const std::filesystem::path absolute = std::filesystem::absolute(NormalPath(path), error);
  return error ? NormalPath(path) : absolute.lexically_normal().string();
}
