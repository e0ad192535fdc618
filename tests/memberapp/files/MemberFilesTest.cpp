#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "member/results/WDesign.h"
#include "member/texts/LoadValues.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/StandardFloors.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/files/ConceptFiles.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/files/MemberFiles.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/files/Requests.h"

namespace {

using Bytes = std::vector<uint8_t>;
using MemberFiles = WindowlessMembrix;
using MemberFilesIn = WindowlessCountry;
struct CanadianFiles : WindowlessMembrix {
  CanadianFiles() : WindowlessMembrix(REGION::Canada) {}
};
INSTANTIATE_TEST_SUITE_P(Countries, MemberFilesIn, testing::Values(REGION::USA, REGION::Canada));

Bytes Store(MemberContent& content) {
  Bytes file;
  CArchive archive(file);
  content.Serialize(archive);
  return file;
}

size_t FindText(const Bytes& file, std::string_view text) {
  return std::ranges::search(file, text).begin() - file.begin();
}

TEST_P(MemberFilesIn, ASavedDocumentOpensToTheSameReport) {
  const XmlRequest stud{"Type=WallStud;Material=Lumber-soft;Height=9;Lateral Support Spacing In Width=Full",
                        XmlLoad("Dead", "Axial", 900), "Column"};
  const XmlRequest joist{
      std::string("Type=Joist;Span Length=14;Material=") + (IsCanada() ? "I-joist generic" : "I-joists PRI"),
      XmlLoad("Live", "Full Uniform Area", 40)};
  XmlRequest byOtherCode = FloorBeam();  // a beam for the load combinations of the IBC, which count wind in full
  byOtherCode.loading += XmlLoad("Wind", "Full Uniform Line", 60) + "Load Combination Code=ICC-IBC";
  for (const XmlRequest& request : {FloorBeam(), stud, joist, byOtherCode}) {
    MemberContent content = Read(request);
    content.settings.project.Lines[0] = "Job 17";
    if (content.GetMember().joist) content.ownWeightPart = 0.8f;  // part of the self-weight that resists wind uplift
    const DocumentKind kind = content.GetDocumentKind();
    const std::string path = folder_ / "Member" + GetRegionalExtension(kind);
    SaveMemberDocument(content, path);
    const RunResults before = Design(content, {path});
    ASSERT_TRUE(before.Passed()) << TakeLog();

    const size_t floors = GetFloorAssemblies().size();
    std::optional<OpenedMember> opened = OpenMemberDocument(path, kind, Workspace(), log_);
    EXPECT_FALSE(opened->modified);
    EXPECT_EQ(GetFloorAssemblies().size(), floors);
    EXPECT_EQ(Store(opened->content), ReadFile(path));
    const RunResults readBack = ReadRunResults(opened->content, Workspace().settings, {path});
    EXPECT_EQ(readBack.texts, before.texts);
    EXPECT_TRUE(readBack.marks.contains(GetDesignMark(opened->content, Workspace().settings)));
    EXPECT_EQ(readBack.diagrams.has_value(), before.diagrams.has_value());
    const RunResults after = Design(opened->content);
    EXPECT_EQ(after.member->GetDesignResults(WDesignResults::Governing)->deflection.ratio,
              before.member->GetDesignResults(WDesignResults::Governing)->deflection.ratio);
  }
  EXPECT_EQ(Told(), "");
}

// In the reports, all positions of the moving load have the same number. The saved diagrams must use this number.
TEST_F(MemberFiles, SavedDiagramsNumberTheMovingLoadLikeTheReports) {
  MemberContent content = Read({"Type=Floor joist;Material=Lumber-soft;Species=D.Fir-L;Span Length=12",
                                XmlLoad("Live", "Line", 10) + "Moving Load Intensity=1500"});
  content.settings.analysis.DesignForConcentratedLoad = 1;
  const std::string path = folder_ / "Joist" + GetRegionalExtension(content.GetDocumentKind());
  const RunResults results = Design(content, {path});
  const WAnalysisResults& sagging = results.member->GetCurrentAnalysis()->results[results.diagrams->entries[1]];
  ASSERT_TRUE(sagging.isMovingLoadPosition);
  ASSERT_NE(sagging.comboNumber, sagging.displayNumber);
  const RunResults saved = ReadRunResults(content, Workspace().settings, {path});
  const auto numberOf = [&](int entry) { return saved.diagrams->FindCombination(entry)->number; };
  EXPECT_EQ(numberOf(saved.diagrams->entries[1]), sagging.displayNumber);
  const int deflected = results.diagrams->deflectionEntries[0];
  const WAnalysisResults& total = results.member->GetCurrentAnalysis()->results.at(deflected);
  ASSERT_NE(total.comboNumber, total.displayNumber);
  EXPECT_EQ(numberOf(saved.diagrams->deflectionEntries[0]), total.displayNumber);
}

// No hanger is listed for a timber of this width, so the run chooses a plain hanger.
TEST_F(MemberFiles, ResultsWithoutAHangerStayValidWhenReopened) {
  const std::string hanger = XmlSupport("Type=Simpson Hanger");
  MemberContent content =
      Read(FloorBeam(hanger + hanger + ";Material=Timber-soft;Grade=No.1;Width From=11.5;Depth From=15.5"));
  const std::string path = folder_ / "Timber.qzb";
  ASSERT_TRUE(Design(content, {path}).HasResults());
  SaveMemberDocument(content, path);
  const auto opened = OpenMemberDocument(path, DocumentKind::Beam, Workspace(), log_);
  EXPECT_EQ(content.GetMember().GetSupportAt(0)->support.type, SupportType::Hanger);
  EXPECT_TRUE(ReadRunResults(opened->content, Workspace().settings, {path})
                  .marks.contains(GetDesignMark(opened->content, Workspace().settings)));
}

// The run that finds no hanger writes this to the log. In later runs, the report warns below its verdict.
TEST_F(MemberFiles, EveryRunReportsHangersThatWereNotChecked) {
  const std::string hanger = XmlSupport("Type=Simpson Hanger");
  MemberContent content =
      Read(FloorBeam(hanger + hanger + ";Material=Timber-soft;Grade=No.1;Width From=11.5;Depth From=15.5"));
  const std::string path = folder_ / "Timber.qzb";
  const auto tells = [&](MemberContent& of, const char* warning) {
    const RunResults results = Design(of, {path});
    const std::string& report = results.GetText(ResultFile::CheckReport);
    const size_t verdict = report.find("PASSES the design code check");
    return results.Passed() && verdict != report.npos && report.find(warning, verdict) != report.npos;
  };
  const char* later = "WARNING: Hangers that have not been checked: support 1, support 2.";
  EXPECT_TRUE(tells(content, "WARNING: No listed hanger fits at support 1."));
  EXPECT_TRUE(tells(content, later));
  SaveMemberDocument(content, path);
  auto opened = OpenMemberDocument(path, DocumentKind::Beam, Workspace(), log_);
  EXPECT_TRUE(tells(opened->content, later));
}

TEST_F(MemberFiles, AFileWithBearingsAsLongAsTheSpanIsRefused) {
  MemberContent content = Read(FloorBeam("Span Type=Full span", 100000));
  EXPECT_EQ(Design(content).outcome, RunOutcome::Refused);
  const std::string reason = TakeLog();
  EXPECT_NE(reason.find("its bearing lengths leave no clear span"), reason.npos) << reason;
  EXPECT_EQ(reason.find("length of a span"), reason.npos) << reason;
}

TEST_F(MemberFiles, WindLoadsOfTheOldStandardAreRaisedWhenTheUserAgrees) {
  XmlRequest request = FloorBeam();
  request.loading = XmlLoad("Wind", "Full Uniform Line", 72);
  MemberContent content = Read(request);
  Bytes file = Store(content);
  file[FindText(file, content.GetDocumentGuid()) - 5] = 1;  // marks the wind loads as those of the old standard
  SaveFile(folder_ / "Old.qzb", file);
  for (Answer answer : {Answer::Yes, Answer::No}) {
    const ScriptedUser user{answer};
    const auto opened = OpenMemberDocument(folder_ / "Old.qzb", DocumentKind::Beam, Workspace(), log_);
    EXPECT_FLOAT_EQ(opened->content.GetMember().data.loads[0]->GetMagnitude(WLoadEnd::End),
                    answer == Answer::Yes ? 10 : 6);
  }
}

TEST_F(MemberFiles, ABuildingFileWithTheExtensionOfABeamIsRefused) {
  const WSSettings& settings = Workspace().settings;
  SaveConceptDocument(MakeNewConcept(settings, Workspace().defaultMembers), folder_ / "House.qza");
  MoveFile(folder_ / "House.qza", folder_ / "House.qzb");
  try {
    OpenMemberDocument(folder_ / "House.qzb", DocumentKind::Beam, Workspace(), log_);
    FAIL();
  } catch (const SuiteError& error) {
    EXPECT_NE(std::string(error.what()).find("plan of a building"), std::string::npos) << error.what();
  }
}

// If the design doesn't know the species of a support, it must not overestimate the strength.
TEST_F(MemberFiles, ASupportOfUnknownSpeciesHasTheLowestStrengthOfItsMaterial) {
  const std::string plate = XmlSupport("Type=Beam;Material=Lumber-soft;Species=Hem-Fir;Grade=No.2");
  MemberContent content = Read(FloorBeam(plate + plate));
  Bytes file = Store(content);
  for (size_t at = FindText(file, "Hem-Fir"); at < file.size(); at = FindText(file, "Hem-Fir")) file[at] = 'G';
  SaveFile(folder_ / "Beam.qzb", file);
  const MemberContent opened = OpenMemberDocument(folder_ / "Beam.qzb", DocumentKind::Beam, Workspace(), log_)->content;
  for (const auto& support : opened.GetMember().data.supportingMembers) {
    ASSERT_TRUE(support->GetGrade());
    for (const SpeciesEntry& species : support->GetMaterial()->GetSpecies())
      for (const GradeEntry& grade : species.grades) EXPECT_LE(support->GetGrade()->Fcp, grade.Fcp) << species.name;
  }
  EXPECT_NE(TakeLog().find("Choose its species and grade again"), std::string::npos);
}

TEST_F(MemberFiles, AMaterialIsFoundInTheListForTheUsageOfTheMember) {
  MemberContent content = Read(FloorBeam());
  const std::string material = content.GetMember().data.product.GetMaterialName(), path = folder_ / "Beam.qzbu";
  content.GetMember().data.databaseType = DatabaseType::SillPlate;
  SaveMemberDocument(content, path);
  const std::optional<OpenedMember> opened = OpenMemberDocument(path, DocumentKind::Beam, Workspace(), log_);
  EXPECT_EQ(TakeLog(), "");
  const WMember& member = opened->content.GetMember();
  ASSERT_TRUE(member.GetMaterial());
  EXPECT_EQ(member.GetMaterial()->name, material);
  EXPECT_TRUE(member.GetSection());
  EXPECT_EQ(member.data.databaseType, DatabaseType::Beam);
}

TEST_F(MemberFiles, DamagedAndForeignFilesAreRefused) {
  MemberContent content = Read(FloorBeam());
  const Bytes whole = Store(content);
  const auto open = [&](const Bytes& file, const char* name = "Beam.qzb") {
    SaveFile(folder_ / name, file);
    return OpenMemberDocument(folder_ / name, DocumentKindFromExtension(name), Workspace(), log_);
  };
  for (size_t size = 0; size < whole.size(); size += 97)
    EXPECT_THROW(open(Bytes(whole.begin(), whole.begin() + size)), SuiteError) << size;
  EXPECT_THROW(open(whole, "Beam.qzc"), SuiteError);
  EXPECT_THROW(open(whole, "Beam.qzbc"), SuiteError);
  Bytes newer = whole;
  newer[0] = MemberContent::CurrentFileVersion + 1;
  EXPECT_THROW(open(newer), SuiteError);
  for (const char* name : {"Beam.qzc", "New.qzbc"})  // files with these names couldn't be opened again
    EXPECT_THROW(SaveMemberDocument(content, folder_ / name), SuiteError) << name;
  content.GetMember().data.usage = Usage::Column;
  EXPECT_THROW(open(Store(content)), SuiteError);
  EXPECT_EQ(TakeLog(), "");
}

// A column with an effective length factor of 9999 was once saved, and then couldn't be opened.
TEST_F(MemberFiles, ADocumentThatCouldNotBeOpenedAgainIsNotSaved) {
  MemberContent content = Read(FloorBeam());
  const std::string path = folder_ / "Beam.qzb";
  SaveMemberDocument(content, path);
  const Bytes whole = ReadFile(path);
  content.GetMember().data.liveDeflectionLimit = 3e38f;
  EXPECT_THROW(SaveMemberDocument(content, path), SuiteError);
  EXPECT_EQ(ReadFile(path), whole);
}

TEST_F(MemberFiles, TheTypeOfAFileFollowsFromItsExtension) {
  SaveTextFile(folder_ / "Plan.qzbu", "");
  EXPECT_EQ(ClassifyFile(folder_ / "Plan.qbc").path, folder_ / "Plan.qzbu");
  EXPECT_EQ(ClassifyFile(folder_ / "Plan.qcg").path, folder_ / "Plan.qzc");
  EXPECT_EQ(ClassifyFile("Plan.qcg").output, ResultFile::DiagramData);
  EXPECT_EQ(ClassifyFile("Job.qprju").type, FileClass::Project);
  EXPECT_EQ(ClassifyFile("Job.qprjc").type, FileClass::Unknown);
  EXPECT_EQ(ClassifyFile("IN.XML").type, FileClass::Transfer);
  EXPECT_EQ(GetConvertedPath("DECK.QZ", DocumentKind::Column), "DECK.QZC");
}

TEST_F(MemberFiles, AFailedRunLeavesNoResultOfAnEarlierOne) {
  MemberContent content = Read(FloorBeam());
  const RunPlace place{folder_ / "Deck.qzb", true};
  ASSERT_TRUE(Design(content, place).Passed());
  ASSERT_FALSE(ListFiles(folder_.path, "Deck*").empty());
  content.GetMember().ClearLoads();
  const RunResults results = Design(content, {place.documentPath});
  EXPECT_EQ(results.outcome, RunOutcome::Refused);
  EXPECT_EQ(ListFiles(folder_.path, "Deck*"), std::vector<std::string>());
  EXPECT_NE(TakeLog(), "");

  content = Read(FloorBeam());
  EXPECT_FALSE(Design(content, {folder_ / "no folder/Deck.qzb"}).filesWritten);
  EXPECT_NE(TakeLog(), "");
}

TEST_P(MemberFilesIn, DefaultLoadsAreAddedOnceAndStoredForTheNextStart) {
  MemberContent floor = Read(FloorBeam());
  EXPECT_TRUE(Workspace().defaultMembers.TakeDefaultLoads(floor.GetMember()));
  floor.GetMember().data.loads[0]->SetMagnitudes(2e10f);
  EXPECT_FALSE(Workspace().defaultMembers.TakeDefaultLoads(floor.GetMember()));
  Workspace().SaveDefaultMembers();
  workspace_.reset();
  MemberContent beam = Workspace().MakeNewContent(DocumentKind::Beam);
  CopyDefaultLoads(beam, Workspace().defaultMembers);
  EXPECT_EQ(beam.GetMember().data.loads.GetSize(), 2);
  EXPECT_TRUE(beam.GetMember().IsSectionUnknown());
  EXPECT_TRUE(Workspace().MakeNewContent(DocumentKind::Column).GetMember().data.loads.IsEmpty());

  SaveTextFile(WDefaultMembers::GetFilePath(app_.GetUserDataFolder()), "damaged");
  workspace_.reset();
  EXPECT_TRUE(Workspace().MakeNewContent(DocumentKind::Beam).GetMember().data.loads.IsEmpty());
}

// New documents would use 0.7 of a snow load that was entered for ASCE 7-16.
TEST_F(MemberFiles, DefaultSnowOfAnotherEditionIsReported) {
  ScriptedUser user;
  const auto change = [&](int edition) {
    Workspace().SaveAsDefault([=](WSSettings& defaults) { defaults.gravity.ASCEEdition = edition; });
    return user.asked.size();
  };
  EXPECT_EQ(change(2016), 0u);
  MemberContent beam = Read(FloorBeam());
  beam.GetMember().data.loads[0]->SetMemberLoadType(WMemberLoadType::Snow);
  Workspace().defaultMembers.TakeDefaultLoads(beam.GetMember());
  EXPECT_EQ(change(2016), 0u);
  EXPECT_EQ(change(2022), 1u);
  EXPECT_EQ(change(2022), 1u);
}

// If the first material is for built-up beams, a beam needs more than one ply.
TEST_P(MemberFilesIn, ThePliesOfANewBeamAreNailed) {
  WDefaultMembers& defaults = Workspace().defaultMembers;
  for (const auto& [material, fastener] :
       {std::pair("Built-up", BuiltUpFastener::Nailed), {"Timber-soft", BuiltUpFastener::NoPlies}}) {
    ASSERT_TRUE(defaults.GetMember(Usage::Beam, WDefaultMembers::Set::General)->SetMaterial(material));
    const MemberContent content = Workspace().MakeNewContent(DocumentKind::Beam);
    EXPECT_EQ(content.GetMember().data.product.GetMaterialName(), material);
    EXPECT_EQ(content.GetMember().data.builtUpFastener, fastener) << material;
  }
}

TEST_F(MemberFiles, ANewBeamTakesTheUsersAbsoluteDeflectionLimit) {
  Workspace().settings.defaults.DeflectionLimits[DeflectionLimitRow::Absolute][DeflectionLimitColumn::Beam] = 0.1f;
  MemberContent content = Read(FloorBeam());
  EXPECT_FLOAT_EQ(content.GetMember().data.absoluteDeflectionLimit, 0.1f);
  EXPECT_FALSE(Design(content).Passed());
}

TEST_F(MemberFiles, FloorIJoistsHaveAnAbsoluteDeflectionLimitOfTheirOwn) {
  WLDefaultSettings defaults = Workspace().settings.defaults;
  auto& absolute = defaults.DeflectionLimits[DeflectionLimitRow::Absolute];
  absolute[DeflectionLimitColumn::FloorJoist] = 0.5f;
  absolute[DeflectionLimitColumn::FloorIJoist] = 0.25f;
  WJoist joist;
  joist.data.usage = Usage::FloorJoist;
  for (const auto& [type, limit] : {std::pair(MaterialType::Sawn, 0.5f), {MaterialType::IJoist, 0.25f}}) {
    const auto materials = GetMaterialData().GetMaterialsInOrder(joist.data.databaseType);
    const auto found = std::ranges::find(materials, type, &MaterialEntry::materialType);
    ASSERT_TRUE(found != materials.end() && joist.SetMaterial((*found)->name));
    ApplyDefaultDeflectionLimits(joist, defaults);
    EXPECT_TRUE(joist.data.useAbsoluteLimit);
    EXPECT_EQ(joist.data.absoluteDeflectionLimit, limit);
  }
}

// The clear span is 144 in. The loads are light, so the bearings could be much shorter than the minimum of 3 in.
TEST_P(MemberFilesIn, TheDesignSpanMayIncludeTheMinimumBearingLength) {
  const float inch = IsUSA() ? 1 : 25.4f;
  WGravityDesignSettings& gravity = Workspace().settings.gravity;
  gravity.MinBearingLengthExterior = 3 * inch;
  for (const bool wanted : {true, false}) {
    gravity.MinBearingLengthInDesignSpan = wanted;
    MemberContent content = Read(FloorBeam("Span Type=Clear span", 50));
    const RunResults results = Design(content);
    ASSERT_TRUE(results.Passed()) << TakeLog();
    EXPECT_NEAR(results.member->GetTotalLength() / inch, wanted ? 147 : 144.4, 0.15);
    EXPECT_NEAR(results.member->GetDesignResults(WDesignResults::Governing)->bearing.supports[0].length / inch, 3,
                0.01);
  }
}

// 2000 lb act on 2.5 ft x 2.5 ft. A joist at 16 in carries 2000 x 1.333 / 2.5 / 2.5 plf.
TEST_F(MemberFiles, AJoistCarriesItsShareOfTheConcentratedLoad) {
  MemberContent content = Workspace().MakeNewContent(DocumentKind::Beam);
  content.SelectMemberByUsage(Usage::FloorJoist);
  EXPECT_EQ(AddVibrationPointLoad(content), nullptr);
  content.settings.analysis.DesignForConcentratedLoad = 1;
  EXPECT_NEAR(AddVibrationPointLoad(content)->GetMagnitude(WLoadEnd::Start) * 12, 426.7, 0.1);
}

// A user may forget the bearing capacities of his own I-joists in Tabwright.
TEST_P(MemberFilesIn, ReportsSayIfAJoistHasNoBearingCapacity) {
  Workspace();
  AddMadeMaterial("own", DatabaseType::Joist, IsCanada() ? "I-joist generic" : "I-joists PRI", DatabaseType::Joist,
                  [](MaterialDatabase& database) {
                    ChangeEveryGrade(database, [](DatabaseGrade& grade) {
                      for (DBGrade& values : grade.records) values.bearingCapacity = {};
                      for (DBSection& section : grade.sections) section.bearingTable = {}, section.bearingByLength = {};
                    });
                  });
  MemberContent joist = Read({"Type=Joist;Span Length=14;Material=own", XmlLoad("Live", "Full Uniform Area", 40)});
  const std::string searched = Design(joist).GetText(ResultFile::DesignReport);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "no bearing capacity", searched);
  TakeSuggestedSection(joist.GetMember(), WProduct(*joist.GetMember().results.closest));
  const RunResults checked = Design(joist);
  EXPECT_FALSE(checked.Passed());
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "no bearing capacity", checked.GetText(ResultFile::CheckReport));
}

// Another computer may have a different floor with the same name as the floor of the file.
TEST_F(CanadianFiles, AJoistKeepsTheFloorOfItsFile) {
  Workspace();
  // In this edition, the floors of the library stiffen joists of lumber as well as I-joists.
  const SetRevert firm(GetCustomer().compositeWithOwnSheathing, false);
  const WFloorArray library = GetFloorAssemblies();
  for (const char* material : {"I-joist generic", "Lumber-soft"}) {
    SCOPED_TRACE(material);
    GetFloorAssemblies() = library;
    MemberContent joist = Read({std::string("Type=Floor joist;Span Length=14;Material=") + material,
                                XmlLoad("Live", "Full Uniform Area", 40)});
    joist.GetMember().iJoist.floorName = library.front().name;  // the floor that the form would choose
    const std::string path = folder_ / "Joist" + GetRegionalExtension(DocumentKind::Beam);
    SaveMemberDocument(joist, path);
    WFloor& mine = GetFloorAssemblies().front();
    const float thickness = std::exchange(mine.subfloor.thickness, 28.5f);
    for (int opening = 1; opening <= 2; ++opening) {
      user_.asked.clear();
      const std::optional<OpenedMember> opened = OpenMemberDocument(path, DocumentKind::Beam, Workspace(), log_);
      EXPECT_EQ(opened->content.GetMember().iJoist.GetFloor(false)->subfloor.thickness, thickness);
      EXPECT_EQ(GetFloorAssemblies().size(), 2u);
      ASSERT_EQ(user_.asked.size(), 1u);
      EXPECT_NE(user_.asked[0].text.find("\"default floor\""), std::string::npos);
    }
  }
}

// The modulus for buckling depends on the variation of E: 0.25 in place of 0.10 makes a slender post 30 % weaker.
TEST_F(MemberFiles, ResultsAreOutdatedIfTheVariationOfAUsersMaterialChanges) {
  Workspace();
  AddMadeMaterial("own", DatabaseType::Beam, "Lumber-soft", DatabaseType::Beam, [](MaterialDatabase&) {});
  const MemberContent beam = Read(FloorBeam("Material=own"));
  const std::string mark = GetDesignMark(beam, Workspace().settings);
  EXPECT_EQ(GetDesignMark(beam, Workspace().settings), mark);
  GetMaterialData().GetMaterials(DatabaseType::Beam)->at("own")->coeffVarE = 0.1f;
  EXPECT_NE(GetDesignMark(beam, Workspace().settings), mark);
}

TEST_F(MemberFiles, AFileOfAnotherEditionIsReportedAsSuch) {
  MemberContent beam = Read(FloorBeam());
  const std::string path = folder_ / "Beam" + GetRegionalExtension(DocumentKind::Beam);
  {
    const SetRevert firm(GetCustomer().floorAssemblyInFiles, true);
    SaveMemberDocument(beam, path);
  }
  try {
    OpenMemberDocument(path, DocumentKind::Beam, Workspace(), log_);
    FAIL();
  } catch (const SuiteError& error) {
    EXPECT_NE(std::string(error.what()).find("a manufacturer's edition"), std::string::npos) << error.what();
  }
}

// Files of this edition contain the floor's name at their end.
TEST_F(CanadianFiles, AJoistOfAFirmKeepsTheFloorOfItsFile) {
  MemberContent joist =
      Read({"Type=Joist;Span Length=14;Material=I-joist generic", XmlLoad("Live", "Full Uniform Area", 40)});
  const SetRevert firm(GetCustomer().floorAssemblyInFiles, false);
  const std::string path = folder_ / "Joist" + GetRegionalExtension(DocumentKind::Beam);
  SaveMemberDocument(joist, path);
  const std::string mark = GetDesignMark(joist, Workspace().settings);
  WFloor& mine = GetFloorAssemblies().front();
  const float thickness = std::exchange(mine.subfloor.thickness, 28.5f);
  EXPECT_NE(GetDesignMark(joist, Workspace().settings), mark);
  const std::optional<OpenedMember> opened = OpenMemberDocument(path, DocumentKind::Beam, Workspace(), log_);
  EXPECT_EQ(opened->content.GetMember().iJoist.GetFloor(false)->subfloor.thickness, thickness);
}

TEST(StandardFloors, AreAddedToALibraryOnlyOnce) {
  const RegionScope canada(REGION::Canada);
  WFloorArray library;
  EXPECT_TRUE(CompleteStandardFloors(library));
  EXPECT_FALSE(CompleteStandardFloors(library));
  EXPECT_EQ(library.size(), 1u + 82 * 4);
  EXPECT_FLOAT_EQ(library.Find("A15 With ceiling")->subfloor.thickness, 0.875f * 25.4f);
}

}  // namespace
