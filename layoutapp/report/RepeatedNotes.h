#pragma once
// The same tables come once for each kind of load and each diaphragm. What was explained below an earlier one is not
// told again: a line below the heading of the later part says where it stands.
#include <map>
#include <string>
#include <vector>

#include "common/report/ReportDocument.h"

class RepeatedNotes {
 public:
  // `title`: of the section in all parts of the report. `part`: the heading that this one stands below.
  void Drop(const std::string& title, const std::string& part, DocumentSection& section);
  // Where the notes stand that were left out since the last call. Empty: nowhere.
  std::string TellPlaces();

 private:
  struct Place {
    std::string title, part;
  };
  bool WasTold(const std::string& note, const Place& place);
  std::string KeepNew(const std::string& legend, const Place& place);  // sentence by sentence

  std::map<std::string, std::string> notes_;  // with the part that each stands in
  std::vector<std::string> where_;
};
