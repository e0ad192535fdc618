#pragma once
// The input of an analysis: one member and its loads. Lengths and forces are in stored units (US: inch and
// pound; Canada: millimetre and newton), angles in degrees, fire times in minutes. Files hold these records in
// packed form: member/records/PackedRecords.h.
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "analysis/SupportCodes.h"
#include "common/loads/LoadRecord.h"

// A beam, column or wall: one in the plan of concept mode, or the member that is analysed.
struct BEAM {
  std::string name;
  int level = NoSlot;  // floor level in the plan, from 0; NoSlot outside concept mode
  int group = NoSlot;
  int spanCount = 1;  // 1 to 6
  Cantilevers cantilevers = Cantilevers::None;
  int carryingArea = NoSlot;  // walls: the joist area that carries the wall
  int carryingEdge = 0;       // walls: edge of the carrying joist area, 0 to 3
  float slopeAngle = 0;
  // Rotation of the section about the axis of the member, such as that of a purlin by the slope of the roof.
  float orientationAngle = 0;
  float eccentricity = 0;  // columns: eccentricity of the axial loads
  // Locations of the nodes, from a common origin. For columns and walls, [1] is the height.
  std::array<float, 7> locations{};
  float startHeight = 0, endHeight = 0;  // heights of a wall at its start and end
  std::array<GRIDPOINT, 7> points{};
  std::vector<int> loads;  // concept mode: slots of the loads on this member during a design run
  // End conditions and loaded face are only for columns.
  EndConditions endConditions = EndConditions::Pinned;
  LoadedFace loadedFace = LoadedFace::Width;

  bool operator==(const BEAM&) const = default;
};

// Properties of a load combination. The functions that make combinations set them; names and reports use them.
struct FLAGS {
  bool hasLs = false;  // live storage acts (Canada)
  bool hasL = false;
  bool hasD = false;
  bool hasS = false;
  bool hasW = false;
  bool hasLr = false;  // roof live acts (US)
  bool hasImpact = false;
  bool hasE = false;
  bool isConcPosition = false;  // combination for one position of the moving live load
  bool hasH = false;            // earth pressure acts
  bool hasDs = false;           // soil acts, or live storage in the US
  bool livePatterned = false;
  bool snowHalfPattern = false;  // spans without the pattern load carry half the snow
  bool deadPass09 = false;       // combination with 0.9 D (Canada)
  bool factor05S = false;
  bool factor05W = false;
  bool factor075S = false;
  bool factor075 = false;  // all loads except dead load have an additional factor of 0.75
  bool factor0667D = false;
  bool factor06D = false;
  bool factor09D = false;
  bool factor07E = false;
  bool factor0715E = false;
  bool factor05D = false;
  bool factor07W = false;  // wind load has an additional factor of 0.7 (components and cladding)
  bool factor06W = false;
  bool isFire = false;
  bool noDeflectionUs = false;

  // True if no creep occurs, since wind or impact acts only for a short time.
  bool IsShortTerm() const { return hasW || hasImpact; }
  bool operator==(const FLAGS&) const = default;
};
