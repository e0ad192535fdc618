#pragma once
// The result files of one document on the disk.
#include <string>

#include "memberapp/document/Run.h"

class ResultStore {
 public:
  ResultStore(const MemberContent& content, const WPreferencesSettings& preferences, const RunPlace& place);

  // Puts the files of these results in the place of all old ones and notes their paths. Failures go to the log.
  void Replace(RunResults& results, MErrorArray& log) const;
  void Read(RunResults& results) const;

 private:
  std::string GetPath(ResultFile file) const;

  DocumentKind kind_;
  std::string documentPath_;
  bool withCsv_;
  OutputPlace output_;
};
