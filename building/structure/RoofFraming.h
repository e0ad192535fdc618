#pragma once
// Rafters, and the beams and posts that carry them: they follow their roof.
#include "building/structure/WStructure.h"

// The rafters of one side of a roof.
struct RafterField {
  const WBlock* block = nullptr;
  Side side = Side::None;  // of the block
  WPointArray corners;  // of their upper edges: from one end of the eave over the ridge to the other; a hip has a point
  float depth = 0;      // from there straight down to what carries them
};
std::vector<RafterField> FindRafterFields(const WStructure& structure);
// Whose rafters an area is; null for floors and ceilings.
const WBlock* FindRoofOf(const WStructure& structure, const std::vector<RafterField>& fields, const WDiaphragm& area);
std::vector<const WBlock*> FindBareRoofs(const WStructure& structure);  // sloped, without any rafters

// Made before an edit that may change roofs or the storeys below them.
class RoofFraming {
 public:
  explicit RoofFraming(const WStructure& structure);

  // A joist area, beam or column: the edit leaves its place alone.
  bool Holds(const void* part) const;
  // After the edit. What covers a side of a roof still does, and what lies below ridge, hips or the edge of a gable
  // too. All else rises and sinks with its roof, and goes where there is none any more or it is flat now; so does what
  // lies below a ridge that is gone. Returns what, for the user.
  std::string Follow(WStructure& structure) const;

 private:
  using Part = std::pair<const void*, WPointArray>;  // with its corners or ends
  struct Roof {
    const WBlock* block = nullptr;
    float ceiling = 0, floorDepth = 0;  // of its uppermost storey, and above the next one beside it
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
