#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialDatabase.h"
#include "memberapp/files/MemberFiles.h"
#include "platform/core/FileLock.h"
#include "platform/core/Path.h"
#include "tests/Folders.h"
#include "tests/memberapp/files/Requests.h"

namespace {

using HiddenRun = WindowlessMembrix;
using HiddenRunIn = WindowlessCountry;
INSTANTIATE_TEST_SUITE_P(Countries, HiddenRunIn, testing::Values(REGION::USA, REGION::Canada));

constexpr const char* bendingKey = "Analysis/Design Ratio-Bending";

// w = 80 + 200 + 9.35 plf on 12 ft: M = 5208 lb-ft, fb = 846.5 psi against Fb' = 900 x 1.1.
// V = 1423 lb at d from the face of a 3.5 in bearing, fv = 54.2 psi against 180.
// 5 w L^4 / 384 E I of the live load = 0.1404 in against 0.4 in.
TEST_F(HiddenRun, TheExampleBeamHasTheRatiosOfTheHandCalculation) {
  EXPECT_EQ(Hidden({"-X", SourcePath("examples/membrix/beam-usa.xml"), answer_}), ExitCode::Passes);
  EXPECT_EQ(Told(), "");
  EXPECT_EQ(Answered(answer_, bendingKey), std::vector{0.855});
  EXPECT_EQ(Answered(answer_, "Analysis/Design Ratio-Shear"), std::vector{0.301});
  EXPECT_EQ(Answered(answer_, "Analysis/Design Ratio-Deflection Live"), std::vector{0.351});
  EXPECT_NEAR(Answered(answer_, "Downward Reaction-Support 1").at(0), 289.35 * (6 + 1.75 / 12), 3);
  EXPECT_NE(printed_.find("D.Fir-L"), std::string::npos);
}

TEST_P(HiddenRunIn, TheExitCodeReportsWhetherTheDesignPassed) {
  const std::string example = IsCanada() ? "beam-canada.xml" : "beam-usa.xml";
  EXPECT_EQ(Hidden({"-d", SourcePath("examples/membrix/") + example}), ExitCode::Passes);
  EXPECT_EQ(Told(), "");

  EXPECT_EQ(Hidden({"-x", Write(FloorBeam("", 900)), answer_}), ExitCode::Fails);
  EXPECT_GT(Answered(answer_, bendingKey).at(0), 1);

  EXPECT_EQ(Hidden({"-x", Write(FloorBeam("Depth From=", 90000)), answer_}), ExitCode::Fails);
  EXPECT_FALSE(FileExists(answer_));

  // A support that is too small makes the design fail, but the answer contains no ratio for this check.
  const std::string narrow = XmlSupport("Type=Non-wood;Bearing Length=0.5;Bearing Width=0.5");
  EXPECT_EQ(Hidden({"-x", Write(FloorBeam(narrow + narrow)), answer_}), ExitCode::Fails);
  EXPECT_LT(Answered(answer_, bendingKey).at(0), 1);

  EXPECT_EQ(Hidden({"-x", Write(FloorBeam("Width From=wide")), answer_}), ExitCode::NoResult);
  EXPECT_FALSE(FileExists(answer_));
  EXPECT_EQ(
      ListFiles(folder_ / (IsUSA() ? "user/Fendral/OXR/USA/12" : "user/Fendral/OXR/Canada/12"), "Untitled.*").size(),
      0u);

  const std::string overlapping = XmlSupport("Type=Non-wood;Bearing Length=150");
  EXPECT_EQ(Hidden({"-x", Write(FloorBeam(overlapping + overlapping)), answer_}), ExitCode::NoResult);
  EXPECT_EQ(Hidden({"-x", Write(FloorBeam()), folder_ / "no folder/out.xml"}), ExitCode::NoResult);
}

// No hanger is listed for a timber of this width. The answer requests a plain hanger. If the answer is
// designed again, the report warns of it too.
TEST_F(HiddenRun, AHangerThatWasNotCheckedIsReported) {
  const std::string hanger = XmlSupport("Type=Simpson Hanger");
  const std::string timber = hanger + hanger + ";Material=Timber-soft;Grade=No.1;Width From=11.5;Depth From=";
  const std::string missing = "No listed hanger fits at support 2. You must verify the hanger there.";
  EXPECT_EQ(Hidden({"-x", Write(FloorBeam(timber + "15.5")), answer_}), ExitCode::Passes);
  EXPECT_NE(Told().find(missing), std::string::npos);
  EXPECT_NE(printed_.find("WARNING: " + missing), std::string::npos) << printed_;
  EXPECT_NE(ReadTextFile(answer_).find(missing), std::string::npos);
  EXPECT_EQ(Hidden({"-x", answer_, answer_}), ExitCode::Passes);
  EXPECT_NE(printed_.find("The hanger at support 2 has not been checked"), std::string::npos) << printed_;

  EXPECT_EQ(Hidden({"-x", Write(FloorBeam(timber)), answer_}), ExitCode::Passes);
  EXPECT_NE(printed_.find("WARNING: No listed hanger fits these sections"), std::string::npos) << printed_;
  EXPECT_NE(ReadTextFile(answer_).find(missing), std::string::npos);
}

TEST_F(HiddenRun, TheAnswerNamesTheHangerThatWasChecked) {
  const std::string old = XmlSupport("Type=Simpson Hanger;Simpson Hanger Model=Old 4x10"),
                    open = XmlSupport("Type=Simpson Hanger");
  const std::string beam = ";Width From=3.5;Depth From=11.25";
  EXPECT_EQ(Hidden({"-x", Write(FloorBeam(old + open + beam, 180)), answer_}), ExitCode::Passes);
  const std::string warning = "The hanger Old 4x10, chosen for support 1,", answer = ReadTextFile(answer_);
  EXPECT_NE(answer.find(warning), std::string::npos) << answer;
  EXPECT_EQ(answer.find("Simpson Hanger Model\" VALUE=\"\""), std::string::npos) << answer;
  EXPECT_NE(answer.find("Simpson Hanger Model\" VALUE=\"Generic face 2x12 2-ply\""), std::string::npos) << answer;
  EXPECT_EQ(Hidden({"-x", answer_, answer_}), ExitCode::Passes);
  EXPECT_EQ(ReadTextFile(answer_).find(warning), std::string::npos);
}

// Nails in spruce-pine-fir carry 0.86 of the 2015 lb that they carry in Douglas fir.
TEST_F(HiddenRun, HangersOnAnUnknownHeaderAreDesignedForSprucePineFir) {
  const auto design = [&](const std::string& header) {
    const std::string hanger = XmlSupport("Type=Simpson Hanger" + header);
    EXPECT_EQ(Hidden({"-x", Write(FloorBeam(hanger + hanger, 180)), answer_}), ExitCode::Passes);
    return ReadTextFile(answer_).find("headers of the hangers") != std::string::npos;
  };
  EXPECT_TRUE(design(""));
  EXPECT_NE(printed_.find("1733     1733"), std::string::npos) << printed_;
  EXPECT_TRUE(design(";Material=Lumber-soft"));
  EXPECT_FALSE(design(";Material=Lumber-soft;Species=S-P-F"));
  EXPECT_NE(printed_.find("1733     1733"), std::string::npos) << printed_;
  EXPECT_FALSE(design(";Material=Lumber-soft;Species=D.Fir-L"));
  EXPECT_NE(printed_.find("2015     2015"), std::string::npos) << printed_;
}

TEST_F(HiddenRun, OnlyARegularFileIsReplacedByAnAnswer) {
  const std::string pipe = folder_ / "pipe", link = folder_ / "link.xml";
  ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
  EXPECT_EQ(Hidden({"-x", Write(FloorBeam()), pipe}), ExitCode::NoResult);
  EXPECT_EQ(access(pipe.c_str(), F_OK), 0);

  // Links to devices must stay, and so must links through /proc, as /dev/stdout is one.
  for (const std::string target : {"/dev/null", "/proc/self/cwd/none"}) {
    ASSERT_EQ(symlink(target.c_str(), link.c_str()), 0);
    EXPECT_EQ(Hidden({"-x", Write(FloorBeam("Width From=wide")), link}), ExitCode::NoResult);
    EXPECT_EQ(Hidden({"-x", Write(FloorBeam()), link}), ExitCode::NoResult);
    EXPECT_EQ(unlink(link.c_str()), 0) << target;
  }
}

// In a shared folder, a colleague may know the name of the answer and create a link with this name.
TEST_F(HiddenRun, AnAnswerReplacesALinkInsteadOfItsTarget) {
  const std::string letter = folder_ / "letter", link = folder_ / "link.xml";
  SaveTextFile(letter, "private");
  for (const std::string& target : {letter, folder_ / "nowhere"})
    for (const char* width : {"Width From=wide", ""}) {
      ASSERT_EQ(symlink(target.c_str(), link.c_str()), 0);
      const bool answered = !*width;
      EXPECT_EQ(Hidden({"-x", Write(FloorBeam(width)), link}), answered ? ExitCode::Passes : ExitCode::NoResult);
      EXPECT_EQ(ReadTextFile(letter), "private");
      EXPECT_FALSE(FileExists(folder_ / "nowhere"));
      EXPECT_EQ(unlink(link.c_str()) == 0, answered);
    }
}

// Names that only differ in upper and lower case belong to different files.
TEST_F(HiddenRun, AnAnswerDoesNotReplaceAFileWhoseNameDiffersInCase) {
  SaveTextFile(folder_ / "keep.xml", "kept");
  EXPECT_EQ(Hidden({"-x", Write(FloorBeam()), folder_ / "KEEP.XML"}), ExitCode::Passes);
  EXPECT_EQ(ReadTextFile(folder_ / "keep.xml"), "kept");
  EXPECT_EQ(Answered(folder_ / "KEEP.XML", bendingKey).size(), 1u);
  const std::string request = Write(FloorBeam(), "beam.xml");
  EXPECT_EQ(Hidden({"-x", request, folder_ / "Beam.xml"}), ExitCode::Passes);
  EXPECT_EQ(ReadTextFile(request), FloorBeam().ToText());
}

TEST_F(HiddenRun, FieldsWithoutEffectAreReported) {
  const auto told = [&](const std::string& view, const std::string& loading) {
    XmlRequest request = FloorBeam();
    request.view += view;
    request.loading += loading;
    user_.asked.clear();
    const std::optional<int> code = Hidden({"-x", Write(request), answer_});
    return std::to_string(code.value_or(-1)) + " " + Told();
  };
  EXPECT_EQ(told("", ""), "0 ");
  for (const char* view : {";Servise Condition=Wet", ";<Field name='Service Condition'>Wet</Field>", ";Height=9",
                           ";</BeamView><BeamView><Field name='Service Condition' VALUE='Wet'/>"})
    EXPECT_TRUE(told(view, "").starts_with("0 These fields of the XML file")) << view;
  EXPECT_TRUE(told("", ";Service Condition=Wet").starts_with("0 These fields of the XML file"));
  EXPECT_NE(ReadTextFile(answer_).find("These fields of the XML file"), std::string::npos);
  // The request for a beam also contains loads of a column, or the reverse.
  const std::string other = "The loads in \"ColumnLoading\" are ignored";
  const std::string load = XmlLoad("Live", "Full Uniform Line", 900);
  EXPECT_EQ(told("", ";</BeamLoading><ColumnLoading/><BeamLoading>"), "0 ");
  EXPECT_TRUE(
      told("", ";</BeamLoading><ColumnLoading>" + load + "</ColumnLoading><BeamLoading>").starts_with("0 " + other));
  EXPECT_NE(ReadTextFile(answer_).find("The loads in &quot;ColumnLoading"), std::string::npos);
  const XmlRequest column{
      "Material=Timber-soft;Species=D.Fir-L;Grade=No.2;Width From=5.5;Depth From=5.5;Height=9",
      XmlLoad("Live", "Axial", 900) + "</ColumnLoading><BeamLoading>" + load + "</BeamLoading><ColumnLoading>",
      "Column"};
  EXPECT_EQ(Hidden({"-x", Write(column), answer_}), ExitCode::Passes);
  EXPECT_NE(ReadTextFile(answer_).find("The loads in &quot;BeamLoading"), std::string::npos);
  // Joists at 16 in carry loads on a width of 16 in, whatever tributary width the loads have.
  const std::string joists = ";<Field name='Type' VALUE='Floor Joists'/>;Joist Spacing=16";
  const auto areaLoad = [](int width) {
    return XmlLoad("Live", "Full Uniform Area", 1, Format("Area Load Tributary Width=%d", width));
  };
  EXPECT_EQ(told(joists, areaLoad(16)), "0 ");
  EXPECT_TRUE(told(joists, areaLoad(24)).starts_with("0 Each of these members supports area loads"));
  const std::string patterned = "<Field name='Pattern Load Check' VALUE='%s'/>";
  EXPECT_TRUE(told("", ";" + Format(patterned, "TRUE") + ";" + Format(patterned, "FALSE")).starts_with("1 "));
  EXPECT_TRUE(told(";<Field name='grade' VALUE='No.1'/>", "").starts_with("1 "));
  XmlRequest lower = FloorBeam("", 900);
  const std::string text = ReplaceAll(ReplaceAll(lower.ToText(), "BeamLoading", "beamloading"), "Load>", "load>");
  SaveTextFile(folder_ / "lower.xml", text);
  EXPECT_EQ(Hidden({"-x", folder_ / "lower.xml", answer_}), ExitCode::Fails);
}

// An answer has no ratios for bearings, vibration or fire.
TEST_F(HiddenRun, AnAnswerReportsWhichChecksFail) {
  const auto answered = [&](const char* field) {
    XmlDocument answer;
    EXPECT_TRUE(answer.Load(answer_));
    const auto fields = answer.Select(Format("//OutputData//Field[@name='%s']", field));
    return fields->empty() ? "" : fields->front().FindAttribute("value").value_or("");
  };
  const auto warning = [&](const std::string& view, int code, double live = 200) {
    EXPECT_EQ(Hidden({"-x", Write(FloorBeam(view, live)), answer_}), code) << view;
    return answered("Warning");
  };
  EXPECT_EQ(warning("", ExitCode::Passes), "");
  EXPECT_EQ(warning("Fire Exposed Sides=3;Fire Duration=1", ExitCode::Fails),
            "The section fails the design check: Bearing (fire), Residual fire section.");
  EXPECT_TRUE(
      warning("Treatment=Fire-Retardant;Grade=SS", ExitCode::Passes).starts_with("WARNING: The fire-retardant"));
  const std::string search = "Grade=SS;Depth From=7.25;Depth To=11.25;";
  EXPECT_EQ(warning(search, ExitCode::Passes), "");
  EXPECT_TRUE(
      warning(search + "Treatment=Fire-Retardant", ExitCode::Passes).starts_with("WARNING: The fire-retardant"));
  EXPECT_TRUE(warning(search, ExitCode::Passes, -200).starts_with("WARNING: There is uplift at"));
  const std::string support = XmlSupport("Type=Non-wood;Bearing Length=0.5");
  EXPECT_EQ(warning(support + support, ExitCode::Fails), "The section fails the design check: Bearing.");

  // The report asks to confirm these conditions in its first lines.
  warning("Depth From=7.25", ExitCode::Fails);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "deflection limits", answered("Confirm"));
  for (const char* size : {"", "Depth From=7.25;Depth To=11.25;"}) {
    warning(size + std::string("Type=Roof Joist;Width From=1.5;Joist Spacing=16;Slope=20"), ExitCode::Passes, 20);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "resistance to the thrust of the rafters", answered("Confirm"));
  }
}

TEST_F(HiddenRun, AMissingUnitSystemIsReportedWithTheAssumedOne) {
  XmlRequest request = FloorBeam();
  request.units = "";
  EXPECT_EQ(Hidden({"-x", Write(request), answer_}), ExitCode::Passes);
  const std::string taken = "The numbers in the file are read as imperial.";
  EXPECT_NE(Told().find(taken), std::string::npos) << Told();
  EXPECT_NE(ReadTextFile(answer_).find(taken), std::string::npos);
}

TEST_F(HiddenRun, ARunFailsIfItsReportCannotBePrinted) {
  fflush(stdout);
  const int own = dup(STDOUT_FILENO);
  ASSERT_NE(freopen("/dev/full", "w", stdout), nullptr);
  const std::optional<int> code = RunHidden({"-x", Write(FloorBeam()), answer_}, {REGION::USA});
  clearerr(stdout);
  dup2(own, fileno(stdout));
  close(own);
  EXPECT_EQ(code, ExitCode::NoResult);
}

class CanadianHiddenRun : public WindowlessMembrix {
 protected:
  CanadianHiddenRun() : WindowlessMembrix(REGION::Canada) {}
};

// The lightest section is a W100x19, which is a W4x13 in imperial tables.
TEST_F(CanadianHiddenRun, ASuggestedSteelBeamCanBeRequestedByItsName) {
  XmlRequest request = FloorBeam();
  request.view = "Material=Steel;Span Length=12;Lateral Support Spacing Top=Full";
  ASSERT_EQ(Hidden({"-x", Write(request), answer_}), ExitCode::Passes) << Told();
  EXPECT_EQ(Answered(answer_, "Depth").at(0), 4);
  EXPECT_EQ(Answered(answer_, "Mass").at(0), 13);
  const std::vector suggested{Answered(answer_, bendingKey).at(0)};
  request.view += ";Strength=350W;Shape=W shapes;Depth From=4;Mass From=13";
  for (const std::string& asked : {Write(request), answer_}) {
    ASSERT_EQ(Hidden({"-x", asked, answer_}), ExitCode::Passes) << Told();
    EXPECT_EQ(Answered(answer_, bendingKey), suggested);
  }
}

TEST_F(CanadianHiddenRun, ATreatmentFactorWithoutTreatmentIsReported) {
  for (const char* fields : {"Fire-Retardant Factor=0.8", "Incising Factor=TRUE;Treatment=None"}) {
    Read(FloorBeam(fields));
    EXPECT_NE(TakeLog().find("\"Treatment\""), std::string::npos) << fields;
  }
  Read(FloorBeam("Fire-Retardant Factor=0.8;Treatment=Fire-Retardant"));
  EXPECT_EQ(TakeLog(), "");
}

// A notch also counts if the request gives no length for it.
TEST_F(CanadianHiddenRun, NotchesInMaterialsWithoutRulesForThemAreRefused) {
  for (const char* product : {"Type=Joist;Material=I-joist generic;", "Material=LVL generic;"}) {
    MemberContent content = Read({product + std::string("Span Length=8;End Notches At=Bottom;End Notches Ends=Both;"
                                                        "Notches Depth=2"),
                                  XmlLoad("Dead", "Full Uniform Line", 10)});
    ASSERT_EQ(TakeLog(), "");
    EXPECT_EQ(Design(content).outcome, RunOutcome::Refused) << product;
    EXPECT_NE(TakeLog().find("notch"), std::string::npos) << product;
  }
}

// NBC appendix D: the board of 15.9 mm resists for 40 min, and the studs for 20 min.
TEST_F(CanadianHiddenRun, AWallWithoutLoadsHasAFireResistance) {
  const auto wall = [&](double hours) {
    return Write(
        {Format("Type=WallStud;Material=Lumber-soft;Species=S-P-F;Grade=No.1/No.2;Width From=38;Depth From=140;"
                "Height=2.7;Stud Spacing=400;Fire Side B=TRUE;Fire Membrane=Gypsum;"
                "Fire Membrane Plies=1;Fire Membrane Thickness=15.9;Fire NonLoad Bearing Wall=TRUE;Fire Duration=%g",
                hours),
         "", "Column", "Metric"});
  };
  EXPECT_EQ(Hidden({"-d", wall(1)}), ExitCode::Passes) << Told();
  EXPECT_EQ(Hidden({"-d", wall(1.5)}), ExitCode::Fails) << Told();
}

// The cavities of an exterior wall always contain mineral fibre, whatever the
// request says. The form offers no choice either.
TEST_F(CanadianHiddenRun, AnExteriorWallHasOneBoardAndMineralFibre) {
  const auto design = [&](const std::string& fields) {
    return Hidden({"-d", Write({fields + ";Type=WallStud;Material=Lumber-soft;Species=S-P-F;Width From=38;"
                                         "Depth From=140;Height=2.7;Stud Spacing=400;Fire Exterior Wall=TRUE;"
                                         "Fire Membrane=Gypsum",
                                XmlLoad("Dead", "Axial", 5), "Column", "Metric"})});
  };
  EXPECT_EQ(design("Fire Duration=1"), ExitCode::Passes) << Told();
  for (const char* refused : {"Fire Insulation=Cellulose", "Fire Membrane Plies=2", "Fire Membrane=Plaster"}) {
    EXPECT_EQ(design(refused), ExitCode::NoResult) << refused;
    EXPECT_NE(Told().find(std::string(refused).substr(0, std::string(refused).find('='))), std::string::npos);
  }
}

TEST_F(HiddenRun, CommandLinesThatDesignNothing) {
  XmlRequest interactive = FloorBeam();
  interactive.command = "Mode=Interactive";
  SaveTextFile(folder_ / "broken.xml", "<TransferData>");
  const std::pair<std::vector<std::string>, std::optional<int>> cases[] = {
      {{}, std::nullopt},
      {{"Beam.qzb"}, std::nullopt},
      {{"-r"}, std::nullopt},
      {{"-x", Write(interactive), answer_}, std::nullopt},
      {{"-d"}, ExitCode::WrongCommandLine},
      {{"-xy", "in.xml"}, ExitCode::WrongCommandLine},
      {{"-d", "a.qzb", "b.qzb"}, ExitCode::WrongCommandLine},
      {{"-d", folder_ / "missing.qzb"}, ExitCode::NoResult},
      {{"-d", folder_ / "plan.qza"}, ExitCode::NoResult},
      {{"-x", folder_ / "broken.xml", answer_}, ExitCode::NoResult}};
  for (const auto& [arguments, code] : cases) {
    user_.asked.clear();
    EXPECT_EQ(Hidden(arguments), code) << testing::PrintToString(arguments);
    EXPECT_EQ(user_.asked.size(), code ? 1u : 0u) << Told();
  }
}

TEST_F(HiddenRun, ADesignDoesNotChangeTheFileOfItsDocument) {
  MemberContent content = Read(FloorBeam());
  const std::string path = folder_ / "Deck.qzbu";
  SaveMemberDocument(content, path);
  const std::vector<uint8_t> saved = ReadFile(path);
  EXPECT_EQ(Hidden({"-d", path}), ExitCode::Passes);
  EXPECT_TRUE(FileExists(folder_ / "Deck.qbc"));
  EXPECT_TRUE(ListFiles(folder_.path, "*.csv").empty());
  EXPECT_EQ(Hidden({"-r", path}), ExitCode::Passes);
  EXPECT_EQ(ListFiles(folder_.path, "Deck*Design Check.csv").size(), 1u);
  EXPECT_EQ(ReadFile(path), saved);
}

// The tables of a request are next to it, whoever runs at the same time. A document of the same name keeps its report.
TEST_F(HiddenRun, ARequestLeavesOnlyItsTablesNextToIt) {
  const std::string request = Write(FloorBeam(), "B7.xml"), report = folder_ / "B7.qbc";
  SaveTextFile(report, "of the document B7.qzbu");
  EXPECT_EQ(Hidden({"-r", request}), ExitCode::Passes);
  EXPECT_EQ(ListFiles(folder_.path, "B7 OXR*.csv").size(), 2u);
  EXPECT_NE(Told().find(folder_ / "B7 OXR"), std::string::npos) << "where the tables are: " << Told();
  EXPECT_NE(printed_.find("\nB7 "), std::string::npos) << "the name in the report";
  EXPECT_EQ(Hidden({"-x", Write({"Species=Unknown", ""}, "B7.xml"), answer_}), ExitCode::NoResult);
  EXPECT_EQ(ListFiles(folder_.path, "B7 OXR*.csv").size(), 2u);
  EXPECT_EQ(Hidden({"-r", request}), ExitCode::NoResult);
  EXPECT_TRUE(ListFiles(folder_.path, "B7 OXR*.csv").empty());
  EXPECT_EQ(ReadTextFile(report), "of the document B7.qzbu");
  EXPECT_TRUE(ListFiles(folder_ / "user/Fendral/OXR/USA/12", "Untitled*").empty());
}

TEST_F(HiddenRun, AMemberThatLostALoadIsNotDesigned) {
  for (const char* name : {"Roof", ""}) {  // each run loads the materials again, so all files are written before
    MemberContent content = Read(FloorBeam());
    content.GetMember().data.loads[0]->SetName(name);
    content.GetMember().data.loads[0]->SetOrientation(WLoadOrientation::InPlaneTop);
    SaveMemberDocument(content, folder_ / ("Deck" + std::string(name) + ".qzbu"));
  }
  for (const auto& [file, shown] : {std::pair("DeckRoof", "Roof"), {"Deck", "(no name)"}}) {
    EXPECT_EQ(Hidden({"-d", folder_ / (std::string(file) + ".qzbu")}), ExitCode::NoResult);
    EXPECT_NE(Told().find(std::string("this member is not a wall panel: ") + shown), std::string::npos) << Told();
    EXPECT_FALSE(FileExists(folder_ / (std::string(file) + ".qbc")));
  }
}

// Without a spacing, joists would carry no area loads and pass.
TEST_F(HiddenRun, JoistsWithoutASpacingAreNotDesigned) {
  const std::pair<float, int> cases[] = {
      {-1.f, ExitCode::NoResult}, {0.f, ExitCode::NoResult}, {38.f, ExitCode::Passes}, {400.f, ExitCode::Passes}};
  const auto getPath = [&](float spacing) { return folder_ / Format("Joist%g.qzbu", spacing); };
  for (const auto& [spacing, code] : cases) {
    MemberContent content = Read(FloorBeam("Type=Joist;Joist Spacing=16"));
    content.GetMember().SetSpacing(spacing);
    SaveMemberDocument(content, getPath(spacing));
  }
  for (const auto& [spacing, code] : cases) EXPECT_EQ(Hidden({"-d", getPath(spacing)}), code) << spacing << Told();
}

TEST_F(HiddenRun, MaterialsOfTheOtherCountryAreReportedAndNotUsed) {
  ASSERT_EQ(Hidden({"-x", Write(FloorBeam()), answer_}), ExitCode::Passes);
  const std::string data = folder_ / "user/Fendral/OXR/USA/12";
  MaterialDatabase canadian = ReadDatabase(BuildPath("installed/Canada/Database/CA lumber.oxb"));
  canadian.material.custom = true;
  WriteDatabase(canadian, JoinPath(data, "Mine.oxb"));
  Profile list(JoinPath(data, "Database.ini"));
  std::vector<DatabaseListEntry> entries = ReadDatabaseList(list, DatabaseType::Beam);
  for (DatabaseListEntry& entry : entries)
    if (entry.file == "US lumber.oxb") entry.file = "Mine.oxb";
  WriteDatabaseList(list, DatabaseType::Beam, entries);
  list.Save();
  EXPECT_EQ(Hidden({"-x", Write(FloorBeam()), answer_}), ExitCode::NoResult);
  EXPECT_NE(Told().find("Mine.oxb"), std::string::npos) << Told();
}

TEST_F(HiddenRun, ResultsOfAnotherProgramAreNotReplaced) {
  const std::string data = folder_ / "user/Fendral/OXR/USA/12";
  CreateFolders(data);
  const FileLock other(JoinPath(data, ".untitled-1"));
  SaveTextFile(JoinPath(data, "Untitled.qbc"), "of the other program");
  MemberContent content = Read(FloorBeam());
  EXPECT_TRUE(Design(content, {Workspace().GetUntitledPath(DocumentKind::Beam)}).Passed());
  EXPECT_EQ(ReadTextFile(JoinPath(data, "Untitled.qbc")), "of the other program");
  EXPECT_TRUE(FileExists(JoinPath(data, "Untitled 2/Untitled.qbc")));
}

TEST_P(HiddenRunIn, SixteenSimultaneousRunsWithANewDataFolderAllSucceed) {
  constexpr int runs = 16;
  const auto answerOf = [&](int run) { return folder_ / Format("out%d.xml", run); };
  const auto liveLoadOf = [](int run) { return 50.0 + 10 * run; };
  std::vector<pid_t> children;
  fflush(stdout);
  for (int run = 0; run < runs; ++run) {
    const std::string request = Write(FloorBeam("", liveLoadOf(run)), Format("in%d.xml", run));
    children.push_back(fork());
    if (children.back() != 0) continue;
    const std::optional<int> code = Hidden({"-x", request, answerOf(run)});
    fputs(Told().c_str(), stderr);
    _exit(Told().empty() ? code.value_or(-1) : -1);
  }
  const double stiffness = IsCanada() ? 1595415 : 1600000;  // modulus of elasticity in psi
  for (int run = 0; run < runs; ++run) {
    int status = -1;
    waitpid(children[run], &status, 0);
    EXPECT_EQ(status, 0);
    const double byHand = 0.351 * liveLoadOf(run) / 200 * 1600000 / stiffness;
    EXPECT_NEAR(Answered(answerOf(run), "Analysis/Design Ratio-Deflection Live").at(0), byHand, 0.003);
  }
}

}  // namespace
