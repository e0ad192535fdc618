#pragma once
// The result files of one document on the disk.
#include <functional>
#include <string>

#include "memberapp/document/Run.h"

class ResultStore {
 public:
  ResultStore(const MemberContent& content, const WPreferencesSettings& preferences, const RunPlace& place);

  // Puts the files of these results in the place of all old ones and notes their paths. Failures go to the log.
  void Replace(RunResults& results, MErrorArray& log) const;
  void ReplaceReports(RunResults& results, MErrorArray& log) const;  // leaves the tables for other programs alone
  void Read(RunResults& results) const;

 private:
  std::string GetPath(ResultFile file) const;
  void Attempt(RunResults& results, MErrorArray& log, const std::function<void()>& write) const;  // failures are logged

  DocumentKind kind_;
  std::string documentPath_;
  bool withCsv_;
  OutputPlace output_;
};
