#pragma once
// Moves rafters, and the beams and posts that carry them, along with their roof.
#include "building/structure/WStructure.h"

// The area of the rafters on one side of a roof.
struct RafterField {
  const WBlock* block = nullptr;
  Side side = Side::None;  // the side of the block on which the rafters lie
  // Upper edges of the rafters: from one end of the eave over the ridge to the
  // other end. A hip has one point at its peak.
  WPointArray corners;
  float depth = 0;  // vertical distance from the corners down to the supports
};
std::vector<RafterField> FindRafterFields(const WStructure& structure);
// Returns the block whose rafters make up this area, or null for floors and ceilings.
const WBlock* FindRoofOf(const WStructure& structure, const std::vector<RafterField>& fields, const WDiaphragm& area);
std::vector<const WBlock*> FindBareRoofs(const WStructure& structure);  // returns the sloped roofs without any rafters

// Remembers the framing of the roofs. Create this object before an edit that may change roofs or the
// storeys below them, and call Follow afterwards.
class RoofFraming {
 public:
  explicit RoofFraming(const WStructure& structure);

  // True if this joist area, beam or column belongs to a roof. The edit itself must not move it then.
  bool Holds(const void* part) const;
  // Moves the framing to the changed roofs. Rafters that covered a side of a roof still cover it, and beams and posts
  // below a ridge, a hip or the edge of a gable stay below it. All other parts rise or sink with their roof. Parts are
  // deleted if their roof or ridge is gone, or if the roof is flat now. Returns the names of these parts for the user.
  std::string Follow(WStructure& structure) const;

 private:
  using Part = std::pair<const void*, WPointArray>;  // a joist area with its corners, or a member with its ends
  struct Roof {
    const WBlock* block = nullptr;
    // `ceiling`: elevation at the top of the block's uppermost storey. `floorDepth`: depth of the floor above it.
    float ceiling = 0, floorDepth = 0;
    std::vector<RafterField> fields = {};
    std::vector<Part> parts = {};
  };
  static bool IsOf(const Roof& roof, const void* part);
  static std::string Remove(WStructure& structure, const std::vector<const void*>& unused,
                            const std::vector<RafterField>& others);
  static void FollowRafters(WStructure& structure, const Roof& roof, const std::vector<RafterField>& now);
  static std::vector<const void*> FollowMembers(WStructure& structure, const Roof& roof,
                                                const std::vector<RafterField>& now);

  std::vector<Roof> roofs_;
};
