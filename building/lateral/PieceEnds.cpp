#include "building/lateral/PieceEnds.h"

#include "building/framing/StudSpecies.h"
#include "building/lateral/SheathedLength.h"
#include "building/lines/WShearLine.h"
#include "building/structure/Restraints.h"

namespace {
// Returns the specific gravity of the wall's studs, or 0 if their species is unknown.
float GetStudGravity(const WShearWall& wall) {
  const IProduct& stud = wall.studModel.data.product;
  const SpeciesEntry* species = stud.GetSpecies();
  if (!species || !stud.GetMaterial()) return 0;
  const bool machineGraded = stud.GetMaterial()->materialType == MaterialType::MSR;
  return machineGraded ? GetFramingGravity(stud) : species->G;
}

// Returns the capacity of a hold-down on the end studs. Catalogues have one value for Douglas fir and
// southern pine, and a lower one for spruce. In still lighter wood the capacity of its fasteners is
// reduced in proportion to the specific gravity.
WHolddown::Choice FindOnPost(const WHolddown& holddown, const WShearWall& wall, float width, DisplacementKind kind) {
  constexpr float douglasFir = 0.49f, spruce = 0.42f, rounding = 0.001f;
  const float gravity = GetStudGravity(wall);
  WHolddown::Choice found =
      holddown.FindDisplacement(wall.GetStudDepth(), width, kind, gravity < douglasFir - rounding);
  if (gravity > 0 && gravity < spruce - rounding) found.capacity *= gravity / spruce;
  return found;
}

const WHolddown* ChooseHolddown(const LateralRun& run, int id) {
  const WHolddown* own = id == DefaultRestraint ? nullptr : FindHolddown(run.structure, id);
  if (own || id == NoRestraint) return own;
  return run.input.defaultHolddown.id == NoRestraint ? nullptr : &run.input.defaultHolddown;
}

// Returns the opening next to the end of a segment, or -1 at the end of the wall. For perforated and force-transfer
// walls the first or last segment that counts is meant.
int FindOpening(const LateralRun& run, int index, int segment, int end, WForceGroup group) {
  const WShearWall& wall = *run.structure.walls.GetAt(index);
  const int last = static_cast<int>(wall.openings.size());  // the last segment
  if (last == 0) return -1;
  if (wall.type == WallType::Perforated || wall.type == WallType::ForceTransfer) {
    const PieceRules rules = run.GetPieceRules(run.GetLineOf(index), wall.level);
    const std::optional<CountedExtent> extent = GetCountedExtent(wall, group, rules);
    segment = end == 0 ? 0 : last;
    if (extent) segment = end == 0 ? extent->firstPiece : extent->lastPiece;
  }
  return end == 0 ? segment - 1 : segment == last ? -1 : segment;
}
}  // namespace

int CountEndStuds(const WOpeningSide& side) {
  return side.restraint == EndRestraint::Tiedown ? side.tiedown.endStudCount + side.tiedown.farStudCount
                                                 : side.endStuds;
}

PieceEnd GetPieceEnd(const LateralRun& run, int wall, int segment, int end, WForceGroup group) {
  const WShearWall& own = *run.structure.walls.GetAt(wall);
  PieceEnd found;
  found.opening = FindOpening(run, wall, segment, end, group);
  if (found.opening < 0) {
    found.side = &own.ends[end];
    found.position = end == 0 ? own.GetStart() : own.GetEnd();
  } else {
    const WOpening& opening = own.openings[found.opening];
    found.side = &opening.sides[1 - end];
    found.position = end == 0 ? opening.GetEnd() : opening.GetStart();
  }
  found.postWidth = own.GetStudPackWidth(CountEndStuds(*found.side));
  found.postDepth = own.GetStudDepth();
  if (found.side->restraint == EndRestraint::Tiedown)
    found.tiedown = FindTiedownComponents(run.structure, found.side->tiedownComponents);
  else
    found.holddown = ChooseHolddown(run, found.side->holddown);
  if (found.holddown) {
    found.product = found.holddown == &run.input.defaultHolddown ? DefaultRestraint : found.holddown->id;
    const DisplacementKind kind = run.canada ? DisplacementKind::Allowable : DisplacementKind::AtStrength;
    found.capacity = FindOnPost(*found.holddown, own, found.postWidth, kind);
  }
  return found;
}
