#pragma once
// Saves and reads the result files of one document.
#include <functional>
#include <string>

#include "memberapp/document/Run.h"

class ResultStore {
 public:
  ResultStore(const MemberContent& content, const WPreferencesSettings& preferences, const RunPlace& place);

  // Replaces all old result files by these results, and stores the new paths in `results`. Errors go to `log`.
  void Replace(RunResults& results, MErrorArray& log) const;
  // Replaces the report files on disk by the reports in `results`, and stores their paths there. Tables that were
  // exported for other programs stay on disk.
  void ReplaceReports(RunResults& results, MErrorArray& log) const;
  void Read(RunResults& results) const;

 private:
  std::string GetPath(ResultFile file) const;
  // Calls `write`. If a file can't be written, adds the error to `log`.
  void Attempt(RunResults& results, MErrorArray& log, const std::function<void()>& write) const;

  DocumentKind kind_;
  std::string documentPath_;
  bool withCsv_, withReports_;
  OutputPlace output_;
};
