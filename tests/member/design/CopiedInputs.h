#pragma once
// Says for each stored input of a member where members of plans and new members get it from. Design groups and default
// members copy inputs one by one, so that a new input reaches them only with code of its own (see "Add an input to a
// form of Membrix" in docs/contributing.md). Tests compare this table with what the code copies.
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "member/model/wmember/WMember.h"
#include "member/model/wmember/WMemberData.h"

struct CopyRow {
  bool byGroups, byDefaults;
  const char* otherwise;  // where the value comes from if one of them, or both, don't copy it
  std::vector<std::string> fields;
};

inline const std::vector<CopyRow>& GetCopyRows() {
  static const std::vector<CopyRow> rows{
      {true,
       true,
       "",
       {"AbsoluteDeflectionLimit",
        "AchievedMinutes",
        "BuiltUpFastener",
        "CustomSize",
        "DatabaseType",
        "DepthFrom",
        "DepthTo",
        "DryService",
        "ExposedSide",
        "ExposedSides",
        "FireRetardantFactor",
        "Incised",
        "LiveDeflectionLimit",
        "LoadSharing",
        "NonEdgeBonded",
        "OrientationAngle",
        "PermanentDeflectionLimit",
        "PliesFrom",
        "PliesTo",
        "RequiredMinutes",
        "SideProtection",
        "SlopeAngle",
        "SpanCount",
        "TotalDeflectionLimit",
        "Treatment",
        "UseAbsoluteLimit",
        "UseFireRetardantFactor",
        "Wane",
        "WidthFrom",
        "WidthTo"}},
      {true,
       false,
       "new members begin with the usual value of their usage",
       {"Description", "LiveLoadsAreConstruction", "Option1", "OuterLayerOrientation", "RoofLiveLoadsAreConstruction",
        "SheathedBothSides", "Usage"}},
      {false,
       true,
       "studs and joists of plans have no fire design",
       {"ChannelSpacing", "ConcreteTopping", "ExteriorWall", "FramingSpacing", "GypsumLathAt300", "Insulation", "Lath",
        "LoadBearingWall", "Membrane", "MembranePlies", "MembraneThickness", "MetalLathStrips", "NonLoadBearingWall",
        "PlasterFinish", "SavedThickness", "WireMesh"}},
      {false,
       true,
       "the dialog of design groups lacks these inputs, so members of plans have the usual value",
       {"CreepShare", "SecondDryService", "SecondSlope", "SectionOccurrence", "SpareWord", "Temperature", "ThirdFrom",
        "ThirdTo", "VibrationIncrease"}},
      {false, false, "only buildings use them", {"SpecialKind", "TopLevel", "BottomLevel", "Level", "BearingLevel"}},
      {false,
       false,
       "they only come from files",
       {"AuxiliaryCode", "KeyCode", "OldByte", "OldHanger", "Reserved", "StartTaper", "EndTaper", "Option6", "Option7",
        "Option15", "RealValue9", "RealValue10", "RealValue11", "RealValue12"}},
      {false,
       false,
       "they are lists, which groups and defaults copy by functions of their own",
       {"Loads", "InPlaneLoads", "SupportLocations", "SupportingMembers", "IJoist"}},
      {false,
       false,
       "plans and new members have the values of the settings",
       {"ImportanceAndStorage", "ContinuousSupport", "AreaLoadFraction", "SpanCase", "SpanRatio", "UnknownBearingRule",
        "BearingIncrement", "SpanType", "KbThreshold"}},
      {false,
       false,
       "the user chooses them only for a single member",
       {"VibrationDesign", "Tapered", "Pitched", "TaperSlope", "RidgeDepth", "RidgeLocation", "LaminationWidth",
        "HasLaminationWidth", "UseMemberWidth", "JointProtection", "Connector", "ConnectorSize", "StaggeredRows",
        "IncisingFactorMOE", "IncisingFactorStrength", "Cambered", "SelfWeightDensity"}}};
  return rows;
}

namespace CopiedInputs {

template <class Value>
constexpr bool IsNumber = std::is_enum_v<Value> || std::is_arithmetic_v<Value>;

inline void Set(WMemberData& data, const std::string& field, int number) {
  VisitMemberFields(data, [&]<class T>(std::string_view name, T&& value, FieldInfo = {}) {
    using Value = std::remove_reference_t<T>;
    if constexpr (IsNumber<Value>)
      if (name == field) value = static_cast<Value>(number);
  });
}

inline std::vector<double> Get(const WMemberData& data, const std::string& field) {
  std::vector<double> numbers;
  VisitMemberFields(data, [&]<class T>(std::string_view name, T&& value, FieldInfo = {}) {
    if constexpr (IsNumber<std::remove_cvref_t<T>>)
      if (name == field) numbers.push_back(static_cast<double>(value));
  });
  return numbers;
}

}  // namespace CopiedInputs

// Returns the inputs that `copy` replaces in a member. Each is set to two different values before: if both become the
// same, the value was copied. Lists and texts aren't tried.
inline std::set<std::string> FindCopiedInputs(const std::function<std::unique_ptr<WMember>()>& make,
                                              const std::function<void(WMember&)>& copy) {
  std::set<std::string> copied;
  for (const CopyRow& row : GetCopyRows())
    for (const std::string& field : row.fields) {
      const std::unique_ptr<WMember> one = make(), other = make();
      CopiedInputs::Set(one->data, field, 0);
      CopiedInputs::Set(other->data, field, 1);
      const auto isSame = [&] { return CopiedInputs::Get(one->data, field) == CopiedInputs::Get(other->data, field); };
      if (isSame()) continue;
      copy(*one);
      copy(*other);
      if (isSame()) copied.insert(field);
    }
  return copied;
}

// Returns the inputs that should be copied by the table: by design groups, or by default members.
inline std::set<std::string> ListCopiedInputs(bool CopyRow::*by) {
  std::set<std::string> fields;
  for (const CopyRow& row : GetCopyRows())
    if (row.*by) fields.insert(row.fields.begin(), row.fields.end());
  return fields;
}
