#pragma once
// The resistance of I-joists at supports. Makers list it by bearing length, for end supports and
// interior ones, with and without web stiffeners.
#include "member/checks/DesignRun.h"

enum class BearingPlace : int { Interior = 0, Exterior = 1 };
enum class BearingLimit : int { Minimum = 0, Intermediate = 1, Maximum = 2 };

bool HasOpenWeb(const DBMaterial& material);
inline bool HasOpenWeb(const Candidate& candidate) {
  return HasOpenWeb(candidate.material);
}

// True if a formula gives the resistance at supports, as for the products of two firms. Files of these products have a
// web thickness. For a joist without a web thickness, the resistance listed by its maker counts.
bool BearsByFormula(const DBMaterial& material, const DBGrade& grade);

// True if the file lists resistances with the section, as newer files do, instead of the grade.
bool ListsBearingsBySection(const DBMaterial& material);
// Returns the resistances on the least and on the greatest bearing length, from the table by series and depth;
// nothing if the joist isn't in that table.
std::optional<std::array<float, 2>> FindSeriesBearing(const DBGrade& grade, float depth, BearingPlace place,
                                                      bool stiffeners);

// Returns the least, the intermediate or the greatest bearing length for which the product is listed.
float GetEndValue(const Candidate& candidate, BearingPlace place, BearingLimit limit);

// Returns the resistance of all plies at a support. It is 0 below the least listed bearing
// length, and constant above the greatest.
float GetBearingResistance(const Candidate& candidate, BearingPlace place, float length, bool stiffeners);

// True if the materials database has no resistance for this kind of support. Users may forget it when they enter
// an I-joist of their own.
bool LacksBearingResistance(const DBMaterial& material, const DBGrade& grade, const DBSection& section,
                            BearingPlace place);

// Returns the bearing length that the force needs, between the least and the greatest listed
// one. If none suffices, returns the greatest.
float GetRequiredBearingLength(const Candidate& candidate, BearingPlace place, float force, bool stiffeners);

inline BearingPlace PlaceOf(const DesignedMember& member, int support) {
  return member.IsEndSupport(support) ? BearingPlace::Exterior : BearingPlace::Interior;
}

// Returns how much a support next to a short cantilever acts like an interior support: from 0 (like an end
// support) to 1. The value is the length of the cantilever divided by half the depth of the joist. Nothing for
// longer cantilevers and for other supports.
std::optional<float> GetCantileverShare(const DesignedMember& member, const Candidate& candidate, int support);
