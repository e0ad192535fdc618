#pragma once
// What lives for one design of one member and is handed to the checks.
#include <map>
#include <memory>
#include <vector>

#include "analysis/Results.h"
#include "common/materials/MaterialRecords.h"
#include "common/settings/AnalysisSettings.h"
#include "common/settings/GravityDesignSettings.h"
#include "member/design/MemberDesignData.h"
#include "member/design/ModificationFactors.h"

class WMember;
class WLMaterialData;

// Copies of the catalogue's records that one candidate is checked with. `section` is that of one ply; a check that works
// with the whole member asks section.ForPlies(plies).
struct Candidate {
  int plies = 1;
  DBMaterial material;
  DBSpecies species;
  DBGrade grade;
  DBSection section;
  ModificationFactors factors;
};

// The load-duration factors that the Canadian checks used, for the report. Rows are spans, in the last column supports.
struct KdFactors {
  enum Column { Shear = 0, PositiveMoment = 1, NegativeMoment = 2, Axial = 3, Bearing = 4 };
  struct Cell {
    float factor = -1;          // -1 not set
    float longShortRatio = -1;  // long-term to short-term load behind it
  };
  int reportNumber = -1;
  bool fromRatio = false;
  std::vector<std::array<Cell, 5>> rows;
};

struct DesignRun {
  const WMember* member = nullptr;
  const WLMaterialData* catalogue = nullptr;
  const WAnalysis* analysis = nullptr;
  WGravityDesignSettings gravity;
  WAnalysisSettings settings;
  float maximumRatio = 1.005f;  // a check passes up to here; 1.0005 with strict ratios
  int designsFound = 0;         // candidates that passed before this one

  // By entry and span; written by the shear and bending checks, read by web-hole and bearing checks.
  std::vector<std::vector<float>> shearCapacity, momentResistance;
  std::map<int, KdFactors> durationFactors;  // by entry; Canada

  bool Exceeds(float ratio) const { return ratio > maximumRatio; }
};

// Largest bending ratio of one call with the factors behind it, for the combined check.
struct GoverningBending {
  float ratio = 0;
  float moment = 0, resistance = 0, durationFactor = 1, stabilityFactor = 1;
  int entry = -1, span = -1;
};

// The two standards behind one way of asking. A check reads run and candidate, looks at one entry of the analysis and
// one span, and writes its own record in `results`. It returns whether the candidate passes.
class DesignRules {
 public:
  virtual ~DesignRules() = default;
  virtual ModificationFactors ComputeFactors(const DesignRun& run, const Candidate& candidate) const = 0;
  virtual bool CheckBending(DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results,
                            GoverningBending& governing) const = 0;
  virtual bool CheckShear(DesignRun& run, const Candidate& candidate, int entry, int span,
                          MemberDesignData& results) const = 0;
  virtual bool CheckDeflection(DesignRun& run, const Candidate& candidate, int entry, int span,
                               MemberDesignData& results) const = 0;
  virtual bool CheckCombined(DesignRun& run, const Candidate& candidate, int entry, int span,
                             const GoverningBending& governing, MemberDesignData& results) const = 0;
  virtual bool CheckBearing(DesignRun& run, const Candidate& candidate, int entry, MemberDesignData& results) const = 0;
};

const DesignRules& TQRRules();
const DesignRules& CSARules();
const DesignRules& CurrentRules();  // of the running region
