#pragma once
// Hold-downs: products at the ends of walls.
#include <string_view>
#include <vector>

#include "building/anchorage/WOverturningRestraint.h"

// What a hold-down carries on an end post of at least this size, and how far it then gives way.
struct WHolddownDisplacement {
  float studWidth = 0, studDepth = 0;
  float capacity = 0, capacitySPF = 0;
  float displacement = 0;
  float displacementAtStrength = 0;  // US
  std::string note;

  void Serialize(CArchive& archive);
};

enum class HolddownAnchor : int { NoBolt = 0, Bolt = 1 };
enum class DisplacementKind : int { AtStrength = 1, Allowable = 2 };  // Canada has only the second

struct WHolddown : WOverturningRestraint {
  HolddownAnchor anchor = HolddownAnchor::NoBolt;
  bool compensatesShrinkage = false;
  bool slippageIncluded = false;  // in the elongation
  bool alwaysAtCapacity = false;  // the displacement is that at the full capacity, whatever the force
  bool boltFasteners = true;
  float fastenerDiameter = 0;
  int fastenerCount = 0;
  float boltDiameter = 0, boltMaximumLength = 0;  // of the vertical bolt
  float boltCentreLine = 0;                       // from the post; 0: not entered
  std::vector<WHolddownDisplacement> displacements;

  float GetBoltCentreLine() const;  // an inch where none was entered, 0 without a bolt

  struct Choice {
    const WHolddownDisplacement* row = nullptr;  // null: the hold-down is not made for so small a post
    float capacity = 0, displacement = 0;
    bool deeperPost = false;  // the row asks for a deeper post than there is
  };
  Choice FindDisplacement(float postDepth, float postWidth, DisplacementKind kind, bool spf) const;

  void Serialize(CArchive& archive);
};

// The remark on posts of one size as the user reads it.
std::string DescribePostNote(const std::string& holddown, const WHolddownDisplacement& post);

std::string GetAnchorText(HolddownAnchor anchor);
int FindAnchor(std::string_view text);  // -1: none
