#pragma once
// The sizes in which each grade of lumber and timber exists. The design values of a grade hold for these sizes only.
#include <string_view>

#include "common/materials/MaterialCodes.h"

// How the size of a piece compares with the sizes of its grade.
enum class GradeFit {
  Fits,
  TooThickForMachineGrades,
  TooThickForLumber,
  TooThinForTimbers,
  TooWideForLightFraming,  // Construction, Standard and Utility
};

struct GradedPiece {
  MaterialType type = MaterialType::Sawn;
  std::string_view species, grade;
  bool ofTimbers = false;  // true: the grade is one of timbers, not of lumber
  float b = 0, d = 0;      // dressed sizes of one ply: mm in Canada, inches in the US
};

// Compares the lesser side of the piece with the thickness of its grade, and the greater side with the width.
GradeFit CompareWithGrade(const GradedPiece& piece, bool metric);

// Returns the greatest thickness or width that belongs to `fit`. For timbers, this is their least thickness.
float GetLimitOfGrade(GradeFit fit, bool metric);

// Returns 1 for a timber, -1 for lumber, and 0 without a size. A grade is one of timbers if the sum over its listed
// sections is positive: users may have added a few other sizes to the list.
int CountAsTimber(float b, float d, bool metric);

// True for the grades Construction and Standard. In Canada their strengths are those of 38 x 89, and KZc is the only
// size factor that applies. O86 6.4.5.2.
bool IsLightFraming(std::string_view grade);
// True for species whose timbers all have the same values, also if they are loaded on the wide face. TQR table 4D.
bool IsRedwoodOrCypress(std::string_view species);
