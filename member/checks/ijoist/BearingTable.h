#pragma once
// What an I-joist carries at a support. Its maker lists it by bearing length, at ends and inside, without and with web
// stiffeners.
#include "member/checks/DesignRun.h"

enum class BearingPlace : int { Interior = 0, Exterior = 1 };
enum class BearingLimit : int { Minimum = 0, Intermediate = 1, Maximum = 2 };

bool HasOpenWeb(const DBMaterial& material);
inline bool HasOpenWeb(const Candidate& candidate) {
  return HasOpenWeb(candidate.material);
}

// Two firms compute what their products carry. A joist whose file gives no web thickness is none of them: it carries
// what its maker lists.
bool BearsByFormula(const DBMaterial& material, const DBGrade& grade);

// Where the resistances stand. Later versions of the files list them with the section, not with the grade; one edition
// has a table by series and depth in their place.
bool ListsBearingsBySection(const DBMaterial& material);
bool BearsBySeries();
// On the least and on the greatest length; none where that table has no line.
std::optional<std::array<float, 2>> FindSeriesBearing(const DBGrade& grade, float depth, BearingPlace place,
                                                      bool stiffeners);

// The bearing lengths between which the product is listed.
float GetEndValue(const Candidate& candidate, BearingPlace place, BearingLimit limit);

// What all plies resist: 0 below the least length, and no more above the greatest.
float GetBearingResistance(const Candidate& candidate, BearingPlace place, float length, bool stiffeners);

// Between the least and the greatest length, whatever the force.
float GetRequiredBearingLength(const Candidate& candidate, BearingPlace place, float force, bool stiffeners);

inline BearingPlace PlaceOf(const DesignedMember& member, int support) {
  return member.IsEndSupport(support) ? BearingPlace::Exterior : BearingPlace::Interior;
}

// Where a support beside a cantilever no longer than half the depth stands between an end support and an interior one:
// 0 at the end of the member itself, 1 at that length.
std::optional<float> GetCantileverShare(const DesignedMember& member, const Candidate& candidate, int support);
