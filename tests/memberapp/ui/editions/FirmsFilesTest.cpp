// Tests the data that the firms' editions store after the records of an old beam file, and their
// messages when materials or files are missing.
#include "member/model/WSupportingMember.h"
#include "member/model/joist/WFloor.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/concept/ConceptContent.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/document/MemberWorkspace.h"
#include "platform/core/Archive.h"
#include "platform/core/File.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/concept/OldFile.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

template <OXRCustomer Edition>
struct FilesOf : MembrixTest {
  FilesOf() : MembrixTest(REGION::USA, Edition) {}

  DesignGroupRecord GetNewGroup(Usage kind) {
    const ConceptPlan plan = MakeNewConcept(app_->GetSettings(), app_->GetWorkspace().defaultMembers).plan;
    return plan.groups[plan.groups.Find([&](const DesignGroupRecord& group) { return group.kind == kind; })];
  }
  bool Open(const std::string& name, const std::vector<uint8_t>& file) {
    SaveFile(PathOf(name), file);
    bool opened = false;
    Window().Run([&] { TellFailures([&] { opened = app_->OpenDocumentFile(PathOf(name)); }); });
    return opened;
  }
  testing::AssertionResult WasTold(const std::string& part) {
    std::string texts;
    for (const UserQuestion& question : std::exchange(user_.asked, {})) texts += question.text + "\n";
    return testing::AssertionResult(texts.find(part) != std::string::npos) << texts;
  }
};
using FolveyFiles = FilesOf<OXRCustomer::Folvey>;
using MorvikFiles = FilesOf<OXRCustomer::Morvik>;
using LackingMaterials = FilesOf<OXRCustomer::Standard>;

// Members in files keep the deflection limits of their cantilevers, though the user who opens
// the files has other limits for new members.
TEST_F(FolveyFiles, KeepTheirCantileverLimits) {
  const auto limits = [&] { return Doc().GetSettings().defaults.GetCantileverLimits(); };
  const CantileverLimits supplied = app_->GetSettings().defaults.GetCantileverLimits();
  OldFile old = MakeOldBeam(GetNewGroup(Usage::Beam));
  ASSERT_TRUE(Open("Earlier.qzb", old.bytes));
  EXPECT_EQ(limits(), supplied);
  old.bytes[4] = '4';  // the file now has version 34
  ASSERT_TRUE(Open("Later.qzb", OldFile(old).Floats({300, 200, 150}).bytes));
  const CantileverLimits own{300, 150, 200, supplied[DeflectionLimitRow::Absolute]};
  EXPECT_EQ(limits(), own);
  ASSERT_TRUE(Doc().OnSaveDocument(PathOf("Saved.qzbu")));
  app_->GetSettings().defaults.SetCantileverLimits({90, 60, 90, 0});
  ASSERT_TRUE(Open("Again.qzbu", ReadFile(PathOf("Saved.qzbu"))));
  EXPECT_EQ(limits(), own);
  std::vector<uint8_t> before = ReadFile(PathOf("Saved.qzbu"));
  before.resize(before.size() - 4 * sizeof(float));
  ASSERT_TRUE(Open("Before.qzbu", before));
  EXPECT_EQ(limits()[DeflectionLimitRow::Live], 90);
  EXPECT_FALSE(Open("Damaged.qzb", old.Floats({300, NAN, 150}).bytes));
  EXPECT_TRUE(WasTold("corrupted"));
}

TEST_F(MorvikFiles, SupportsAndFloorAreReadFromTheFile) {
  std::vector<uint8_t> file = MakeOldBeam(GetNewGroup(Usage::FloorJoist)).bytes;
  CArchive sections(file);
  WSupportingMember wall;
  wall.SetSupportType(SupportType::Wall);
  wall.SetDefaultMaterial(WSupportingMember::GetDatabaseType(SupportType::Wall));
  wall.SetBearingLength(5.5f);
  wall.Serialize(sections);
  WFloor floor;
  floor.name = "Of the file";
  floor.strapping.strongbackRows = 3;
  floor.Serialize(sections);

  ASSERT_TRUE(Open("Joist.qzb", file));
  for (const int end : {0, 1}) {
    EXPECT_EQ(Member().GetSupportAt(end)->support.type, SupportType::Wall);
    EXPECT_EQ(Member().GetSupportAt(end)->support.bearingLength, 5.5f);
  }
  const WFloor* added = GetFloorAssemblies().Find(Member().iJoist.floorName);
  ASSERT_TRUE(added);
  EXPECT_EQ(added->name, floor.name);
  EXPECT_EQ(added->strapping.strongbackRows, 3);

  file.resize(file.size() - 8);
  EXPECT_TRUE(Open("Cut.qzb", file));
  EXPECT_TRUE(WasTold("Unable to read floor assembly data"));
}

TEST_F(LackingMaterials, AreReportedByName) {
  EXPECT_FALSE(Open(Format("Gone%s", GetResultExtension(DocumentKind::Beam, ResultFile::CheckReport)), {}));
  EXPECT_TRUE(WasTold("Unable to find the data file " + PathOf("Gone.qzb")));

  DesignGroupRecord group = GetNewGroup(Usage::Beam);
  const auto add = [&](const char* name, std::vector<SpeciesEntry> species) {
    auto material = std::make_unique<MaterialEntry>(*GetMaterialData().GetMaterialsInOrder(DatabaseType::Beam).front());
    material->name = name;
    material->species = std::make_shared<std::vector<SpeciesEntry>>(std::move(species));
    GetMaterialData().Add(DatabaseType::Beam, std::move(material));
  };
  std::vector<SpeciesEntry> larch(1);
  larch[0].name = "Larch";
  add("Empty", {});
  add("Ungraded", std::move(larch));
  NewBeam();
  Input().Choose(ProductForm::Material, "Empty");
  EXPECT_TRUE(WasTold("material Empty does not contain any species"));
  Input().Choose(ProductForm::Material, "Ungraded");
  EXPECT_TRUE(WasTold("material Ungraded and species Larch does not contain any grades"));

  Window().Run([&] { app_->CloseAllDocuments(); });
  GetMaterialData().Clear();
  EXPECT_EQ(FindMissingProduct(group).find("No database defined for "), 0u);
  Window().Run([&] { app_->NewDocumentOfKind(DocumentKind::Column); });
  EXPECT_TRUE(WasTold("No database defined for Column"));
}

}  // namespace
