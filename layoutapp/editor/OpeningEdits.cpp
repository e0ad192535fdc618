#include "layoutapp/editor/OpeningEdits.h"

#include <algorithm>

#include "building/structure/PieceRulesOnLine.h"
#include "building/walls/ForceTransfer.h"
#include "common/edition/LayoutFeatures.h"

bool MayHaveOpenings(const WShearWall& wall) {
  const LayoutFeatures features = GetLayoutFeatures();
  return !wall.IsProprietary() && (wall.IsInterior() ? features.interiorOpenings : features.exteriorOpenings);
}

OpeningHeights GetNewOpeningHeights(const WShearWall& wall, const BuildingDefaults& defaults) {
  const float high = wall.GetHeight(WHeightOf::Lower);
  float bottom = std::min(defaults.sillHeight, high), height = std::min(defaults.openingHeight, high - bottom);
  if (wall.type != WallType::ForceTransfer) return {bottom, height};
  // A force-transfer wall needs some height below and above the opening.
  const float kept = ToInternalLength(12, Imperial, Scale::Inch);
  if (bottom < kept || high - height - bottom < kept) bottom = kept;
  return {bottom, std::min(height, std::max(high - kept - bottom, 0.f))};
}

std::array<WPoint, 2> GetNewOpeningCorners(const WShearWall& wall, WPoint from, WPoint to,
                                           const BuildingDefaults& defaults) {
  const OpeningHeights heights = GetNewOpeningHeights(wall, defaults);
  from.z = wall.GetBaseElevation() + heights.bottom;
  to.z = from.z + heights.height;
  return {from, to};
}

Refusal CheckOpenings(const LayoutContent& content, const WShearWall& before, const WShearWall& now) {
  const LayoutDesignSettings& settings = content.settings.design;
  const PieceRules rules{.settings = settings, .seismicCategory = GetWallCategory(content.structure.site, settings)};
  const auto fault = CheckForceTransfer(now, rules);
  if (!fault || CheckForceTransfer(before, rules)) return {};
  return DescribeForceTransferFault(*fault, now, ForceTransferEdit::Opening, false, settings.o86Edition);
}

bool AreEndsFixed(const WShearWall& wall) {
  return wall.type == WallType::Perforated || (wall.type == WallType::ForceTransfer && !wall.openings.empty());
}

bool KeepsOpeningsAlike(const LayoutEditor& editor, int wall) {
  const WShearWall* which = editor.GetStructure().walls[wall];
  return which && (editor.wallOfLikeOpenings == wall || which->openingsFollowHolddowns) && !AreEndsFixed(*which);
}

Refusal CutOpening(LayoutEditor& editor, int wall, const WPoint& from, const WPoint& to) {
  bool made = false;
  const Refusal refusal = editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WShearWall& cut = *content.structure.walls.GetAt(wall);
    const WShearWall before = cut;
    const bool alike = KeepsOpeningsAlike(editor, wall) && !cut.openings.empty();
    const auto corners = GetNewOpeningCorners(cut, from, to, content.settings.buildingDefaults);
    const auto opening = cut.AddOpening(corners[0], corners[1], cut.GetNewOpeningSides([](int) { return false; }));
    if (!opening) return "";
    if (alike) cut.CopyOpeningSides(*opening == 0 ? 1 : 0);
    if (Refusal reason = CheckOpenings(content, before, cut)) return reason;
    made = true;
    LayoutSelection selection;
    selection.walls = {wall};
    selection.opening = *opening;
    editor.Select(selection);
    return {};
  });
  if (refusal && !refusal->empty()) return refusal;
  return made ? Refusal() : NoRoomForOpening;
}

const WOpening* GetSelectedOpening(const LayoutEditor& editor) {
  const LayoutSelection& selection = editor.GetSelection();
  const WShearWall* wall = editor.GetStructure().walls[selection.GetReferenceWall()];
  const int opening = selection.opening;
  return wall && opening >= 0 && opening < std::ssize(wall->openings) ? &wall->openings[opening] : nullptr;
}

void DeleteSelectedOpening(LayoutEditor& editor) {
  if (!GetSelectedOpening(editor)) return;
  LayoutSelection selection = editor.GetSelection();
  const int opening = std::exchange(selection.opening, -1);
  editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WShearWall& wall = *content.structure.walls.GetAt(selection.GetReferenceWall());
    wall.openings.erase(wall.openings.begin() + opening);
    wall.UpdateFramingMembers();
    editor.Select(selection);
    return {};
  });
}
