#pragma once
// The input of an analysis: one member and its loads. Lengths and forces in stored units (US inch and pound, Canada
// millimetre and newton), angles in degrees, fire times in minutes. Files hold them packed:
// member/records/PackedRecords.h.
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "analysis/SupportCodes.h"
#include "common/loads/LoadRecord.h"

// A beam, column or wall of the plan, and the one member record of an analysis.
struct BEAM {
  std::string name;
  int level = NoSlot;  // plan level from 0; NoSlot outside concept mode
  int group = NoSlot;
  int spanCount = 1;  // 1 to 6
  Cantilevers cantilevers = Cantilevers::None;
  int carryingArea = NoSlot;  // walls: joist area that carries the wall
  int carryingEdge = 0;       // walls: its edge, 0 to 3
  float slopeAngle = 0;
  float orientationAngle = 0;            // rotation of the section; joists of a sloped area: the cross slope
  float eccentricity = 0;                // columns: of the axial loads
  std::array<float, 7> locations{};      // running distance of each support point; columns and walls: [1] is the height
  float startHeight = 0, endHeight = 0;  // walls
  std::array<GRIDPOINT, 7> points{};
  std::vector<int> loads;                               // plan: slots of the attached loads during a design run
  EndConditions endConditions = EndConditions::Pinned;  // columns, as the next
  LoadedFace loadedFace = LoadedFace::Width;
};

// The switches of one load combination. Filled by the generators, read by name.
struct FLAGS {
  bool hasLs = false;  // live storage acts (Canada)
  bool hasL = false;
  bool hasD = false;
  bool hasS = false;
  bool hasW = false;
  bool hasLr = false;  // roof live acts (US)
  bool hasImpact = false;
  bool hasE = false;
  bool isConcPosition = false;  // a position of the moving live load
  bool hasH = false;            // earth pressure acts
  bool hasDs = false;           // soil, or US live storage
  bool livePatterned = false;
  bool snowHalfPattern = false;  // the other spans carry half the snow
  bool deadPass09 = false;       // 0.9 D pass (Canada)
  bool factor05S = false;
  bool factor05W = false;
  bool factor075S = false;
  bool factor075 = false;  // all but dead x 0.75
  bool factor0667D = false;
  bool factor06D = false;
  bool factor09D = false;
  bool factor07E = false;
  bool factor0715E = false;
  bool factor05D = false;
  bool factor07W = false;  // wind x a further 0.7 (components and cladding)
  bool factor06W = false;
  bool isFire = false;
  bool noDeflectionUs = false;

  // No creep under these: wind or impact acts.
  bool IsShortTerm() const { return hasW || hasImpact; }
  bool operator==(const FLAGS&) const = default;
};
