#pragma once
// The hanger that was chosen for a support, and how it was asked for.
#include <string>

class CArchive;

enum class HangerStyle : int { Any = 0, FaceMount = 1, TopFlange = 2 };

struct WHangerChoice {
  int words[3] = {0, 0, 0};  // inputs of the form; [1]: the HangerNails::Place of `fasteners`
  double supportingDepth = 11.25, supportingWidth = 3.5;  // inches, where the support has no section
  int headerPlies = 1;
  bool ledger = false, nailer = false;  // the header is a board on a wall, or a plate on a steel beam
  HangerStyle style = HangerStyle::Any;
  std::string model;      // empty: the design chooses
  std::string fasteners;  // "10-16d"; empty: any

  void Serialize(CArchive& archive);
};
