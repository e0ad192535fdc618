#include <algorithm>
#include <functional>

#include "common/base/SetRevert.h"
#include "platform/core/Archive.h"
#include "platform/core/File.h"
#include "tests/Folders.h"
#include "tests/connection/app/ConnectionFixture.h"

namespace {

using Bytes = std::vector<uint8_t>;

Bytes Store(ConnectionDesign& design) {
  Bytes bytes;
  CArchive archive(bytes);
  design.Store(archive);
  return bytes;
}

void Load(ConnectionDesign& design, const Bytes& bytes) {
  CArchive archive{std::span<const uint8_t>(bytes)};
  design.Load(archive);
}

Bytes Replaced(Bytes bytes, std::string_view from, std::string_view to) {
  std::ranges::copy(to, std::ranges::search(bytes, from).begin());
  return bytes;
}

struct DesignedHanger : ConnectionFixture {
  DesignedHanger() {
    Choose();
    EnterGlulamHanger();
    design.UpdateDesign("");
  }
};

TEST(Catalogue, IsReadWithItsMenusOrRefusedWithTheFaultySection) {
  ConnectionFixture joint;
  const auto load = [&](const std::string& text) {
    SaveTextFile(joint.folder / "c._db", text);
    return ConnectorCatalogue::LoadConnectorTypes(joint.folder / "c._db");
  };
  const std::string head = "[Connector Types]\nNumMenuOptions=1\nMain1=Ledgers\n[Ledgers]\n";
  const auto catalogue =
      load(head + "NumMenuOptions=0\nNumTopologies=2\nCode1=-2147475456\nCode2=12b\n[12b]\nNumJTVs=1\n");
  ASSERT_TRUE(catalogue);
  EXPECT_EQ(catalogue->menus[0].subMenus[0].name, "Ledgers");
  EXPECT_EQ(catalogue->FindTopology(0x80002000), (ConnectionChoice{0, 0, 0}));
  EXPECT_EQ(catalogue->Complete(*catalogue->FindTopology(12)), (ConnectionChoice{0, 0, 1, 0}));
  EXPECT_EQ(catalogue->GetTopology({0, 0, 2}), nullptr);

  for (const auto& [text, told] : {std::pair<std::string, const char*>{"", "options not found.\n[Connector Types]"},
                                   {head, "sub-menus not found.\n[Ledgers]"},
                                   {head + "NumMenuOptions=0", "geometries not found.\n[Ledgers]"}}) {
    EXPECT_FALSE(load(text));
    EXPECT_TRUE(joint.user.asked.back().text.ends_with(told)) << joint.user.asked.back().text;
  }
}

// A width of 5.1 in is 129.54 mm, and displayed with fewer digits. Entering the
// displayed width again must not change the depth.
TEST(JointInput, AWidthThatIsTypedAgainKeepsTheDepth) {
  using namespace MemberInputForm;
  ConnectionFixture joint;
  joint.Choose();
  joint.EnterGlulamHanger();
  joint.EnterMember(0, {{Breadth, "5.1"}});
  const SetRevert inMillimetres(DisplayUnitSystem, Metric);
  EXPECT_EQ(joint.Enter(Depth, "600"), "");
  const std::string width = *joint.Field(Breadth).text, depth = *joint.Field(Depth).text;
  EXPECT_EQ(joint.Enter(Breadth, width), "");
  EXPECT_EQ(joint.Field(Depth).text, depth);
  EXPECT_EQ(joint.Enter(Breadth, "150"), "");
  EXPECT_NE(joint.Field(Depth).text, depth);
}

TEST(ConnectorHost, AMissingOrForeignModuleCausesOneMessage) {
  const std::function<void(ConnectionFixture&)> faults[] = {
      [](ConnectionFixture&) {},
      [](ConnectionFixture& joint) { SaveTextFile(joint.folder / "TJxbs.so", "no library"); },
      [](ConnectionFixture& joint) {
        std::filesystem::create_symlink(BuildPath("lib/libcommon.so"), joint.folder / "TJxbs.so");
      },
      [](ConnectionFixture& joint) {
        std::filesystem::create_symlink(GetInstallationRoot(REGION::Canada) + "/Bindero/JTV/Jxbs.so",
                                        joint.folder / "TJxbs.so");
      }};
  for (const auto& fault : faults) {
    ConnectionFixture joint;
    joint.settings.moduleFolder = joint.folder.path;
    fault(joint);
    joint.design.Choose(ConnectionFixture::Bolts);
    EXPECT_EQ(joint.design.GetChoice().connectorIndex, -1);
    ASSERT_EQ(joint.user.asked.size(), 1u);
    EXPECT_TRUE(joint.user.asked[0].text.starts_with("No Fendral® Bindero method"));
    EXPECT_NE(joint.user.asked[0].text.find("TJxbs.so"), std::string::npos);
  }
}

// Modules contain code, and the profile may come from somebody else.
TEST(BinderoSettings, ModulesAreLoadedOnlyFromTheProgramFolder) {
  ConnectionFixture joint;
  const std::string program = joint.folder / "Bindero", usual = JoinPath(program, "JTV");
  for (const char* made : {"Bindero/JTV", "Bindero/More/JTV", "Bindero2", "Planted"})
    CreateFolders(joint.folder / made);
  std::filesystem::create_symlink(joint.folder / "Planted", JoinPath(program, "Link"));
  const std::string planted = joint.folder / "Planted";
  for (const auto& [given, folder] : {std::pair<std::string, std::string>{"More/JTV", JoinPath(program, "More/JTV")},
                                      {"more\\jtv", JoinPath(program, "More/JTV")},
                                      {planted, usual},
                                      {"../Planted", usual},
                                      {"..\\Planted", usual},
                                      {"More/../../Planted", usual},
                                      {"../Bindero2", usual},
                                      {"Link", usual},
                                      {"None", usual},
                                      {"", usual}}) {
    SaveTextFile(joint.folder / "Bindero.ini", "[Paths]\nJTVs=" + given);
    BinderoSettings settings;
    settings.LoadSettings(Profile(joint.folder / "Bindero.ini"), program);
    EXPECT_EQ(settings.moduleFolder, folder) << given;
  }
  EXPECT_TRUE(joint.user.asked.empty());
}

TEST(BinderoSettings, AnInvalidDefaultSlopeIsReplacedByTheUsualOne) {
  ConnectionFixture joint;
  for (const auto& [given, slope] : {std::pair{"12.5", 12.5f}, {"0", 30}, {"-5", 30}, {"80", 30}, {"1e99", 30}}) {
    SaveTextFile(joint.folder / "Bindero.ini", std::string("[SlopeAngle]\nBeamSlope=") + given);
    BinderoSettings settings;
    settings.LoadSettings(Profile(joint.folder / "Bindero.ini"), "");
    EXPECT_EQ(settings.beamSlope, slope) << given;
  }
}

TEST(ConnectionDesign, ResultsReplaceALinkInsteadOfItsTarget) {
  DesignedHanger joint;
  const std::string other = joint.folder / "other", results = joint.folder / "Hanger.rlt";
  SaveTextFile(other, "other");
  std::filesystem::create_symlink(other, results);
  joint.design.RenewResults(joint.folder / "Hanger.con");
  EXPECT_EQ(ReadTextFile(other), "other");
  EXPECT_FALSE(std::filesystem::is_symlink(results));
  EXPECT_EQ(joint.design.GetResultsPath(), results);
}

TEST(ConnectionDesign, DesignsOnlyWhatIsOutOfDateAndKeepsNoOldResults) {
  DesignedHanger joint;
  ASSERT_TRUE(joint.design.IsAdequate()) << joint.design.GetMessage().detail;
  EXPECT_EQ(joint.design.GetResultsPath(), joint.folder / "Temp.rlt");
  EXPECT_FALSE(joint.design.UpdateDesign(""));

  joint.design.MarkOutOfDate();
  joint.design.UpdateDesign(joint.folder / "gone/Hanger.con");
  EXPECT_TRUE(joint.design.IsDesigned());

  // The results of Hanger.des get the second name once the folder also contains a US joint, Hanger.con.
  for (const char* results : {"Hanger.rlt", "Hanger.des.rlt"}) {
    joint.design.MarkOutOfDate();
    joint.design.UpdateDesign(joint.folder / "Hanger.des");
    EXPECT_EQ(joint.design.GetResultsPath(), joint.folder / results);
    SaveTextFile(joint.folder / "Hanger.con", "");
  }

  joint.Item(0).slopeAngle = 80;
  joint.design.MarkOutOfDate();
  joint.design.UpdateDesign("");
  EXPECT_EQ(joint.design.GetState(), DesignState::Refused);
  EXPECT_NE(joint.design.GetMessage().headline, "");
  EXPECT_TRUE(joint.design.GetResultLines().empty());
}

// The user or a colleague corrects a material while a joint with it is open. On a colleague's computer, the file of an
// own material may also contain another material.
TEST(ConnectionDesign, FollowsTheMaterialsDatabase) {
  ConnectionFixture joint;
  const std::string file = JoinPath(joint.settings.databaseFolder, "US glulam.oxb"),
                    own = joint.folder / "US glulam.oxb";
  const auto save = [&](const char* name, float strength) {
    MaterialDatabase database = ReadDatabase(file);
    database.material.name = name;
    database.material.custom = true;
    for (DatabaseSpecies& species : database.species)
      for (DatabaseGrade& grade : species.grades)
        for (DBGrade& values : grade.records) values.Fcp *= strength;
    WriteDatabase(database, own);
  };
  save("Glulam", 1);
  joint.settings.databaseFolder = joint.folder.path;
  joint.Choose();
  joint.EnterGlulamHanger();
  joint.design.UpdateDesign("");
  EXPECT_TRUE(joint.design.IsAdequate()) << joint.design.GetMessage().detail;
  EXPECT_FALSE(joint.design.UpdateDesign(""));
  save("Glulam", 0.1f);
  EXPECT_TRUE(joint.design.UpdateDesign(""));
  EXPECT_FALSE(joint.design.IsAdequate());
  save("Other glulam", 3);
  EXPECT_TRUE(joint.design.UpdateDesign(""));
  EXPECT_EQ(joint.design.GetState(), DesignState::Refused);
}

TEST(ConnectionDesign, RefusalsOfDetailsContainTheNameOfTheConnector) {
  const ConnectionFixture strings;
  const std::string cannot = "Bolts cannot be used with the current set of main and/or side member selections.";
  const std::string notValid = "Current set of fastener selections is not valid.";
  const std::pair<ConnectorMessage, ConnectorMessage> cases[] = {
      {{"Invalid Details", "Too thin."}, {cannot, "Too thin."}},
      {{"Invalid Details", notValid}, {"Invalid Details", notValid}},
      {{"Other", "Rows are not available because of it. " + notValid}, {cannot, ""}},
      {{}, {cannot, notValid}}};
  for (const auto& [given, told] : cases) {
    EXPECT_EQ(ExplainRefusal(given, "Bolts").headline, told.headline);
    EXPECT_EQ(ExplainRefusal(given, "Bolts").detail, told.detail);
  }
}

TEST(ConnectionFile, IsReadBackWithMembersDetailsAndResults) {
  DesignedHanger joint;
  const Bytes open = Store(joint.design);
  ASSERT_TRUE(joint.design.GetConnector()->TransferResultsToDetails());
  joint.design.UpdateDesign("");
  const Bytes saved = Store(joint.design);
  EXPECT_NE(saved, open);
  EXPECT_EQ(std::string(saved.begin(), saved.begin() + 17), std::string("\14Bindero 2004\x49\x1e\x40\0", 17));

  ConnectionDesign reopened(joint.settings);
  Load(reopened, saved);
  const JointMemberInput input(reopened);
  reopened.UpdateDesign("");
  EXPECT_EQ(Store(reopened), saved);
  EXPECT_EQ(reopened.GetResultLines(), joint.design.GetResultLines());
}

TEST(ConnectionFile, OpensWithoutItsConnectorButNotFromANewerProgram) {
  DesignedHanger joint;
  const Bytes saved = Store(joint.design);
  ConnectionDesign reopened(joint.settings);
  Load(reopened, Replaced(saved, "{00029452", "{00029499"));
  EXPECT_EQ(reopened.GetConnector(), nullptr);
  EXPECT_EQ(reopened.GetWorksheet().GetMember(1)->material.depthText, "12");
  EXPECT_EQ(joint.user.asked.size(), 1u);

  EXPECT_NO_THROW(Load(reopened, Replaced(saved, "Bindero 2004", "BINDERO 0099")));
  EXPECT_THROW(Load(reopened, Replaced(saved, "Bindero 2004", "Bindero 2005")), ArchiveError);
  EXPECT_THROW(Load(reopened, Replaced(saved, "~Krovel", "~krovel")), ArchiveError);
}

TEST(ConnectionFile, SavedWithoutItsModuleKeepsItsDetails) {
  DesignedHanger joint;
  joint.design.GetConnector()->TransferResultsToDetails();
  joint.design.UpdateDesign("");
  BinderoSettings elsewhere = joint.settings;
  elsewhere.moduleFolder = joint.folder.path;
  ConnectionDesign without(elsewhere), back(joint.settings);
  Load(without, Store(joint.design));
  EXPECT_EQ(joint.user.asked.size(), 1u);

  Load(back, Store(without));
  ASSERT_TRUE(back.GetConnector());
  const JointMemberInput input(back);
  back.UpdateDesign("");
  EXPECT_EQ(Store(back), Store(joint.design));
}

TEST(ConnectionFile, ADamagedFileIsRefusedOrUsable) {
  DesignedHanger joint;
  const Bytes saved = Store(joint.design);
  joint.Member(0).GetPointLoad()->force1 = -3e38f;  // the force would be infinite when converted to pounds
  ConnectionDesign overloaded(joint.settings);
  EXPECT_THROW(Load(overloaded, Store(joint.design)), ArchiveError);
  for (size_t place = 0; place < saved.size(); place += 3) {
    ConnectionDesign reopened(joint.settings);
    EXPECT_THROW(Load(reopened, Bytes(saved.begin(), saved.begin() + place)), SuiteError) << place;
    Bytes damaged = saved;
    damaged[place] ^= 0x7f;
    try {
      Load(reopened, damaged);
    } catch (const SuiteError&) {
      continue;
    }
    if (!reopened.GetConnector()) continue;
    JointMemberInput(reopened).Describe();
    reopened.UpdateDesign("");
    EXPECT_TRUE(reopened.IsDesigned() || !reopened.GetMessage().headline.empty()) << place;
  }
}

TEST(ConnectionFile, ACanadianMaterialHasItsVersionAndTheIncisingMark) {
  CMaterial material, read;
  material.databaseFile = "glulam.oxb";
  material.incised = true;
  const auto store = [&](REGION region) {
    const RegionScope scope(region);
    Bytes bytes;
    CArchive archive(bytes);
    material.Serialize(archive);
    return bytes;
  };
  const Bytes older = store(REGION::USA), newer = store(REGION::Canada);
  EXPECT_EQ(newer.size(), older.size() + 10 + 4);
  const RegionScope canada(REGION::Canada);
  for (const Bytes* bytes : {&older, &newer}) {
    CArchive archive{std::span<const uint8_t>(*bytes)};
    read.Serialize(archive);
    EXPECT_EQ(read.databaseFile, "glulam.oxb");
    EXPECT_EQ(read.speciesNumber, -1);
    EXPECT_EQ(read.incised, bytes == &newer);
  }
}

}  // namespace
