#include "memberapp/report/tables/SuggestedSections.h"

#include <algorithm>
#include <functional>
#include <map>

#include "common/edition/CustomerOptions.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "member/checks/shared/Notches.h"
#include "member/design/SectionSearch.h"
#include "member/model/DesignCases.h"
#include "member/results/WDesign.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckedSection.h"
#include "memberapp/report/checks/FactorsTable.h"
#include "memberapp/report/checks/StiffnessLines.h"
#include "memberapp/report/sections/MemberDescription.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "memberapp/report/tables/UncheckedParts.h"
#include "memberapp/report/tables/UnusualSettings.h"
#include "platform/core/StringTable.h"

namespace {

enum : int {
  StockLengthText = 801,
  VibrationLengthText = 802,
  CombinedCanadaText = 803,
  CombinedUSText = 804,
  SelectSectionText = 805
};

constexpr int LeastNameWidth = 14, LeastSizeWidth = 11;

struct SuggestedSection {
  const WProduct& product;
  const MemberDesignData& found;

  float Axial() const { return found.axial.ratio; }
  float Bending() const { return std::max(found.bending.sign[0].ratio, found.bending.sign[1].ratio); }
  float Combined() const { return std::max(found.combined.ratio, found.combined.ratioEccentric); }
  float Shear() const { return std::max({found.shear.ratio, found.shear.ratioWeak, found.shear.ratioCombined}); }
  float WebHoles() const { return found.webHoles.ratio; }
  float Deflection() const { return found.deflection.ratio; }
  float Vibration() const { return found.vibration.ratio; }
};

struct ResultColumn {
  std::string upper, lower;  // lines of the heading, as wide as the column
  std::function<std::string(const SuggestedSection&)> text;
};

class SuggestedSections {
 public:
  SuggestedSections(const ReportInput& input, ReportSection& out) : input_(input), out_(out) {
    for (const WProduct& product : input.member.results.candidates)
      if (const MemberDesignData* found = product.GetDesignResults(WDesignResults::Governing))
        sections_.push_back({product, *found});
    for (const SuggestedSection& section : sections_) {
      nameWidth_ = std::max(nameWidth_, static_cast<int>(CharacterCount(GetGrade(section))) + 3);
      sizeWidth_ = std::max(sizeWidth_, static_cast<int>(CharacterCount(GetSize(section))) + 1);
    }
    AddRatioColumns();
    AddQuantityColumn();
  }

  void Print() const {
    PrintHeading();
    std::optional<std::string> species;
    for (int i = 0; i < std::ssize(sections_); ++i) {
      if (std::exchange(species, GetSpecies(sections_[i])) != species) out_.Print("     %s\n", *species);
      PrintRow(sections_[i], i + 1);
    }
    PrintNotes();
  }

 private:
  bool IsAxial() const { return input_.designData.axialLoadPresent; }
  bool IsNamedByFirm() const { return input_.Is(MaterialType::IJoist) && GetEdition().joistsNamedByFirm; }
  bool IsTooLong(const SuggestedSection& section) const {
    return input_.settings.preferences.StockLengthWarning && !section.product.GetCurrentDesign()->lengthWithinLimit;
  }

  std::string GetSpecies(const SuggestedSection& section) const {
    return IsNamedByFirm() ? GetEdition().ownSpeciesName : section.product.GetSpeciesName();
  }
  std::string GetGrade(const SuggestedSection& section) const {
    const std::string& grade = section.product.GetGradeName();
    return IsNamedByFirm() && EqualNoCase(grade, "N/A") ? section.product.GetSpeciesName() : grade;
  }
  std::string GetSize(const SuggestedSection& section) const {
    const std::string size = FormatSectionSize(input_, section.product.GetSection());
    return section.found.plies > 1 ? Format("%d-%s", section.found.plies, size) : size;
  }

  void AddRatio(bool shown, const char* upper, const char* lower, float (SuggestedSection::*ratioOf)() const) {
    if (!shown) return;
    columns_.push_back({upper, lower, [ratioOf](const SuggestedSection& section) {
                          const float ratio = (section.*ratioOf)();
                          return ratio > NotChecked ? FormatRatio(ratio) : "";
                        }});
  }

  void AddRatioColumns() {
    using S = SuggestedSection;
    const bool canada = IsCanada(), tension = input_.designData.axial.force > 0;
    const char* axial = canada ? (tension ? " Tf/Tr " : " Pf/Pr ") : (tension ? " ft/Ft'" : " fc/Fc'");
    AddRatio(IsAxial(), " Axial ", axial, &S::Axial);
    AddRatio(true, " Bending", canada ? " Mf/Mr  " : " fb/Fb' ", &S::Bending);
    AddRatio(IsAxial(), " Comb'd ", "        ", &S::Combined);
    AddRatio(true, " Shear ", canada ? " Vf/Vr " : " fv/Fv'", &S::Shear);
    const auto hasHoles = [](const SuggestedSection& section) { return section.WebHoles() > 0; };
    AddRatio(std::ranges::any_of(sections_, hasHoles), " Web   ", " holes ", &S::WebHoles);
    AddRatio(true, " Disp./ ", " Allow. ", &S::Deflection);
    AddRatio(input_.designData.vibration.ratio > NotChecked, " Vibr./", " Allow ", &S::Vibration);
    if (input_.GetFireMethod() != FireMethod::LoadRatio) return;
    columns_.push_back({" Allow.", " /Fire ", [this](const SuggestedSection& section) {
                          const float minutes = section.found.fire.resistance;
                          const bool rated = minutes > NotChecked && minutes < UnlimitedFireMinutes;
                          return rated ? FormatRatio(input_.member.data.fireDesign.requiredMinutes / minutes) : "";
                        }});
  }

  void AddQuantityColumn() {
    if (input_.Is(MaterialType::IJoist)) return;
    const auto large = [](float length) { return InReportUnit(ReportUnit::Length, length); };
    const float length = large(GetSlopedLength(input_.member));
    if (input_.member.IsSteel()) {
      columns_.push_back({" Tot. Mass", IsMetric() ? "   kg     " : "   lbs    ", [=](const SuggestedSection& section) {
                            constexpr float kilogramsInKilonewton = 1000 / 9.80665f;
                            const float weight =
                                InReportUnit(ReportUnit::LineLoad, section.product.GetWeightPerLength()) * length;
                            return Format("%.0f", IsMetric() ? kilogramsInKilonewton * weight : weight);
                          }});
      return;
    }
    // Adds the volume of the wood. That of a CLT slab is given for a strip with a width of 1 ft or 1 m.
    columns_.push_back(
        {" Volume ", IsMetric() ? "  m^3   " : " cu.ft. ", [=, this](const SuggestedSection& section) {
           const DBSection& size = *section.product.GetSection();
           const float width = input_.member.IsCLT() && input_.member.IsSlab() ? 1 : large(size.b);  // 1 ft or 1 m wide
           return Format("%.*f", IsMetric() ? 3 : 1, width * large(size.d) * length * section.found.plies);
         }});
  }

  struct NameHeading {
    const char *upper, *lower, *size;
    std::string unit = GetUnitText(ReportUnit::Size);
  };
  NameHeading GetNameHeading() const {
    const CustomerOptions& customer = GetEdition();
    if (input_.member.IsSteel() && input_.IsUpright()) return {" Strength", "   Shape", "dxbxt"};
    if (input_.member.IsSteel()) return {" Strength", "   Shape", "dxmass", IsMetric() ? "mmxkg/m" : "inxlb/ft"};
    if (input_.HasBuiltUpFastener()) return {" Species", "   Grade", customer.numberedPlies ? "No.-depth" : "ply-bxd"};
    if (input_.Is(MaterialType::Glulam)) {
      const bool stressClass = input_.design.grade.GetLayup() == Layup::StressClass;
      return {"Species Group", IsCanada() ? "   Grade" : stressClass ? "/Stress Class" : "/Combination", "bxd"};
    }
    return {" Species", "   Grade", input_.Is(MaterialType::IJoist) && customer.joistsNamedByDepth ? "Depth" : "bxd"};
  }

  void PrintHeading() const {
    const NameHeading names = GetNameHeading();
    const auto line = [&](const char* name, const std::string& size, std::string ResultColumn::*heading) {
      const std::string indent((sizeWidth_ - size.size()) / 2, ' ');
      out_.Print("   |%-*s|%-*s", nameWidth_, name, sizeWidth_, indent + size);
      for (const ResultColumn& column : columns_) out_.Print("|%s", column.*heading);
      out_.EndRow();
    };
    out_.AddRule('=', input_.GetRuleWidth());
    out_.Write("SUGGESTED SECTIONS that PASSED the CODE CHECK:\n");
    out_.AddRule('=', input_.GetRuleWidth());
    line(names.upper, names.size, &ResultColumn::upper);
    line(names.lower, names.unit, &ResultColumn::lower);
    out_.Print("   |%s|%s", std::string(nameWidth_, '-'), std::string(sizeWidth_, '-'));
    for (const ResultColumn& column : columns_) out_.Print("|%s", std::string(column.upper.size(), '-'));
    out_.EndRow();
  }

  void PrintRow(const SuggestedSection& section, int number) const {
    out_.Print("%2d%s%s   ", number, IsTooLong(section) ? "*" : " ",
               ExceedsOmittedLimit(section.found.vibration) ? "#" : " ");
    out_.AddCell(GetGrade(section), 3 - nameWidth_);
    out_.AddCell(GetSize(section) + " ", sizeWidth_ + 1);
    for (const ResultColumn& column : columns_)
      out_.AddCell(column.text(section) + " ", static_cast<int>(column.upper.size()) + 1);
    const auto record = [&](const char* label, const FormatArgument& value) {
      out_.AddRecord(Format("Section %d %s", number, label), value);
    };
    record("Species", GetSpecies(section));
    record("Grade", GetGrade(section));
    record("Breadth X Depth", GetSize(section));
    record("Axial fc/Fc'", section.Axial());
    record("Bending fb/Fb'", section.Bending());
    record("Comb'd", section.Combined());
    record("Shear fv/Fv'", section.Shear());
    if (section.WebHoles() > 0) record("Web holes", section.WebHoles());
    record("Disp./Allow.", section.Deflection());
    out_.EndRow();
  }

  std::string DescribeInteraction() const {
    std::string formula = LoadText(CombinedCanadaText);
    const bool linear = input_.Is(MaterialType::CLT) && !CheckedSection{input_, input_.designData}.IsByHandbook();
    if (linear) formula = ReplaceAll(std::move(formula), "(Pf/Pr)^2", "Pf/Pr");
    if (input_.gravity.OmitSecondaryMoment) formula = ReplaceAll(std::move(formula), "Mf/(Mr(1-Pf/Pe))", "Mf/Mr");
    return formula;
  }

  void PrintDeflectionLimits() const {
    const WMemberData& data = input_.member.data;
    std::string limits;
    const auto add = [&](const char* which, float limit) {
      if (limit > 0) AppendToList(limits, Format(" %s L/%.0f", which, limit), ",");
    };
    add("live", data.liveDeflectionLimit);
    add("total", data.totalDeflectionLimit);
    if (IsCanada()) add("permanent", data.permanentDeflectionLimit);
    if (data.useAbsoluteLimit && data.absoluteDeflectionLimit > 0)
      limits += ", at most " + Trim(FormatSizeText(data.absoluteDeflectionLimit, {.label = true}));
    out_.Print(" Allowed deflections:%s\n", limits);
  }

  // Prints the assumptions behind the ratios, as far as the part DESIGN DATA of the report doesn't show them.
  void PrintAssumptions() const {
    const CheckedSection first{input_, input_.designData};
    if (first.HasDeflection()) PrintDeflectionLimits();
    ReportSection rules;
    PrintDeflectionRules(first, rules);
    rules.DropRecords();  // only the CSV file of a design check has records of the deflection rules
    out_.Append(std::move(rules));
    PrintUnusualSettings(input_, out_);
    WarnOfSecondaryMoment(first, out_);
  }

  // True if the search stopped before the end of the catalogue.
  bool IsListCut() const {
    if (sections_.size() >= MostListed) return true;
    std::map<std::pair<std::string, int>, int> ofSpecies;
    for (const SuggestedSection& section : sections_)
      ++ofSpecies[{section.product.GetSpeciesName(), section.product.plies}];
    return !input_.member.GetSpecies() &&
           std::ranges::any_of(ofSpecies, [](const auto& counted) { return counted.second >= MostListedOfSpecies; });
  }

  std::string DescribeRestOfList() const {
    if (!IsListCut()) return {};
    const WMember& member = input_.member;
    return Format("Other sections may also pass. Choose a %s to see the other sections.",
                  !member.GetSpecies() ? "species"
                  : !member.GetGrade() ? "grade"
                                       : "width");
  }

  // Returns a note if shallow sections fail because of a notch, and not because of their strength.
  std::string DescribeNotchLimit() const {
    const WMember& member = input_.member;
    const bool tapered = member.beam && std::ranges::any_of(member.beam->notches, &WNotch::tapered);
    if (tapered || sections_.empty()) return {};
    const MemberDesignData& first = sections_.front().found;
    const std::vector<NotchResults::Support>& notches = first.notch.supports;
    float needed = 0, cut = 0, part = 1, neededInside = 0;
    for (int i = 0; i < std::ssize(notches); ++i) {
      const NotchResults::Support& at = notches[i];
      const float limit = GetLargestNotchPart(input_.material.materialType, at.onTensionFace);
      if (at.depth / limit > needed) needed = at.depth / limit, cut = at.depth, part = limit;
      // US: a notch over an interior support also has a limit for its length.
      if (IsCanada() || !(at.depth > 0) || i == 0 || i + 1 == std::ssize(notches)) continue;
      const float bearing = i < std::ssize(first.bearing.supports) ? first.bearing.supports[i].length : 0;
      const float length = GetInteriorNotchLength(at, bearing, !IsNearZero(member.data.slopeAngle));
      neededInside = std::max(neededInside, GetDepthForInteriorNotch(at, length));
    }
    float shallowest = INFINITY;
    for (const SuggestedSection& section : sections_)
      shallowest = std::min(shallowest, section.product.GetSection()->d);
    // The note says how deep a section must be for the entered notch, and thus why shallower ones fail. If the next
    // smaller size is deep enough too, it fails for another reason, and the note is left out. The next smaller size is
    // at most this many times shallower.
    constexpr float nextSize = 1.3f;
    if (std::max(needed, neededInside) * nextSize < shallowest) return {};
    const auto size = [](float length) { return Trim(FormatSizeText(length, {.label = true})); };
    if (neededInside > needed)
      return Format(
          "A notch over an interior support may be at most 1/6 of the member's depth deep, and 1/3 of this depth long, "
          "with the bearing. So only sections at least %s deep can pass (TQR 3.2.3.2).",
          size(neededInside));
    return Format(
        "The maximum depth of a notch in this member is %s of the member's depth. With a notch of %s, only sections at "
        "least %s deep can pass.",
        part == 0.4f ? "2/5" : Format("1/%.0f", 1 / part), size(cut), size(needed));
  }

  void PrintNotes() const {
    const MemberDesignData& first = input_.designData;
    if (std::ranges::any_of(sections_, [&](const SuggestedSection& section) { return IsTooLong(section); }))
      out_.AddParagraph(LoadText(StockLengthText));
    if (std::ranges::any_of(sections_, [](const auto& one) { return ExceedsOmittedLimit(one.found.vibration); }))
      out_.AddParagraph(LoadText(VibrationLengthText));
    for (const std::string& text : Split(DescribeStrongestSection(input_.member, input_.settings), '\n'))
      out_.AddParagraph(text);
    out_.AddParagraph(DescribeRestOfList());
    out_.AddParagraph(DescribeNotchLimit());
    if (first.axial.force < 0 && IsAxial() && first.bendingLoadPresent && !input_.member.IsSteel())
      out_.AddParagraph(IsCanada() ? DescribeInteraction() : LoadText(CombinedUSText));
    PrintAssumptions();
    WarnOfEntries(input_, out_);
    WarnOfUncheckedParts(input_, out_, [this](const WProduct& product) {
      const auto row = std::ranges::find_if(sections_, [&](const auto& one) { return &one.product == &product; });
      return std::to_string(row - sections_.begin() + 1);
    });
    out_.AddParagraph(LoadText(SelectSectionText));
  }

  const ReportInput& input_;
  ReportSection& out_;
  std::vector<SuggestedSection> sections_;
  std::vector<ResultColumn> columns_;
  int nameWidth_ = LeastNameWidth, sizeWidth_ = LeastSizeWidth;
};

}  // namespace

void PrintDesignResultsTable(const ReportInput& input, ReportSection& out) {
  SuggestedSections(input, out).Print();
}
