#pragma once
// Finds out facts on which the rules for a member depend, such as the number of its
// laminations, or whether its plies are connected.
#include "common/materials/MaterialCodes.h"

class WMember;
struct DBSection;
struct GradeEntry;
struct WAnalysisSettings;
struct VibrationResults;
struct WGravityDesignSettings;

// Returns the angle in degrees by which the section is turned about the member's axis. A glulam slab that lies flat
// counts as turned by 90 degrees, because its laminations stand side by side.
float GetSectionAngle(const WMember& member);

// True if the support keeps the member from rolling over. Each support of an I-joist does.
bool IsBracedAt(const WMember& member, int support);

// True if a load hangs on one of the faces of the member. Such a load twists the member.
bool IsLoadedAtSide(const WMember& member);

// True for rafters, roof beams and roof panels, and for a floor beam whose loads are those of a roof alone.
bool BearsRoofAlone(const WMember& member);

// True if the plies of a column aren't connected. Each ply may then buckle sideways by itself.
bool HasLoosePlies(const WMember& member);

// True for cedar, redwood and cypress, which last outdoors without treatment. False if the species is still open.
bool LastsUntreated(const WMember& member);
// US: true if the wood counts as treated with preservatives, since it is in wet service and doesn't last untreated.
bool CountsAsPreserved(const WMember& member);

// Canada: true if the vibration of this floor joist is to be checked by O86 or by the span tables of the NBC. These
// methods may not cover the floor. False for I-joists that are checked by the method of their manufacturers.
bool IsJoistVibrationDue(const WMember& member, const WGravityDesignSettings& settings);
// True if the report has a line about the vibration of this joist: its check, or why there is none.
bool CSAJoistVibrationReportApplies(const WMember& member, const WGravityDesignSettings& settings);
// True if "Include vibration design" is off, and members of this usage would be checked for vibration with it on.
bool OmitsVibration(const WGravityDesignSettings& settings, Usage usage);
// True if the member wasn't checked for vibration, and its span exceeds the limit that the check would set.
bool ExceedsOmittedLimit(const VibrationResults& vibration);
// True if the total deflection may include only half of the dead load: IBC table 1604.3, note d, for dry wood.
bool IsUSDryServiceCase(const WMember& member, const WAnalysisSettings& settings);

// True if more than half of the sizes that the catalogue lists for the grade are those of timbers. If
// the grade of a member is still open, the first grade of its species decides. Always false for members
// that aren't sawn or machine-graded lumber.
bool HasLargeSections(const GradeEntry& grade);
bool HasLargeSections(const WMember& member);

// The number of laminations in a glulam section, and the depth of four laminations, which is the least one made.
struct LaminationCount {
  int count = 0;
  float leastDepth = 0;
};
LaminationCount GetLaminationCount(const DBSection& section);
// Returns the number of laminations for an entered depth, with the lamination thickness of this species group.
LaminationCount GetLaminationCount(float depth, int speciesGroup);
