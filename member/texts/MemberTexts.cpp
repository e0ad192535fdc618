#include "member/texts/MemberTexts.h"

#include <algorithm>
#include <array>
#include <map>

#include "common/base/SetRevert.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/DesignCases.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "member/texts/SupportTexts.h"
#include "platform/core/Text.h"

namespace {

std::string Size(float length) {
  return FormatLength(length, {.length = 1});
}
std::string SizeWithUnit(float length) {
  return FormatLength(length, {.length = 1, .label = true});
}
std::string NominalSize(float inches) {
  return Format("%g", inches);
}

std::string Padded(std::string text, size_t width) {
  text.resize(std::max(text.size(), width), ' ');
  return text;
}

std::string GetCanadianLegend(const WMember& member, const std::array<bool, 10>& present, bool fire) {
  std::string text = " Load Types:";
  int onLine = 0;
  const auto add = [&](WMemberLoadType type, const char* item) {
    if (!present[static_cast<int>(type)]) return;
    text += item;
    ++onLine;
  };
  add(WMemberLoadType::Dead, "  D=dead");
  add(WMemberLoadType::Wind, "  W=wind");
  add(WMemberLoadType::Snow, "  S=snow");
  add(WMemberLoadType::Hydrostatic, "  H=earth,groundwater");
  add(WMemberLoadType::Seismic, "  E=earthquake");
  const auto addWrapped = [&](bool isThere, const char* item) {
    if (!isThere) return;
    if (onLine >= 3) {
      text += "\n" + std::string(12, ' ');
      onLine = 0;
    }
    text += item;
    ++onLine;
  };
  const auto isPresent = [&](WMemberLoadType type) { return present[static_cast<int>(type)]; };
  const bool liquids = member.data.liveStorageKind == SustainedLiveSource::LiquidsInTanks;
  addWrapped(isPresent(WMemberLoadType::Live), "  L=live(use,occupancy)");
  addWrapped(isPresent(WMemberLoadType::StorageLiveCanada),
             liquids ? "  Lt=live(liquids in tanks)" : "  Ls=live(storage,equipment)");
  addWrapped(isPresent(WMemberLoadType::ConcentratedLive), "  Lc=live(concentrated)");
  addWrapped(fire, "  f=fire");
  if (isPresent(WMemberLoadType::SoilDead)) {
    addWrapped(true, "  Ds=dead load due to soil, plants\n");
    return text;
  }
  return onLine > 0 ? text + "\n" : text;
}

std::string GetUSLegend(const WMember& member, const std::array<bool, 10>& present, bool fire) {
  const WMemberData& data = member.data;
  std::string text = " Load Types:";
  const auto add = [&](WMemberLoadType type, const char* item) {
    if (present[static_cast<int>(type)]) text += item;
  };
  add(WMemberLoadType::Dead, " D=dead");
  add(WMemberLoadType::Live, data.liveLoadsAreConstruction ? " L=construction" : " L=live");
  add(WMemberLoadType::Snow, " S=snow");
  add(WMemberLoadType::Wind, " W=wind");
  add(WMemberLoadType::Impact, " I=impact");
  add(WMemberLoadType::RoofLive, data.roofLiveLoadsAreConstruction ? " Lr=roof constr." : " Lr=roof live");
  add(WMemberLoadType::ConcentratedLive, " Lc=concentrated");
  add(WMemberLoadType::Seismic, " E=earthquake");
  add(WMemberLoadType::StorageLiveUS, " Ls=live storage");
  return text + (fire ? " f=fire\n" : "\n");
}

// Joins the lines into one text. Each different line appears once, after the numbers of its supports and " - ".
std::string JoinBySupport(const std::vector<std::string>& lines, const std::vector<int>& supports) {
  std::string text;
  for (size_t i = 0; i < lines.size(); ++i) {
    if (std::find(lines.begin(), lines.begin() + i, lines[i]) != lines.begin() + i) continue;
    text += Format(" %d", supports[i]);
    for (size_t j = i + 1; j < lines.size(); ++j)
      if (lines[j] == lines[i]) text += Format(",%d", supports[j]);
    text += " - " + lines[i] + ";";
  }
  return text;
}

// True if the name of the grade is enough to identify the wood.
bool IsNamedByGrade(MaterialType type) {
  return type == MaterialType::SCL || type == MaterialType::IJoist || type == MaterialType::Steel;
}

std::string GetSupportKindText(const WMember& member, SupportType type) {
  const bool stud = member.IsWallStud();
  switch (type) {
    case SupportType::Beam: return "Beam";
    case SupportType::Column: return "Column";
    case SupportType::Wall: return stud ? "Bottom plate" : "Wall";
    case SupportType::SillPlate: return "Sill plate";
    case SupportType::Hanger:
    case SupportType::TableHanger: return "Hanger";
    case SupportType::OtherNonWood: return stud ? "None" : "Non-wood";
    case SupportType::FloorPanel: return "Floor Panel";
    case SupportType::WallPanel: return "Wall panel";
    case SupportType::Connection: return "Supported by connection";
    case SupportType::Unset: break;
  }
  return "";
}

std::string DescribeSupport(const WMember& member, const WSupportingMember& at, bool longForm) {
  const std::string kind = GetSupportKindText(member, at.support.type);
  if (at.support.type == SupportType::TableHanger) {
    const WHangerChoice& hanger = at.support.hanger;
    return (hanger.model.empty() ? kind : hanger.model + " " + kind) +
           (hanger.fasteners.empty() ? "" : ", " + hanger.fasteners);
  }
  if (!at.IsDesignableSupport()) return kind;
  const WProduct& product = at.data.product;
  const std::string material = longForm || !at.GetMaterial() ? product.GetMaterialName() : GetWoodName(at);
  if (material.empty()) return kind;
  std::string text = kind + " " + material + ",";
  if (!IsNamedByGrade(at.GetMaterialType())) text += " " + product.GetSpeciesName();
  text += " " + product.GetGradeName();
  if (at.support.service) text += ", service: " + GetServiceText(*at.support.service);
  if (!IsNearLowerSupport(member, at)) return text;
  text += ", near a support of the supporting beam";
  const auto& [length, width] = *at.support.lower;
  const auto write = [](float size) { return FormatLength(size, {.length = 1, .label = true}); };
  if (length > 0) text += " (" + write(length) + (width > 0 ? " x " + write(width) : "") + ")";
  return text;
}

// Returns the bearing length at the foot of a column or stud, and the bearing width if one was entered.
std::string DescribeColumnBearing(const WMember& member, const WSupportingMember& at) {
  if (at.support.type == SupportType::OtherNonWood && member.IsWallStud()) return "";
  std::string length = GetBearingLengthText(at);
  if (at.support.bearingLength < 0)
    length = member.IsWallStud()
                 ? (member.GetLoadedFace() == LoadedFace::Depth ? "stud depth (d)" : "stud thickness")
                 : std::string(member.IsSlab() ? "panel " : "column ") +
                       (at.support.bearingLength == BearingLength::SupportWidth ? "width (b)" : "depth (d)");
  std::string text = "; Bearing length = " + length;
  const auto addSize = [&](const char* name, float size) {
    if (size > 0) text += Format("; %s = ", name) + FormatLength(size, {.length = 1, .label = true});
  };
  addSize("Bearing width", at.support.bearingWidth);
  if (IsUSA() || !at.IsDesignableSupport()) return text;
  addSize("Length of lower support", at.support.pointLoadBearingLength);
  addSize("Width of lower support", at.support.pointLoadBearingWidth);
  return text;
}

struct BearingWording {
  const char *sentence, *columns;
  std::vector<const char*> headings;
};
// The ratios, with which the sentence about a candidate begins in all wordings.
constexpr const char* ratios = "Shear %.0f%%, Bending %.0f%%, Live Deflection %.0f%%, Total Deflection %.0f%%, ";
// Three wordings for bearing lengths: one length for all supports; one for each end; or the greatest at the
// ends and the greatest at interior supports.
const BearingWording sameBearings{"Min. Bearing %s",
                                  "%3.0f%%     %3.0f%%     %3.0f%%      %3.0f%%     %s",
                                  {"         Shear  Bending  Live Defl Tot Defl  Min Brg"}};
const BearingWording endBearings{"Min. Left Bearing %s, Min. Right. Bearing %s",
                                 "%3.0f%%    %3.0f%%    %3.0f%%    %3.0f%%     %-6s  %-6s",
                                 {"         Shear  Bending   Live    Tot     Left    Right",
                                  "                          Defl    Defl    Brg     Brg"}};
const BearingWording interiorBearings{
    "Min. End Bearing %s, Min. Int. Bearing %s",
    "%3.0f%%    %3.0f%%    %3.0f%%    %3.0f%%     %-6s  %-6s",
    {"         Shear  Bending   Live    Tot    End Brg Int Brg", "                          Defl    Defl"}};

float RequiredBearing(const MemberDesignData& design, int support) {
  return support < std::ssize(design.bearing.supports) ? design.bearing.supports[support].requiredLength : 0;
}

const MemberDesignData* GetFirstResults(const WProduct& product) {
  return product.designs.empty() ? nullptr : product.designs.front().GetResults(WDesignResults::Governing);
}

const BearingWording& ChooseWording(const WMember& member) {
  if (member.GetSpanCount() > 1) return interiorBearings;
  const bool differ = std::ranges::any_of(member.results.candidates, [](const WProduct& product) {
    const MemberDesignData* found = GetFirstResults(product);
    return found && !AreEqual(RequiredBearing(*found, 0), RequiredBearing(*found, 1));
  });
  return differ ? endBearings : sameBearings;
}

}  // namespace

std::string GetLoadTypesLegend(const WMember& member, bool fire) {
  const auto present = member.GetLoadTypesPresent();
  return IsCanada() ? GetCanadianLegend(member, present, fire) : GetUSLegend(member, present, fire);
}

std::string GetDatabaseTypeLabel(DatabaseType list) {
  switch (list) {
    case DatabaseType::Beam: return "Beam: ";
    case DatabaseType::Joist: return "Joist: ";
    case DatabaseType::Column: return "Column: ";
    case DatabaseType::Wall: return "Wall stud: ";
    case DatabaseType::Strapping:
    case DatabaseType::SillPlate: return "Strapping";
    case DatabaseType::NailMain: return "Nail Main";
    case DatabaseType::NailWoodSide: return "Nail Wood Side";
    case DatabaseType::Shearwall: return "Shear wall";
    case DatabaseType::Slab: return "Slab";
    case DatabaseType::WallSlab: return "WallSlab";
    default: return "Member";
  }
}

std::string GetMaterialTypeName(MaterialType type) {
  switch (type) {
    case MaterialType::Sawn: return "Lumber";
    case MaterialType::Glulam: return "Glulam";
    case MaterialType::MSR: return "MSR/MEL";
    case MaterialType::SCL: return "SCL";
    case MaterialType::IJoist: return "IJoist";
    case MaterialType::Steel: return "Steel";
    case MaterialType::CLT: return "CLT";
    default: return "";
  }
}

std::string GetWoodName(const WSupportingMember& support) {
  const GradeEntry* grade = support.GetGrade();
  const MaterialType type = support.GetMaterialType();
  return type == MaterialType::Sawn && grade && HasLargeSections(*grade) ? "Timber" : GetMaterialTypeName(type);
}

void BuildProductSummaries(WMember& member) {
  auto& sentences = member.results.summaryLines;
  auto& table = member.results.tableLines;
  sentences.clear();
  table.clear();
  const SetRevert<NumberFormats> restored(Formats, Formats);
  Formats.TruncationStyle = IsMetric() ? TRUNCATION_STYLE::RemoveZeros : TRUNCATION_STYLE::KeepOneDecimal;
  const BearingWording& wording = ChooseWording(member);
  const int last = member.GetSpanCount();

  for (const WProduct& product : member.results.candidates) {
    const SectionEntry* section = product.GetSection();
    if (!section) continue;
    const int plies = std::max(product.plies, 1);
    std::string sentence, row;
    if (!member.IsJoist() || plies > 1) {
      sentence = Format("%1d-ply", plies);
      row = Format("%1d-", plies);
    }
    const std::string nominal = " " + NominalSize(section->nominalB) + "x" + NominalSize(section->nominalD);
    const float width = member.IsSlab() ? GetUnitWidth() : section->b * static_cast<float>(plies);
    sentence += nominal + Format(" (%s x %s): ", Size(width), Size(section->d));
    row = Padded(row + (IsMetric() ? " " + Size(section->b) + "x" + Size(section->d) : nominal) + ": ", 9);

    if (const MemberDesignData* found = GetFirstResults(product)) {
      const float shear = std::max(found->shear.ratio, found->shear.ratioCombined) * 100;
      const float bending = std::max(found->bending.sign[0].ratio, found->bending.sign[1].ratio) * 100;
      const float live = found->deflection.worst[LiveDeflection].ratio * 100;
      const float total = found->deflection.worst[TotalDeflection].ratio * 100;
      float end = RequiredBearing(*found, 0), other = RequiredBearing(*found, 1);
      if (last > 1) end = std::max(end, RequiredBearing(*found, last));
      for (int interior = 2; interior < last; ++interior) other = std::max(other, RequiredBearing(*found, interior));
      const bool noEnd = member.GetCantilevers() == Cantilevers::Both;
      const std::string first = noEnd ? "-" : Size(end), second = Size(other);
      sentence += Format(std::string(ratios) + wording.sentence, shear, bending, live, total, first, second);
      row += Format(wording.columns, shear, bending, live, total, first, second);
    }
    sentences.push_back(sentence);
    table.push_back(row);
  }
  if (!table.empty()) table.insert(table.begin(), wording.headings.begin(), wording.headings.end());
}

TextWithLines DescribeSupports(const WMember& member, bool longForm) {
  TextWithLines result;
  const auto& supports = member.data.supportingMembers;
  if (supports.empty()) return result;
  std::vector<int> numbers;
  for (const auto& at : supports) {
    result.lines.push_back(DescribeSupport(member, *at, longForm));
    numbers.push_back(static_cast<int>(result.lines.size()));
  }
  if (member.IsColumnLike()) {
    result.text = "Support: " + result.lines.front() + DescribeColumnBearing(member, *supports.front());
  } else if (std::ranges::count(result.lines, result.lines.front()) == std::ssize(result.lines)) {
    result.text = "Supports: All - " + result.lines.front();
  } else {
    result.text = "Supports:" + JoinBySupport(result.lines, numbers);
  }
  return result;
}

TextWithLines DescribeNotches(const WMember& member) {
  TextWithLines result;
  if (!member.HasNotches()) return result;
  std::vector<int> numbers;
  for (int i = 0; i <= member.GetSpanCount(); ++i) {
    if (!member.HasNotchAt(i)) continue;
    const WNotch notch = member.GetCutNotch(i);
    const std::string length = notch.IsAsLongAsBearing() ? "Lb" : SizeWithUnit(notch.length);
    result.lines.push_back(Format("%s (depth = %s,  length = %s)", notch.kind == NotchKind::Top ? "top" : "bottom",
                                  SizeWithUnit(notch.depth), length));
    numbers.push_back(i + !member.HasStartCantilever());
  }
  result.text = "Notches:" + JoinBySupport(result.lines, numbers);
  return result;
}

std::string GetSheathingText(const WMember& member, int kind) {
  struct Texts {
    const char *canada, *us, *usFloor;
  };
  constexpr std::array<Texts, 4> texts{{{"CSP plywood", "Plywood sheathing", "Plywood sheathing subfloor"},
                                        {"DFP plywood", "Plywood floor sheathing", "Plywood subfloor"},
                                        {"OSB", "OSB sheathing", "OSB sheathing subfloor"},
                                        {"", "OSB floor sheathing", "OSB subfloor"}}};
  if (!member.joist || kind < 0 || kind >= std::ssize(texts)) return "";
  if (IsCanada()) return texts[kind].canada;
  return member.data.usage == Usage::FloorJoist ? texts[kind].usFloor : texts[kind].us;
}

std::string GetSheathingShortText(int kind) {
  constexpr std::array<const char*, 4> canada{"CS Plywood", "DF Plywood", "OSB", ""};
  constexpr std::array<const char*, 4> us{"Plywood sheathing", "Plywood floor", "OSB sheathing", "OSB floor"};
  return kind >= 0 && kind < std::ssize(us) ? (IsCanada() ? canada : us)[kind] : "";
}
