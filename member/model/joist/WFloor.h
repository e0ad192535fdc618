#pragma once
// A floor assembly: the layers above and below a row of joists, which make the floor stiffer and heavier. Lengths are
// in stored units. Stiffnesses are in N and mm, since only the Canadian vibration method uses them.
#include <optional>
#include <string>
#include <vector>

#include "member/model/WProduct.h"
#include "member/results/MemberCodes.h"

class CArchive;
struct CRuntimeClass;

// Stiffness per unit of width: EI in N.mm2/mm, EA in N/mm.
struct LayerStiffness {
  float EIAcross = 0, EIAlong = 0;  // perpendicular to the joists, and parallel to them
  float EAAcross = 0, EAAlong = 0;
};

enum class SubfloorKind : int { CSPlywood = 0, DFPlywood = 1, OSB = 2 };
enum class BracingType : int { None = 0, Blocking = 1, Bridging = 2 };

struct WSubfloor {
  SubfloorKind kind = SubfloorKind::CSPlywood;
  float thickness = 0;
  PanelAttachment fastening = PanelAttachment::Nailed;

  int GetThicknessIndex() const;          // index in the list of panels of this kind; -1: thinner than all
  int GetStandardThicknessIndex() const;  // index among six thicknesses from 19/32 to 1 in; -1: thinner than all
  bool IsThickerThanFiveEighths() const;
  LayerStiffness GetStiffness() const;
  float GetFastenerStiffness() const;  // N per mm of slip, for each mm of joist
  std::string Describe(bool withKind, bool sheathing, bool withThickness) const;
  bool operator==(const WSubfloor& other) const;
};

struct WBracing {
  BracingType type = BracingType::Blocking;
  int rows = 1;
  float endOffset = 0;     // depth of the joist minus depth of the bracing; shallower bracing is less stiff
  bool doubleRow = false;  // a single row of bracing is doubled: one on either side of midspan
  bool strapping = false;  // straps run along the rows of bracing

  std::string Describe(float joistDepth) const;  // empty without bracing
  bool operator==(const WBracing& other) const;
};

struct WConcrete {
  float strength = 0, thickness = 0;  // thickness 0: no topping

  float GetModulus() const;  // MPa; 0 if the concrete is weaker than all listed
  float GetEI() const;
  float GetEA() const;
  std::string Describe() const;
  bool operator==(const WConcrete& other) const;
};

struct WStrapping {
  std::string material, species, grade, materialFile;  // empty: the first board of the catalogue
  float width = 1, depth = 4;                          // nominal, inches
  bool present = false;
  float spacing = 0;
  int strongbackRows = 0;
  bool strongback2x6 = false;  // false: 2 x 4

  IProduct GetProduct() const;
  std::string Describe(bool atBracing, BracingType bracingType) const;
  bool operator==(const WStrapping& other) const;
};

struct WCeiling {
  float thickness = 0;  // of the gypsum board; 0: no ceiling

  int GetPlyCount() const;
  LayerStiffness GetStiffness() const;  // stiffness of the gypsum board, per width
  float GetFastenerStiffness(float strapSpacing) const;
  std::string Describe() const;
  bool operator==(const WCeiling& other) const;
};

// The values of the joists on which the stiffness of a floor depends, in N and mm.
struct FloorJoists {
  float span = 0, spacing = 0, depth = 0;
  int spanCount = 1;     // without cantilevers
  float EI = 0, EA = 0;  // of one joist
  // Area of the joist's section in mm2, with its web converted to flange material. The bracing between the joists is
  // assumed to have the same area, from which its stiffness is calculated.
  float area = 0;
  float flangeWidth = 0, flangeThickness = 0;
  bool bracedOverDepth = false;  // true for products whose bracing is as deep as the joist
  // A large opening in the joists, with strongbacks next to it.
  struct Opening {
    float position = 0, uprightWidth = 0, uprightSpacing = 0;
  };
  std::optional<Opening> opening;
  int codeEdition = 0;  // year of CSA O86
};

struct WFloor {
  WFloor();

  std::string name;  // identifies the floor in the library
  WSubfloor subfloor;
  WBracing bracing;
  WConcrete topping;
  WStrapping strapping;
  WCeiling ceiling;
  float factor = 1;
  bool standard = false;  // from the fixed list of a firm
  float deflectionLimit = 360, liveLoad = 40, deadLoad = 15;
  int spanCode = 2;  // spans that the floor is meant for: 0 simple, 1 multiple, 2 not stated

  // True if both floors are equal for the vibration check: loads, deflection limit and span condition don't count.
  bool IsEqual(const WFloor& other) const;
  // The name of a standard floor consists of its number, a blank, and a description of its underside. These functions
  // return the first and the second part. Without a blank, all of the name is the second part.
  std::string GetNameHead() const;
  std::string GetNameTail() const;
  std::string Describe(float joistDepth, bool multiLine) const;

  // Returns the EI of one joist that acts together with its part of the floor.
  float GetSystemEI(const FloorJoists& joists) const;
  // Returns the share of a load at midspan that the joist below it carries.
  float GetLoadFraction(const FloorJoists& joists, float systemEI) const;
  bool HasStiffenedUnderside() const;

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

// Tells an archive how its floor assemblies are stored. It is needed for files whose floors may contain other values
// than those of the running edition.
struct FloorLayout {
  bool strongbacks = false;  // true: the archive holds the strongbacks
};

class WFloorArray : public std::vector<WFloor> {
 public:
  using std::vector<WFloor>::vector;
  WFloor& AddDefaultFloor();
  const WFloor* Find(const std::string& floorName) const;  // null if there is none
};

// Returns the program's library of floor assemblies.
WFloorArray& GetFloorAssemblies();
