#pragma once
// The same tables appear for each kind of load and each diaphragm. Notes below an earlier table are not repeated: a
// line below the heading of the later part says where they are.
#include <map>
#include <string>
#include <vector>

#include "common/report/ReportDocument.h"

class RepeatedNotes {
 public:
  // Removes notes that an earlier section has.
  // `title`: of the section in all parts of the report. `part`: the heading above this section.
  void Drop(const std::string& title, const std::string& part, DocumentSection& section);
  // Returns where the notes are that were left out since the last call. Empty if none were.
  std::string TellPlaces();

 private:
  struct Place {
    std::string title, part;
  };
  bool WasTold(const std::string& note, const Place& place);
  std::string KeepNew(const std::string& legend, const Place& place);  // sentence by sentence

  std::map<std::string, std::string> notes_;  // with the part that each is in
  std::vector<std::string> where_;
};
