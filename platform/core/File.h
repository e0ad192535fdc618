#pragma once
// Whole files. Failures are FileErrors with a cause and a text that can be shown.
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/Errors.h"

// A larger file is refused before it is read: it may take no room on the disk, but would take all memory.
constexpr size_t Megabyte = size_t{1} << 20, LargestFile = 256 * Megabyte, LargestPicture = 1024 * Megabyte;
std::vector<uint8_t> ReadFile(const std::string& path, size_t largest = LargestFile);
std::vector<uint8_t> ReadFileStart(const std::string& path, size_t most);  // of a file of any size

// Writes beside the old file, checks, and puts the new one in its place, so that a full disk or a crash leaves the old
// file whole. `check` may read the new file by its path and throws when it is not as it should be. Where a link stands,
// the file that it names is written. The new file takes the place of the link itself if that leads nowhere, or if it is
// not the one that a KnownPlace names. Results are DerivedFiles, which replace every link.
void SaveFile(const std::string& path, std::span<const uint8_t> content,
              const std::function<void(const std::string& written)>& check = {});

// Text files are written in UTF-8 and read as UTF-8 or, where that fails, as Windows-1252. Lines end in '\n'.
std::string ReadTextFile(const std::string& path);
std::vector<std::string> ReadTextLines(const std::string& path);
void SaveTextFile(const std::string& path, std::string_view text);
std::string DecodeText(std::span<const uint8_t> content);  // line ends stay as they are

void CreateFolders(const std::string& folder);                         // with all missing parents
bool CopyMissingFile(const std::string& from, const std::string& to);  // false, and nothing done, when `to` is there
void MoveFile(const std::string& from, const std::string& to);         // puts it in the place of an old one
void RemoveFile(const std::string& path);                              // one that is not there is no error
bool IsReadOnly(const std::string& path);
int64_t GetFileTime(const std::string& path);  // last change in seconds since 1970, 0 when there is no such file

// Differs once a file has been written or replaced; empty when there is no such file.
struct FileStamp {
  uint64_t node = 0;
  int64_t size = 0, seconds = 0, nanoseconds = 0;
  std::string linkTarget = {};  // the whole path of the file, if its name is a link
  bool operator==(const FileStamp&) const = default;
};
FileStamp GetFileStamp(const std::string& path);
// Asks the user before a file is written over that somebody else has changed since it had this stamp.
bool MayReplaceFile(const std::string& path, const FileStamp& known);

// In a shared folder, somebody may put a link in the place of a file that the user has open. While this object lives,
// SaveFile replaces such a link: it writes through a link at `path` only if that led to the same file when `known` was
// taken.
class KnownPlace {
 public:
  KnownPlace(const std::string& path, const FileStamp& known);
  ~KnownPlace();
  KnownPlace(const KnownPlace&) = delete;
  KnownPlace& operator=(const KnownPlace&) = delete;

 private:
  std::string previousPath_, previousTarget_;
};
