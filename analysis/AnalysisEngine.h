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

// What a node holds.
enum class NodeSupportType : int {
  Free = 0,
  Pinned = 1,       // along and across the member
  Roller = 2,       // across it
  Fixed = 3,        // all
  FixedRoller = 4,  // across it and the rotation
  Rotation = 5,
};

// A section of a member whose depth changes, as multiples of the stiffnesses and the own weight that the input gives.
struct TaperedSection {
  float share = 0;  // of the member's length
  float bendingStiffness = 1, shearStiffness = 1, weight = 1;
};

struct AnalysisInput {
  BEAM beam;
  std::vector<LOAD> loads;
  std::vector<LOAD> bearingLoads;  // what stands on a bearing or beyond the outer supports; goes into the closest
  std::vector<NodeSupportType> supports;  // one for each node; empty: BuildNodeSupportTypes

  Usage usage = Usage::Beam;
  bool conceptMode = false;

  AnalysisSettings settings;
  AnalysisCustomerOptions options;
  DesignProcedure procedure = DesignProcedure::ASD;                            // US
  ImportanceCategory importance = ImportanceCategory::Normal;                  // Canada
  SustainedLiveSource liveStorage = SustainedLiveSource::StorageAndEquipment;  // Canada
  bool componentsAndCladding = false;  // IBC and ASCE: a wind load on components, 0.7 of which counts in deflections
  bool liveLoadsAreConstruction = false, roofLiveLoadsAreConstruction = false;  // US: their duration factor

  float areaLoadFactor = 1;  // on area loads: reactions of joists that run over the member
  float selfWeight = 1;      // per length, in combination 0; 0 when the member's own weight is left out
  // Canada, for the choice of loaded spans:
  float sectionWeight = 0;       // the true one, per length; 0: the section is still sought
  bool checksWholeLoad = false;  // glulam beams: all that they carry, against Wr

  // Deflections are given for this EI: those of a section are deflection x spanStiffness / its EI. 0: 1e16 N mm².
  float referenceStiffness = 0;
  // Given when shear deformation counts: EI, and GA over the form factor of the section.
  float bendingStiffness = 0, shearStiffness = 0;
  float bendingStiffnessInFire = 0, shearStiffnessInFire = 0;  // under the combinations for a fire; 0: the same
  bool reduceStiffnessAtOpenings = false;

  float depthAtStart = 0;             // results stand at this distance from the supports; 0: none
  std::vector<TaperedSection> taper;  // from the first node to the last, linear between them; empty: prismatic

  bool sidesDiffer = false;        // columns: bent one way they are stronger than bent the other way
  bool loadsAreCut = false;        // beside an opening: whole spans have them, or none
  bool warnOfShearInSpan = false;  // reinforced I-joists: opposing loads can put the largest shear between supports

  int stationsPerSpan = 24;  // equal parts of a span between which results stand, beside the edges of loads
  int deflectionPointsPerSpan = 25;
};

class AnalysisEngine {
 public:
  explicit AnalysisEngine(AnalysisInput input) : input(std::move(input)) {}

  // Strength results and service deflections of every combination. Changes nothing outside, so that engines may run
  // side by side. An analysis that fails holds its reason and no results.
  WAnalysis AnalyzeBeamUnderGeneratedLoads() const;

  AnalysisInput input;
};

// Beams stand on every node but a cantilever's end; columns by their end conditions.
std::vector<NodeSupportType> BuildNodeSupportTypes(const BEAM& beam, Usage usage);
