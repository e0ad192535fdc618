// Checks whether a wind procedure holds for a building.
#include <algorithm>
#include <array>

#include "building/generation/wind/OlderWind.h"
#include "building/generation/wind/WindLoads.h"
#include "building/generation/wind/WindUnits.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/SiteWind.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
constexpr auto Failure = RunFinding::Severity::Failure, Warning = RunFinding::Severity::Warning;

RunFinding MakeFinding(FindingCode code, RunFinding::Severity severity, std::vector<float> values,
                       FindingDetail detail = FindingDetail::None) {
  RunFinding finding;
  finding.code = code;
  finding.severity = severity;
  finding.values = std::move(values);
  finding.detail = detail;
  return finding;
}

// Returns which height of the building is compared with the limits. US: the eave height if all roofs are flat or
// have gables; otherwise the mean roof height.
WindHeight GetHeightKind(const WStructure& structure, const LayoutDesignSettings& settings) {
  if (IsCanada()) return settings.heightForWind;
  constexpr float steep = 10;
  for (const WBlock* block : structure.blocks)
    for (const WRoofPanel& panel : block->panels)
      if (panel.type != WRoofPanelType::Gable && !block->IsFlatRoof() && panel.slope >= steep)
        return WindHeight::MeanRoof;
  return WindHeight::Eave;
}

// Returns the least distance between opposite walls of a block, since upper storeys may step back.
float GetNarrowestStorey(const WBlock& block) {
  float least = std::min(block.GetWidthX(), block.GetDepthY());
  for (const WStorey& storey : block.storeys)
    for (const Side side : {Side::North, Side::East}) {
      const auto high = storey.faces[side].GetWallLine(), low = storey.faces[Opposite(side)].GetWallLine();
      if (high && low && *high > *low) least = std::min(least, *high - *low);
    }
  return least;
}

// Returns why the chosen procedure isn't enough for a flexible building, or an empty text. NBC 4.1.7.2: wind loads on
// such buildings are greater than those of the static procedure.
std::string FindMissingSway(const WStructure& structure, const LayoutDesignSettings& settings,
                            const WindConditions& wind) {
  constexpr float tallMetres = 60;
  const float tall = ToInternalLength(tallMetres, Metric, Scale::Metre);
  const float height = structure.blocks.GetHighestRoof(static_cast<WRoofHeight>(settings.heightForWind));
  WindSensitivity sways =
      ClassifyNaturalFrequency(std::min(wind.data.frequency[0], wind.data.frequency[1]), settings.nbcEdition);
  if (height > tall && !AreEqual(height, tall)) sways = std::max(sways, WindSensitivity::Dynamic);
  if (sways == WindSensitivity::VeryDynamic)
    return "a building with such a low frequency needs wind tunnel tests (NBC 4.1.7.2)";
  if (sways == WindSensitivity::Static || wind.IsDynamic()) return "";
  return "a building with such a low frequency or great height needs the dynamic procedure for all heights (NBC "
         "4.1.7.2)";
}

// Returns what the tables of an older code lack for one of the roofs, or an empty text.
std::string FindMissingOlderRoof(const WStructure& structure, const WindConditions& wind) {
  const CodeUnits units(wind.code);
  for (const WBlock* block : structure.blocks) {
    for (const WRoofPanel& panel : block->panels) {
      const bool slopes = !block->IsFlatRoof() && !panel.IsVertical() &&
                          (panel.type == WRoofPanelType::Plane || panel.type == WRoofPanelType::Hip);
      WindSurfaceShape roof;
      roof.target = slopes ? WindTarget::Roof : WindTarget::Wall;
      roof.roofSlope = panel.slope;
      roof.meanRoofHeight = units.ToLength(block->GetRoofHeight(WRoofHeight::Mean));
      roof.depth = units.ToLength(block->GetSideLength(Next(panel.side)));
      if (const std::string missing = FindMissingOlderValue(wind, roof); !missing.empty()) return missing;
    }
  }
  return "";
}

// Returns the faces with openings so large that wind enters through them and adds to the force on the building. Canada:
// only for buildings whose openings stand open in storms, as the engineer has entered. If no openings are drawn, walls
// that aren't shear walls count as open. US: a face counts only if nearly all of it is open (ASCE 7-16 26.2).
std::vector<int> FindOpenFaces(const WStructure& structure, const WindConditions& wind) {
  const bool canada = wind.code == WindCode::Nbc;
  const float least = canada ? 0.1f : 0.8f;
  const float wide = ToInternalLength(2, Metric, Scale::Metre);
  const bool drawn =
      std::ranges::any_of(structure.walls, [](const WShearWall* wall) { return !wall->openings.empty(); });
  std::array<float, 4> walls{}, openings{};
  for (const WShearWall* wall : structure.walls) {
    if (wall->GetStoreyWallIndex() == WFaceIndex::None) continue;
    const auto face = static_cast<size_t>(wall->GetStoreyWallIndex());
    const float area = wall->GetLength() * wall->GetHeight(WHeightOf::Mean);
    walls.at(face) += area;
    for (const WOpening& opening : wall->openings)
      if (opening.GetSpan() >= wide) openings.at(face) += opening.GetOpeningArea();
    if (canada && !drawn && wall->type == WallType::NotShearWall && wall->GetLength() >= wide)
      openings.at(face) += area;
  }
  std::vector<int> open;
  for (size_t face = 0; face < walls.size(); ++face)
    if (openings.at(face) > least * walls.at(face)) open.push_back(static_cast<int>(face));
  return open;
}

// True if the user may have entered this load for wind through the openings of a face. Such a load acts on this face,
// or is a force on a shear line that runs at right angles to it. Wind on a parapet of another face doesn't count.
bool CanBeWindThroughOpenings(const WLoad& load, Side face) {
  if (load.GetLoadType() != WLoadType::WindShear || load.GetOrigin() != WLoadOrigin::Entered || load.GetTotal() <= 0)
    return false;
  return load.GetForceKind() == WForceKind::Intensity ? load.GetFace() == face
                                                      : OtherAxis(load.GetLineOrientation()) != Axis(face);
}

// Returns the pressure that wind loads lack if wind enters through an open face; 0 if they lack none. The user is
// responsible for faces with entered loads. The wind pushes from inside on the opposite wall, and no wall on the open
// face balances this force (NBC 4.1.7.7, ASCE 7-16 table 26.13-1).
float FindWindThroughOpenings(const WStructure& structure, const WindConditions& wind) {
  const bool canada = wind.code == WindCode::Nbc;
  constexpr int standOpen = 2, partiallyEnclosed = 1;
  if (IsOlder(wind.code) || (canada ? wind.data.openings < standOpen : wind.data.openings != partiallyEnclosed))
    return 0;
  const CodeUnits units(wind.code);
  const auto [low, high] = structure.blocks.GetExtents();
  WindSurfaceShape behind;  // describes the leeward wall in the same way as generated wind loads do
  behind.target = WindTarget::Wall | WindTarget::Leeward | WindTarget::InteriorZone;
  behind.pattern = WLoadPattern::A1;
  behind.eaveHeight = behind.meanRoofHeight = units.ToLength(structure.blocks.GetHighestRoof(WRoofHeight::Mean));
  behind.ridgeHeight = behind.buildingHeight = units.ToLength(structure.blocks.GetHighestRoof(WRoofHeight::Ridge));
  constexpr float lowest = 6;
  const float height = canada ? std::max(behind.ridgeHeight / 2, lowest) : behind.meanRoofHeight;
  const float inside = canada ? 0.7f * wind.data.internalGustFactor * wind.data.importanceFactor * wind.data.pressure *
                                    GetExposureFactor(wind, height, false) * GetTopographicFactor(wind, height)
                              : 0.55f * GetVelocityPressure(wind, height, wind.IsEnvelope());
  float most = 0;
  for (const int face : FindOpenFaces(structure, wind)) {
    const auto isForFace = [&](const WLoad* load) { return CanBeWindThroughOpenings(*load, static_cast<Side>(face)); };
    if (std::ranges::any_of(structure.loads, isForFace)) continue;
    behind.direction = face % 2;
    behind.depth = units.ToLength((high - low)[1 - face % 2]);
    behind.width = units.ToLength((high - low)[face % 2]);
    most = std::max(most, inside + ComputeWindPressure(wind, behind).pressure[0]);
  }
  return units.FromPressure(most);
}

// Checks the wind procedure. `narrow`: severity of the finding if the building is too
// high only in relation to its shorter side.
RunFindings Check(const WStructure& structure, const LayoutDesignSettings& settings, bool severalBlocks,
                  RunFinding::Severity narrow) {
  RunFindings findings;
  const WindConditions wind = GetWindConditions(structure, settings);
  const auto refuse = [&](const std::string& reason) {
    findings.push_back(
        {.code = FindingCode::KindRefused, .severity = Failure, .subject = "wind loads, because " + reason});
  };
  const std::string noValue = "a value is missing: ";
  const auto isUnknown = [](float value) { return value <= 0; };
  if (wind.IsDynamic() &&
      (std::ranges::any_of(wind.data.frequency, isUnknown) || std::ranges::any_of(wind.data.damping, isUnknown)))
    refuse(noValue + "frequency and damping of the building");
  std::string missing = FindMissingWindValue(wind);
  if (missing.empty() && IsOlder(wind.code)) missing = FindMissingOlderRoof(structure, wind);
  if (!missing.empty())
    missing = noValue + missing;
  else if (wind.code == WindCode::Nbc)
    missing = FindMissingSway(structure, settings, wind);
  if (!missing.empty()) refuse(missing);
  if (structure.blocks.GetSize() == 0) refuse("the building has no blocks");
  if (!findings.empty()) return findings;

  constexpr int open = 3;
  if (wind.IsEnvelope() && wind.code == WindCode::Asce && wind.data.openings == open) refuse("open building");
  if (wind.IsEnvelope() && structure.blocks.GetSize() > 1 && !severalBlocks) refuse("several blocks");

  if (wind.IsEnvelope() && wind.code == WindCode::Asce && NeedsWindTorsion(structure))
    findings.push_back(MakeFinding(FindingCode::WindTorsionMissing, Warning, {}));

  const auto heightKind = static_cast<WRoofHeight>(GetHeightKind(structure, settings));
  const float height = structure.blocks.GetHighestRoof(heightKind);
  const float greatest =
      IsCanada() ? ToInternalLength(20, Metric, Scale::Metre) : ToInternalLength(60, Imperial, Scale::Foot);
  if (wind.IsEnvelope() && height > greatest && !AreEqual(height, greatest))
    findings.push_back(MakeFinding(FindingCode::WindLimitExceeded, Failure, {height, greatest}));

  // The greatest permitted ratio of height to width. NBC 4.1.7.2: above 4 only the dynamic procedure holds, and above 6
  // no procedure does. Envelope procedures hold up to 1.
  const float limit = wind.IsEnvelope() ? 1 : wind.IsDynamic() ? 6 : 4;
  const FindingDetail ofLimit =
      wind.IsEnvelope() ? FindingDetail::HeightToWidthOfLowRise : FindingDetail::HeightToWidth;
  const auto compare = [&](float ratio, RunFinding::Severity severity, float most, FindingDetail detail) {
    const bool exceeds = ratio > most && !AreEqual(ratio, most);
    if (exceeds) findings.push_back(MakeFinding(FindingCode::WindLimitExceeded, severity, {ratio, most}, detail));
    return exceeds;
  };
  // Commentary I of NBC 2010 finds the low-rise method most suitable if the building is at most half as high as wide.
  const bool halfAsHigh = wind.IsEnvelope() && IsCanada() && !settings.IsNbcAtLeast(2015);
  // Compares the height of the building with its widths, and returns true if it reports a finding. Canada:
  // a Failure if the building is too high for its longer side, a finding of severity `narrow` if only for
  // its shorter side (NBC 4.1.7.6), and a Warning if only for its narrowest storey. US: a Failure if it is
  // too high for the least width (ASCE 7 26.2).
  const auto compareSides = [&](float tall, float longer, float shorter, float narrowest) {
    if (shorter <= 0 || (IsUSA() && !wind.IsEnvelope())) return false;
    const float ratio = tall / (IsCanada() ? longer : shorter);
    return compare(ratio, Failure, limit, ofLimit) || compare(tall / shorter, narrow, limit, ofLimit) ||
           compare(tall / narrowest, IsUSA() ? Failure : Warning, limit, ofLimit) ||
           (halfAsHigh && compare(ratio, Warning, 0.5f, FindingDetail::HalfAsHighAsWide));
  };
  // The low-rise figures of Canada compare the width with the mean roof height.
  const WRoofHeight ratioHeight = IsCanada() && wind.IsEnvelope() ? WRoofHeight::Mean : heightKind;
  if (!wind.IsEnvelope() || settings.wholeBuildingRatio) {
    const FaceDistances x = GetFaceDistances(structure, 0), y = GetFaceDistances(structure, 1);
    compareSides(structure.blocks.GetHighestRoof(ratioHeight), std::max(x.average, y.average),
                 std::min(x.average, y.average), std::min(x.smallest, y.smallest));
  } else {
    for (const WBlock* block : structure.blocks) {
      const auto [shorter, longer] = std::minmax({block->GetWidthX(), block->GetDepthY()});
      if (compareSides(block->GetRoofHeight(ratioHeight), longer, shorter, GetNarrowestStorey(*block))) break;
    }
  }

  // Warns if the building isn't a single box with a flat roof: the figures of NBC 4.1.7.5 show only such buildings.
  const auto doubt = [&](bool applies, FindingDetail detail) {
    if (applies) findings.push_back(MakeFinding(FindingCode::WindMethodDoubtful, Warning, {}, detail));
  };
  const bool ofBoxes = wind.code == WindCode::Nbc && !wind.IsEnvelope();
  doubt(ofBoxes && std::ranges::any_of(structure.blocks, [](const WBlock* block) { return !block->IsFlatRoof(); }),
        FindingDetail::SlopedRoofs);
  doubt(ofBoxes && structure.blocks.GetSize() > 1, FindingDetail::None);
  if (const float inside = FindWindThroughOpenings(structure, wind); inside > 0)
    findings.push_back(MakeFinding(FindingCode::WindMethodDoubtful, Warning, {inside},
                                   wind.code == WindCode::Nbc ? FindingDetail::OpenInStorms : FindingDetail::OpenSide));
  return findings;
}

}  // namespace

RunFindings CheckWindProcedure(const WStructure& structure, const LayoutDesignSettings& settings, bool severalBlocks) {
  return Check(structure, settings, severalBlocks, Warning);
}

RunFindings DoubtGeneratedWind(const WStructure& structure, const LayoutDesignSettings& settings, bool severalBlocks) {
  const auto isGenerated = [](const WLoad& load) {
    return load.GetLoadType() == WLoadType::WindShear && load.GetOrigin() == WLoadOrigin::Generated;
  };
  if (!structure.loads.FindMatch(isGenerated)) return {};
  RunFindings findings = Check(structure, settings, severalBlocks, Failure);
  std::erase_if(findings, [](const RunFinding& finding) {
    return finding.code == FindingCode::WindTorsionMissing ||
           (finding.severity != Warning && finding.code != FindingCode::WindLimitExceeded);
  });
  return findings;
}
