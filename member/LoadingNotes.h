#pragma once
#include <string>
#include <vector>

// What a document that is being read wants to tell its user. The reader lends one to the archive.
struct LoadingNotes {
  std::vector<std::string> texts;
};
