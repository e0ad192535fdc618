#pragma once
// Analysis of one continuous member under all load combinations of the chosen code.
//   AnalysisInput input;
//   input.beam = …; input.loads = …;
//   WAnalysis analysis = AnalysisEngine(input).AnalyzeBeamUnderGeneratedLoads();
//   if (analysis.Failed()) … analysis.errors
#include <utility>
#include <vector>

#include "analysis/AnalysisOptions.h"
#include "analysis/AnalysisRecords.h"
#include "analysis/AnalysisResults.h"
#include "common/materials/MaterialCodes.h"
#include "common/settings/GravityDesignSettings.h"

// The movements that a support prevents.
enum class NodeSupportType : int {
  Free = 0,
  Pinned = 1,       // prevents movement along and perpendicular to the member
  Roller = 2,       // prevents movement perpendicular to the member
  Fixed = 3,        // prevents all movements and rotation
  FixedRoller = 4,  // prevents movement perpendicular to the member, and rotation
  Rotation = 5,
};

// A cross-section of a member whose depth changes. Its stiffnesses and own weight are multiples of those in the input.
struct TaperedSection {
  float share = 0;  // position as a share of the member's length
  float bendingStiffness = 1, shearStiffness = 1, weight = 1;
  bool operator==(const TaperedSection&) const = default;
};

// All that the results depend on, except for the country and the units of the program. While a member is designed,
// equal inputs share one analysis. So what an analysis reads has to be in here, and `operator==` has to compare it.
struct AnalysisInput {
  BEAM beam;
  std::vector<LOAD> loads;
  std::vector<LOAD> bearingLoads;  // loads over a bearing or beyond the outer supports: the next support carries them
  std::vector<NodeSupportType> supports;  // one for each node; empty: as BuildNodeSupportTypes finds them

  Usage usage = Usage::Beam;
  bool conceptMode = false;

  AnalysisSettings settings;
  AnalysisCustomerOptions options;
  DesignProcedure procedure = DesignProcedure::ASD;            // US: ASD or LRFD
  ImportanceCategory importance = ImportanceCategory::Normal;  // Canada: importance of the building
  // Canada: the kind of live storage, which decides about the load factors of storage.
  SustainedLiveSource liveStorage = SustainedLiveSource::StorageAndEquipment;
  // IBC, ASCE: true if the member carries wind on components and cladding, of which 0.7 counts for deflections.
  bool componentsAndCladding = false;
  // US: true if these loads get the duration factor for construction loads.
  bool liveLoadsAreConstruction = false, roofLiveLoadsAreConstruction = false;

  // Factor on area loads: a joist that continues over the member gives it more load than two simple joists.
  float areaLoadFactor = 1;
  // Own weight per length that loads the member in the first entry of WAnalysis::results. 0: the own weight is ignored.
  float selfWeight = 1;
  // Canada: the search for the worst loaded spans needs the next two values.
  float sectionWeight = 0;  // actual own weight per length; 0: the section isn't known yet
  // Glulam beams: true if the total load Wf is also checked against the resistance Wr of the whole beam, O86 7.5.7.
  bool checksWholeLoad = false;

  // Results give the deflections of a member with this EI; those of each section follow from its own EI. 0: 1e16 N mm².
  float referenceStiffness = 0;
  // Set these if shear deformation counts: EI, and GA divided by the form factor of the section.
  float bendingStiffness = 0, shearStiffness = 0;
  float bendingStiffnessInFire = 0, shearStiffnessInFire = 0;  // EI and GA in combinations for a fire; 0: unchanged
  bool reduceStiffnessAtOpenings = false;

  // Depth of the member. Results are also given at this distance from the supports,
  // where shear is checked. 0: no such results.
  float depthAtStart = 0;
  // Interior nodes where the member is notched. The moving load stops at more places around them.
  std::vector<int> notchedNodes;
  // Cross-sections of a tapered member, in order from the first node to the last. Values between them
  // are interpolated. Empty: constant depth.
  std::vector<TaperedSection> taper;

  bool sidesDiffer = false;  // columns: the strength differs between bending to one side and to the other
  // True if the loads end at an opening, to load only one side of it. They still count as loads on whole spans.
  bool loadsAreCut = false;
  bool warnOfShearInSpan = false;  // reinforced I-joists: warns if the greatest shear isn't at a support

  // Number of equal parts of each span. Results are given at their ends, and where loads start or end.
  int stationsPerSpan = 24;
  int deflectionPointsPerSpan = 25;

  bool operator==(const AnalysisInput&) const = default;
};

class AnalysisEngine {
 public:
  explicit AnalysisEngine(AnalysisInput input) : input(std::move(input)) {}

  // Finds the design forces and service deflections for each combination. Changes nothing outside, so several engines
  // can run in parallel. A failed analysis has error messages and no results.
  WAnalysis AnalyzeBeamUnderGeneratedLoads() const;

  // The same in two steps. The second one adds results for loads on only one side of each opening. It takes most of the
  // time, and only the checks of openings need it.
  WAnalysis AnalyzeCombinations() const;
  bool HasPartialLoading() const;  // false: there is nothing to add, as the member has no openings
  void AddPartialLoading(WAnalysis& analysis) const;

  AnalysisInput input;
};

// Returns the type of support at each node. Beams have a support at each node except the free ends of cantilevers; the
// supports of columns follow their end conditions.
std::vector<NodeSupportType> BuildNodeSupportTypes(const BEAM& beam, Usage usage);
