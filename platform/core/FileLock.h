#pragma once
// Locks a file as long as the program runs. The lock ends even if the program is killed.
#include <memory>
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

// A number that no other running program has under the same name: 1, or else the lowest free one. Other programs can
// have it as soon as this object or the program ends.
class OwnNumber {
 public:
  explicit OwnNumber(const std::string& name);  // the path of the locked files, without the number at the end
  int Get() const { return number_; }

 private:
  int number_ = 1;
  std::unique_ptr<FileLock> lock_;
};
