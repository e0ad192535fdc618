// The load options of each country's codes. US: load duration, construction loads, the notes on deflection of the IBC.
// Canada: importance, live storage, creep of panels.
#include <algorithm>

#include "analysis/Importance.h"
#include "common/settings/SettingLimits.h"
#include "common/text/UnknownControl.h"
#include "member/model/wmember/MemberLimits.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"

namespace {

using namespace LoadOptionForm;
using Type = WMemberLoadType;

const NumberStyle OneDecimal{.truncation = TRUNCATION_STYLE::KeepOneDecimal};
const QuantityField Rounded{.style = OneDecimal};

QuantityField WithOneDecimal(QuantityField field) {
  field.style = OneDecimal;
  return field;
}

// The load types in the order of the fields for load duration.
constexpr Type DurationTypes[] = {Type::Dead, Type::Live, Type::Snow, Type::RoofLive, Type::Wind, Type::Impact};

bool HasDeflectionNotes(const WAnalysisSettings& analysis) {
  return IsUSA() && (analysis.DesignCode == BuildingCode::IBC || analysis.DesignCode == BuildingCode::ASCE);
}

FieldStates DescribeUS(const LoadInput& input) {
  const WMemberData& data = input.GetMember().data;
  const WAnalysisSettings& analysis = input.settings.analysis;
  const bool lrfd = input.settings.gravity.IsLRFD(), notes = HasDeflectionNotes(analysis);
  const bool disregarded = notes && analysis.IBCDeflection;
  FieldStates fields{
      ShowCheck(LiveIsConstruction, data.liveLoadsAreConstruction),
      ShowCheck(RoofLiveIsConstruction, data.roofLiveLoadsAreConstruction),
      ShowCheck(HalfLive, analysis.LRFDUsePt5Live).EnabledIf(lrfd),
      ShowQuantity(CreepFactor, Rounded, input.settings.gravity.TotalDeflectionFactor).EnabledIf(!disregarded),
      ShowCheck(DisregardImmediate, disregarded).EnabledIf(notes),
      ShowCheck(CladdingWind, UsesCladdingWind(input)).EnabledIf(notes)};
  int control = FirstDuration;
  for (const Type type : DurationTypes)
    fields.push_back(ShowQuantity(control++, Rounded, analysis.DurationFactors[static_cast<int>(type)])
                         .EnabledIf(!lrfd && !GetEdition().keepsRequiredBearing));
  return fields;
}

// Shows the importance categories, with their factors for the type of load in the entry row.
FieldState DescribeImportance(const LoadInput& input) {
  const Type type = input.draft.entry.type;
  ChoiceList categories;
  for (const auto category : {ImportanceCategory::Low, ImportanceCategory::Normal, ImportanceCategory::High,
                              ImportanceCategory::PostDisaster, ImportanceCategory::NormalPart9Snow}) {
    const std::string factors =
        type > Type::SoilDead ? ""
                              : Format(" (ULS = %s, SLS = %s)", Rounded.Write(GetStrengthImportance(category, type)),
                                       Rounded.Write(GetServiceImportance(category, type)));
    categories.Add(GetImportanceName(category) + factors, category == input.GetMember().data.importanceCategory);
  }
  const bool concerned = (type >= Type::Live && type <= Type::StorageLiveCanada) || type == Type::Seismic;
  return ShowChoices(Importance, categories).EnabledIf(concerned);
}

FieldStates DescribeCanada(const LoadInput& input) {
  const WMember& member = input.GetMember();
  const WGravityDesignSettings& gravity = input.settings.gravity;
  const bool stored = member.HasLoadOfType(Type::StorageLiveCanada) || member.HasReplacingConcentratedLiveLoad() ||
                      input.draft.entry.type == Type::StorageLiveCanada;
  const bool creeps =
      member.IsCLT() && HasUsage(member, {Usage::FloorPanel, Usage::RoofPanel}) && HasO86FireDesign(gravity);
  const char* storage =
      gravity.NBCversion == 2010 ? "Storage, equipment (1.5, 1.0)" : "Storage, equipment (1.5, 1.0 or 1.5)";
  return {DescribeImportance(input),
          ShowLines(LiveStorage, {storage, "Liquids in tanks (1.25, 0.5 or 1.0)"},
                    static_cast<int>(member.data.liveStorageKind))
              .EnabledIf(stored),
          ShowControl(CreepGroup).ShownIf(creeps),
          ShowQuantity(CreepFactor, Rounded, gravity.TotalDeflectionFactor).ShownIf(creeps),
          ShowQuantity(SustainedLive, Rounded, member.data.creepShare)
              .EnabledIf(member.IsMaterialOptionOn(gravity))
              .ShownIf(creeps)};
}

FieldStates DescribeCodeOptions(const LoadInput& input) {
  return IsUSA() ? DescribeUS(input) : DescribeCanada(input);
}

// Stores a load option in the member and in the settings of the document. "Save as default options" later copies these
// settings to the defaults of new documents.
Refusal TakeCodeOption(LoadInput& input, const FieldEntry& entry) {
  WMemberData& data = input.GetMember().data;
  WAnalysisSettings& analysis = input.settings.analysis;
  float& creep = input.settings.gravity.TotalDeflectionFactor;
  if (const int place = entry.control - FirstDuration; place >= 0 && place < std::ssize(DurationTypes))
    return TakeQuantity(entry, WithOneDecimal(SettingLimits::LoadDuration()),
                        analysis.DurationFactors[static_cast<int>(DurationTypes[place])]);
  switch (entry.control) {
    case LiveIsConstruction: analysis.LiveLoadsAreConstruction = data.liveLoadsAreConstruction = entry.checked; break;
    case RoofLiveIsConstruction:
      analysis.RoofLiveLoadsAreConstruction = data.roofLiveLoadsAreConstruction = entry.checked;
      break;
    case HalfLive: analysis.LRFDUsePt5Live = entry.checked; break;
    case CreepFactor:
      input.selection.typedCreep = 0;
      return TakeQuantity(entry, WithOneDecimal(SettingLimits::Creep()), creep);
    case SustainedLive: return TakePercentage(entry, LimitedTo(MemberLimits::Percentage, Rounded), data.creepShare);
    case DisregardImmediate:
      analysis.IBCDeflection = entry.checked;
      creep = GetUsualCreepFactor(input.GetMember(), entry.checked);
      input.selection.typedCreep = 0;
      break;
    case CladdingWind:
      input.draft.claddingWind = entry.checked;
      for (WLoad* load : data.loads) load->SetCCMarker(entry.checked);
      break;
    case Importance:
      data.importanceCategory = static_cast<ImportanceCategory>(analysis.ImportanceFactor = entry.index);
      break;
    case LiveStorage:
      data.liveStorageKind = static_cast<SustainedLiveSource>(analysis.PermanentLiveType = entry.index);
      break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

Refusal ApplyCodeOption(LoadInput& input, const FieldEntry& entry) {
  const Refusal refusal = TakeCodeOption(input, entry);
  input.modified = !refusal;
  return refusal;
}

}  // namespace

const LoadSubject CodeLoadOptions{DescribeCodeOptions, ApplyCodeOption};

bool UsesCladdingWind(const LoadInput& input) {
  const WLoadArray& loads = input.GetMember().data.loads;
  if (!HasDeflectionNotes(input.settings.analysis)) return false;
  return loads.IsEmpty() ? input.draft.claddingWind : std::ranges::any_of(loads, &WLoad::IsCCMarked);
}

// Returns the usual creep factor. By TQR 3.5.2 it is 1.5 in dry service, and 2 in wet service and for CLT. IBC table
// 1604.3, note d, counts only the creep, without the immediate deflection.
float GetUsualCreepFactor(const WMember& member, bool disregardImmediate) {
  const float withImmediate = member.data.dryService[0] && !member.IsCLT() ? 1.5f : 2.0f;
  return disregardImmediate ? withImmediate - 1 : withImmediate;
}
