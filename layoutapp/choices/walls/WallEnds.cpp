#include "layoutapp/choices/walls/WallEnds.h"

#include <algorithm>

#include "building/structure/Restraints.h"
#include "building/walls/EndStuds.h"
#include "building/walls/WallLimits.h"
#include "building/walls/WallPieces.h"
#include "common/text/UnknownControl.h"
#include "layoutapp/choices/walls/EndRestraints.h"
#include "layoutapp/choices/walls/TiedownDetails.h"
#include "platform/core/Text.h"

namespace {

constexpr EndRestraint Kinds[] = {EndRestraint::Holddown, EndRestraint::Tiedown};

// Returns the greatest number of end studs to offer: what fits at the shortest end of the
// walls, or the number that a wall already has.
int GetMostStuds(const WallFormChoices& choices, const ShownWalls& shown, int end) {
  int most = WallLimits::MostEndStuds, own = 1;
  for (const WShearWall* wall : shown.walls) {
    const std::vector<WallPiece> pieces = GetPieces(*wall);
    if (!choices.draft && !pieces.empty())
      most = std::min(most, GetMostEndStuds(end == 0 ? pieces.front().length : pieces.back().length));
    own = std::max(own, wall->ends[end].endStuds);
  }
  return std::max(most, own);
}

// True if the sides of openings get the same hold-downs as the ends. Some types
// of walls have none beside their openings.
bool HasHeldOpenings(const WShearWall& wall) {
  return wall.type != WallType::Perforated && (wall.type != WallType::ForceTransfer || wall.openings.empty());
}

}  // namespace

void DescribeWallEnds(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                      FieldStates& fields) {
  const bool designed = shown && shown.All([](const WShearWall& wall) { return !wall.IsProprietary(); });
  const bool held = designed && !choices.draft;  // standard walls have no hold-down products
  for (const int end : {0, 1}) {
    const auto get = [end](const WShearWall& wall) -> const WOpeningSide& { return wall.ends[end]; };
    ChoiceList studs, kinds, products;
    const int most = shown ? GetMostStuds(choices, shown, end) : 0;
    for (int count = 1; count <= most; ++count)
      studs.Add(Format("%d", count), shown.All([&](const WShearWall& wall) { return get(wall).endStuds == count; }));
    const auto kind = [&](const WShearWall& wall) { return get(wall).restraint; };
    const bool oneKind = held && shown.Share(kind);
    for (const EndRestraint each : Kinds)
      kinds.Add(each == EndRestraint::Holddown ? "Hold-down" : "Tie-down", oneKind && kind(shown.First()) == each);
    if (oneKind)
      for (const RestraintEntry& entry : ListRestraints(input.GetStructure(), choices.products, kind(shown.First())))
        products.Add(entry.name, shown.All([&](const WShearWall& wall) { return IsChosen(entry, get(wall)); }));
    fields.push_back(ShowChoices(WallForm::EndStuds[end], std::move(studs)).EnabledIf(designed));
    fields.push_back(
        ShowChoices(WallForm::RestraintKind[end], std::move(kinds)).EnabledIf(held).ShownIf(input.features.tiedowns));
    fields.push_back(ShowChoices(WallForm::Holddown[end], std::move(products)).EnabledIf(oneKind));
    const auto hasRod = [&](const WShearWall& wall) {
      return FindTiedown(input.GetStructure(), get(wall), wall.level).has_value();
    };
    fields.push_back(
        ShowControl(WallForm::RodDetails[end]).EnabledIf(held && shown.All(hasRod)).ShownIf(input.features.tiedowns));
    const auto isThrough = [&](const WShearWall& wall) { return get(wall).attachmentCode == 2; };
    const bool all = held && shown.All(isThrough);
    fields.push_back(ShowCheck(WallForm::ThroughFloor[end], all)
                         .MixedIf(held && !all && shown.Any(isThrough))
                         .EnabledIf(oneKind && kind(shown.First()) == EndRestraint::Holddown));
  }
  const auto follow = [](const WShearWall& wall) { return wall.openingsFollowHolddowns; };
  const bool all = held && shown.All(follow);
  fields.push_back(ShowCheck(WallForm::OpeningsFollow, all)
                       .MixedIf(held && !all && shown.Any(follow))
                       .EnabledIf(held && shown.Any(HasHeldOpenings)));
}

// Takes an entry for the ends of the walls. An entry for the start also applies to the end,
// since both ends of most walls are alike.
Refusal ApplyWallEnds(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, const FieldEntry& entry) {
  const WallScope scope{.withLine = false};
  if (entry.control == WallForm::OpeningsFollow)
    return ChangeWalls(input, choices, scope,
                       [&](WShearWall& wall, WStructure&) { wall.SetOpeningsFollowHolddowns(entry.checked); });
  for (const size_t end : {0u, 1u}) {
    const bool isList = entry.control == WallForm::EndStuds[end] || entry.control == WallForm::RestraintKind[end] ||
                        entry.control == WallForm::Holddown[end];
    if (isList && entry.index < 0) return {};
    if (entry.control == WallForm::EndStuds[end])
      return ChangeWalls(input, choices, scope,
                         [&](WShearWall& wall, WStructure&) { SetEndStuds(wall, end, entry.index + 1); });
    if (entry.control == WallForm::ThroughFloor[end]) {
      // Anchor bolts go through a floor or into the foundation. If the first wall stands on a floor, only walls on
      // floors are changed; otherwise only those on the foundation.
      const bool onFloor = shown.First().level > 1;
      return ChangeWalls(input, choices, scope, [&](WShearWall& wall, WStructure&) {
        for (size_t i = end; i < 2 && (wall.level > 1) == onFloor; ++i)
          wall.ends[i].attachmentCode = entry.checked ? 2 : 1;
      });
    }
    // A segment has tie-down rods at both ends or at none.
    if (entry.control == WallForm::RestraintKind[end])
      return ChangeWalls(input, choices, scope, [&](WShearWall& wall, WStructure& structure) {
        const auto set = [&](WOpeningSide& side) {
          SetRestraintKind(structure, wall.level, side, Kinds[std::min(entry.index, 1)]);
        };
        std::ranges::for_each(wall.ends, set);
        if (wall.openings.empty() || !HasHeldOpenings(wall)) return;
        set(wall.openings.front().sides[0]);
        set(wall.openings.back().sides[1]);
      });
    if (entry.control == WallForm::Holddown[end]) {
      const EndRestraint kind = shown.First().ends[end].restraint;
      const RestraintEntry chosen =
          ListRestraints(input.GetStructure(), choices.products, kind).at(static_cast<size_t>(entry.index));
      return ChangeWalls(input, choices, scope, [&](WShearWall& wall, WStructure& structure) {
        const int id = TakeRestraint(structure, chosen);
        for (size_t i = end; i < 2; ++i) SetRestraint(structure, wall.level, wall.ends[i], kind, id);
      });
    }
  }
  return ReportUnknownControl(entry.control);
}
