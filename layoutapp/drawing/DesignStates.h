#pragma once
// Finds what the drawings show about the design of a wall: its failures and its label.
#include "layoutapp/drawing/ShownElevation.h"

// What fails in a wall's design: its shear strength, its cladding, or other findings such as
// hold-downs and drift. Several of them may fail.
struct DesignFailure {
  bool shear = false, cladding = false, others = false;
  bool Any() const { return shear || cladding || others; }
  void Add(DesignFailure more) {
    shear |= more.shear;
    cladding |= more.cladding;
    others |= more.others;
  }
};
// Return what fails in a wall's design: under all forces or those of one case, or under wind or earthquakes alone.
DesignFailure FindDesignFailure(const BuildingDesignResults& results, int wall, std::optional<ShownCase> only = {});
DesignFailure FindDesignFailure(const BuildingDesignResults& results, int wall, WForceGroup group);
// Returns what fails in a wall's design under the forces that a view shows: the forces of
// `shown`, or of all load cases that may govern.
DesignFailure FindFailureInView(const DrawingInput& input, LoadDisplay::Group group, int wall, ShownCase shown);

// What the label of a wall contains: its name, then its standard wall or its design group.
struct WallLabelParts {
  bool name = true, standardWall = false, designGroup = false;
};
std::string MakeWallLabel(const DrawingInput& input, int wall, WallLabelParts parts, ShownCase shown);
