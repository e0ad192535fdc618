#pragma once
// What holds a wall's end down: a product, known by the number that walls and openings refer to.
#include <string>

class CArchive;

inline constexpr int NoRestraint = -2;       // no hold-down, no tie-down components
inline constexpr int DefaultRestraint = -1;  // the default product, as for every number that a building does not know

struct WOverturningRestraint {
  int id = NoRestraint;
  std::string name;
  std::string shortName;  // not stored in a building's file

  void Serialize(CArchive& archive);
};
