#pragma once
// Reads and writes complete files. Failures are thrown as FileError, with a cause and a message for the user.
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/Errors.h"

// Limits for reading: a larger file is refused. A sparse file needs hardly any disk space, but could fill the memory.
constexpr size_t Megabyte = size_t{1} << 20, LargestFile = 256 * Megabyte, LargestPicture = 1024 * Megabyte;
std::vector<uint8_t> ReadFile(const std::string& path, size_t largest = LargestFile);
// Returns the first `most` bytes of a file, which may have any size.
std::vector<uint8_t> ReadFileStart(const std::string& path, size_t most);

// Writes a new file next to the old one, checks it, and then replaces the old one, which therefore survives a full disk
// or a crash. `check` gets the path of the new file, and throws if the file isn't correct.
// If `path` is a link, the file behind it is written. The link itself is replaced if it leads nowhere, or not to the
// file that a KnownPlace expects. Use SaveDerivedFile for results: it replaces all links.
void SaveFile(const std::string& path, std::span<const uint8_t> content,
              const std::function<void(const std::string& written)>& check = {});

// Text files are written in UTF-8. They are read as UTF-8 or, if that is invalid, as
// Windows-1252. Lines end with a line feed.
std::string ReadTextFile(const std::string& path);
std::vector<std::string> ReadTextLines(const std::string& path);
void SaveTextFile(const std::string& path, std::string_view text);
std::string DecodeText(std::span<const uint8_t> content);  // returns UTF-8, with the line ends as they are

void CreateFolders(const std::string& folder);                         // including missing parent folders
bool CopyMissingFile(const std::string& from, const std::string& to);  // does nothing and returns false if `to` exists
void MoveFile(const std::string& from, const std::string& to);         // replaces an existing file
void RemoveFile(const std::string& path);                              // no error if the file doesn't exist
bool IsReadOnly(const std::string& path);
int64_t GetFileTime(const std::string& path);  // last change in seconds since 1970; 0: no such file

// The state of a file, which changes when somebody writes or replaces the file. Its inode isn't part of this state: on
// some network drives, that number changes although nobody has changed the file.
struct FileStamp {
  bool exists = false;
  int64_t size = 0, seconds = 0, nanoseconds = 0;
  std::string linkTarget = {};  // if the name is a link: the complete path of the file behind it
  bool operator==(const FileStamp&) const = default;
};
FileStamp GetFileStamp(const std::string& path);
// Asks the user before saving to a file that somebody else has changed or removed since `known` was taken.
// Returns false if nothing may be saved there.
bool MayReplaceFile(const std::string& path, const FileStamp& known);

// Protects an open document in a shared folder, where somebody may replace it by a link. While this
// object exists, SaveFile writes through a link at `path` only if it led to the same file when `known`
// was taken; otherwise it replaces the link.
class KnownPlace {
 public:
  KnownPlace(const std::string& path, const FileStamp& known);
  ~KnownPlace();
  KnownPlace(const KnownPlace&) = delete;
  KnownPlace& operator=(const KnownPlace&) = delete;

 private:
  std::string previousPath_, previousTarget_;
};
