#pragma once
// Finds the supports of beams, columns, joists and walls. The members store the results in WMember::carryingMembers and
// WMember::contacts, and get the spans that follow from these.
#include "building/structure/WStructure.h"
#include "common/geometry/PlanSegments.h"

// Makes the framing of the walls and joist areas, extends columns from their support up to the beams
// above, and finds the supports of all members. UpdateShearLines calls this function. It does
// nothing in programs that don't frame buildings.
void UpdateFraming(WStructure& structure);

// While this object exists, the building lacks the members that UpdateFraming has made. They are most of its data, so
// copying the building is cheaper without them. The copy has to be framed again before it is used.
class FramingAside {
 public:
  explicit FramingAside(WStructure& structure);
  ~FramingAside();
  FramingAside(const FramingAside&) = delete;
  FramingAside& operator=(const FramingAside&) = delete;

 private:
  std::vector<std::pair<WMemberArray*, WMemberArray>> taken_;
};
// Returns the longest span of the joists in their present layout, or nothing if a joist lacks supports. UpdateFraming
// must have framed the walls and joist areas.
std::optional<float> FindLongestSpan(const WStructure& structure, const WDiaphragm& area);

// Returns the part of a beam that lies along the top of a wall, or nothing if this part is so short that the beam
// simply bears there. Loads on this part go directly into the wall.
std::optional<PlanRange> FindPartOnWall(const PlanSegment& beam, const PlanSegment& plate);

// A stretch of a wall's bottom plate that a member below supports. A joist that crosses the wall carries the
// stretch nearest to it, as a single force.
struct PlateBearing {
  WMember* carrying = nullptr;
  PlanRange along;                 // stretch of the wall, measured from its low end
  std::optional<double> crossing;  // where the joist crosses the wall
};
struct PlateBearings {
  std::vector<PlateBearing> bearings;
  std::vector<PlanRange> open;  // stretches of the plate that nothing supports
};
// Finds the members below a wall. The result is empty on the lowest level, where walls stand on the foundation.
PlateBearings FindPlateBearings(const WStructure& structure, const WShearWall& wall);

// A member, joist area or wall, by its index in the lists of the structure.
enum class FramingKind { Beam, Column, JoistArea, Wall };
struct FramingPart {
  FramingKind kind = FramingKind::Beam;
  int position = -1;
  auto operator<=>(const FramingPart&) const = default;
};
struct UnsupportedPart {
  FramingPart part;
  SupportState state = SupportState::NotSearched;
};
SupportState GetSupportState(const WStructure& structure, FramingPart part);
std::vector<UnsupportedPart> FindUnsupportedParts(const WStructure& structure);
// Returns the kind and name of a part for the user, as in: beam b1.
std::string DescribePart(const WStructure& structure, FramingPart part);

float GetFoundationElevation(const WStructure& structure);
// Returns the elevation at which the walls of a level end and its beams lie: below the floor of the next level.
float GetCeilingElevation(const WStructure& structure, int level);
// Returns the elevation of the joists' upper edge above the walls of this level, which is the floor of the next level.
float GetJoistElevation(const WStructure& structure, int level);
