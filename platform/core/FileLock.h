#pragma once
// Locks a file as long as the program runs. The lock ends even if the program is killed.
#include <string>

class FileLock {
 public:
  explicit FileLock(const std::string& path);  // creates the file; doesn't wait for the lock
  ~FileLock();
  FileLock(const FileLock&) = delete;
  FileLock& operator=(const FileLock&) = delete;

  bool IsHeldByOther() const { return heldByOther_; }  // also false if the file system has no locks

 private:
  int file_ = -1;
  bool heldByOther_ = false;
};
