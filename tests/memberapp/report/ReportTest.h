#pragma once
// Designs members of one country and checks the texts of their reports. Each text is also saved in the folder
// "reports" of the build, so that it can be read.
#include "member/design/FailureRemedies.h"
#include "member/design/tables/SpanTable.h"
#include "member/design/tables/WebHoleTable.h"
#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/report/listing/AnalysisListing.h"
#include "platform/core/File.h"
#include "tests/Folders.h"
#include "tests/member/design/WholeMember.h"

class ReportTest : public WholeMember {
 protected:
  explicit ReportTest(REGION region) : WholeMember(region, region == REGION::Canada ? 89 : 3.5f) {}

  static WLoad* Line(WMember& member, WMemberLoadType type, float perFootOrMillimetre) {
    return Load(member, type, WDistribution::Line, perFootOrMillimetre / (IsUSA() ? 12 : 1));
  }
  static WLoad* Area(WMember& member, WMemberLoadType type, float psfOrKilopascals) {
    WLoad* load = Load(member, type, WDistribution::Area, psfOrKilopascals / (IsUSA() ? 144 : 1000));
    load->SetFullLength(true);
    load->SetTributaryWidth(member.IsSlab() ? GetUnitWidth() : member.GetSpacing());
    return load;
  }
  static void ChoosePanel(WMember& panel, DatabaseType list, float thickness) {
    panel.data.databaseType = list;
    ASSERT_TRUE(panel.SetMaterial("CLT") && panel.SetSpecies("S-P-F") && panel.SetGrade("E1"));
    const float width = panel.GetGrade()->GetWidths().front().actual;
    ASSERT_TRUE(panel.SetWidth(width, SizeForm::Actual) && panel.SetDepth(thickness, SizeForm::Actual));
    panel.data.width = {width, width};
    panel.data.depth = {panel.GetDepthValue(), panel.GetDepthValue()};
    panel.data.builtUpFastener = BuiltUpFastener::NoPlies;
    panel.data.outerLayerOrientation = PanelOrientation::AlongSpan;
  }
  static void StandOn(WMember& member, SupportType type) {
    for (const auto& support : member.data.supportingMembers) {
      support->SetSupportType(type);
      support->SetDefaultMaterial(WSupportingMember::GetDatabaseType(type));
    }
  }

  // Designs the member or generates its table, and returns the report.
  std::string Run(WMember& member, std::optional<RunKind> table = {}) {
    const AppliedSettings units(settings);
    const DesignSettings design{settings.gravity, settings.analysis};
    const RunKind kind = table.value_or(member.IsSectionUnknown() ? RunKind::Search : RunKind::Check);
    int number = 0;
    for (WLoad* load : member.data.loads)
      if (++number; load->GetName() == WLoad().GetName()) load->SetName(Format("Load%d", number));
    MErrorArray log;
    if (kind == RunKind::SpanTable)
      GenerateSpanTable(member, design);
    else if (kind == RunKind::WebHoleTable)
      GenerateWebHoleTable(member, design,
                           {true, settings.preferences.DuctWebholeTable, settings.preferences.WebHoleTableMaximumSpan});
    else
      EXPECT_NE(DesignMember(member, design, log), DesignOutcome::Refused)
          << (log.GetSize() > 0 ? log[0]->GetErrorText() : "");
    FindRemedies(member, design);
    const ReportInput input(member, settings, kind, ReportMedium::File, "/jobs/no.7/Beam 3.qzb");
    report = BuildMemberReport(input);
    analysisListing = BuildAnalysisListing(input);
    listing = RenderText(analysisListing);
    const std::string text = RenderText(report);
    Keep(text + listing);
    for (const char* fault : {"(?)", "nan", "-1111", "10000.0", "#0"})
      EXPECT_EQ((text + listing).find(std::string(" ") + fault), std::string::npos) << fault << " in\n"
                                                                                    << text << listing;
    ExpectBearingRatiosToFollow(text);
    return text;
  }

  WSSettings settings;
  Report report, analysisListing;
  std::string listing;

 private:
  // Returns the cells of the first row with this label after `from`, or none if there is no such row.
  static std::vector<std::string> ReadRow(const std::string& text, const std::string& label, const std::string& from) {
    const size_t start = text.find("\n" + Format("%-10s|", label), text.find(from));
    std::vector<std::string> cells;
    if (start == std::string::npos) return cells;
    const std::string line = text.substr(start + 12, text.find('\n', start + 1) - start - 12);
    for (size_t at = 0; at < line.size(); at += 9) cells.push_back(Trim(line.substr(at, 9)));
    return cells;
  }

  // Checks that each printed reaction, divided by the printed capacity, is the printed ratio.
  static void ExpectBearingRatiosToFollow(const std::string& text) {
    const std::string head = "\n----------|",
                      member = text.find("\n  Joist ") != std::string::npos ? "  Joist" : "  Beam";
    std::vector<std::string> reactions = ReadRow(text, " Critical", head);
    if (reactions.empty()) reactions = ReadRow(text, IsUSA() ? "   Total" : " Reaction", head);
    const auto capacities = ReadRow(text, member, " Capacity |"), ratios = ReadRow(text, member, " Des ratio|");
    for (size_t i = 0; i < ratios.size(); ++i) {
      if (ratios[i].empty() || ratios[i] == "-") continue;
      if (ratios[i] == "inf.") {
        EXPECT_EQ(std::stod(capacities.at(i)), 0) << text;
        continue;
      }
      const std::string force = ratios[i].ends_with('^') ? ReadRow(text, " Pt. load", head).at(i) : reactions.at(i);
      EXPECT_NEAR(std::stod(force) / std::stod(capacities.at(i)), std::stod(ratios[i]), 0.006) << text;
    }
    ExpectSupportRatiosToFollow(text, reactions);
  }

  static void ExpectSupportRatiosToFollow(const std::string& text, const std::vector<std::string>& reactions) {
    const auto capacities = ReadRow(text, "  Support", " Capacity |"),
               ratios = ReadRow(text, "  Support", " Des ratio|"),
               ownForces = ReadRow(text, "on Support", "\n----------|");
    const std::vector<std::string>& forces = ownForces.empty() ? reactions : ownForces;
    for (size_t i = 0; i < ratios.size(); ++i)
      if (!ratios[i].empty() && ratios[i] != "-" && ratios[i] != "inf.")
        EXPECT_NEAR(std::stod(forces.at(i)) / std::stod(capacities.at(i)), std::stod(ratios[i]), 0.006) << text;
  }

  void Keep(const std::string& text) {
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    CreateFolders(BuildPath("reports"));
    SaveTextFile(Format(BuildPath("reports/%s.%s.%d.txt"), test.test_suite_name(), test.name(), ++runs_), text);
  }

  int runs_ = 0;
};

// Replaces each run of blanks by one.
inline std::string Squeezed(std::string text) {
  text.erase(std::unique(text.begin(), text.end(), [](char a, char b) { return a == ' ' && b == ' '; }), text.end());
  return text;
}

// Succeeds if the text contains these parts, in this order.
inline testing::AssertionResult Reads(const std::string& text, std::initializer_list<std::string> parts) {
  const std::string all = Squeezed(text);
  size_t from = 0;
  for (const std::string& part : parts) {
    from = all.find(Squeezed(part), from);
    if (from == std::string::npos)
      return testing::AssertionFailure() << "no \"" << part << "\" at its place in\n" << text;
  }
  return testing::AssertionSuccess();
}
