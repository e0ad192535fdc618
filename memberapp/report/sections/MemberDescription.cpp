#include "memberapp/report/sections/MemberDescription.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTable.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/openings/WebHoles.h"
#include "member/checks/shared/Columns.h"
#include "member/checks/shared/ListedSizes.h"
#include "member/model/BucklingLength.h"
#include "member/model/DesignCases.h"
#include "member/model/EdgeBonding.h"
#include "member/model/EditionMembers.h"
#include "member/model/FireApplicability.h"
#include "member/model/Wane.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/results/MemberDesignData.h"
#include "member/results/SharingSpacing.h"
#include "member/texts/MemberTexts.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/FireAndFloor.h"
#include "memberapp/report/sections/LoadCombinationList.h"
#include "memberapp/report/sections/SectionSizeText.h"

namespace {

// Limits for the spacing of lateral supports. A value below the first limit means that only the supports of the member
// brace it, and any other value below the second one means continuous support.
constexpr float AtSupportsBelow = -0.001f, ContinuousBelow = 0.001f;

std::string Trimmed(double value, int decimals) {
  return Trim(FormatNumber(value, decimals, TRUNCATION_STYLE::RemoveZeros));
}

bool IsJoistHeader(const ReportInput& input) {
  return input.IsEditionIJoistMember() && GetEdition().joistHeaders && input.member.iJoist.header;
}

float GetPitch(const WMember& member) {
  return 12 * std::tan(DegreesToRadians(member.data.slopeAngle));
}

void PrintTitle(const ReportInput& input, ReportSection& out) {
  std::string title;
  switch (input.GetUsage()) {
    case Usage::Column: title = "Column"; break;
    case Usage::WallStud: title = "Wall"; break;
    case Usage::Beam:
    case Usage::RoofBeam: title = "Beam"; break;
    case Usage::FloorJoist:
    case Usage::RoofJoist: title = IsJoistHeader(input) ? "Joist Header" : "Joist"; break;
    case Usage::RoofPurlin: title = "Purlin"; break;
    case Usage::MultiMember: title = "Multimember"; break;
    case Usage::FloorPanel: title = "Floor Panel"; break;
    case Usage::RoofPanel: title = "Roof Panel"; break;
    case Usage::WallPanel: title = "Wall Panel"; break;
    default: break;
  }
  const std::string& description = input.member.data.description;
  out.AddParagraph(description.empty() || title.empty() ? title + description : title + ": " + description);
  out.AddRule('=', input.GetRuleWidth());
  out.Write("DESIGN DATA:\n");
}

// The kinds of load that a column has to carry.
struct ColumnAction {
  ColumnAction(const MemberDesignData& results, bool isPressed)
      : bends(!IsNearZero(results.bending.sign[0].ratio + results.bending.sign[1].ratio + results.shear.ratio +
                          results.deflection.ratio + results.combined.ratio + results.combined.ratioEccentric)),
        axialOnly(!bends && !IsNearZero(results.axial.ratio)),
        tensionOnly(axialOnly && !isPressed && results.axial.force > NotChecked),
        bendingOnly(bends && IsNearZero(results.axial.force)) {}
  bool bends, axialOnly, tensionOnly, bendingOnly;
};

// Returns which kinds of load act on the column. If any axial load compresses the column, it doesn't count as a column
// in tension only, even if tension governs the design.
ColumnAction GetAction(const ReportInput& input) {
  const bool isPressed = std::ranges::any_of(input.member.GetAllLoads(), [](const WLoad* load) {
    return load->GetShapeCode() == WLoadShape::Axial && load->GetMagnitude(WLoadEnd::Start) > 0;
  });
  return {input.designData, isPressed};
}

void PrintColumnType(const ReportInput& input, ReportSection& out) {
  const WColumnData& column = *input.member.column;
  if (!input.IsGraphical()) out.Write("       Type:            ");
  const char* base = column.endConditions == EndConditions::Pinned ? "Pinned base;" : "Fixed base;";
  out.Write(base);
  out.Record(CsvLabel::BaseFixType, {base});
  if (column.endConditions == EndConditions::FixedBaseFreeTop) {
    out.Write(" Free top;");
    out.Record(CsvLabel::EndFixity, {"Free top;"});
  }
  if (!GetAction(input).axialOnly) {
    const char* face = column.loadedFace == LoadedFace::Width ? "width(b);" : "depth(d);";
    out.Print("  Load face = %s", face);
    if (!input.member.IsSteel()) out.Record(CsvLabel::LoadFace, {face});
  }
  out.EndRow();
}

void PrintMaterial(const ReportInput& input, ReportSection& out) {
  const WMemberData& data = input.member.data;
  if (!input.IsGraphical()) out.Print("       Material:        %s", data.product.GetMaterialName());
  if (data.usage == Usage::Column && input.HasPlies()) {
    const char* fastener = data.builtUpFastener == BuiltUpFastener::Nailed         ? "nails;"
                           : data.builtUpFastener == BuiltUpFastener::Bolted       ? "bolts;"
                           : data.builtUpFastener == BuiltUpFastener::NotConnected ? "not connected;"
                                                                                   : "split rings;";
    out.Print("     Built-up fastener: %s", fastener);
    out.Record(CsvLabel::Fastener, {fastener});
  }
  if (!input.IsGraphical() && (input.IsJoistUsage() || data.usage == Usage::WallStud) && !IsJoistHeader(input))
    out.Print(" @ %.*f [%s] spacing", IsMetric() ? 0 : 1, InReportUnit(ReportUnit::Size, input.member.GetSpacing()),
              GetUnitText(ReportUnit::Size));
  out.EndRow();
}

// Writes panel orientation or laminations into the text file. The summary page names them with the section.
void PrintMake(const ReportInput& input, ReportSection& out) {
  if (input.IsGraphical()) return;
  if (input.member.IsCLT()) out.Print("       %s;\n", DescribePanelOrientation(input));
  const std::string laminations = input.IsDesignMode() ? "" : Trim(DescribeLaminations(input));
  if (!laminations.empty()) out.Print("       Laminations:     %s;\n", laminations);
}

// Writes a line for each opening into the text file. The summary page shows the openings in a table instead.
void PrintOpenings(const ReportInput& input, ReportSection& out) {
  if (input.IsGraphical() || !input.HasOpenings()) return;
  const std::vector<const WLoad*> openings = GetWebHoles(input.member);
  for (const size_t i : OrderWebHoles(input.member)) {
    const WLoad* load = openings[i];
    const DesignedHole hole = DescribeWebHole(*load);
    const std::string size = hole.IsRound() ? "diameter " + FormatSizeText(hole.length)
                             : hole.IsChase() && input.member.IsSectionUnknown()
                                 ? "duct chase " + FormatSizeText(hole.length)
                                 : FormatSizeText(hole.length) + " x " + FormatSizeText(hole.height);
    const std::string height =
        IsPemroseLamDryBeam(input.member)
            ? Format(", %s from the bottom", Trim(FormatSizeText(hole.centreHeight, {.label = true})))
            : "";
    out.Print("       Opening:         %s, %s (%s), at %.2f %s from left end%s;\n", load->GetName(), size,
              GetUnitText(ReportUnit::Size),
              InReportUnit(ReportUnit::Length, GetDistanceFromMemberEnd(input.member, *load)),
              GetUnitText(ReportUnit::Length), height);
  }
}

void PrintWetService(const ReportInput& input, ReportSection& out) {
  if (input.member.data.dryService[0]) return;
  out.Write("       Wet service;\n");
  out.Record(CsvLabel::ServiceConditions, {"Wet service;"});
}

void PrintTreatment(const ReportInput& input, ReportSection& out) {
  const WMemberData& data = input.member.data;
  if (IsUSA()) {
    const bool retardant = HasFireRetardantTreatment(input), preservative = data.treatment == Treatment::Preservative;
    if (data.incised || retardant || preservative)
      out.Print("       %s%s%s\n", data.incised ? "Incised; " : "", preservative ? "Preservative treatment; " : "",
                retardant ? "Fire retardant;" : "");
  } else if (data.treatment == Treatment::Preservative) {
    out.Write("       Chemicals:       preservative;\n");
  } else if (HasFireRetardantTreatment(input)) {
    out.Print("       Chemicals:       fire-retardant (KT=%3.2f);\n", data.fireRetardantFactor);
  }
}

void PrintTemperature(const ReportInput& input, ReportSection& out) {
  const ServiceTemperature temperature = input.member.data.temperature;
  if (!IsUSA() || temperature == ServiceTemperature::UpTo100F) return;
  const char* range = temperature == ServiceTemperature::UpTo125F ? "100F<T<=125F" : "125F<T<=150F";
  out.Print("       Temperature:     %s;\n", range);
  out.Record(CsvLabel::Temperature, {range});
}

bool SharesLoad(const ReportInput& input) {
  const LoadSharing sharing = input.member.data.loadSharing;
  const bool applies = !input.Is(MaterialType::IJoist) && !input.member.IsSteel() && !input.member.IsCLT();
  return applies && (sharing == LoadSharing::Case1 || sharing == LoadSharing::Case2);
}

// Canada: prints the case of load sharing. Built-up beams, and other built-up members without close neighbours, get Yes
// instead, since their plies share the load with each other.
void PrintLoadSharing(const ReportInput& input, ReportSection& out) {
  if (!IsCanada() || !SharesLoad(input)) return;
  const bool apart = !IsSpacingForSharing(input.member.GetSpacing());
  const bool amongPlies = input.HasPlies() && (input.IsBeamUsage() || apart);
  const bool case1 = input.member.data.loadSharing == LoadSharing::Case1;
  out.Print("       Load sharing:    %s;\n", amongPlies ? "Yes" : case1 ? "Case 1" : "Case 2");
}

void PrintRepetitiveFactor(const ReportInput& input, ReportSection& out) {
  if (!IsUSA()) return;
  const char* applied = "Repetitive factor:  applied where permitted (refer to online help);";
  if (SharesLoad(input)) out.Print("       %s\n", applied);
  out.Record(CsvLabel::RepetitiveMember, {SharesLoad(input) ? applied : "no"});
}

void PrintEffectiveLengths(const ReportInput& input, ReportSection& out) {
  const WColumnData& column = *input.member.column;
  const ColumnAction action = GetAction(input);
  const std::string unit = GetUnitText(ReportUnit::Length);
  // Prints and returns the effective length of one direction.
  const auto print = [&](LoadedFace face, float Ke, float spacing) {
    const bool width = face == LoadedFace::Width;
    const auto [factor, found] = FindBucklingLength(spacing, Ke, GetSlopedLength(input.member), column.endConditions);
    const float length = InReportUnit(ReportUnit::Length, found);
    if (input.member.IsSteel())
      out.Print("       %s = %s %s;%s\n", width ? "Lb" : "Ld", FormatTrimmedFloat(length, 2), unit,
                AreEqual(factor, 1) ? "" : " Ke = " + FormatTrimmedFloat(factor, 2) + ";");
    else if (!action.tensionOnly && (!action.bendingOnly || column.loadedFace == face))
      out.Print("       Ke x %s: %s x %s = %s %s;\n", width ? "Lb" : "Ld", FormatTrimmedFloat(factor, 2),
                FormatTrimmedFloat(length, 2), FormatTrimmedFloat(factor * length, 2), unit);
    return BucklingLength{factor, length};
  };
  if (!input.IsCLTWallPanel()) {
    const auto [factor, length] = print(LoadedFace::Width, column.widthLengthFactor, column.widthLateralSupport);
    out.Record(CsvLabel::Ke, {factor, length});
  }
  out.Record(CsvLabel::Ld, {print(LoadedFace::Depth, column.depthLengthFactor, column.depthLateralSupport).length});
}

// Returns the numbers of the supports that brace the member laterally.
std::vector<int> ListBracingSupports(const WMember& member) {
  std::vector<int> numbers;
  int number = 0;
  for (const auto& at : member.data.supportingMembers)
    if (++number; at->support.laterallySupported) numbers.push_back(number);
  return numbers;
}

// Says which supports brace the member, as in "at supports 1, 3".
std::string DescribeBracingSupports(const ReportInput& input) {
  const size_t count = input.member.data.supportingMembers.size();
  if (input.AllSupportsBrace() || count <= 2) return count <= 2 ? "at supports" : "at all supports";
  if (IsHeldAtEndsOnly(input)) return "at end supports";
  const std::vector<int> numbers = ListBracingSupports(input.member);
  std::string list;
  for (const int number : numbers) AppendToList(list, Format("%d", number));
  return numbers.empty() ? "at no support" : Format("at support%s %s", numbers.size() > 1 ? "s" : "", list);
}

// True if the member is braced at its supports, but not at all of them.
bool HasLooseSupport(const WMember& member) {
  const auto& supports = member.data.supportingMembers;
  return member.beam->topLateralSupport < AtSupportsBelow && supports.size() > 2 &&
         std::ranges::any_of(supports, [](const auto& at) { return !at->support.laterallySupported; });
}

void PrintLateralSupport(const ReportInput& input, ReportSection& out) {
  const bool alwaysCounts = input.Is(MaterialType::Glulam) || input.Is(MaterialType::IJoist) || input.member.IsSteel();
  if (IsCanada() && !input.gravity.CalculateKL && !alwaysCounts && !NeedsStabilityFactor(input) &&
      !HasLooseSupport(input.member) && !HasFireExposure(input.member, input.gravity))
    return;
  const WBeamData& beam = *input.member.beam;
  const auto print = [&](const char* pattern, CsvLabel label, float spacing) {
    const bool spaced = spacing >= ContinuousBelow;
    const std::string text = spaced ? Format("%s (%s)", FormatSizeText(spacing), GetUnitText(ReportUnit::Size))
                             : spacing < AtSupportsBelow ? DescribeBracingSupports(input)
                                                         : "continuous";
    out.Print(pattern, text);
    const float along = InReportUnit(ReportUnit::Size, spacing) / input.member.GetSlopeCosine();
    out.Record(label, {spaced ? FormatArgument(along) : FormatArgument(text)});
  };
  print("       Lateral support: top = %s,", CsvLabel::TopLateralSupport, beam.topLateralSupport);
  print("  bottom = %s;\n", CsvLabel::BottomLateralSupport, beam.bottomLateralSupport);
}

void PrintSlope(const ReportInput& input, ReportSection& out) {
  if (input.member.data.slopeAngle == 0 || input.IsUpright()) return;
  if (input.settings.preferences.Pitch)
    out.Print("       Pitch: %s/12;\n", Trimmed(GetPitch(input.member), 3));
  else
    out.Print("       Slope:           %-5.1f deg;\n", input.member.data.slopeAngle);
}

void PrintObliqueAngle(const ReportInput& input, ReportSection& out) {
  const float angle = input.member.data.orientationAngle;
  if (input.Is(MaterialType::IJoist) || input.member.IsSlab() || angle == 0) return;
  out.Print("       %-17s%-5.1f deg;\n", GetEdition().saysAxialRotation ? "Axial rotation:" : "Oblique angle:", angle);
  out.Record(CsvLabel::ObliqueAngle, {angle});
}

void PrintConditions(const ReportInput& input, ReportSection& out) {
  if (input.Is(MaterialType::IJoist)) return PrintTemperature(input, out);
  PrintWetService(input, out);
  PrintTreatment(input, out);
  PrintTemperature(input, out);
  PrintLoadSharing(input, out);
}

// Prints the supports into the text file if they have values that affect the design, but that no table shows. The
// summary page always shows the supports, next to the section.
void PrintSupports(const ReportInput& input, ReportSection& out) {
  const auto hasOwnValues = [&](const std::unique_ptr<WSupportingMember>& at) {
    const bool onSmallerColumn = at->support.pointLoadBearingLength > 0 || at->support.pointLoadBearingWidth > 0;
    return at->IsDesignableSupport() && (at->support.service || IsNearLowerSupport(input.member, *at) ||
                                         (IsCanada() && input.IsUpright() && onSmallerColumn));
  };
  if (!input.IsGraphical() && std::ranges::any_of(input.member.data.supportingMembers, hasOwnValues))
    out.AddParagraph("       " + DescribeSupports(input.member, false).text);
}

// Prints the parts of the floor that count for the deflection or vibration of a joist.
void PrintFloor(const ReportInput& input, ReportSection& out) {
  const std::string floor = input.Is(MaterialType::IJoist) ? DescribeIJoistFloor(input) : DescribeFloorAssembly(input);
  if (!floor.empty()) out.AddParagraph("       " + Trim(floor));
}

void PrintDescriptionLines(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  const bool iJoist = input.Is(MaterialType::IJoist);
  if (member.column) PrintColumnType(input, out);
  PrintMaterial(input, out);
  PrintMake(input, out);
  if (!iJoist && member.HasNotches()) out.AddParagraph("       " + DescribeNotches(member).text);
  PrintOpenings(input, out);
  PrintConditions(input, out);
  PrintSupports(input, out);
  if (input.IsCLTWallPanel() || !member.IsSlab())
    member.column ? PrintEffectiveLengths(input, out) : PrintLateralSupport(input, out);
  if (!input.IsGraphical()) {
    out.Print("       Total length:    %-6.2f %s\n", InReportUnit(ReportUnit::Length, GetSlopedLength(member)),
              GetUnitText(ReportUnit::Length));
    PrintSlope(input, out);
  }
  PrintObliqueAngle(input, out);
  if (!input.IsGraphical()) PrintFloor(input, out);
  PrintRepetitiveFactor(input, out);
  if (IsUSA() && (!input.IsGraphical() || !GetEdition().namesCombinationSource))
    out.Print("       Load combinations: %s\n", GetLoadCombinationName(input));
}

// Returns the section as it stands upright: width and depth are exchanged if it lies flat.
DBSection GetUprightGlulam(const ReportInput& input) {
  DBSection section = input.section;
  const SpeciesEntry* species = input.member.GetSpecies();
  if (species && IsFlatGlulam(input.material, *species, input.member.GetGrade(), section))
    std::swap(section.b, section.d);
  return section;
}

int CountLaminations(const ReportInput& input, const DBSection& upright) {
  const SpeciesEntry* species = input.member.GetSpecies();
  const bool listed = upright.laminationThickness > 0;
  return (listed ? GetLaminationCount(upright) : GetLaminationCount(upright.d, species ? species->speciesGroup : 0))
      .count;
}

// --- The heads of span and web-hole tables ---

void PrintMemberType(const ReportInput& input, ReportSection& out) {
  const Usage usage = input.GetUsage();
  const char* type = input.IsBeamUsage()          ? "Beam"
                     : usage == Usage::FloorJoist ? "Floor Joist"
                     : usage == Usage::RoofJoist  ? "Roof Joist"
                     : usage == Usage::FloorPanel ? "Floor Panel"
                     : usage == Usage::RoofPanel  ? "Roof Panel"
                                                  : "";
  out.Print("DESIGN DATA:\n       Member type: %s\n", type);
}

// Describes the spans that the user entered for a span table or a table of web holes. The program makes
// such a table for several lengths of the member: it lengthens all spans between supports in
// proportion, and keeps the length of cantilevers.
void PrintSpanInput(const WMember& member, ReportSection& out, const char* shown) {
  std::vector<float> spans;  // as entered; design spans are longer because of the bearings
  std::string cantilevers;
  for (int span = 0; span < member.GetSpanCount(); ++span)
    if (member.GetSpanKind(span) == SpanKind::Ordinary)
      spans.push_back(member.GetSpanLength(span));
    else
      cantilevers +=
          (cantilevers.empty() ? "" : " and ") + Trim(FormatLength(member.GetSpanLength(span), {.label = true}));
  std::string ratios;
  for (const float span : spans) ratios += (ratios.empty() ? "" : ":") + Trimmed(span / MinValue(spans), 2);
  if (spans.size() > 1)
    out.Print("       Span input: Span ratio of %s. %s\n", ratios, shown);
  else
    out.Write("       Span input: Simple span\n");
  if (!cantilevers.empty()) out.Print("       Cantilever: %s, the same for all spans of the table\n", cantilevers);
}

void PrintClearSpans(const WMember& member, ReportSection& out) {
  std::string spans;
  for (int span = 0; span < member.GetSpanCount(); ++span)
    AppendToList(spans, FormatLength(member.GetClearSpan(span), {.label = true}));
  out.Print("       Length: %s (%s clear span%s)\n", FormatLength(member.GetOverallLength(), {.label = true}), spans,
            member.GetSpanCount() > 1 ? "s" : "");
}

void PrintDeflectionLimits(const ReportInput& input, ReportSection& out) {
  const WMemberData& data = input.member.data;
  out.Print("       Deflection limits: Total L/%.0f  Live L/%.0f", data.totalDeflectionLimit, data.liveDeflectionLimit);
  if (IsCanada()) out.Print("  Perm L/%.0f", data.permanentDeflectionLimit);
  if (HasBareJoistLimit(data.usage, input.material.materialType)) out.Write("  Bare L/360");
  out.EndRow();
  if (data.useAbsoluteLimit && data.absoluteDeflectionLimit > 0)
    out.Print("       Absolute deflection limit: %s\n", FormatSizeText(data.absoluteDeflectionLimit, {.label = true}));
}

void PrintSupportsAndFloor(const ReportInput& input, ReportSection& out) {
  PrintMake(input, out);
  if (!input.member.IsSlab()) PrintLateralSupport(input, out);  // panels need no lateral support
  out.AddParagraph("       " + DescribeSupports(input.member, false).text);
  PrintFloor(input, out);
}

}  // namespace

bool HasFireRetardantTreatment(const ReportInput& input) {
  const WMemberData& data = input.member.data;
  return data.treatment == Treatment::FireRetardant || (IsUSA() && data.useFireRetardantFactor);
}

bool IsHeldAtEndsOnly(const ReportInput& input) {
  const int last = static_cast<int>(input.member.data.supportingMembers.size());
  return !input.AllSupportsBrace() && ListBracingSupports(input.member) == std::vector{1, last};
}

bool TurnsPlyByPly(const ReportInput& input) {
  const bool areTooThin = input.IsUpright() && input.IsBuiltUp() && ArePliesTooThin(input.section.b);
  return input.gravity.BuiltupSinglePlyKL || HasLoosePlies(input.member) || areTooThin;
}

float GetDepthToBreadth(const ReportInput& input) {
  if (!(input.section.b > 0)) return 0;
  const int plies = TurnsPlyByPly(input) ? 1 : input.designData.plies;
  return input.section.d / (input.section.b * static_cast<float>(plies));
}

bool NeedsStabilityFactor(const ReportInput& input) {
  return GetDepthToBreadth(input) > 9.00001f ||
         (IsCanada() && input.IsBuiltUp() && input.gravity.IsCodeEditionAtLeast(2019));
}

void PrintDesignData(const ReportInput& input, ReportSection& out) {
  if (!input.IsGraphical()) {
    PrintTitle(input, out);
    return PrintDescriptionLines(input, out);
  }
  ReportSection lines;
  PrintDescriptionLines(input, lines);
  out.AppendAsParagraph(lines);
}

std::string DescribePanelOrientation(const ReportInput& input) {
  const bool across = input.member.data.outerLayerOrientation == PanelOrientation::AcrossSpan;
  return std::string("Panel orientation: ") + (across ? "Transverse axis" : "Longitudinal axis");
}

std::string DescribeLaminations(const ReportInput& input) {
  const WMember& member = input.member;
  if (!input.Is(MaterialType::Glulam) || member.IsSlab() || IsPemroseLamJoist(member) ||
      (IsCanada() && !IsStandardEdition()))
    return "";
  const DBSection upright = GetUprightGlulam(input);
  const float width = std::min(member.GetGlulamWidth(), upright.b);
  const bool fullWidth = !(width > 0) || AreEqual(width, upright.b);
  const std::string size = width > 0 ? FormatSizeText(width) : "Width b", unit = width <= 0   ? ""
                                                                                 : IsMetric() ? "mm"
                                                                                              : "\"";
  if (IsCanada()) return Format("%s %s max lam width ", size, unit);
  std::string text = Format("%d laminations, %s%s maximum width", CountLaminations(input, upright), size, unit);
  if (!fullWidth) text += upright.b > GetBondedWidth(member) ? ", non-edge bonded" : ", edge bonded";
  if (member.data.wane != Wane::None && CanHaveWane(member))
    text += member.data.wane == Wane::OneSide ? ", wane on one side" : ", wane on two sides";
  return text;
}

void PrintSpanTableHeader(const ReportInput& input, ReportSection& out) {
  PrintMemberType(input, out);
  out.Print("       Material: %s\n", input.member.data.product.GetMaterialName());
  PrintSpanInput(input.member, out, "Table shows longer of the two spans.");
  PrintDeflectionLimits(input, out);
  PrintConditions(input, out);
  PrintSlope(input, out);
  PrintObliqueAngle(input, out);
  PrintRepetitiveFactor(input, out);
  PrintSupportsAndFloor(input, out);
}

void PrintWebHoleTableHeader(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  const WProduct& product = member.data.product;
  PrintMemberType(input, out);
  out.Print("       Material: %s", product.GetMaterialName());
  for (const std::string& chosen :
       {product.GetSpeciesName(), product.GetGradeName(), Trim(FormatSectionSize(input, member.GetSection()))})
    if (!chosen.empty()) out.Print(", %s", chosen);
  out.Print("%s\n", FormatPlies(input));
  if (input.settings.preferences.WebHoleTableMaximumSpan)
    PrintSpanInput(member, out, "Table shows max length of longer span.");
  else
    PrintClearSpans(member, out);
  if (member.joist && member.GetSpacing() > 0)
    out.Print("       Joist spacing: %s\n", FormatSizeText(member.GetSpacing(), {.label = true}));
  if (member.data.slopeAngle != 0) out.Print("       Pitch: %s\n", Trimmed(GetPitch(member), 2));
  PrintDeflectionLimits(input, out);
  PrintConditions(input, out);
  PrintRepetitiveFactor(input, out);
  PrintSupportsAndFloor(input, out);
}
