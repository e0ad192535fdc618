#pragma once
// What the user chose for a member, and the data of each kind of member. Stored lengths, degrees, minutes.
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "analysis/AnalysisOptions.h"
#include "common/loads/WLoadArray.h"
#include "member/model/WFireDesign.h"
#include "member/model/WHangerChoice.h"
#include "member/model/WNotch.h"
#include "member/model/WProduct.h"
#include "member/model/joist/WSSheathing.h"
#include "platform/core/Fields.h"

class WSupportingMember;
struct WAnalysisSettings;
struct WGravityDesignSettings;

// Plain choices: copied as a whole.
struct WMemberChoices {
  WProduct product;
  DatabaseType databaseType = DatabaseType::None;
  Usage usage = Usage::None;  // changed through WMember::SetUsage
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
  Range width, depth, third;                   // steel: `width` holds depths, `depth` masses
  std::array<bool, 2> dryService{true, true};  // only the first is read
  ServiceTemperature temperature = ServiceTemperature::UpTo100F;
  Treatment treatment = Treatment::None;
  bool incised = false;
  LoadSharing loadSharing = LoadSharing::None;
  float incisingFactorMOE = 0.95f, incisingFactorStrength = 0.8f;
  float fireRetardantFactor = 1;
  bool useFireRetardantFactor = false;
  bool nonEdgeBonded = true;
  Wane wane = Wane::None;
  float liveDeflectionLimit = 360, totalDeflectionLimit = 240, permanentDeflectionLimit = 360;  // x of L/x
  float absoluteDeflectionLimit = 0;
  bool useAbsoluteLimit = false;
  bool cambered = false;  // counts while WMember::IsCamberAllowed
  float creepShare = 0;   // percent of live load that is sustained; counts while WMember::IsMaterialOptionOn
  PanelOrientation outerLayerOrientation = PanelOrientation::AcrossSpan;
  bool vibrationIncrease = false;  // CLT floors of two spans and more
  bool vibrationDesign = false;
  float laminationWidth = 1;  // glulam; at most 1.00001: from the catalogue
  bool hasLaminationWidth = false, useMemberWidth = false;
  PlyConnector connector = PlyConnector::None;
  int connectorSize = 0;
  bool staggeredRows = false;
  bool sheathedBothSides = false;
  bool liveLoadsAreConstruction = false, roofLiveLoadsAreConstruction = false;
  bool continuousSupport = false;  // area loads from continuous joists
  ContinuousSpanCase spanCase = ContinuousSpanCase::TwoSpans;
  float spanRatio = 1, areaLoadFraction = 1;
  // What continuous joists of two spans hand to the support between them, as a share of one span's load.
  void UpdateContinuousReactionFactor();
  ImportanceCategory importanceCategory = ImportanceCategory::Normal;
  SustainedLiveSource liveStorageKind = SustainedLiveSource::StorageAndEquipment;
  float kbThreshold = 0.5f;  // |Mf/Mr| below which KB applies
  bool tapered = false, pitched = false;
  float taperSlope = 0;
  std::array<float, 2> endTapers{};
  float selfWeightDensity = 0;  // weight per volume
  UnknownBearingRule unknownBearingRule = UnknownBearingRule::Exact;
  float bearingIncrement = 0;
  SpanType spanType = SpanType::Design;
  PanelJoint jointProtection = PanelJoint::Protected;
  WFireDesign fireDesign;

  // Kept, copied and written back as read.
  int auxiliaryCode = -1, keyCode = -1, option1 = 1, option6 = 0, option7 = 0, option15 = 0;
  std::array<float, 4> realValues9To12{};
  WHangerChoice hangerSelection;  // the design reads those of the supports
};

struct WMemberData : WMemberChoices {
  WLoadArray loads, inPlaneLoads;
  std::vector<std::unique_ptr<WSupportingMember>> supportingMembers;  // one for each real support, in order

  WMemberData();
  WMemberData(const WMemberData& other);
  WMemberData& operator=(const WMemberData& other);
  ~WMemberData();

  // What a new member takes from the settings of its document.
  void TakeDefaults(const WGravityDesignSettings& gravity, const WAnalysisSettings& analysis);

  static const CRuntimeClass& Class();
};

struct WBeamData {
  std::vector<WNotch> notches;
  Cantilevers cantilevers = Cantilevers::None;
  float topLateralSupport = LateralSupport::AtSupports, bottomLateralSupport = LateralSupport::AtSupports;
  int beamOrder = 0;  // beams are carried by beams of a lower order
  int beamOption = 0;

  static const CRuntimeClass& Class();
};

struct WJoistData {
  WJoistData();  // the defaults of the running region

  float spacing = 0;
  FloorConstruction floorConstruction = FloorConstruction::Strapping;
  float secondSpacing = 0;  // to the neighbour on the other side
  WSSheathing sheathing;
  FloorTopping floorTopping = FloorTopping::None;
  int overlayKind = -1;
  bool lateralBracing = false, gypsumCeiling = false, multiSpanFixity = false;
  float panelWidth = 1200;
  int overlayThicknessIndex = 1;
  float toppingThickness = 0;

  float GetOverlayThickness() const;  // mm
  bool operator==(const WJoistData&) const = default;
  static const CRuntimeClass& Class();
};

struct WColumnData {
  EndConditions endConditions = EndConditions::Pinned;
  LoadedFace loadedFace = LoadedFace::Width;
  float widthLateralSupport = LateralSupport::AtSupports, widthLengthFactor = 1;  // buckling across b
  float depthLateralSupport = LateralSupport::AtSupports, depthLengthFactor = 1;
  float panelLength = 0;  // wall slab: length in plan
  struct Post {           // of generated posts; not stored
    int lineOrientation = -1, loadCase = -1, flags = -2;
  } post;

  static const CRuntimeClass& Class();
};

struct WWallStudData {
  WWallStudData();  // the default of the running region

  float spacing = 0;

  static const CRuntimeClass& Class();
};
