#include "building/walls/ForceTransfer.h"

#include <algorithm>

#include "building/walls/WPier.h"
#include "common/geometry/PlanSegments.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/UnitConversion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

bool IsBlocked(const WShearWall& wall) {
  return std::none_of(wall.sides.begin(), wall.sides.end(), [](const SheathingSide& side) {
    return side.sheathing.GetDesignClass() == SheathingClass::WoodPanel && !side.fastening.blocked;
  });
}

// Returns a required length, less the resolution of coordinates, so that a wall which just meets it passes.
float GetLeast(float inches, float millimetres) {
  return (IsUSA() ? ToInternalLength(inches, Imperial, Scale::Inch)
                  : ToInternalLength(millimetres, Metric, Scale::Millimetre)) -
         GetPlanResolution();
}

}  // namespace

std::optional<ForceTransferFault> CheckForceTransfer(const WShearWall& wall, const PieceRules& rules,
                                                     WForceGroup group) {
  using enum ForceTransferFault;
  const WOpeningArray& openings = wall.openings;
  if (wall.type != WallType::ForceTransfer || openings.empty()) return {};
  const float clearance = GetLeast(12, 300);
  for (const WOpening& opening : openings) {
    const float below = opening.GetBottomOffset(wall);
    const float above = wall.GetHeight(WHeightOf::Mean) - opening.GetHeight(WHeightOf::Mean) - below;
    if (std::min(above, below) < clearance) return NearEdge;
  }
  const std::vector<WallPiece> pieces = GetPieces(wall);
  if (std::ranges::any_of(pieces, [](const WallPiece& piece) { return piece.length <= 0; })) return PierTooNarrow;

  // LTRP 4.3.3: the limits of height to length apply to the whole wall, too.
  for (const WForceGroup each : {WForceGroup::Wind, group})
    if (IsSegmentExcluded(wall, wall.GetLength(), each, rules)) return PierTooSlender;
  const float narrowest = IsBlocked(wall) ? GetLeast(18, 450) : GetLeast(24, 600);
  const WWallPiers piers(wall, openings, rules.settings.fullLengthStraps, [](float, float, int) { return 1.0f; });
  for (const WWallPiers::AtOpening& at : piers.GetOpenings()) {
    for (int beside : {at.before, at.after}) {
      if (beside == NoPier) return PierTooNarrow;
      const WPier& pier = piers.GetPiers()[beside];
      for (const WForceGroup each : {WForceGroup::Wind, group})
        if (IsSegmentExcluded(wall, pier.GetWidth(), each, rules, pier.GetPierHeight())) return PierTooSlender;
      if (pier.GetWidth() < narrowest) return PierTooNarrow;
    }
  }
  return {};
}

std::string DescribeForceTransferFault(ForceTransferFault fault, const WShearWall& wall, ForceTransferEdit edit,
                                       bool severalWalls, int o86Edition) {
  const bool known = edit == ForceTransferEdit::ForceTransferWalls;
  const std::string subject =
      known          ? severalWalls ? "One or more of the selected FTAO walls have" : "The selected FTAO wall has"
      : severalWalls ? "One or more of the selected walls have"
                     : "The selected wall has";
  const std::string clause = IsUSA()              ? "LTRP 4.3.3"
                             : known              ? "O86 11.4.4"
                             : o86Edition >= 2019 ? "O86 11.4.1.2"
                                                  : "O86 11.3.3.2";
  const bool blocked = IsBlocked(wall);
  const std::string distance = IsUSA() ? "1 foot" : "300 mm", blocking = blocked ? "blocked" : "unblocked";
  const std::string width = IsUSA() ? blocked ? "18\"" : "2'" : blocked ? "450 mm" : "600 mm";
  const std::string reference = IsUSA() ? " from LTRP 4.3.2.2" : "";
  const bool withSubject = known || edit == ForceTransferEdit::WallForm;
  switch (fault) {
    case ForceTransferFault::NearEdge:
      return withSubject ? Format(LoadText(29115), subject, distance) : Format(LoadText(29110), distance);
    case ForceTransferFault::PierTooSlender:
      if (withSubject) return Format(LoadText(29116), subject, clause);
      return Format(LoadText(edit == ForceTransferEdit::Opening ? 29111 : 29113), clause);
    default: break;
  }
  if (withSubject) return Format(LoadText(29117), subject, width, blocking, reference);
  return Format(LoadText(edit == ForceTransferEdit::Opening ? 29112 : 29114), width, blocking, reference);
}
