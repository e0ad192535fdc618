#pragma once
// A connection without windows, with the installed databases and the module of one country.
#include <gtest/gtest.h>

#include "common/edition/InstalledFiles.h"
#include "common/units/RegionScope.h"
#include "connection/app/input/MemberInput.h"
#include "connection/app/input/MemberInputTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/Profile.h"
#include "platform/core/StringTable.h"
#include "tests/platform/core/TestFolder.h"

class ConnectionFixture {
 public:
  static constexpr uint32_t SlopedGirder = 4202057;
  static constexpr ConnectionChoice Bolts{0, 0, 0, 0}, LagScrews{0, 0, 0, 1};

  // The catalogue contains a single type of joint, which has this code. This joint can have bolts or lag screws.
  explicit ConnectionFixture(uint32_t code = SlopedGirder, REGION region = REGION::USA) : scope_(region) {
    SetProgramStrings("bindero");
    const std::string program = JoinPath(GetInstallationRoot(region), "Bindero");
    settings.LoadSettings(Profile(JoinPath(program, "Bindero.ini")), program);
    settings.dataFolder = folder.path;
    settings.databaseFolder = InstalledDatabaseFolder();
    settings.LoadDatabaseLists(Profile(JoinPath(settings.databaseFolder, "Database.ini")));
    settings.databaseLists[DatabaseType::NailMain] = settings.databaseLists[DatabaseType::Joist];
    const std::string module =
        IsUSA() ? "{0002945F-0000-0000-C000-000000000046}" : "{00029450-0000-0000-C000-000000000046}";
    const CTopologyDefn topology{
        "", "", "Joint", code, {{"Bolts", module, ConnectorId::Bolts}, {"Lag Screws", module, ConnectorId::LagScrews}}};
    settings.catalogue.menus = {{"Main", {{"Sub", {topology}}}}};
  }

  void Choose(const ConnectionChoice& choice = Bolts) {
    design.Choose(choice);
    input.emplace(design);
  }
  FieldState Field(int control) const { return *FindField(input->Describe(), control); }
  // Returns the reason for a refusal, or an empty text if the entry was accepted.
  std::string Enter(int control, const std::string& text) {
    EXPECT_TRUE(Field(control).IsOffered()) << control;
    return input->Apply(MakeEntry(Field(control), text)).value_or("");
  }
  void EnterMember(int member, std::initializer_list<std::pair<int, const char*>> entries) {
    input->SelectMember(member);
    for (const auto& [control, text] : entries) EXPECT_EQ(Enter(control, text), "") << text;
  }
  void EnterGlulamHanger() {
    using namespace MemberInputForm;
    EnterMember(0, {{Material, "Glulam"}, {Grade, "24F-V4"}, {Breadth, "5.125"}, {Depth, "24"}});
    EnterMember(1, {{Material, "Glulam"}, {Grade, "24F-V4"}, {Breadth, "3.125"}, {Depth, "12"}, {Force2, "3000"}});
  }
  CMember& Member(int index) { return *design.GetWorksheet().GetMember(index); }
  ConnectionItem& Item(int index) { return *design.GetWorksheet().GetConnection(0)->GetItem(index); }

 private:
  RegionScope scope_;

 public:
  ScriptedUser user;
  TestFolder folder;
  BinderoSettings settings;
  ConnectionDesign design{settings};
  std::optional<JointMemberInput> input;
};
