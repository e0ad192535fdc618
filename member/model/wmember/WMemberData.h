#pragma once
// What the user chose for a member, and the data of each kind of member. Lengths are in stored
// units, angles in degrees and times in minutes.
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

// The values of a member that the compiler can copy. WMemberData adds the loads and
// supporting members, and copies these itself.
struct WMemberChoices {
  WProduct product;
  DatabaseType databaseType = DatabaseType::None;
  Usage usage = Usage::None;  // changed through WMember::SetUsage
  std::string description;
  SpecialKind specialKind = SpecialKind::Ordinary;
  bool customSize = false;    // the size was typed and is not in the catalogue
  int sectionOccurrence = 0;  // number of sections of the same size that the catalogue lists before the chosen one
  int topLevel = 1, bottomLevel = 1;
  int level = 1, bearingLevel = 1;
  int spanCount = 0;
  float slopeAngle = 0, orientationAngle = 0;
  float secondSlope = 0, ridgeDepth = 0, ridgeLocation = 0;  // only for ridged joists
  BuiltUpFastener builtUpFastener = BuiltUpFastener::NoPlies;
  struct Range {
    float from = 0, to = 0;  // 0: left open
    bool operator==(const Range&) const = default;
  };
  std::array<int, 2> plies{AnyPlies, AnyPlies};
  // The sizes that the section may have. `third`: wall thickness of hollow steel columns. For steel beams, `width`
  // holds the depth of the section, and `depth` its mass per length.
  Range width, depth, third;
  std::array<bool, 2> dryService{true, true};  // true: dry service conditions. The second value is unused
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
  bool cambered = false;  // counts only if WMember::IsCamberAllowed
  float creepShare = 0;   // percent of the live load that is sustained; only for CLT under NBC 2020
  PanelOrientation outerLayerOrientation = PanelOrientation::AcrossSpan;
  bool vibrationIncrease = false;  // CLT floors of two spans and more: non-structural elements permit longer spans
  bool vibrationDesign = false;
  float laminationWidth = 1;  // width of a glulam lamination; 1: as in the catalogue
  bool hasLaminationWidth = false, useMemberWidth = false;
  PlyConnector connector = PlyConnector::None;
  int connectorSize = 0;
  bool staggeredRows = false;
  bool sheathedBothSides = false;
  bool liveLoadsAreConstruction = false, roofLiveLoadsAreConstruction = false;
  bool continuousSupport = false;  // area loads come from continuous joists
  ContinuousSpanCase spanCase = ContinuousSpanCase::TwoSpans;
  float spanRatio = 1, areaLoadFraction = 1;
  // Sets `areaLoadFraction`: the load that continuous joists of two spans bring to the support between them,
  // relative to the load of simply supported joists.
  void UpdateContinuousReactionFactor();
  ImportanceCategory importanceCategory = ImportanceCategory::Normal;
  SustainedLiveSource liveStorageKind = SustainedLiveSource::StorageAndEquipment;
  float kbThreshold = 0.5f;  // Mf/Mr at a bearing, up to which the bearing factor KB of O86 applies
  bool tapered = false, pitched = false;
  float taperSlope = 0;
  std::array<float, 2> endTapers{};
  float selfWeightDensity = 0;  // weight per volume
  UnknownBearingRule unknownBearingRule = UnknownBearingRule::Exact;
  float bearingIncrement = 0;
  SpanType spanType = SpanType::Design;
  PanelJoint jointProtection = PanelJoint::Protected;
  WFireDesign fireDesign;

  // Unused values, which are kept and written back as they were read.
  int auxiliaryCode = -1, keyCode = -1, option1 = 1, option6 = 0, option7 = 0, option15 = 0;
  std::array<float, 4> realValues9To12{};
  // One hanger for the whole member; the design takes the hanger of each support instead.
  WHangerChoice hangerSelection;
};

struct WMemberData : WMemberChoices {
  WLoadArray loads, inPlaneLoads;
  // One supporting member for each support, from the start of the member to its
  // end. The free end of a cantilever has none.
  std::vector<std::unique_ptr<WSupportingMember>> supportingMembers;

  WMemberData();
  WMemberData(const WMemberData& other);
  WMemberData& operator=(const WMemberData& other);
  ~WMemberData();

  // Copies the defaults for new members from the settings of the document, such as the required fire rating, the
  // importance category and the kinds of live load.
  void TakeDefaults(const WGravityDesignSettings& gravity, const WAnalysisSettings& analysis);

  static const CRuntimeClass& Class();
};

// Tags for the stored fields of a member. They say what a field is for, and how it is compared and stored. Each tag
// is one bit, so a field can have several.
namespace MemberTag {
enum : int {
  Selection = 1,  // the material, the sizes, and the criteria by which the design chooses them
  Property = 2,   // the use of the member, and the conditions for which it is designed
  Shared = 4,     // can be edited for several members together
  Size = 8,       // a size of the section: two values count as equal within 1 mm
  Minutes = 16,   // stored as seconds
  Spare = 32,     // unused: any value is valid
};
}
constexpr FieldInfo Tag(int tags) {
  return {.quantity = tags};
}

// Parts of a member, such as its loads, that a file doesn't store as a single value. VisitMemberFields names each of
// them at its place in the file, between the single values.
enum class ArchiveStep {
  Loads,
  SupportLocations,
  CodeWord,
  OldByte,
  ReservedFloat,
  SupportingMembers,
  IJoist,
  InPlaneLoads,
  OldHanger
};

// Visits all fields that a member stores, in the order of the file. Used to read, write, compare and copy
// members, and to edit several members together.
template <class Self, class Visit>
void VisitMemberFields(Self& m, Visit&& field) {
  using namespace MemberTag;
  constexpr FieldInfo size = Tag(Selection | Shared | Size);
  constexpr FieldInfo criterion = Tag(Selection | Property | Shared);
  constexpr FieldInfo property = Tag(Property);
  constexpr FieldInfo edited = Tag(Property | Shared);
  constexpr FieldInfo minutes = Tag(Property | Shared | Minutes);
  constexpr FieldInfo kept = NotCompared;
  auto& fire = m.fireDesign;

  field("DatabaseType", m.databaseType, Tag(Selection | Shared));
  field("Usage", m.usage, property);
  field("AuxiliaryCode", m.auxiliaryCode, Tag(Shared) | kept);
  field("Description", m.description, kept);
  field("SpecialKind", m.specialKind, property);
  field("Option1", m.option1, kept);
  field("CustomSize", m.customSize, Tag(Selection) | kept);
  field("TopLevel", m.topLevel, kept);
  field("BottomLevel", m.bottomLevel, kept);
  field("Level", m.level, kept);
  field("BearingLevel", m.bearingLevel, kept);
  field("SpanCount", m.spanCount);
  field("SlopeAngle", m.slopeAngle, property);
  field("OrientationAngle", m.orientationAngle, property);
  field("BuiltUpFastener", m.builtUpFastener, property);
  field("PliesFrom", m.plies[0], Tag(Selection | Shared));
  field("WidthFrom", m.width.from, size);
  field("DepthFrom", m.depth.from, size);
  field("ThirdFrom", m.third.from, Tag(Selection | Size) | Since(20));
  field("PliesTo", m.plies[1], Tag(Selection | Shared));
  field("WidthTo", m.width.to, size);
  field("DepthTo", m.depth.to, size);
  field("ThirdTo", m.third.to, Tag(Selection | Size) | Since(20));
  field("DryService", m.dryService[0], criterion);
  field("SecondDryService", m.dryService[1], property);
  field("Temperature", m.temperature, criterion);
  field("Treatment", m.treatment, edited);
  field("Incised", m.incised, criterion);
  field("LoadSharing", m.loadSharing, criterion);
  field("FireRetardantFactor", m.fireRetardantFactor, edited);
  field("NonEdgeBonded", m.nonEdgeBonded, edited);
  field("Wane", m.wane, edited);
  field("LiveDeflectionLimit", m.liveDeflectionLimit, criterion);
  field("TotalDeflectionLimit", m.totalDeflectionLimit, criterion);
  field("ExposedSides", fire.exposedSides, edited);
  field("RequiredMinutes", fire.requiredMinutes, minutes);
  field("AchievedMinutes", fire.achievedMinutes, minutes);
  field("Loads", ArchiveStep::Loads);
  field("AbsoluteDeflectionLimit", m.absoluteDeflectionLimit, criterion | Since(2));
  field("UseAbsoluteLimit", m.useAbsoluteLimit, criterion | Since(2));
  field("KeyCode", m.keyCode, property | Since(2));
  field("UseFireRetardantFactor", m.useFireRetardantFactor, property | Since(2));
  field("SupportLocations", ArchiveStep::SupportLocations, Since(2));
  field("ImportanceAndStorage", ArchiveStep::CodeWord, Since(3));
  field("OldByte", ArchiveStep::OldByte, Since(3) | Until(25));
  field("SheathedBothSides", m.sheathedBothSides, Tag(Selection | Property) | Since(3) | As(Stored::Word));
  field("LiveLoadsAreConstruction", m.liveLoadsAreConstruction, property | Since(3));
  field("ContinuousSupport", m.continuousSupport, property | Since(3) | As(Stored::Word));
  field("VibrationDesign", m.vibrationDesign, property | Since(3) | As(Stored::Byte));
  field("PermanentDeflectionLimit", m.permanentDeflectionLimit, property | Since(3));
  field("Tapered", m.tapered, Since(5) | As(Stored::Byte) | kept);
  field("Option15", m.option15, Since(5) | As(Stored::Byte) | kept);
  field("TaperSlope", m.taperSlope, Since(5) | kept);
  for (int i = 0; i < 4; ++i) field("Reserved", ArchiveStep::ReservedFloat, Since(5));
  field("StartTaper", m.endTapers[0], Since(5) | kept);
  field("EndTaper", m.endTapers[1], Since(5) | kept);
  field("RealValue10", m.realValues9To12[1], Tag(Spare) | Since(5) | kept);
  field("RealValue11", m.realValues9To12[2], Tag(Spare) | Since(5) | kept);
  field("RealValue12", m.realValues9To12[3], Tag(Spare) | Since(5) | kept);
  field("SelfWeightDensity", m.selfWeightDensity, Since(5) | kept);
  field("RoofLiveLoadsAreConstruction", m.roofLiveLoadsAreConstruction, property | Since(6));
  field("UnknownBearingRule", m.unknownBearingRule, Since(6) | kept);
  field("BearingIncrement", m.bearingIncrement, Since(6) | kept);
  field("SpanType", m.spanType, Since(6) | kept);
  field("SupportingMembers", ArchiveStep::SupportingMembers, Since(6));
  field("SpanCase", m.spanCase, property | Since(7));
  field("SpanRatio", m.spanRatio, property | Since(7));
  field("AreaLoadFraction", m.areaLoadFraction, property | Since(7));
  field("IJoist", ArchiveStep::IJoist, Since(8));
  field("OuterLayerOrientation", m.outerLayerOrientation, property | Since(9));
  for (auto& protection : fire.sideProtection) field("SideProtection", protection, property | Since(10));
  field("Option6", m.option6, property | Since(11));
  field("Option7", m.option7, property | Since(11));
  field("LaminationWidth", m.laminationWidth, edited | Since(12));
  field("HasLaminationWidth", m.hasLaminationWidth, edited | Since(12));
  field("UseMemberWidth", m.useMemberWidth, edited | Since(12));
  field("RealValue9", m.realValues9To12[0], Tag(Spare) | Since(13) | kept);
  field("JointProtection", m.jointProtection, property | Since(16));
  field("Connector", m.connector, Since(17) | kept);
  field("ConnectorSize", m.connectorSize, Since(17) | kept);
  field("InPlaneLoads", ArchiveStep::InPlaneLoads, Since(14));
  field("VibrationIncrease", m.vibrationIncrease, Since(18) | kept);
  field("OldHanger", ArchiveStep::OldHanger, Since(19));
  field("Membrane", fire.membrane, Since(21) | kept);
  field("SavedThickness", fire.savedThickness, Since(21) | kept);
  field("Lath", fire.lath, Since(21) | kept);
  field("PlasterFinish", fire.plasterFinish, Since(21) | kept);
  field("Insulation", fire.insulation, Since(21) | kept);
  field("MembranePlies", fire.membranePlies, Since(21) | kept);
  field("ChannelSpacing", fire.channelSpacing, Since(21) | kept);
  field("MetalLathStrips", fire.metalLathStrips, Since(21) | kept);
  field("WireMesh", fire.wireMesh, Since(21) | kept);
  field("SpareWord", fire.spareWord, Since(21) | kept);
  field("GypsumLathAt300", fire.gypsumLathAt300, Since(21) | kept);
  field("ConcreteTopping", fire.concreteTopping, Since(21) | kept);
  field("LoadBearingWall", fire.loadBearingWall, Since(21) | kept);
  field("NonLoadBearingWall", fire.nonLoadBearingWall, Since(21) | As(Stored::Byte) | kept);
  field("ExteriorWall", fire.exteriorWall, Since(21) | kept);
  field("MembraneThickness", fire.membraneThickness, Since(21) | kept);
  field("FramingSpacing", fire.framingSpacing, Since(21) | kept);
  for (FireSide side : {FireSide::Top, FireSide::Bottom, FireSide::Right, FireSide::Left})  // in the order of the file
    field("ExposedSide", fire.exposed[static_cast<int>(side)], Since(22) | kept);
  field("SecondSlope", m.secondSlope, Since(22) | kept);
  field("Pitched", m.pitched, Since(22) | As(Stored::Byte) | kept);
  field("KbThreshold", m.kbThreshold, Since(23) | kept);
  field("StaggeredRows", m.staggeredRows, Since(23) | kept);
  field("RidgeDepth", m.ridgeDepth, Since(24) | kept);
  field("RidgeLocation", m.ridgeLocation, Since(24) | kept);
  field("SectionOccurrence", m.sectionOccurrence, Since(24) | kept);
  field("IncisingFactorMOE", m.incisingFactorMOE, Since(24) | kept);
  field("IncisingFactorStrength", m.incisingFactorStrength, Since(24) | kept);
  field("CreepShare", m.creepShare, Since(28) | kept);
  field("Cambered", m.cambered, Since(28) | kept);
}

struct WBeamData {
  std::vector<WNotch> notches;
  Cantilevers cantilevers = Cantilevers::None;
  float topLateralSupport = LateralSupport::AtSupports, bottomLateralSupport = LateralSupport::AtSupports;
  int beamOrder = 0;  // beams are carried by beams of a lower order
  int beamOption = 0;

  static const CRuntimeClass& Class();
};

struct WJoistData {
  WJoistData();  // with the usual spacing and floor, which differ between the US and Canada

  float spacing = 0;
  FloorConstruction floorConstruction = FloorConstruction::Strapping;
  float secondSpacing = 0;  // distance to the neighbouring joist on the other side
  WSSheathing sheathing;
  FloorTopping floorTopping = FloorTopping::None;
  int overlayKind = -1;
  bool lateralBracing = false, gypsumCeiling = false, multiSpanFixity = false;
  float panelWidth = 1200;
  int overlayThicknessIndex = 1;
  float toppingThickness = 0;
  bool floorConfirmed = false;  // false: the user hasn't confirmed the default floor, and reports warn of it

  float GetOverlayThickness() const;  // mm
  bool operator==(const WJoistData&) const = default;
  static const CRuntimeClass& Class();
};

struct WColumnData {
  EndConditions endConditions = EndConditions::Pinned;
  LoadedFace loadedFace = LoadedFace::Width;
  // Lateral support and effective length factor for buckling in the direction of the section's width.
  float widthLateralSupport = LateralSupport::AtSupports, widthLengthFactor = 1;
  float depthLateralSupport = LateralSupport::AtSupports, depthLengthFactor = 1;
  float panelLength = 0;  // wall panel: length in plan

  static const CRuntimeClass& Class();
};

struct WWallStudData {
  WWallStudData();  // with the usual stud spacing: 16 in in the US, 400 mm in Canada

  float spacing = 0;

  static const CRuntimeClass& Class();
};
