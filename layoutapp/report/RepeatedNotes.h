#pragma once
// The same tables appear for each kind of load and each diaphragm. Notes below an earlier table are not repeated: a
// line below the heading of the later part says where they are.
#include <map>
#include <string>
#include <vector>

#include "common/report/ReportDocument.h"

class RepeatedNotes {
 public:
  // Removes the notes that an earlier section with the same title has. `part`: the heading above this section.
  void Drop(const std::string& title, const std::string& part, DocumentSection& section);
  // Returns a sentence on where to find the notes that were left out since the last call. Empty if none were.
  std::string TellPlaces();

 private:
  struct Place {
    std::string title, part;
  };
  bool WasTold(const std::string& note, const Place& place);
  // Returns the sentences of a legend that no earlier section with the same title has.
  std::string KeepNew(const std::string& legend, const Place& place);

  std::map<std::string, std::string> notes_;  // each note, and the heading of the part that contains it
  std::vector<std::string> where_;
};
