#pragma once
// A floor assembly: what lies above and below a row of joists and makes the floor stiffer and heavier than they are
// alone. Stored lengths; stiffnesses in N and mm, since only the Canadian vibration method asks for them.
#include <optional>
#include <string>
#include <vector>

#include "member/model/WProduct.h"
#include "member/results/MemberCodes.h"

class CArchive;
struct CRuntimeClass;

// Per unit of width. Bending in N.mm2/mm, axial in N/mm.
struct LayerStiffness {
  float EIAcross = 0, EIAlong = 0;  // of the joists
  float EAAcross = 0, EAAlong = 0;
};

enum class SubfloorKind : int { CSPlywood = 0, DFPlywood = 1, OSB = 2 };
enum class BracingType : int { None = 0, Blocking = 1, Bridging = 2 };

struct WSubfloor {
  SubfloorKind kind = SubfloorKind::CSPlywood;
  float thickness = 0;
  PanelAttachment fastening = PanelAttachment::Nailed;

  int GetThicknessIndex() const;          // in the list of its kind, -1 thinner than all
  int GetStandardThicknessIndex() const;  // among 19/32 to 1 in, of the firms' tables; -1 thinner than all
  bool IsThickerThanFiveEighths() const;
  LayerStiffness GetStiffness() const;
  float GetFastenerStiffness() const;  // N/mm per mm
  std::string Describe(bool withKind, bool sheathing, bool withThickness) const;
  bool operator==(const WSubfloor& other) const;
};

struct WBracing {
  BracingType type = BracingType::Blocking;
  int rows = 1;
  float endOffset = 0;     // the bracing is lower than the joist by this
  bool doubleRow = false;  // of a single row: one on either side of midspan
  bool strapping = false;  // at the rows

  std::string Describe(float joistDepth) const;  // empty without bracing
  bool operator==(const WBracing& other) const;
};

struct WConcrete {
  float strength = 0, thickness = 0;  // thickness 0: none

  float GetModulus() const;  // MPa, 0 below the weakest of the list
  float GetEI() const;
  float GetEA() const;
  std::string Describe() const;
  bool operator==(const WConcrete& other) const;
};

struct WStrapping {
  std::string material, species, grade, materialFile;  // no material: the first board of the catalogue
  float width = 1, depth = 4;                          // nominal, inches
  bool present = false;
  float spacing = 0;
  int strongbackRows = 0;
  bool strongback2x6 = false;  // else 2 x 4

  IProduct GetProduct() const;
  std::string Describe(bool atBracing, BracingType bracingType) const;
  bool operator==(const WStrapping& other) const;
};

struct WCeiling {
  float thickness = 0;  // gypsum; 0 none

  int GetPlyCount() const;
  LayerStiffness GetStiffness() const;  // EA the same both ways
  float GetFastenerStiffness(float strapSpacing) const;
  std::string Describe() const;
  bool operator==(const WCeiling& other) const;
};

// The joists of a floor, as far as they decide how stiff it is. N and mm.
struct FloorJoists {
  float span = 0, spacing = 0, depth = 0;
  int spanCount = 1;     // without cantilevers
  float EI = 0, EA = 0;  // of one joist
  float area = 0;        // of the joist with its web turned into flange: bracing is taken as high and wide
  float flangeWidth = 0, flangeThickness = 0;
  bool bracedOverDepth = false;  // products whose bracing fills the depth of the joist
  // Joists with a large opening: strongbacks stand beside it.
  struct Opening {
    float position = 0, uprightWidth = 0, uprightSpacing = 0;
  };
  std::optional<Opening> opening;
  int codeEdition = 0;  // year of CSA O86
};

struct WFloor {
  WFloor();

  std::string name;  // its key in the library
  WSubfloor subfloor;
  WBracing bracing;
  WConcrete topping;
  WStrapping strapping;
  WCeiling ceiling;
  float factor = 1;
  bool standard = false;  // of a firm's fixed list
  float deflectionLimit = 360, liveLoad = 40, deadLoad = 15;
  int spanCode = 2;  // of the fixed list: 0 simple, 1 multiple

  // The same floor for vibration: loads, limit and span condition do not count.
  bool IsEqual(const WFloor& other) const;
  std::string GetNameHead() const;  // up to the first blank; empty without one
  std::string GetNameTail() const;  // behind it; the whole name without one
  std::string Describe(float joistDepth, bool multiLine) const;

  // The stiffness of one joist with its part of the floor, acting together.
  float GetSystemEI(const FloorJoists& joists) const;
  // The part of a load at midspan that the joist below it carries.
  float GetLoadFraction(const FloorJoists& joists, float systemEI) const;
  bool HasStiffenedUnderside() const;

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};

// Lent to an archive whose floors are not of the running edition's form.
struct FloorLayout {
  bool strongbacks = false;  // are stored
};

class WFloorArray : public std::vector<WFloor> {
 public:
  using std::vector<WFloor>::vector;
  WFloor& AddDefaultFloor();
  const WFloor* Find(const std::string& floorName) const;  // null when missing
};

// The library of floor assemblies of the program.
WFloorArray& GetFloorAssemblies();
