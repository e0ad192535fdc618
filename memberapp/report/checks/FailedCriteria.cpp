// Finds the criteria that a section violates.
#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/errors/ErrorCodes.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/design/CatalogueChoices.h"
#include "member/model/EditionMembers.h"
#include "member/results/MemberChecks.h"
#include "member/results/WDesign.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckedSection.h"
#include "memberapp/report/sections/BearingRows.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int ViolatesText = 3006, StrongestFailsText = 64853, LighterFailsText = 65120, PliesFailText = 65132,
              TypeLargerText = 65133;

class CriteriaList {
 public:
  explicit CriteriaList(const ReportInput& input) : sections_(GetCheckedSections(input)) {}

  void Add(bool failed, std::string name) {
    if (failed) names.push_back(std::move(name));
  }

  // A function that tells whether a strength check fails. It is called for the whole section, and again
  // for the section that remains after a fire.
  using Test = bool (*)(const CheckedSection&);
  void AddStrength(const char* name, Test fails, Test isTooSlender = nullptr) {
    const auto failing = std::ranges::find_if(sections_, fails);
    if (failing == sections_.end()) return;
    const bool slender = isTooSlender && isTooSlender(*failing);
    names.push_back(Format("%s%s%s", name, slender ? " due to slenderness ratio" : "", failing->fire ? " (fire)" : ""));
  }

  std::vector<std::string> names;

 private:
  const std::vector<CheckedSection> sections_;
};

const char* NameNotchFault(const NotchResults& notch) {
  if (!notch.depthPassed) return "Invalid Notch Depth";
  if (!notch.interiorPassed) return "Invalid Interior Notch";
  if (!notch.lengthPassed) return notch.interiorDepthPassed ? "Invalid Notch Length" : "Invalid Notch Depth and Length";
  return notch.interiorDepthPassed ? "Invalid Notch" : "Invalid Notch Depth";
}

const char* NameOpeningFault(const ReportInput& input) {
  if (IsPemroseLamDryBeam(input.member)) return "Opening Shear";
  return GetEdition().saysOpenings ? "Web Opening Shear" : "Web hole Shear";
}

std::string NameBearingFault(const ReportInput& input) {
  bool cold = false, inFire = false;
  for (const BearingResults::Support& at : input.designData.bearing.supports) {
    cold = cold || std::max({at.ratio, at.supportRatio, at.nearSupport.ratio}) > 1;
    inFire = inFire || at.fire.ratio > 1;
  }
  return Format("%s%s", input.IsUpright() ? "Support Bearing" : "Bearing", inFire && !cold ? " (fire)" : "");
}

// True if the fire design of a glulam deck fails because the fire reaches the tongue and groove joints. This is one
// firm's own rule for its decks, and so is its limit of 35 mm: a lamination with joints mustn't char if it is at most
// 35 mm thick. Of a thicker one, 35 mm have to remain.
bool ReachesJoints(const ReportInput& input) {
  const float lamination = input.section.laminationThickness;
  return EditionHas(EditionTrait::OwnFireRules) && input.member.IsGlulamSlab() && lamination > 0 &&
         lamination <= ToInternalLength(35, Metric, Scale::Millimetre);
}

const char* NameFireFault(const ReportInput& input) {
  if (input.HasResidualFireSection() && ReachesJoints(input)) return "fire reaches tongue and groove joint";
  return input.HasResidualFireSection() ? "Residual fire section" : "Fire";
}

// Joins the names into one sentence; only the first keeps its capital letters.
std::string JoinCriteria(std::vector<std::string> names) {
  std::transform(names.begin() + 1, names.end(), names.begin() + 1, ToLower);
  return JoinInSentence(names);
}

// The text for the failure of a check. Reports list failures in the order of these rows.
struct FailureText {
  MemberCheckKind check;
  void (*add)(const ReportInput& input, CriteriaList& list);
};
using Input = const ReportInput&;
using Checked = const CheckedSection&;
using Kind = MemberCheckKind;
const FailureText FailureTexts[] = {
    {Kind::Bending,
     [](Input, CriteriaList& list) {
       list.AddStrength(
           "Bending", [](Checked c) { return !c.data.bending.passed; },
           [](Checked c) { return c.IsTooSlenderToBend(0) || c.IsTooSlenderToBend(1); });
     }},
    {Kind::Shear,
     [](Input, CriteriaList& list) {
       list.AddStrength("Shear", [](Checked c) { return !c.data.shear.passed && !c.HasInvalidNotch(); });
     }},
    {Kind::Notch,
     [](Input input, CriteriaList& list) {
       list.Add(!input.designData.notch.accepted, NameNotchFault(input.designData.notch));
     }},
    {Kind::Opening,
     [](Input input, CriteriaList& list) { list.Add(!input.designData.webHoles.windowPassed, "Window Shear"); }},
    {Kind::InPlaneShear,
     [](Input input, CriteriaList& list) { list.Add(!input.designData.inPlane.passed, "In-plane Shear"); }},
    {Kind::ReinforcementFasteners,
     [](Input input, CriteriaList& list) { list.Add(!input.designData.iJoist.fasteners.passed, "Fasteners"); }},
    {Kind::Deflection,
     [](Input input, CriteriaList& list) {
       list.Add(!input.designData.deflection.passed, "Deflection");
       // The design doesn't store which check fails under the concentrated live load, so the load is named instead.
       list.Add(!input.designData.concentratedLivePassed, "concentrated live load");
     }},
    {Kind::Axial,
     [](Input, CriteriaList& list) {
       list.AddStrength(
           "Axial", [](Checked c) { return !c.data.axial.passed && c.data.axial.ratio > 1; },
           [](Checked c) { return c.IsTooSlenderColumn(); });
       list.AddStrength("Axial bearing", [](Checked c) { return !c.data.axial.passed && c.data.axial.fcRatio > 1; });
     }},
    {Kind::Combined,
     [](Input, CriteriaList& list) {
       list.AddStrength(
           "Axial+Bending", [](Checked c) { return !c.data.axial.passed && c.GetCombinedRatio() > 1; },
           [](Checked c) { return c.IsTooSlenderCombined(); });
     }},
    {Kind::Vibration,
     [](Input input, CriteriaList& list) { list.Add(!input.designData.vibration.passed, "Vibration"); }},
    {Kind::Opening,
     [](Input input, CriteriaList& list) {
       const MemberDesignData::WebHoles& holes = input.designData.webHoles;
       list.Add(!holes.tensionPassed, "Opening Perpendicular Tension");
       list.Add(!holes.momentPassed, IsPemroseLamDryBeam(input.member) ? "Opening Moment" : "Web hole Moment");
       list.Add(!holes.shearPassed, NameOpeningFault(input));
     }},
    {Kind::Bearing,
     [](Input input, CriteriaList& list) { list.Add(!input.designData.bearing.passed, NameBearingFault(input)); }},
    {Kind::Uplift,
     [](Input input, CriteriaList& list) { list.Add(!input.designData.bearing.upliftPassed, "Uplift restraint"); }},
    {Kind::PlyConnection,
     [](Input input, CriteriaList& list) {
       list.Add(input.designData.fastening.status != FasteningStatus::Good, "Built-up connection");
     }},
    {Kind::Fire,
     [](Input input, CriteriaList& list) { list.Add(!input.designData.fire.passed, NameFireFault(input)); }},
    {Kind::PointLoad,
     [](Input input, CriteriaList& list) { list.Add(input.designData.pointLoad.exceeded, "Maximum point load"); }},
};

// Adds the failed checks for which FailureTexts has no text, by their name in the table of checks.
void AddOtherFailures(const ReportInput& input, CriteriaList& list) {
  for (const MemberCheck& check : GetMemberChecks(input.designData, nullptr, 0))
    if (std::ranges::find(FailureTexts, check.kind, &FailureText::check) == std::end(FailureTexts))
      list.Add(!check.passed, ToUpper(check.name.substr(0, 1)) + check.name.substr(1));
}

// True if the only failure can be solved by a detail, such as a longer bearing. One maker's
// reports show such failures in another colour.
bool IsMatterOfDetailing(const ReportInput& input, const std::vector<std::string>& names) {
  const MemberDesignData& data = input.designData;
  const bool panelVibrates = input.member.IsSlab() && !data.vibration.passed;
  return EditionHas(EditionTrait::OwnReportWording) && names.size() == 1 &&
         (!data.bearing.passed || !data.bearing.upliftPassed || panelVibrates);
}

struct RemedyText {
  Remedy entry;
  const char* text;
};
constexpr RemedyText RemedyTexts[] = {
    {Remedy::ConstructionLoads,
     "NOTE: Roof live loads have the load duration factor of live loads. If roof live loads act for at most seven "
     "days, tick \"All roof live loads are construction loads\" in the options of the loads."},
    {Remedy::NoImmediateDeflection,
     "NOTE: The total deflection includes the immediate deflection and the creep under dead loads. If the wood is dry "
     "when it is built in, tick \"Disregard immediate long-term deflection (Note d)\" on the tab Duration and "
     "deflection of the loads (IBC table 1604.3)."},
    {Remedy::CeilingLimits,
     "NOTE: These joists have the deflection limits of a floor. If they are below an attic, and their ceiling has no "
     "plaster, enter the limits L/240 for live load and L/180 for total load. If the wood is dry when it is built in, "
     "also tick \"Disregard immediate long-term deflection (Note d)\" on the tab Duration and deflection of the loads "
     "(IBC table 1604.3)."},
    {Remedy::CentredLoads,
     "NOTE: The axial load is assumed to act off centre. If it acts on the centre, clear \"Apply auto-eccentricity\" "
     "in the options of the loads, and enter an eccentricity of 0. The load of a beam on one side doesn't act on the "
     "centre."},
    {Remedy::RoofJoist,
     "NOTE: The limit for vibration is meant for floors. If nobody walks on these joists, as in an attic without "
     "stairs, choose the type \"Roof Joist\", and enter the spacing again."},
    {Remedy::ExteriorSurface,
     "NOTE: Live load and snow are added. If both lie on the same deck, only the greater of them acts: tick "
     "\"Live load comes directly from exterior surface\" for the live load."},
    {Remedy::OwnWeight,
     "NOTE: The weight of the joists is added to the dead load. If the dead load already contains the joists, as the "
     "loads of span tables do, choose \"Must be manually input as load\" (Loads, Self-weight)."},
};

// Returns notes on the entries with which a failed section passes.
std::vector<std::string> ListRemedies(const ReportInput& input) {
  const Remedies& remedies = input.design.remedies;
  std::vector<std::string> notes{DescribeFreeEdges(input), DescribeUnloadedTip(input)};
  for (const RemedyText& each : RemedyTexts)
    if (remedies.Has(each.entry)) notes.emplace_back(each.text);
  std::erase(notes, "");
  if (remedies.needsAll) notes.emplace_back("The section only passes with all of these entries together.");
  return notes;
}

// Returns the text about a section that a search has left out.
int ChooseTextOfLeftOut(const WMember& member) {
  const std::vector<WProduct>& found = member.results.candidates;
  if (found.empty()) return StrongestFailsText;
  const auto getWidth = [](const WProduct& product) {
    return product.GetSection()->b * static_cast<float>(std::max(product.plies, 1));
  };
  const WProduct &first = found.front(), &leftOut = *member.results.closest;
  const bool isSameSize = AreEqual(getWidth(first), getWidth(leftOut)) &&
                          AreEqual(first.GetSection()->d, leftOut.GetSection()->d) && leftOut.plies > first.plies;
  return isSameSize ? PliesFailText : LighterFailsText;
}

// True if the member may have larger sections than those that a search tries. Glulam is made in any size.
bool MayTypeLargerSize(const WMember& member) {
  return member.results.candidates.empty() && member.GetMaterialType() == MaterialType::Glulam && !member.IsSlab() &&
         IsNearZero(member.data.width.to) && IsNearZero(member.data.depth.to) && AllowsCustomSection(member);
}

}  // namespace

std::vector<std::string> GetFailedCriteria(const ReportInput& input) {
  if (!input.SectionFails()) return {};
  CriteriaList list(input);
  for (const FailureText& text : FailureTexts) text.add(input, list);
  AddOtherFailures(input, list);
  list.Add(list.names.empty(), "Design could not be completed");
  return std::move(list.names);
}

void PrintFailedCriteria(const ReportInput& input, ReportSection& out) {
  const std::vector<std::string> names = GetFailedCriteria(input);
  if (names.empty()) return;
  out.AddParagraph(LoadText(ViolatesText) + "   " + JoinCriteria(names),
                   IsMatterOfDetailing(input, names) ? ReportColour::Caution : ReportColour::Warning);
  for (const std::string& note : ListRemedies(input)) out.AddParagraph(note);
}

std::string DescribeUnknownFasteners(const ReportInput& input) {
  const WMember& member = input.member;
  const ShearResults& shear = input.designData.shear;
  if (shear.passed || shear.resistance > 0) return {};
  std::string places;
  for (int i = 0; i <= member.GetSpanCount(); ++i) {
    const bool known = member.GetNotchDepthAt(i) > 0 && member.GetNotchLengthAt(i) > 0;
    if (member.IsConnection(i) && !known) AppendToList(places, Format("support %d", i + !member.HasStartCantilever()));
  }
  return places.empty() ? ""
                        : Format(
                              "SHEAR: The resistance at a connection depends on the place of the fasteners, which "
                              "was not entered completely: %s. Enter the distances of the fasteners from the bottom "
                              "and the top of the member.",
                              places);
}

std::string DescribeStrongestSection(const WMember& member, const WSSettings& settings, bool withRemedies) {
  if (!member.results.closest) return {};
  const std::unique_ptr<WMember> strongest = member.Clone();
  strongest->SetProductKeepingResults(*member.results.closest, true, false);
  strongest->results.passed = false;
  const ReportInput input(*strongest, settings, RunKind::Check, ReportMedium::File, "");
  const WProduct& product = strongest->data.product;
  const std::string size = FormatSectionSize(input, product.GetSection()), plies = FormatPlies(input);
  const std::string criteria = JoinCriteria(GetFailedCriteria(input));
  const bool noneFound = member.results.candidates.empty();
  std::string text = Format(LoadText(ChooseTextOfLeftOut(member)), product.GetSpeciesName(), product.GetGradeName(),
                            size + plies, noneFound ? criteria : ToLower(criteria));
  for (const std::string& reason : {input.designData.FindMessage(ErrorCode::GradeNotInSize),
                                    DescribeUnknownFasteners(input), DescribeMissingCapacity(input)})
    if (!reason.empty()) text += "\n" + reason;
  if (withRemedies)
    for (const std::string& note : ListRemedies(input)) text += "\n" + note;
  if (withRemedies && MayTypeLargerSize(member)) text += "\n" + LoadText(TypeLargerText);
  return text;
}
