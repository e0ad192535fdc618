#pragma once
// The one list of what a member stores, in the order of its archive. Archive, comparison, copies and the editing of
// several members together follow it.
#include "member/model/wmember/WMemberData.h"

namespace MemberTag {
enum : int {
  Selection = 1,  // what is searched for, and by which criteria
  Property = 2,   // how the member is used and designed
  Shared = 4,     // edited for several members together
  Size = 8,       // lengths within 1 mm are the same
  Minutes = 16,   // archives hold 60 times the value
  Spare = 32,     // only kept: may hold anything
};
}
constexpr FieldInfo Tag(int tags) {
  return {.quantity = tags};
}

// What stands in the archive between the plain values.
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
  for (FireSide side : {FireSide::Top, FireSide::Bottom, FireSide::Right, FireSide::Left})  // B, B2, D, D2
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
