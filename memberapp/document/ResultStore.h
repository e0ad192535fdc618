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
  void ReplaceReports(RunResults& results, MErrorArray& log) const;  // keeps the tables for other programs
  void Read(RunResults& results) const;

 private:
  std::string GetPath(ResultFile file) const;
  void Attempt(RunResults& results, MErrorArray& log, const std::function<void()>& write) const;  // logs errors

  DocumentKind kind_;
  std::string documentPath_;
  bool withCsv_;
  OutputPlace output_;
};
