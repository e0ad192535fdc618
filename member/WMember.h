#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "analysis/Results.h"
#include "building/geometry/WLine.h"
#include "building/geometry/WLoadArray.h"
#include "member/MemberCodes.h"
#include "member/WFireDesign.h"
#include "member/WIJoist.h"
#include "member/WProduct.h"

class WMember;
class WSupportingMember;

struct WNotch {
  NotchKind kind = NotchKind::None;
  int reference = 0;  // only kept
  float length = 0, depth = 0;
  float position1 = 0, position2 = 0;
  int support = -1;
  bool tapered = false;
  bool lengthIsBearing = false;
};

// What the user chose.
struct WMemberData {
  WProduct product;
  DatabaseType databaseType = DatabaseType::None;
  Usage usage = Usage::None;
  std::string description;
  SpecialKind specialKind = SpecialKind::Ordinary;
  bool customSize = false;  // the size was typed and is not in the catalogue
  int sectionOccurrence = 0;
  int topLevel = 1, bottomLevel = 1;
  int level = 1, bearingLevel = 1;
  int spanCount = 0;
  float slopeAngle = 0, orientationAngle = 0;
  float secondSlope = 0, ridgeDepth = 0, ridgeLocation = 0;  // ridged joists
  BuiltUpFastener builtUpFastener = BuiltUpFastener::NoPlies;
  struct Range {
    float from = 0, to = 0;  // 0 open
    bool operator==(const Range&) const = default;
  };
  std::array<int, 2> plies{AnyPlies, AnyPlies};
  Range width, depth, third;  // steel: `width` holds depths, `depth` masses
  bool dryService = true;
  int temperature = 0;  // US: 0 up to 100 F, 1 up to 125 F, 2 up to 150 F
  Treatment treatment = Treatment::None;
  bool incised = false;
  LoadSharing loadSharing = LoadSharing::None;
  float incisingFactorMOE = 0.95f, incisingFactorStrength = 0.8f;
  float fireRetardantFactor = 1;
  bool useFireRetardantFactor = false;
  bool nonEdgeBonded = true;
  int wane = 0;  // 0 none, 1 one side, 2 both sides
  float liveDeflectionLimit = 360, totalDeflectionLimit = 240, permanentDeflectionLimit = 360;  // x of L/x
  float absoluteDeflectionLimit = 0;
  bool useAbsoluteLimit = false;
  bool cambered = false;
  float creepShare = 0;  // percent of live load that is sustained
  PanelOrientation outerLayerOrientation = PanelOrientation::AcrossSpan;
  bool vibrationIncrease = false;  // CLT floors of two spans and more
  bool vibrationDesign = false;
  float laminationWidth = 1;
  bool hasLaminationWidth = false, useMemberWidth = false;
  PlyConnector connector = PlyConnector::None;
  int connectorSize = 0;
  bool staggeredRows = false;
  bool sheathedBothSides = false;
  bool liveLoadsAreConstruction = false, roofLiveLoadsAreConstruction = false;
  bool continuousSupport = false;  // area loads from continuous joists
  int spanCase = 0;
  float spanRatio = 1, areaLoadFraction = 1;
  int importanceCategory = 1;  // 0 low, 1 normal, 2 high, 3 post-disaster, 4 normal with Part 9 snow
  int liveStorageKind = 0;     // 0 storage and equipment, 1 liquids in tanks
  float kbThreshold = 0.5f;
  bool tapered = false, pitched = false;
  float taperSlope = 0;
  std::array<float, 2> endTapers{};
  float selfWeightDensity = 0;  // weight per volume
  UnknownBearingRule unknownBearingRule = UnknownBearingRule::Exact;
  float bearingIncrement = 0;
  SpanType spanType = SpanType::Design;
  int jointProtection = 0;  // CLT joint: 0 protected, 1 unprotected half-lap
  WFireDesign fireDesign;
  WLoadArray loads, inPlaneLoads;
  std::vector<std::unique_ptr<WSupportingMember>> supportingMembers;

  // Kept, copied and written back as read.
  int auxiliaryCode = 0, keyCode = -1, option1 = 1, option6 = 0, option7 = 0, option15 = 0;
  std::array<float, 4> realValue9To12{};

  WMemberData();
  WMemberData(const WMemberData& other);  // complete: loads, supports, notches
  WMemberData& operator=(const WMemberData& other);
  WMemberData(WMemberData&&) noexcept;
  WMemberData& operator=(WMemberData&&) noexcept;
  ~WMemberData();
};

struct WBeamData {
  std::vector<WNotch> notches;
  Cantilevers cantilevers = Cantilevers::None;
  float topLateralSupport = LateralSupport::AtSupports, bottomLateralSupport = LateralSupport::AtSupports;
  int beamOrder = 0;  // beams are carried by beams of a lower order
  int beamOption = 0;
};

struct WSSheathing {
  int kind = -1, thicknessIndex = -1;
  float thickness = -1;
  int attachment = -1, plies = -1;
  bool structural1 = false;
  float compositeAction = 0;
};

struct WJoistData {
  float spacing = 0;
  int floorConstruction = 0;
  float secondSpacing = 0;  // to the neighbour on the other side
  WSSheathing sheathing;
  int floorTopping = 0, overlayKind = 0;
  bool lateralBracing = false, gypsumCeiling = false, multiSpanFixity = false;
  float panelWidth = 1200;
  int overlayThicknessIndex = 0;
  float toppingThickness = 0;
};

struct WColumnData {
  EndConditions endConditions = EndConditions::Pinned;
  LoadedFace loadedFace = LoadedFace::Width;
  float widthLateralSupport = LateralSupport::AtSupports, widthLengthFactor = 1;  // buckling across b
  float depthLateralSupport = LateralSupport::AtSupports, depthLengthFactor = 1;
  float panelLength = 0;  // wall slab: length in plan
};

struct WWallStudData {
  float spacing = 0;
};

struct WContact {
  WMember* member = nullptr;
  WMember* partner = nullptr;
  WPoint point;
  int role = 0;  // 1 bears here, 0 carries another here, -1 top of a column
  bool vertical = false, isEnd = false;
};

// What the last design and the building left; never stored.
struct WMemberResults {
  bool designMode = true;  // a section is searched, not checked
  std::vector<WAnalysis> loadTypeAnalyses;
  std::vector<std::unique_ptr<WProduct>> candidates;
  std::vector<std::vector<int>> loadPatternTable;  // result index by pattern row
  std::vector<std::string> summaryLines, tableLines;
  float shearStressFactor = 1;  // CH
  float governingEI = 0, governingK = 0;
  float analysisSelfWeight = 0;
  std::string listingPath;
  bool fireRatingLowered = false;
  std::string groupName;
  int standardIndex = -1, supportState = 0;
};

class WMember : public WLine {
 public:
  WMember() : WMember(MemberKind::Plain) {}
  MemberKind GetKind() const { return kind_; }
  bool IsBeam() const { return kind_ == MemberKind::Beam; }
  bool IsJoist() const { return kind_ == MemberKind::Joist; }  // a joist is no beam
  bool IsColumn() const { return kind_ == MemberKind::Column; }
  bool IsWallStud() const { return kind_ == MemberKind::WallStud; }
  bool IsSupportingMember() const { return kind_ == MemberKind::Supporting; }
  bool IsPlainMember() const { return kind_ == MemberKind::Plain; }

  WMemberData data;
  std::optional<WBeamData> beam;      // beams and joists
  std::optional<WJoistData> joist;    // joists
  std::optional<WColumnData> column;  // columns and wall studs
  std::optional<WWallStudData> stud;  // wall studs
  WIJoist iJoist;
  std::vector<WContact> contacts;
  std::vector<WMember*> carryingMembers;  // of a building; not owned
  WMemberResults results;

  float GetSpacing() const { return joist ? joist->spacing : stud ? stud->spacing : 0; }

 protected:
  explicit WMember(MemberKind kind);

 private:
  MemberKind kind_;
};

class WBeam : public WMember {
 public:
  WBeam() : WBeam(MemberKind::Beam) {}

 protected:
  explicit WBeam(MemberKind kind);
};
class WJoist : public WBeam {
 public:
  WJoist();
};
class WColumn : public WMember {
 public:
  WColumn() : WColumn(MemberKind::Column) {}

 protected:
  explicit WColumn(MemberKind kind);
};
class WWallStud : public WColumn {
 public:
  WWallStud();
};
