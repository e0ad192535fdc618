#pragma once
// Resistances of steel sections by CSA S16. Units: N, mm, MPa.
#include "member/checks/DesignRun.h"

// Exponent n of S16 13.3.1. Class H sections are hot-formed or stress-relieved.
constexpr float BasicColumnCurve = 1.34f, ClassHColumnCurve = 2.24f;
// True if the species, which is the strength class of steel, is a grade followed by Class H, as in "350W Class H".
bool IsSteelOfClassH(const DBSpecies& species);

// A hollow section that bends about one axis. Its flanges are perpendicular to the plane of bending.
class SteelTube {
 public:
  explicit SteelTube(const Candidate& candidate);

  // Returns 4 if the walls buckle before they yield, otherwise 1. S16 11.2.
  int AxialClass() const;
  int SectionClass(SectionAxis axis, float compression) const;  // class in bending, 1 to 4

  float SquashLoad() const;  // factored yield load of the effective area
  // Returns the compression resistance Cr, S16 13.3.
  float ResistCompression(float slenderness) const;  // `slenderness`: KL/r
  // Returns the tension resistance Tr, S16 13.2.
  float ResistTension() const;
  // Returns the shear resistance Vr, S16 13.4.
  float ResistShear(SectionAxis axis) const;
  // Returns the moment resistance Mr, S16 13.5.
  float ResistMoment(SectionAxis axis) const;
  // True if the tube is stiffer in the plane of bending than sideways. Only then it can buckle sideways as it bends.
  bool CanTurnOver(SectionAxis axis) const;
  // Returns Mr, reduced for lateral-torsional buckling between supports, S16 13.6.
  float ResistMoment(SectionAxis axis, float compression, float unsupported) const;

  float RadiusOfGyration(SectionAxis axis) const { return axis == SectionAxis::Weak ? section_.ry : section_.rx; }
  float Inertia(SectionAxis axis) const { return axis == SectionAxis::Weak ? section_.Iy : section_.I; }
  float Modulus(SectionAxis axis, int sectionClass) const;
  float Area() const { return section_.A; }

 private:
  float FlatWall(float outside) const;  // width of a wall without the round corners

  const DBSection& section_;
  const SteelShape shape_;
  const float Fy_, columnCurve_;
};

inline constexpr float SteelModulus = 200000;

// Returns Mr of a beam from the list of its section by unsupported length, or 0 beyond the end of that list.
float ResistMomentOfSteelBeam(const DBSection& section, float unsupported);
// Returns Mr of a beam that buckles like a longer one of the length `effective`. Only this length may be beyond the end
// of the list. There, Mr decreases by the square of the length, which is at least as much as by S16 13.6.
float ResistMomentOfSteelBeam(const DBSection& section, float unsupported, float effective);
