#include "common/edition/CustomerOptions.h"
#include "memberapp/files/ConceptFiles.h"
#include "memberapp/files/MemberDataFile.h"
#include "memberapp/files/MemberFiles.h"
#include "memberapp/files/RawMemberFiles.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/concept/ConceptTest.h"
#include "tests/memberapp/concept/OldFile.h"

namespace {

using testing::IsSubstring;
using Bytes = std::vector<uint8_t>;

class ConceptFiles : public ConceptTest {
 protected:
  std::string Refusal(const Bytes& file) {
    SaveFile(path, file);
    try {
      content = OpenConceptDocument(path, Workspace().settings, log_).value();
    } catch (const SuiteError& error) {
      return error.what();
    }
    return "";
  }
  const std::string path = folder_ / "House.qza";
};
INSTANTIATE_TEST_SUITE_P(Countries, ConceptFiles, testing::Values(REGION::USA, REGION::Canada));

TEST_P(ConceptFiles, ABuildingIsReadBackAsItWasSaved) {
  DrawHouse();
  for (GRIDPOINT point : Points("B.1, B.2")) Made(SetGridpointElevation(plan, point, 1, Metres(7)));
  Made(RenamePlanItem(plan, {PlanItemKind::Beam, 0}, "Träger über Tür"));
  DeletePlanItem(plan, {PlanItemKind::Load, 0});
  content.settings.project.Lines[1] = "Job 7";
  content.view.currentLevel = 1;
  content.view.editMode = PlanEditMode::Reactions;
  const ConceptResults before = Run();
  SaveConceptDocument(content, path);
  const Bytes file = ReadFile(path);
  EXPECT_EQ(std::string(file.begin(), file.begin() + 5), "OXR39");
  EXPECT_EQ(GetWord(file, 5 + 454), 2);            // number of levels
  EXPECT_EQ(GetWord(file, 651 + 4 * 12), 0xFFFF);  // end of the list of four gridlines

  content = {};
  ASSERT_EQ(Refusal(file), "");
  EXPECT_FALSE(plan.loads.Has(0));
  EXPECT_EQ(content.view.currentLevel, 1);
  EXPECT_EQ(content.view.editMode, PlanEditMode::Grid) << "the reactions are not in the file";
  EXPECT_EQ(content.settings.project.Lines[1], "Job 7");
  SaveConceptDocument(content, path);
  EXPECT_EQ(ReadFile(path), file);
  EXPECT_EQ(Body(Run(), ResultFile::CheckReport), Body(before, ResultFile::CheckReport));

  Group("Beam1").name = "more than fifteen letters";
  EXPECT_THROW(SaveConceptDocument(content, path), SuiteError);
  EXPECT_THROW(SaveConceptDocument(content, folder_ / "House.qd"), SuiteError);
  EXPECT_EQ(ReadFile(path), file);
}

TEST_P(ConceptFiles, JoistsOfAReopenedBuildingRegainTheirDirection) {
  Start({0, 3}, {0, 5});
  const int wall = Made(Wall("A.1, A.2"));
  for (const char* ends : {"B.1, B.2", "A.1, B.1", "A.2, B.2"}) Made(Wall(ends));
  const int area = Made(Joists("A.1, B.1, B.2, A.2"));
  DeletePlanItem(plan, {PlanItemKind::Wall, wall});
  SaveConceptDocument(content, path);
  ASSERT_EQ(Refusal(ReadFile(path)), "");
  EXPECT_EQ(plan.joistAreas[area].direction, 2);
  Made(Wall("A.1, A.2"));
  EXPECT_EQ(plan.joistAreas[area].direction, 1);
}

TEST_P(ConceptFiles, ADamagedFileIsRefusedOrItsContentIsConsistent) {
  DrawHouse();
  SaveConceptDocument(content, path);
  const Bytes file = ReadFile(path);
  EXPECT_PRED_FORMAT2(IsSubstring, "it is empty", Refusal({}));
  EXPECT_PRED_FORMAT2(IsSubstring, "obsolete format", Refusal({'P', 'K'}));
  for (size_t size : {size_t(600), size_t(651), file.size() / 2, file.size() - 1})
    EXPECT_PRED_FORMAT2(IsSubstring, "incomplete or corrupted", Refusal({file.data(), file.data() + size}));
  Bytes foreign = file;
  SetWord(foreign, 5 + 408, IsCanada());
  EXPECT_PRED_FORMAT2(IsSubstring, IsUSA() ? "other than TQR" : "other than CSA", Refusal(foreign));

  plan.loads[0].startMagnitude = -3e38f;  // nearly the largest number of its type, so sums would overflow
  SaveConceptDocument(content, path);
  EXPECT_PRED_FORMAT2(IsSubstring, "incomplete or corrupted", Refusal(ReadFile(path)));

  for (size_t place = 400; place < file.size(); place += 11) {
    if (file[place] == 0 && file[place - 1] == 0 && file[place - 2] == 0) continue;
    Bytes damaged = file;
    damaged[place] ^= place % 2 ? 0x03 : 0xC4;
    if (Refusal(damaged).empty()) FindRunObstacle(content);  // must not crash on wrong links between records
  }
}

TEST_P(ConceptFiles, AConceptOfVersion26IsConverted) {
  OldFile old(26, 590);
  old.Text(204, "Barn").Word(414, 1).Float(418, 3000).Word(446, 1).Begin(48);
  old.Record(0, 10).Word(0, 1).Record(1, 10).Word(0, 2).Float(2, 4000).Record(2, 10).Word(0, 1).Word(6, 1).EndLists();
  old.Record(0, 32).Word(0, 1).Word(2, 2).Float(4, 500).EndLists();
  old.Group(Group("Wall1"), 188).Word(100, 4000).EndLists(2);
  old.Record(3, 312).Text(0, "w1").Word(20, 1).Word(24, -1).Word(68, 1).Word(80, 2).Word(82, 2).EndLists(2);
  old.Record(0, 76)
      .Text(0, "Load1")
      .Word(18, 9487)
      .Float(22, 2)
      .Word(44, 1)
      .Word(58, 2)
      .Word(62, 1)
      .Word(68, 2)
      .Word(70, 2);
  ASSERT_EQ(Refusal(old.EndLists().bytes), "");
  EXPECT_PRED_FORMAT2(IsSubstring, "Your default settings are used", TakeLog());
  EXPECT_EQ(content.settings.project.Lines[0], "Barn");
  EXPECT_NEAR(plan.verticals[3].endHeight, Metres(3.5), 0.01);
  EXPECT_NEAR(plan.groups[0].spacing, Metres(0.4), 0.06);
  EXPECT_NEAR(Total(Run(), Type::Snow), 8, 0.001);  // an old live load on a roof becomes snow
}

// A live load of 2 kN/m acts on a wall 4 m long in each of two storeys. The load on the upper wall
// becomes snow, since this wall carries the roof.
TEST_P(ConceptFiles, AnOldLiveLoadIsSnowOnTheRoofOnly) {
  OldFile old(33, 590);
  old.Float(418, 3000).Float(422, 6000).Word(446, 2).Begin(48);
  old.Record(0, 10).Word(0, 1).Record(1, 10).Word(0, 2).Float(2, 4000).Record(2, 10).Word(0, 1).Word(6, 1).EndLists(2);
  old.Group(Group("Wall1"), 330).Word(100, 4000).EndLists(2);
  for (int level : {0, 1})
    old.Record(level, 1112).Word(16, level).Word(20, 1).Word(24, -1).Word(68, 1).Word(80, 2).Word(82, 2);
  old.EndLists(2).Record(0, 76).Word(18, 9482).Float(22, 2).Word(44, 1).Word(46, 1).Word(58, 2).Word(62, 1);
  ASSERT_EQ(Refusal(old.Word(68, 2).Word(70, 2).EndLists().bytes), "");
  EXPECT_NEAR(Total(Run(), Type::Live), 8, 0.001);
  EXPECT_NEAR(Total(Run(), Type::Snow), 8, 0.001);
}

TEST_P(ConceptFiles, EveryLayoutOfAConceptOpens) {
  const DesignGroupRecord wall = Group("Wall1");
  const std::string guid = "01234567-89ab-cdef-0123-456789abcdef";
  for (int version : OldConceptVersions) {
    SCOPED_TRACE(version);
    const OldFile old = MakeOldWallConcept(version, wall, guid);
    ASSERT_EQ(Refusal(old.bytes), "");
    const WSSavedSettings& settings = content.settings;
    EXPECT_EQ(TakeLog().empty(), version > 34);
    EXPECT_EQ(content.guid == guid, version > 37);
    EXPECT_EQ(settings.project.Lines[0], "Barn");
    EXPECT_EQ(settings.analysis.ManualSelfWeight, version > 34);
    EXPECT_EQ(settings.gravity.TotalDeflectionFactor, version > 32 ? 2 : 1.5f);
    EXPECT_NEAR(plan.groups[0].spacing, Metres(0.4064), 0.01);
    EXPECT_NEAR(plan.verticals[5].endHeight, Metres(3), 0.01);
    content.settings.analysis.ManualSelfWeight = true;
    EXPECT_NEAR(Total(Run(), Type::Dead), 8, 0.001);
    const MemberContent stud = TakeOverMember(content, Workspace().settings, {PlanItemKind::Wall, 5}, {}, log_).value();
    if (IsUSA())
      EXPECT_EQ(stud.GetMember().data.temperature, ServiceTemperature::UpTo150F);
    else
      EXPECT_EQ(static_cast<int>(stud.GetMember().data.importanceCategory), version >= 30 ? 2 : 1);
  }
}

TEST_P(ConceptFiles, TheWindOfAnOldUSConceptIsRaisedToStrengthLevel) {
  for (int version : {34, 35, 38, 39}) {
    const ScriptedUser user{Answer::Yes};
    ASSERT_EQ(Refusal(MakeOldWallConcept(version, Group("Wall1"), "", LoadCode::Wind).bytes), "");
    EXPECT_NEAR(Total(Run(), Type::Wind), IsUSA() && version < 39 ? 8 / 0.6 : 8, 0.01) << version;
  }
}

TEST_P(ConceptFiles, AFirmsCantileverLimitsAreReadBeforeTheSettings) {
  DrawHouse();
  SaveConceptDocument(content, path);
  const size_t plain = ReadFile(path).size();
  const SetRevert since(GetCustomer().cantileverLimitsSinceVersion, 34);
  const CantileverLimits limits{150, 75, 90, content.settings.cantileverLimits[DeflectionLimitRow::Absolute]};
  content.settings.cantileverLimits = limits;
  SaveConceptDocument(content, path);
  content.settings.cantileverLimits = {};
  const std::string guid = std::exchange(content.guid, "");
  EXPECT_EQ(ReadFile(path).size(), plain + 3 * sizeof(float));
  EXPECT_EQ(Refusal(ReadFile(path)), "");
  EXPECT_EQ(content.guid, guid);
  EXPECT_EQ(content.settings.cantileverLimits, limits);
}

TEST_P(ConceptFiles, AFloorThatTheLibraryLacksIsReplacedOnlyWhenTheUserAgrees) {
  DrawHouse();
  ASSERT_TRUE(UseMaterial("Floor_Jst1", MaterialType::IJoist));
  FitGroupToMaterial(Group("Floor_Jst1"), content.settings);
  Group("Floor_Jst1").floorName = "Gone";
  SaveConceptDocument(content, path);
  const auto open = [&](Answer answer) {
    ScriptedUser user{answer};
    const auto opened = OpenConceptDocument(path, Workspace().settings, log_);
    EXPECT_EQ(user.GetAnswersLeft(), IsUSA());
    return opened ? opened->plan.groups[Slot("Floor_Jst1")].floorName : "not opened";
  };
  EXPECT_EQ(open(Answer::Cancel), IsUSA() ? "Gone" : "not opened");
  EXPECT_EQ(open(Answer::Ok), IsUSA() ? "Gone" : GetFloorAssemblies().front().name);
}

// Another computer may have another floor with the same name, or the user may have edited the floor.
TEST_P(ConceptFiles, JoistsKeepTheFloorOfTheirFile) {
  if (IsUSA()) return;
  DrawHouse();
  ASSERT_TRUE(UseMaterial("Floor_Jst1", MaterialType::IJoist));
  FitGroupToMaterial(Group("Floor_Jst1"), content.settings);
  const SetRevert<WFloorArray> library(GetFloorAssemblies(), WFloorArray(1));
  const std::string name = Group("Floor_Jst1").floorName = GetFloorAssemblies().front().name;
  SaveConceptDocument(content, path);
  const std::string mark = GetConceptMark(content, Workspace().settings);
  const float thickness = std::exchange(GetFloorAssemblies().front().subfloor.thickness, 28.5f);
  EXPECT_NE(GetConceptMark(content, Workspace().settings), mark) << "the results belong to the former floor";
  for (int opening = 1; opening <= 2; ++opening) {
    ScriptedUser user{Answer::Ok};
    ASSERT_EQ(Refusal(ReadFile(path)), "");
    ASSERT_EQ(user.asked.size(), 1u);
    EXPECT_PRED_FORMAT2(IsSubstring, "\"" + name + "\" of this file differs", user.asked[0].text);
    EXPECT_EQ(GetFloorAssemblies().Find(Group("Floor_Jst1").floorName)->subfloor.thickness, thickness);
    EXPECT_EQ(GetFloorAssemblies().size(), 2u);
  }
}

// Groups identify their wood by its number in the database.
TEST_P(ConceptFiles, AUsersMaterialIsFoundAgainWhenItsDatabaseChanged) {
  const auto list = [](const std::function<void(MaterialDatabase&)>& change) {
    AddMadeMaterial("Own", DatabaseType::Beam, "MSR", DatabaseType::Beam, change);
    GetMaterialData().GetMaterials(DatabaseType::Beam)->at("Own")->fileName = "Own.oxb";
  };
  const auto gradeOf = [this] {
    WBeam beam;
    beam.data.databaseType = DatabaseType::Beam;
    beam.SetMaterial("Own");
    SetWoodByNumber(beam, Group("Beam1"));
    return beam.GetGrade() ? beam.GetGrade()->name : "";
  };
  list([](MaterialDatabase&) {});
  DrawHouse();
  DesignGroupRecord& group = Group("Beam1");
  group.materialName = "Own";
  group.databaseFile = "Own.oxb";
  group.species = 0;
  group.grade = 3;
  const std::string grade = gradeOf();
  SaveConceptDocument(content, path);
  const Bytes file = ReadFile(path);

  list([](MaterialDatabase& database) {
    auto& grades = database.species[0].grades;
    grades.erase(grades.begin());
  });
  EXPECT_NE(gradeOf(), grade);
  EXPECT_EQ(Refusal(file), "");
  EXPECT_EQ(gradeOf(), grade);
  EXPECT_EQ(log_.GetSize(), 0);

  list([](MaterialDatabase& database) { database.species[0].grades.resize(2); });
  EXPECT_EQ(Refusal(file), "");
  EXPECT_EQ(gradeOf(), "");
  ASSERT_EQ(log_.GetSize(), 1);
  EXPECT_PRED_FORMAT2(IsSubstring, "Beam1 (", log_[0]->GetErrorText());
}

TEST_P(ConceptFiles, AFileWithTwoMembersAtTheSamePlaceIsRefused) {
  OldFile old(33, 590);
  old.Float(418, 3000).Word(446, 1).Begin(48).Record(0, 10).Record(0, 10).EndLists(7);
  EXPECT_PRED_FORMAT2(IsSubstring, "incomplete or corrupted", Refusal(old.bytes));
}

TEST_P(ConceptFiles, AnOldBeamFileOpensAndIsDesigned) {
  const OldFile old = MakeOldBeam(Group("Beam1"));
  SaveFile(folder_ / "Lintel.qzb", old.bytes);
  OpenedMember opened = OpenMemberDocument(folder_ / "Lintel.qzb", DocumentKind::Beam, Workspace(), log_).value();
  EXPECT_TRUE(opened.modified);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "Your default settings are used", TakeLog());
  const RunResults results = Design(opened.content);
  ASSERT_TRUE(results.HasResults()) << TakeLog();
  const auto& left = results.member->GetCurrentAnalysis()->supports[0].byLoadType;
  EXPECT_NEAR(left[0].maximum / Kilonewtons(1), 4, 0.05);
  EXPECT_NEAR(left[static_cast<size_t>(Type::Seismic)].maximum / Kilonewtons(1), 6, 0.05);
}

TEST_P(ConceptFiles, AnOldJoistFileReplacesNoFloorOfTheUser) {
  if (!IsCanada()) return;  // in the US, files contain no floors
  const SetRevert library(GetFloorAssemblies(), GetFloorAssemblies());
  const int joists = content.plan.groups.Find([](const auto& group) { return group.kind == Usage::FloorJoist; });
  std::vector<uint8_t> file = MakeOldBeam(content.plan.groups[joists]).bytes;
  CArchive sections(file);
  const WFloor mine = GetFloorAssemblies().front();
  WFloor other = mine;
  other.subfloor.thickness += 3;
  other.Serialize(sections);
  SaveFile(folder_ / "Joist.qzb", file);
  OpenedMember opened = OpenMemberDocument(folder_ / "Joist.qzb", DocumentKind::Beam, Workspace(), log_).value();
  EXPECT_TRUE(GetFloorAssemblies().Find(mine.name)->IsEqual(mine));
  EXPECT_EQ(opened.content.GetMember().iJoist.GetFloor(false)->subfloor.thickness, other.subfloor.thickness);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, Format("\"%s\"", mine.name), TakeLog());
}

// Files before version 35 have other codes for load types, and numbers in millimetres and newtons.
TEST_P(ConceptFiles, LoadTypesOfOldBeamFilesAreConverted) {
  const struct {
    int distribution, oldDistribution, type, oldType;
    Quantity quantity;
  } loads[] = {{9473, 9473, 9481, 9481, Quantity::LineLoad}, {9474, 9474, 9482, 9482, Quantity::AreaLoad},
               {9475, 9475, 9483, 9483, Quantity::LineLoad}, {9476, 9476, 9484, 9484, Quantity::LineLoad},
               {9477, 9477, 9487, 9495, Quantity::LineLoad}, {9478, 9478, 9489, 9494, Quantity::Force},
               {9480, 9480, 9490, 9496, Quantity::AreaLoad}, {9467, 9467, 9485, 9485, Quantity::Moment},
               {9475, 9475, 9491, 9493, Quantity::LineLoad}, {9492, 9488, 9492, 9488, Quantity::Length},
               {9494, 9490, 9493, 9489, Quantity::Length},   {9495, 9491, 9493, 9489, Quantity::Length},
               {9496, 9492, 9493, 9489, Quantity::Length}};
  const auto open = [&](int version) {
    const bool old = version <= 34;
    const auto stored = [&](Quantity quantity, float value) {
      return old ? value : ToInternal(quantity, value, Metric, Scale::Newton, Scale::Millimetre);
    };
    const auto length = [&](float value) { return stored(Quantity::Length, value); };
    OldFile file(version, 590);
    file.Word(414, 1).Begin(48).EndLists(2).Group(Group("Beam1"), 330);
    file.Float(58, length(80)).Float(50, length(130)).Float(62, length(300)).Float(54, length(600));
    file.Float(110, length(600)).Float(102, length(50)).Float(106, length(20)).Word(98, 2).Word(202, 0).EndLists();
    file.Record(0, 1112).Text(0, "Lintel").Word(20, 2).Float(42, length(4000)).Float(46, length(7000)).EndLists(3);
    for (int slot = 0; const auto& load : loads) {
      file.Record(slot++, 76).Text(0, "L").Word(16, old ? load.oldDistribution : load.distribution);
      file.Word(18, old ? load.oldType : load.type).Float(22, stored(load.quantity, 12));
      file.Float(26, stored(load.quantity, 7)).Float(30, length(1000)).Float(34, length(1500));
      file.Float(38, length(400));
    }
    SaveFile(folder_ / "Lintel.qzb", file.EndLists().bytes);
    OpenedMember opened = OpenMemberDocument(folder_ / "Lintel.qzb", DocumentKind::Beam, Workspace(), log_).value();
    std::string text;
    WMember& member = opened.content.GetMember();
    const auto add = [&](auto... values) { ((text += Format("%.3g ", static_cast<double>(values))), ...); };
    add(member.GetTotalLength(), member.data.width.from, member.data.width.to, member.data.depth.from,
        member.data.depth.to, member.beam->topLateralSupport, member.GetNotchDepthAt(0));
    for (const WLoad* load : member.GetAllLoads()) {
      const LOAD record = load->MakeRecord();
      text += Format("\n%d %d ", record.distribution, record.loadType);
      add(record.startMagnitude, record.endMagnitude, record.start, record.end, record.tributaryWidth);
    }
    return text;
  };
  const std::string later = open(38);
  EXPECT_EQ(std::ranges::count(later, '\n'), std::ssize(loads)) << later;
  EXPECT_EQ(open(34), later);
}

TEST_P(ConceptFiles, TheColumnOfAFirstVersionFileOpens) {
  const std::string first = folder_ / "Post.qz";
  SaveFile(first, MakeFirstVersionColumn(Group("Column1")).bytes);
  EXPECT_EQ(ListFirstVersionParts(first), std::vector{DocumentKind::Column});
  OpenedMember opened = OpenMemberDocument(first, DocumentKind::Column, Workspace(), log_).value();
  EXPECT_EQ(TakeLog().find("eccentric axial loads") != std::string::npos, IsCanada());
  const WMember& column = opened.content.GetMember();
  EXPECT_NEAR(column.GetLength(), Metres(3), 0.01);
  EXPECT_NEAR(column.data.loads[0]->GetMagnitude(WLoadEnd::Start), Kilonewtons(9), 0.1);
}

}  // namespace
