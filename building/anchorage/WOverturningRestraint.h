#pragma once
// A product that holds down an end of a wall. Walls and openings refer to it by its id.
#include <string>

class CArchive;

inline constexpr int NoRestraint = -2;       // the id if a wall end has neither a hold-down nor tie-down components
inline constexpr int DefaultRestraint = -1;  // the default product; it also replaces ids that the building doesn't know

struct WOverturningRestraint {
  int id = NoRestraint;
  std::string name;
  std::string shortName;  // not stored in the files of buildings

  void Serialize(CArchive& archive);
};
