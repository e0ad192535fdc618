#pragma once
#include <stdexcept>
#include <string>

// An error in a file, or while writing one. It is caught where the operation began, and shown in one message.
class SuiteError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

class FileError : public SuiteError {
 public:
  enum class Cause { Other, NotFound, AccessDenied, DiskFull, Foreign, Truncated, Exists };
  FileError(Cause cause, std::string path, const std::string& text)
      : SuiteError(text), cause(cause), path(std::move(path)) {}
  Cause cause;
  std::string path;
};

class ArchiveError : public SuiteError {
 public:
  enum class Cause { EndOfFile, BadIndex, BadClass, BadSchema, BadCount, BadValue };
  ArchiveError(Cause cause, const std::string& text) : SuiteError(text), cause(cause) {}
  Cause cause;
};
