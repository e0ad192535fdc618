#pragma once
// What the beams, columns, joists and walls of a building stand on. The members keep the links:
// WMember::carryingMembers and contacts, with the spans that follow from them.
#include "building/structure/WStructure.h"
#include "common/geometry/PlanSegments.h"

// Frames the walls and joist areas anew, lets columns reach from what carries them to the beams above, and finds who
// carries whom. UpdateShearLines does it. In a program that doesn't frame buildings nothing happens.
void UpdateFraming(WStructure& structure);

// Takes away for a while what UpdateFraming makes, which is most of a framed building: for copies that are framed anew
// before they are used.
class FramingAside {
 public:
  explicit FramingAside(WStructure& structure);
  ~FramingAside();
  FramingAside(const FramingAside&) = delete;
  FramingAside& operator=(const FramingAside&) = delete;

 private:
  std::vector<std::pair<WMemberArray*, WMemberArray>> taken_;
};
// The longest span of the joists as they are laid out now; none where one of them lacks supports. The structure must be
// framed.
std::optional<float> FindLongestSpan(const WStructure& structure, const WDiaphragm& area);

// The part of a beam that lies along the top of a wall; none where it is so short that the beam just bears there. What
// stands on that part goes straight into the wall.
std::optional<PlanRange> FindPartOnWall(const PlanSegment& beam, const PlanSegment& plate);

// The stretches of a wall's bottom plate that something below supports. A joist that crosses it takes what stands
// nearest to it, as one force.
struct PlateBearing {
  WMember* carrying = nullptr;
  PlanRange along;                 // the wall, from its low end
  std::optional<double> crossing;  // where the joist passes
};
struct PlateBearings {
  std::vector<PlateBearing> bearings;
  std::vector<PlanRange> open;  // nothing is below
};
// A wall of the lowest level stands on the foundation: nothing is found, and nothing open.
PlateBearings FindPlateBearings(const WStructure& structure, const WShearWall& wall);

// A member, joist area or wall by its position in the lists of the structure.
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
std::string DescribePart(const WStructure& structure, FramingPart part);  // "beam b1"

float GetFoundationElevation(const WStructure& structure);
// Where the walls of a level end and its beams lie: below the floor of the next one.
float GetCeilingElevation(const WStructure& structure, int level);
// The upper edge of the joists that these walls and beams carry: the floor of the next level.
float GetJoistElevation(const WStructure& structure, int level);
