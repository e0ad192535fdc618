#include "memberapp/document/MemberServices.h"

#include <algorithm>

#include "common/edition/CodeEditions.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTable.h"
#include "common/edition/Spacings.h"
#include "common/settings/VibrationMethods.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/checks/openings/WebHoles.h"
#include "member/model/EditionMembers.h"
#include "member/model/joist/FloorLibrary.h"
#include "member/model/joist/PanelStiffness.h"
#include "member/texts/LoadValues.h"
#include "memberapp/document/DefaultMembers.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

bool IsConcentratedLive(const WLoad* load) {
  return load->GetMemberLoadType() == WMemberLoadType::ConcentratedLive;
}

void DeleteDefaultLoads(WLoadArray& loads) {
  for (int i = loads.GetSize() - 1; i >= 0; --i)
    if (loads.GetAt(i)->HasDefaultMark()) loads.DeleteAt(i);
}

void PutDefaultLoadsFirst(WLoadArray& loads, const WLoadArray& defaults) {
  if (defaults.IsEmpty()) return;
  DeleteDefaultLoads(loads);
  for (int i = 0; i < defaults.GetSize(); ++i) {
    WLoad* copy = loads.InsertAt(i, defaults.GetAt(i)->Clone());
    copy->SetOrigin(WLoadOrigin::Entered);
    copy->SetDefaultMark(true);
  }
}

constexpr Usage Framing[] = {Usage::WallStud, Usage::FloorJoist, Usage::RoofJoist};

void SwitchFireDesign(WMember& member, const WGravityDesignSettings& gravity) {
  if (!MaterialAllowsFireDesign(member.GetMaterialType())) return;
  member.data.fireDesign.exposedSides = 0;
  member.data.fireDesign.requiredMinutes = gravity.FireRatingCheck ? GetUsualFireDuration(member, gravity) : 0;
  member.UpdateFireSides();
}

// Gives a member the fire duration with which fire designs start by the settings (GetUsualFireDuration). A member that
// is already designed for fire keeps its own duration.
void FollowUsualFireDuration(WMember& member, const WGravityDesignSettings& gravity) {
  WFireDesign& fire = member.data.fireDesign;
  if (gravity.FireRatingCheck && !member.HasFireExposure() && fire.membrane == FireMembrane::None)
    fire.requiredMinutes = GetUsualFireDuration(member, gravity);
}

// True if the default loads of a panel have to be converted to the present strip width. They are stored for a strip of
// one foot or one metre, depending on the stored units. In older files, each load has its own strip width.
bool HasOtherStrip(const WMember& panel) {
  for (const WLoad* load : panel.data.loads)
    if (const float width = load->GetTributaryWidth(); !IsConcentratedLive(load) && width > 0)
      return !AreEqual(width, GetUnitWidth());
  return DisplayUnitSystem != StoredUnitSystem;
}

// True if the user has typed the capacity of a connection. Such values depend on the design method, since a factored
// resistance is about twice the allowable load.
bool HasTypedCapacities(const WMember& member) {
  return std::ranges::any_of(member.data.supportingMembers, [](const auto& at) {
    const WSupportingMemberData& support = at->support;
    return support.type == SupportType::Connection && support.connection.design && support.connection.woodCapacity > 0;
  });
}

// Gives a new joist a subfloor that the span tables for vibration cover. The thinner one of other new joists would
// leave its vibration unchecked.
void StartSubfloor(WMember& member, const WGravityDesignSettings& gravity) {
  const bool byTables = gravity.GetVibrationMethodForMaterial(MaterialType::Sawn) != VibrationMethod::O86;
  if (IsCanada() && member.joist && byTables) member.joist->sheathing.SetThicknessIndex(ThinnestOfSpanTables);
}

}  // namespace

float GetUsualFireDuration(const WMember& member, const WGravityDesignSettings& gravity) {
  constexpr float beyondMembranes = 120, longestOfMembranes = 60;
  const bool framing = std::ranges::count(Framing, member.data.usage) != 0;
  return framing && gravity.FireRating >= beyondMembranes ? longestOfMembranes : gravity.FireRating;
}

void ApplyDefaultDeflectionLimits(WMember& member, const WLDefaultSettings& defaults, bool withCeiling) {
  const auto table = UseDeflectionLimits(defaults.DeflectionLimits);
  member.SetUsage(member.data.usage);  // this also sets the absolute deflection limit
  member.SetDefaultDeflectionLimits(withCeiling);
}

void StartMember(WMember& member, const WSSettings& settings, const WDefaultMembers& defaults) {
  defaults.ApplyTo(member, member.data.usage);
  member.data.TakeDefaults(settings.gravity, settings.analysis);
  member.data.temperature = static_cast<ServiceTemperature>(settings.gravity.TemperatureFactor);
  member.data.spanType = member.beam ? static_cast<SpanType>(settings.gravity.SpanType) : SpanType::Design;
  StartSubfloor(member, settings.gravity);
  ApplyDefaultDeflectionLimits(member, settings.defaults);
}

void KeepForcesAcross(WMember& member, float width) {
  const float now = GetSpreadWidth(member);
  if (width <= 0 || now <= 0) return;
  for (WLoad* load : member.data.loads)
    if (load->HasPointUdlMark() || (member.IsColumnLike() && load->GetShapeCode() == WLoadShape::Axial))
      load->SetMagnitudes(load->GetMagnitude(WLoadEnd::Start) * now / width);
}

void SetSpacingKeepingLoads(WMember& member, float spacing, float width) {
  const WMember before(member);
  member.SetSpacing(spacing);
  for (WLoad* load : member.data.loads)
    if (load->GetMemberLoadType() == WMemberLoadType::ConcentratedLive)
      SetConcentratedLoad(member, *load, GetConcentratedLoad(before, *load));
  KeepForcesAcross(member, width);
}

void FollowUnitSystem(WMember& member, UNIT_SYSTEM system) {
  const SetRevert display(DisplayUnitSystem, system);
  if (member.IsSlab()) {
    for (bool defaultLoads : {true, false}) member.PrepareLoads({.markedOnly = defaultLoads, .stripChanged = true});
  } else if (member.GetSpacing() > 0) {
    SetSpacingKeepingLoads(member, SnapSpacing(member.GetSpacing(), system), member.GetSpacing());
    MatchTributaryWidths(member);
  }
}

void CopyDefaultLoads(MemberContent& content, const WDefaultMembers& defaults) {
  WMember& member = content.GetMember();
  const WMember* source = defaults.GetMember(member.data.usage, WDefaultMembers::GetLoadSet(member));
  if (!source) return;
  WMember fitted(*source);
  if (fitted.IsSlab() && HasOtherStrip(fitted)) FollowUnitSystem(fitted, DisplayUnitSystem);
  SetSpacingKeepingLoads(fitted, member.GetSpacing(), GetSpreadWidth(*source));
  PutDefaultLoadsFirst(member.data.loads, fitted.data.loads);
  PutDefaultLoadsFirst(member.data.inPlaneLoads, fitted.data.inPlaneLoads);
  member.GetAllLoads().SetOwnerOfAll(&member);
  content.SelectLoad(member.GetAllLoads()[0]);
  if (!member.HasConcentratedLiveLoad()) return;
  content.settings.analysis.DesignForConcentratedLoad = 1;
  content.settings.analysis.HasConcentratedLoads = true;
}

void RemoveDefaultLoads(WMember& member) {
  DeleteDefaultLoads(member.data.loads);
  DeleteDefaultLoads(member.data.inPlaneLoads);
}

bool MatchTributaryWidths(WMember& member) {
  if (!member.IsSlab() && std::ranges::count(Framing, member.data.usage) == 0) return false;
  // Area loads on a joist act on a width that equals the joist spacing. A header carries the ends of other joists, so
  // its loads keep the widths that the user has typed, as on a beam.
  if (member.data.loadSharing == LoadSharing::JoistHeader) return false;
  const float width = member.IsSlab() ? GetUnitWidth() : member.GetSpacing();
  bool changed = false;
  for (WLoad* load : member.data.loads) {  // in-plane loads of walls are in another list, and keep their widths
    const bool follows = member.IsSlab() || load->GetDistribution() == WDistribution::Area ||
                         load->GetOrientation() == WLoadOrientation::Axial || IsEditionLamJoistOnSupport(member, *load);
    if (!follows || IsConcentratedLive(load)) continue;
    changed = changed || !AreEqual(load->GetTributaryWidth(), width);
    load->SetTributaryWidth(width);
  }
  return changed;
}

void MatchTributaryWidthsAndTell(WMember& member) {
  if (MatchTributaryWidths(member) && GetEdition().tellsOfChangedWidths)
    TellUser(LoadText(DocumentText::TributaryWidthsMatched), Severity::Information);
}

WLoad* AddVibrationPointLoad(MemberContent& content) {
  if (!content.settings.analysis.DesignForConcentratedLoad) return nullptr;
  WMember& member = content.GetMember();
  WLoad* load = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(WMemberLoadType::ConcentratedLive);
  load->SetDistribution(WDistribution::Line);
  load->SetName("Concentrated");
  const bool roof = member.data.usage == Usage::RoofJoist || member.data.usage == Usage::RoofPanel;
  // The concentrated live loads of IBC table 1607.1 and NBC table 4.1.5.9.
  const ConcentratedLoad us{ToInternalForce(2000, Imperial, Scale::Pound), Inches(30)};
  const ConcentratedLoad canada{ToInternalForce(roof ? 1.3f : 9.0f, Metric, Scale::Kilonewton),
                                Millimetres(roof ? 200 : 750)};
  SetConcentratedLoad(member, *load, IsUSA() ? us : canada);
  return load;
}

void UpdateVibrationPointLoad(MemberContent& content, float force, float side) {
  if (!content.settings.analysis.DesignForConcentratedLoad || side <= 0) return;
  WMember& member = content.GetMember();
  for (WLoad* load : member.data.loads)
    if (IsConcentratedLive(load)) SetConcentratedLoad(member, *load, {force, side});
}

void CopyGravitySettingsToMember(MemberContent& content) {
  WMemberData& data = content.GetMember().data;
  const SetRevert duration(data.fireDesign.requiredMinutes, data.fireDesign.requiredMinutes);
  const SetRevert increment(data.bearingIncrement, data.bearingIncrement);
  data.TakeDefaults(content.settings.gravity, content.settings.analysis);
  data.temperature = static_cast<ServiceTemperature>(content.settings.gravity.TemperatureFactor);
}

void TellOfOtherSnow(int formerEdition, int edition, int text) {
  if (IsUSA() && HasStrengthSnow(formerEdition) != HasStrengthSnow(edition)) TellUser(LoadText(text));
}

void ChangeSettings(MemberContent& content, const WSSavedSettings& settings) {
  const WSSavedSettings old = std::exchange(content.settings, settings);
  if (IsUSA() && old.gravity.Procedure != settings.gravity.Procedure && HasTypedCapacities(content.GetMember()))
    TellUser(LoadText(DocumentText::CapacitiesOfOtherMethod));
  if (!content.GetMember().data.loads.FindByMemberLoadType(WMemberLoadType::Snow).IsEmpty())
    TellOfOtherSnow(old.gravity.ASCEEdition, settings.gravity.ASCEEdition);
  const bool burned = content.GetMember().HasFireExposure();
  for (WMember* member : {&content.GetSingleMember(), &content.GetRepetitiveMember()}) {
    if (old.gravity.FireRatingCheck != settings.gravity.FireRatingCheck)
      SwitchFireDesign(*member, settings.gravity);
    else if (old.gravity.FireRating != settings.gravity.FireRating)
      FollowUsualFireDuration(*member, settings.gravity);
    if (old.format.UnitSystem != settings.format.UnitSystem) FollowUnitSystem(*member, settings.format.UnitSystem);
  }
  if (burned && !content.GetMember().HasFireExposure()) TellUser(LoadText(DocumentText::ExposureForgotten));
}

bool UsesReducedScale(const WMember& member) {
  constexpr ProductCode trusses[] = {ProductCode::PinnedTruss, ProductCode::PlatedTruss, ProductCode::PinnedTapered,
                                     ProductCode::PinnedRidged};
  return GetEdition().smallPictures || std::ranges::count(trusses, member.GetProductCode()) != 0;
}

std::string DropHolesThatDoNotFit(WMember& member) {
  if (!GetEdition().checksWebHoles || GetWebHoles(member).empty()) return {};
  if (member.GetSpanCount() == 0) return {};  // no spans are entered yet, so the places of the holes can't be checked
  member.PlaceLoadsForAnalysis();
  const std::vector<std::string> removed = RemoveInvalidWebHoles(member);
  return removed.empty() ? "" : DescribeRemovedWebHoles(member, removed);
}

bool TakesFloorOfLibrary(const WMember& member) {
  const CustomerOptions& edition = GetEdition();
  if (!IsCanada() || !edition.ijoistProductData || member.data.usage != Usage::FloorJoist) return false;
  return member.GetMaterialType() == MaterialType::IJoist ||
         (edition.compositeAction && !edition.compositeWithOwnSheathing);
}

bool HasFloorAtEndOfFile(const WMember& member) {
  return TakesFloorOfLibrary(member) && !GetEdition().floorAssemblyInFiles;
}

std::string TakeFloorOfFile(const WFloor& floor, const std::function<void(const std::string&)>& tell) {
  const std::string name = AddFloorAssembly(GetFloorAssemblies(), floor, true, false).name;
  if (name != floor.name) tell(Format(LoadText(DocumentText::FloorRenamed), floor.name, name));
  return name;
}
