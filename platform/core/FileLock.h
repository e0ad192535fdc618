#pragma once
// A file that one program holds as long as it runs, also one that is killed.
#include <string>

class FileLock {
 public:
  explicit FileLock(const std::string& path);  // makes the file, and doesn't wait
  ~FileLock();
  FileLock(const FileLock&) = delete;
  FileLock& operator=(const FileLock&) = delete;

  bool IsHeldByOther() const { return heldByOther_; }  // false also where files cannot be locked

 private:
  int file_ = -1;
  bool heldByOther_ = false;
};
