#pragma once
// Hold-downs: products that hold down the ends of walls.
#include <string_view>
#include <vector>

#include "building/anchorage/WOverturningRestraint.h"

// The capacity of a hold-down on an end post of at least this size, and its displacement at that force.
struct WHolddownDisplacement {
  float studWidth = 0, studDepth = 0;
  float capacity = 0, capacitySPF = 0;
  float displacement = 0;
  float displacementAtStrength = 0;  // displacement at strength level, only in the US
  std::string note;

  void Serialize(CArchive& archive);
};

enum class HolddownAnchor : int { NoBolt = 0, Bolt = 1 };
// The force under which a displacement is published. In Canada there is only Allowable.
enum class DisplacementKind : int { AtStrength = 1, Allowable = 2 };

struct WHolddown : WOverturningRestraint {
  HolddownAnchor anchor = HolddownAnchor::NoBolt;
  bool compensatesShrinkage = false;
  bool slippageIncluded = false;  // true: the displacement includes the slip of the fasteners
  bool alwaysAtCapacity = false;  // true: the displacement is that at full capacity, whatever the force
  bool boltFasteners = true;
  float fastenerDiameter = 0;
  int fastenerCount = 0;
  float boltDiameter = 0, boltMaximumLength = 0;  // dimensions of the anchor bolt
  float boltCentreLine = 0;                       // distance of the bolt from the post; 0: not entered
  std::vector<WHolddownDisplacement> displacements;

  // Returns the distance of the bolt from the post: 1 in if it isn't entered, 0 without a bolt.
  float GetBoltCentreLine() const;

  struct Choice {
    const WHolddownDisplacement* row = nullptr;  // null: the post is too small for this hold-down
    float capacity = 0, displacement = 0;
    bool deeperPost = false;  // true: the row needs a deeper post than there is
  };
  Choice FindDisplacement(float postDepth, float postWidth, DisplacementKind kind, bool spf) const;

  void Serialize(CArchive& archive);
};

// Returns the product's note for posts of one size, as a sentence for the user.
std::string DescribePostNote(const std::string& holddown, const WHolddownDisplacement& post);

std::string GetAnchorText(HolddownAnchor anchor);
int FindAnchor(std::string_view text);  // returns the HolddownAnchor with this text; -1: none
