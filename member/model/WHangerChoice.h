#pragma once
// The hanger of a support, and the user's conditions for choosing it.
#include <string>

class CArchive;

enum class HangerStyle : int { Any = 0, FaceMount = 1, TopFlange = 2 };

struct WHangerChoice {
  // [1]: where the nails of `fasteners` are (HangerNails::Place). The other two are unused, but kept in files.
  int words[3] = {0, 0, 0};
  double supportingDepth = 11.25, supportingWidth = 3.5;  // inches, used if the support has no section
  int headerPlies = 1;
  bool ledger = false, nailer = false;  // the header is a board on a wall (ledger) or a plate on a steel beam (nailer)
  HangerStyle style = HangerStyle::Any;
  std::string model;      // empty: the design chooses one
  std::string fasteners;  // number and size of the nails, as in 10-16d; empty: any

  void Serialize(CArchive& archive);
};
