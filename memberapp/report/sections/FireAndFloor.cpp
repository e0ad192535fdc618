#include "memberapp/report/sections/FireAndFloor.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTraits.h"
#include "common/units/Tolerances.h"
#include "member/design/input/FireExposure.h"
#include "member/model/Membrane.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/texts/MemberTexts.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"

namespace {

constexpr FireSide AllSides[] = {FireSide::Bottom, FireSide::Top, FireSide::Right, FireSide::Left};
constexpr int StandardVibrationMethod = 0, AssemblyVibrationMethod = 3;

void AddToList(std::string& list, std::string_view separator, const std::string& item) {
  list += (list.empty() ? "" : std::string(separator)) + item;
}

const char* DescribeFaces(const FireExposure& fire) {
  constexpr const char* byCount[3][3] = {// texts by how many faces of width b and of depth d are exposed
                                         {"", "one d-face", "opposing d-faces"},
                                         {"one b-face", "one b-face and one d-face", "both d-faces and one b-face"},
                                         {"opposing b-faces", "both b-faces and one d-face", "all four faces"}};
  return byCount[fire.IsExposed(FireSide::Bottom) + fire.IsExposed(FireSide::Top)]
                [fire.IsExposed(FireSide::Right) + fire.IsExposed(FireSide::Left)];
}

std::string DescribeDuration(float minutes) {
  if (minutes < 59.999f) return Format("%.0f min", minutes);
  return Format("%.3g %s", minutes / 60, AreEqual(minutes, 60) ? "hr" : "hrs");
}

// Describes the protection, as in "bottom,top - 12.7 mm Type X gypsum board, ...". Leaves out the faces if
// all exposed ones have the same protection.
std::string DescribeProtection(const WFireDesign& entered, const FireExposure& fire) {
  const auto boardsOn = [&](FireSide side) { return entered.sideProtection[static_cast<size_t>(side)]; };
  std::vector<BoardProtection> kinds;
  for (FireSide side : AllSides)
    if (fire.IsExposed(side) && std::ranges::count(kinds, boardsOn(side)) == 0) kinds.push_back(boardsOn(side));
  std::string text;
  for (BoardProtection kind : kinds) {
    if (kind <= BoardProtection::None) continue;
    std::string faces;
    for (FireSide side : AllSides)
      if (fire.IsExposed(side) && boardsOn(side) == kind) AddToList(faces, ",", GetFireSideName(side));
    AddToList(text, ", ", (kinds.size() > 1 ? faces + " - " : "") + GetProtectionText(kind));
  }
  return text;
}

// Names the membrane: the boards or plaster that protect the studs or joists from fire. The user may leave parts of the
// membrane open. A span table then has another membrane for each section and spacing. So the text only says that it is
// the lightest one that lasts long enough.
std::string DescribeAssembly(const ReportInput& input) {
  const WFireDesign& entered = input.member.data.fireDesign;
  Framing framing = DescribeFraming(input.member);
  framing.width = 38, framing.depth = 235;
  if (IsTable(input.kind) && SelectMembrane(framing, entered).membrane != entered)
    return "the lightest that lasts " + DescribeDuration(entered.requiredMinutes);
  return Trim(DescribeMembrane(entered, false));
}

void PrintFireLines(const ReportInput& input, ReportSection& out) {
  const WFireDesign& entered = input.member.data.fireDesign;
  const FireExposure fire = DescribeFire(input.member, input.gravity);
  if (fire.method == FireMethod::Assembly && input.IsComponentAdditiveUsable())
    out.AddParagraph(Format("       Fire protection: %s;", DescribeAssembly(input)));
  if (fire.method != FireMethod::ResidualSection && fire.method != FireMethod::LoadRatio) return;
  out.Print("       Exposed to fire on %s; Req’d duration: %s;\n", DescribeFaces(fire), DescribeDuration(fire.minutes));
  out.Record(CsvLabel::FireEndurance, {fire.minutes});
  out.Record(CsvLabel::NumberOfExposedSides, {fire.exposedSides});
  if (const std::string protection = DescribeProtection(entered, fire); !protection.empty())
    out.AddParagraph("       Protection: " + protection);
  if (std::string(DescribeFaces(fire)).find("-face") != std::string::npos)
    out.Write("       A b-face has the width b of the section, a d-face has the depth d.\n");
}

bool ShowsFractions(const ReportInput& input) {
  return !IsMetric() && input.settings.format.SectionFormat == FRACTION_FORMAT::Fractions;
}

std::string FormatThickness(const ReportInput& input, float thickness, int denominator = 32) {
  return FormatSizeText(
      thickness,
      {.precision = IsMetric() ? 1 : 2, .denominator = ShowsFractions(input) ? denominator : 1, .label = true});
}

const char* DescribeAttachment(PanelAttachment attachment) {
  return attachment == PanelAttachment::Nailed           ? ", nailed or screwed"
         : attachment == PanelAttachment::NailedAndGlued ? ", nailed or screwed and glued"
                                                         : "";
}

// Describes the floor for the vibration check of CSA O86 A.5.4.5.
std::string DescribeStandardFloor(const ReportInput& input, const WJoistData& floor) {
  std::string text =
      GetSheathingShortText(floor.sheathing.kind) + " subfloor" + DescribeAttachment(floor.sheathing.attachment);
  if (floor.lateralBracing) text += ", w/bracing";
  if (floor.gypsumCeiling) text += floor.lateralBracing ? " and GWB ceiling" : ", w/GWB ceiling";
  if (floor.floorTopping == FloorTopping::Concrete) {
    const NumberStyle decimal{
        .precision = IsMetric() ? 1 : 3, .fractions = FRACTION_FORMAT::Decimal, .denominator = 1, .label = true};
    text += Format(", %s concrete topping", FormatSizeText(floor.toppingThickness, decimal));
  } else if (floor.floorTopping == FloorTopping::Panel) {
    text += Format(", %s %s overlay",
                   FormatThickness(input, WSSheathing::GetStandardThickness(floor.overlayThicknessIndex)),
                   GetSheathingShortText(floor.overlayKind));
  } else if (!AreEqual(floor.panelWidth, WJoistData().panelWidth)) {  // the width has no effect below a topping
    text += Format(", panels %s wide", Trim(FormatSizeText(floor.panelWidth, {.label = true})));
  }
  return text;
}

std::string DescribeConstruction(const ReportInput& input, FloorConstruction construction) {
  const std::string furring = IsMetric() ? "furring (19x64@300mm or 19x89@600mm)" : "furring (1x3@8” or 1x4@16”)";
  switch (construction) {
    case FloorConstruction::Strapping: return "w/strapping";
    case FloorConstruction::Bridging: return "w/bridging";
    case FloorConstruction::StrappingAndBridging: return "w/strapping and bridging";
    case FloorConstruction::GypsumBoard: return "w/gypsum board";
    case FloorConstruction::FurredCeiling: return "w/ceiling and " + furring;
    case FloorConstruction::BridgingAndFurredCeiling: return "w/bridging & ceiling w/" + furring;
    case FloorConstruction::ConcreteTopping:
      return IsMetric()              ? "w/concrete topping (30 – 51 mm ,  >= 20 MPa)"
             : ShowsFractions(input) ? "w/concrete topping (1-3/16” - 2” ,  >= 2900 psi)"
                                     : "w/concrete topping (1.18” - 2” ,  >= 2900 psi)";
    default: return "";
  }
}

// Describes the floor for the vibration check of NBC A-9.23.4.2.
std::string DescribeTabulatedFloor(const ReportInput& input, const WJoistData& floor) {
  const bool glued = floor.sheathing.attachment == PanelAttachment::NailedAndGlued;
  return Format("%s %s, %s", GetSheathingShortText(floor.sheathing.kind),
                glued ? "sheathing, nailed and glued" : "sheathing, nailed",
                DescribeConstruction(input, floor.floorConstruction));
}

const WFloor* GetIJoistFloor(const ReportInput& input) {
  return input.member.iJoist.GetFloor(input.member.HasOwnFloor());
}

// Returns the subfloor of the joist's floor assembly, with its thickness in editions where that can be chosen.
std::string DescribeSubfloor(const ReportInput& input, const WFloor& floor) {
  const CustomerOptions& customer = GetEdition();
  return floor.subfloor.Describe(false, input.GetUsage() == Usage::RoofJoist,
                                 customer.subfloorsByThicknessClass || customer.sixSubfloors || customer.fourSubfloors);
}

}  // namespace

void PrintFireExposure(const ReportInput& input, ReportSection& out) {
  if (!input.IsGraphical()) return PrintFireLines(input, out);
  ReportSection lines;
  PrintFireLines(input, lines);
  out.AppendAsParagraph(lines);
}

std::string GetFireSeparationNote(const ReportInput& input) {
  struct Limit {
    FramingLimit limit;
    const char *what, *metric, *imperial, *source;
  };
  constexpr const char *spacing = "the joist spacing is greater than", *size = "the joist size is less than";
  constexpr Limit limits[] = {
      {FramingLimit::StudSpacing, "the stud spacing is greater than", "600 mm", "24\"", "Table D-2.3.4.-E"},
      {FramingLimit::RoofJoistSpacing, spacing, "400 mm", "16\"", "Tables D-2.3.4.-C and -F"},
      {FramingLimit::FloorJoistSpacing, spacing, "600 mm", "24\"", "Table D-2.3.4.-F"},
      {FramingLimit::StudSize, "the stud size is less than", "38x89 mm", "2\"x4\"", "D-2.3.6."},
      {FramingLimit::RoofJoistSize, size, "38x89 mm", "2\"x4\"", "D-2.3.6."},
      {FramingLimit::FloorJoistSize, size, "38x184 mm", "2\"x8\"", "D-2.3.6."},
      {FramingLimit::ThinMembraneJoistSize, size, "38x89 mm", "2\"x4\"", "D-2.3.6."}};
  const auto found = std::ranges::find(limits, input.member.data.fireDesign.limitStatus, &Limit::limit);
  if (found == std::end(limits)) return "";
  return Format("%s %s (NBC %s).", found->what, IsMetric() ? found->metric : found->imperial, found->source);
}

std::string DescribeFloorAssembly(const ReportInput& input) {
  if (!input.member.joist) return "";
  const WJoistData& floor = *input.member.joist;
  const WSSheathing& sheathing = floor.sheathing;
  if (!input.VibrationApplies()) {
    using enum CompositeFloor::Source;
    const CompositeFloor composite = GetCompositeFloor(input.member, input.gravity);
    if (composite.source == Deck) return DescribeGluedDeck(input.member);
    if (composite.source == GainByDepth || (composite.source == Subfloor && composite.share > 0))
      return GetIJoistFloor(input) ? DescribeSubfloor(input, *GetIJoistFloor(input)) : "";
    if (IsNearZero(composite.share)) return "";
  }
  const float thickness = WSSheathing::GetStandardThickness(sheathing.thicknessIndex);
  const int method = input.gravity.GetVibrationMethodForMaterial(input.material.materialType);
  if (IsUSA() || method == AssemblyVibrationMethod) {
    constexpr int threeQuarters = 5;  // index of the thickness 18.5 mm, which is called 3/4 in
    return Format("%s %s%s", FormatThickness(input, thickness, sheathing.thicknessIndex == threeQuarters ? 4 : 32),
                  GetSheathingText(input.member, sheathing.kind), DescribeAttachment(sheathing.attachment));
  }
  if (method == StandardVibrationMethod)
    return FormatThickness(input, thickness) + " " + DescribeStandardFloor(input, floor);
  if (floor.floorConstruction == FloorConstruction::NoVibrationDesign) return "Floor (vibration): Not designed";
  return FormatThickness(input, thickness) + " " + DescribeTabulatedFloor(input, floor);
}

std::string DescribeIJoistFloor(const ReportInput& input) {
  const CustomerOptions& customer = GetEdition();
  const WFloor* floor = GetIJoistFloor(input);
  if (!floor || customer.noFloorDescription || (customer.joistHeaders && input.member.iJoist.header) ||
      (input.HasOpenWeb() && !EditionHas(EditionTrait::FloorOfOpenWebs)))
    return "";
  if (customer.floorLibrary && input.UsesIJoistVibrationCheck()) return floor->Describe(input.section.d, true);
  if (IsCanada() && !customer.floorLibrary) return "";
  if (std::string own = DescribeFloorAssembly(input); !own.empty()) return own;
  return DescribeSubfloor(input, *floor) + ";";
}

std::string SummariseFloorAssembly(const ReportInput& input) {
  const WFloor* floor = GetIJoistFloor(input);
  if (!floor || !input.UsesIJoistVibrationCheck()) return "";
  const bool stiffeners = std::ranges::any_of(input.designData.iJoist.supports, &IJoistResults::Support::webStiffeners);
  return floor->Describe(input.section.d, false) + (stiffeners ? "; bearing stiffeners required at support(s)" : "");
}

void PrintFloorAssemblyNote(const ReportInput& input, ReportSection& out) {
  if (const std::string summary = SummariseFloorAssembly(input); !summary.empty()) out.AddParagraph(summary);
}

bool HasConcreteTopping(const ReportInput& input) {
  if (input.UsesIJoistVibrationCheck()) return GetIJoistFloor(input) && GetIJoistFloor(input)->topping.thickness > 0;
  if (!input.member.joist || !input.VibrationApplies()) return false;
  const int method = input.gravity.GetVibrationMethodForMaterial(input.material.materialType);
  return method == StandardVibrationMethod
             ? input.member.joist->floorTopping == FloorTopping::Concrete
             : method != AssemblyVibrationMethod &&
                   input.member.joist->floorConstruction == FloorConstruction::ConcreteTopping;
}
