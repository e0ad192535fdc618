#pragma once
#include <string>

class CArchive;

// The hanger that was chosen for a support, and how it was asked for.
struct WHangerChoice {
  int words[3] = {0, 0, 0};                               // inputs of the form
  double supportingDepth = 11.25, supportingWidth = 3.5;  // inches, where the support has no section
  int search = 1;
  int optionA = 0, optionB = 0, optionC = 0;
  std::string model, details;

  void Serialize(CArchive& archive);
};
