// The options for all loads of a member that both countries have: self-weight, and how loads reach a beam.
#include "common/base/SetRevert.h"
#include "common/text/UnknownControl.h"
#include "member/checks/shared/Deflection.h"
#include "member/model/wmember/MemberLimits.h"
#include "memberapp/choices/InputLimits.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/MemberServices.h"
#include "platform/core/StringTable.h"

namespace {

const QuantityField Ratio{.style = {.precision = 1}}, Percent{.style = {.precision = 1}};

bool OffersConcentratedLoad(const WMember& member) {
  const CustomerOptions& customer = GetEdition();
  return customer.concentratedLiveLoad && (HasUsage(member, {Usage::FloorJoist, Usage::FloorPanel, Usage::RoofPanel}) ||
                                           (IsCanada() && member.data.usage == Usage::RoofJoist) ||
                                           (customer.concentratedLiveLoadOnBeams && IsUsedAsBeam(member)));
}

FieldStates DescribeContinuousJoists(const WMember& member) {
  using namespace LoadOptionForm;
  const WMemberData& data = member.data;
  const bool offered = member.IsBeamWithGlobalOption(), on = offered && data.continuousSupport;
  const bool twoSpans = data.spanCase == ContinuousSpanCase::TwoSpans;
  return {ShowCheck(ContinuousJoists, on).EnabledIf(offered), ShowCheck(TwoSpans, twoSpans).EnabledIf(on),
          ShowCheck(OtherSpans, !twoSpans).EnabledIf(on),
          ShowText(SpanRatio, on && twoSpans ? Ratio.Write(data.spanRatio) : "").EnabledIf(on && twoSpans),
          ShowText(AreaPercent, on ? Percent.Write(100 * data.areaLoadFraction) : "").EnabledIf(on && !twoSpans)};
}

FieldStates DescribeOptions(const LoadInput& input) {
  using namespace LoadOptionForm;
  const WMember& member = input.GetMember();
  const WAnalysisSettings& analysis = input.settings.analysis;
  FieldStates fields{ShowControl(Panel).ShownIf(input.page == LoadPage::Loads),
                     ShowCheck(AutomaticSelfWeight, !analysis.ManualSelfWeight),
                     ShowCheck(ManualSelfWeight, analysis.ManualSelfWeight)};
  if (member.IsColumnLike()) return fields;
  fields.push_back(ShowCheck(DesignSpanOnly, analysis.LineLoadsDesignSpanOnly));
  fields.push_back(ShowCheck(Concentrated, member.HasConcentratedLiveLoad())
                       .EnabledIf(OffersConcentratedLoad(member))
                       .ShownIf(GetEdition().concentratedLiveLoad));
  std::ranges::move(DescribeContinuousJoists(member), std::back_inserter(fields));
  return fields;
}

// Stores the user's entry in one of the options for beams below continuous joists. The settings store it too, for the
// next member of the document and for "Save as default options".
Refusal ApplyContinuousJoists(LoadInput& input, const FieldEntry& entry) {
  using namespace LoadOptionForm;
  WMemberData& data = input.GetMember().data;
  float percent = 0;
  switch (entry.control) {
    case ContinuousJoists: data.continuousSupport = entry.checked; break;
    case TwoSpans: data.spanCase = ContinuousSpanCase::TwoSpans; break;
    case OtherSpans: data.spanCase = ContinuousSpanCase::Other; break;
    case SpanRatio:
      if (Refusal refusal = TakeQuantity(entry, LimitedTo(MemberLimits::RatioOfSpans, Ratio), data.spanRatio))
        return refusal;
      break;
    case AreaPercent:
      if (Refusal refusal = TakeQuantity(entry, GetPercentField(), percent)) return refusal;
      data.areaLoadFraction = percent / 100;
      break;
    default: return ReportUnknownControl(entry.control);
  }
  if (data.spanCase == ContinuousSpanCase::TwoSpans) data.UpdateContinuousReactionFactor();
  input.settings.analysis.ContinuousAreaLoad = data.continuousSupport;
  input.settings.analysis.TwoSpanAreaSupportRatio = data.spanRatio;
  return {};
}

Refusal ApplyOption(LoadInput& input, const FieldEntry& entry) {
  using namespace LoadOptionForm;
  WAnalysisSettings& analysis = input.settings.analysis;
  switch (entry.control) {
    case AutomaticSelfWeight:
    case ManualSelfWeight: analysis.ManualSelfWeight = entry.control == ManualSelfWeight; break;
    case DesignSpanOnly: analysis.LineLoadsDesignSpanOnly = entry.checked; break;
    case Concentrated:
      SetConcentratedLiveLoad(input, entry.checked);
      SyncSelection(input);
      LoadsChanged(input);
      break;
    default:
      if (Refusal refusal = ApplyContinuousJoists(input, entry)) return refusal;
  }
  input.modified = true;
  return {};
}

// Returns the load options `options`, but with the concentrated load and the building code of `own`. These two aren't
// load options: a concentrated load belongs to its member, and the code is chosen in the settings.
WAnalysisSettings WithLoadOptions(const WAnalysisSettings& own, WAnalysisSettings options) {
  options.DesignForConcentratedLoad = own.DesignForConcentratedLoad;
  options.HasConcentratedLoads = own.HasConcentratedLoads;
  options.DesignCode = own.DesignCode;
  return options;
}

}  // namespace

// Returns the field for a percentage. The least value refuses entries like 1.25, which mean 125 %.
QuantityField GetPercentField() {
  QuantityField field = Percent;
  field.atLeast = 100 * MemberLimits::ShareOfAreaLoads.least;
  return field;
}

const LoadSubject LoadOptions{DescribeOptions, ApplyOption};

void SetConcentratedLiveLoad(LoadInput& input, bool on) {
  WMember& member = input.GetMember();
  input.settings.analysis.DesignForConcentratedLoad = on;
  input.settings.analysis.HasConcentratedLoads = on;
  if (on && !member.HasConcentratedLiveLoad()) SelectLoadInDocument(input, AddVibrationPointLoad(*input.content));
  if (on || !member.HasConcentratedLiveLoad()) return;
  const WLoad* selected = input.content->GetSelectedLoad();
  for (const WLoad* load : ListLoads(member, LoadPage::Loads))
    if (load->GetMemberLoadType() == WMemberLoadType::ConcentratedLive) DeleteLoad(input, *load);
  if (selected && selected == input.content->GetSelectedLoad()) SelectLoadInDocument(input, selected);
}

void SyncConcentratedLiveLoad(LoadInput& input) {
  const WMember& member = input.GetMember();
  const bool inForce = OffersConcentratedLoad(member) && input.settings.analysis.DesignForConcentratedLoad;
  if (!inForce || !member.HasConcentratedLiveLoad()) SetConcentratedLiveLoad(input, false);
}

void ResetOriginalOptions(LoadInput& input) {
  WMember& member = input.GetMember();
  WMemberData& data = member.data;
  WAnalysisSettings& analysis = input.settings.analysis;
  // The eccentricities of the loads and the check box for automatic ones aren't reset with the other load options: with
  // another eccentricity, a column that fails could pass.
  const SetRevert automaticEccentricity(analysis.UseAutoEccentricity, analysis.UseAutoEccentricity);
  analysis = WithLoadOptions(analysis, {});
  input.settings.gravity.TotalDeflectionFactor = GetUsualCreepFactor(member, analysis.IBCDeflection);
  input.selection.typedCreep = 0;
  // CopyGravitySettingsToMember also sets the bearing rule and the temperature. Both are restored,
  // since the user chooses them in other forms.
  const SetRevert bearing(data.unknownBearingRule, data.unknownBearingRule);
  const SetRevert temperature(data.temperature, data.temperature);
  CopyGravitySettingsToMember(*input.content);
  data.spanCase = ContinuousSpanCase::TwoSpans;
  data.creepShare = 0;
  input.modified = true;
}

// Copies the load options of a document to the default settings, including those options that the document
// stores in its member instead of its settings.
void CopyDefaultLoadOptions(const MemberContent& from, WSSettings& to) {
  const WMember& member = from.GetMember();
  WAnalysisSettings options = from.settings.analysis;
  options.ImportanceFactor = static_cast<int>(member.data.importanceCategory);
  options.PermanentLiveType = static_cast<int>(member.data.liveStorageKind);
  options.LiveLoadsAreConstruction = member.data.liveLoadsAreConstruction;
  options.RoofLiveLoadsAreConstruction = member.data.roofLiveLoadsAreConstruction;
  const bool carriesJoists = member.IsBeamWithGlobalOption();
  options.ContinuousAreaLoad = carriesJoists ? member.data.continuousSupport : to.analysis.ContinuousAreaLoad;
  options.TwoSpanAreaSupportRatio = carriesJoists ? member.data.spanRatio : to.analysis.TwoSpanAreaSupportRatio;
  // The form of a column doesn't show this option, so the default stays as it was.
  if (member.IsColumnLike()) options.LineLoadsDesignSpanOnly = to.analysis.LineLoadsDesignSpanOnly;
  to.analysis = WithLoadOptions(to.analysis, options);
  to.gravity.TotalDeflectionFactor = from.settings.gravity.TotalDeflectionFactor;
}

std::string AskForOptionsOfConcept(const MemberContent& content, const WSSavedSettings& to) {
  if (IsUSA()) return LoadText(LoadInputText::ApplyToConceptUS);
  const auto getCreepOfPanels = [](const WSSavedSettings& settings) {
    return GetCreepFactor(settings.gravity, settings.analysis, true);
  };
  const float present = getCreepOfPanels(to), applied = getCreepOfPanels(content.settings);
  const std::string question = LoadText(LoadInputText::ApplyToConceptCanada);
  return AreEqual(present, applied)
             ? question
             : question + "\n\n" + Format(LoadText(LoadInputText::CreepToConcept), present, applied);
}

void CopyLoadOptionsToConcept(const MemberContent& content, WSSavedSettings& to) {
  const WSSavedSettings& from = content.settings;
  to.analysis.ManualSelfWeight = from.analysis.ManualSelfWeight;
  to.gravity.TotalDeflectionFactor = from.gravity.TotalDeflectionFactor;
  if (IsCanada()) return;
  to.analysis.DurationFactors = from.analysis.DurationFactors;
  to.analysis.DesignCode = from.analysis.DesignCode;
  to.analysis.LRFDUsePt5Live = from.analysis.LRFDUsePt5Live;
  to.analysis.IBCDeflection = from.analysis.IBCDeflection;
  to.gravity.TemperatureFactor = static_cast<int>(content.GetMember().data.temperature);
}
