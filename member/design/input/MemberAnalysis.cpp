#include "member/design/input/MemberAnalysis.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "member/checks/floor/FloorComposite.h"
#include "member/checks/openings/WebHoles.h"
#include "member/design/input/FireExposure.h"
#include "member/model/DesignCases.h"
#include "member/model/EditionMembers.h"
#include "member/model/PanelStrip.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/model/joist/DepthProfile.h"
#include "platform/core/Text.h"

namespace {

constexpr int NameLength = 15;

BEAM MakeBeamRecord(const WMember& member) {
  BEAM beam;
  beam.name = LeftCharacters(member.data.description, NameLength);
  beam.spanCount = member.GetSpanCount();
  beam.cantilevers = member.GetCantilevers();
  beam.slopeAngle = member.data.slopeAngle;
  beam.orientationAngle = member.data.orientationAngle;
  beam.locations = member.ComputeDesignSupportLocations(!member.IsColumnLike());
  if (member.column) {
    beam.endConditions = member.column->endConditions;
    beam.loadedFace = member.column->loadedFace;
  }
  return beam;
}

bool HasCladdingWind(const WMember& member, const WAnalysisSettings& settings) {
  if (!IsUSA() || (settings.DesignCode != BuildingCode::IBC && settings.DesignCode != BuildingCode::ASCE)) return false;
  return std::ranges::any_of(member.data.loads, &WLoad::IsCCMarked);
}

AnalysisCustomerOptions DescribeOptions(const WMember& member, const WGravityDesignSettings& gravity) {
  const CustomerOptions& customer = GetEdition();
  AnalysisCustomerOptions options;
  options.diagonalEdgesOfRoundHoles = IsPemroseLamDryBeam(member);
  options.edgesOfRoundHoles = customer.edgesOfRoundHoles || options.diagonalEdgesOfRoundHoles;
  options.partialLoadingAtHoles = customer.partialLoadingAtHoles;
  options.shearShareOfConcentratedLoad = customer.shearShareOfConcentratedLoad;
  options.concentratedLoadDuration = customer.concentratedLoadDuration;
  options.standard = IsCanada() ? OXRDesignCode::CSA : OXRDesignCode::TQR;
  if (IsCanada()) {
    options.o86Edition = gravity.O86Version;
    options.nbcEdition = gravity.NBCversion;
  } else {
    options.asceEdition = gravity.ASCEEdition;
  }
  return options;
}

// Describes an I-joist of changing depth. Its stiffness at each place, including the sheathing, is a multiple of the
// stiffness of its shallowest section; its weight is a multiple of its mean weight.
void DescribeTaper(const WMember& member, const WGravityDesignSettings& gravity, AnalysisInput& input) {
  constexpr int stations = 100;  // places in each span, each checked with the section that the joist has there
  const DepthProfile depths(member);
  if (!depths.IsListed()) return;
  const CompositeFloor floor = GetCompositeFloor(member, gravity);
  const int plies = member.data.builtUpFastener == BuiltUpFastener::NoPlies ? 1 : std::max(member.data.plies[0], 1);
  const auto EI = [&](const DBSection& section) {
    return section.EI * GetCompositeGainOfIJoist(floor, section, plies, member.GetSpacing());
  };
  const std::vector<float> breaks = depths.GetBreaks();
  const SectionEntry least =
      depths.SectionAtLocation(std::ranges::min(breaks, {}, [&](float share) { return depths.GetDepthAt(share); }));
  const float weight = depths.GetMeanWeight();
  const auto multiple = [](float value, float of) { return of > 0 ? value / of : 1; };
  for (const float share : breaks) {
    const SectionEntry section = depths.SectionAtLocation(share);
    input.taper.push_back({share, multiple(EI(section), EI(least)), multiple(section.K, least.K),
                           multiple(depths.GetWeightAt(share), weight)});
  }
  input.stationsPerSpan = stations;
}

}  // namespace

bool IsDesignedForConcentratedLoad(const WMember& member, const WAnalysisSettings& settings) {
  if (!settings.DesignForConcentratedLoad || member.IsColumnLike()) return false;
  switch (member.data.usage) {
    case Usage::FloorJoist:
    case Usage::FloorPanel:
    case Usage::RoofPanel: return true;
    case Usage::RoofJoist: return IsCanada();
    case Usage::Beam:
    case Usage::RoofBeam: return GetEdition().concentratedLiveLoadOnBeams;
    default: return false;
  }
}

AnalysisInput DescribeAnalysis(const WMember& member, const DesignSettings& settings) {
  const WMemberData& data = member.data;
  AnalysisInput input;
  input.beam = MakeBeamRecord(member);
  if (data.continuousSupport && member.IsBeamWithGlobalOption()) input.areaLoadFactor = data.areaLoadFraction;
  for (const WLoad* load : data.loads) {
    LOAD& record = input.loads.emplace_back(load->MakeRecord());
    record.eitherSide = load->HasAutoEccentricity();
    if (HasNoWidth(member, *load)) {
      const float widths = GetUnitWidth() / GetWidthUnderPointLoads();
      record.startMagnitude *= widths;
      record.endMagnitude *= widths;
    }
    if (load->GetDistribution() != WDistribution::Area || !load->IsTrapezoidal()) continue;
    // The analysis multiplies uniform area loads by `areaLoadFactor`, but not line loads. A varying area load is passed
    // to it as a line load, so it is multiplied here.
    record.startMagnitude *= input.areaLoadFactor;
    record.endMagnitude *= input.areaLoadFactor;
  }
  input.bearingLoads = member.SplitEndLoads(input.loads, settings.analysis);
  for (int node = 1; node < member.GetSpanCount(); ++node)
    if (member.HasNotchAt(node)) input.notchedNodes.push_back(node);
  input.usage = data.usage;
  input.conceptMode = settings.conceptMode;
  input.settings = AnalysisSettings(settings.analysis);
  input.settings.designForConcentratedLoad = IsDesignedForConcentratedLoad(member, settings.analysis);
  input.settings.concentratedLiveStorage = member.HasReplacingConcentratedLiveLoad();
  // Older files store the treatment with fire retardant only as its strength factor.
  const bool weakened = data.fireRetardantFactor > 0 && data.fireRetardantFactor < 1;
  const bool treated =
      data.treatment != Treatment::None || data.useFireRetardantFactor || weakened || CountsAsPreserved(member);
  if (IsUSA()) input.settings.LimitLoadDurationForTreatedWood(treated, data.incised, settings.gravity.IsLRFD());
  input.settings.lrfdUsePt5Live = input.settings.lrfdUsePt5Live && member.AllowsHalfLiveLoad();
  input.options = DescribeOptions(member, settings.gravity);
  input.options.fireCombinations = DescribeFire(member, settings.gravity).method == FireMethod::ResidualSection;
  input.procedure = settings.gravity.Procedure;
  input.importance = data.importanceCategory;
  input.liveStorage = data.liveStorageKind;
  input.componentsAndCladding = HasCladdingWind(member, settings.analysis);
  input.liveLoadsAreConstruction = data.liveLoadsAreConstruction;
  input.roofLiveLoadsAreConstruction = data.roofLiveLoadsAreConstruction;
  input.sidesDiffer = member.GetMaterialType() == MaterialType::Glulam;
  input.checksWholeLoad = member.GetMaterialType() == MaterialType::Glulam && !member.IsColumnLike();
  input.warnOfShearInSpan =
      UsesEditionIJoistData(member.GetMaterialType()) && member.iJoist.reinforcement.kind != ReinforcementKind::None;
  input.reduceStiffnessAtOpenings = IsIndustrialSpecies(member) && !AreOpeningsSmall(member);
  input.selfWeight = settings.analysis.ManualSelfWeight ? 0 : settings.ownWeightPart;
  if (HasChangingDepth(member)) DescribeTaper(member, settings.gravity, input);
  return input;
}

WAnalysis AnalyzeMember(const WMember& member, const DesignSettings& settings) {
  return AnalysisEngine(DescribeAnalysis(member, settings)).AnalyzeBeamUnderGeneratedLoads();
}
