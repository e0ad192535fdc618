// Tests Membrix as each firm delivers it, in both countries: from the start to a saved and reopened design of every
// type of member. If an edition lacks a text or a control, the test that meets it fails.
#include "common/edition/EditionTable.h"
#include "common/materials/DatabaseFormat.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "platform/core/File.h"
#include "platform/ui/Controls.h"
#include "platform/ui/PropertySheet.h"
#include "tests/Folders.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

std::vector<SuiteBuild> ListBuilds() {
  std::vector<SuiteBuild> builds;
  for (int number = 0; number <= static_cast<int>(OXRCustomer::AnyOrDeveloper); ++number)
    for (const REGION region : {REGION::USA, REGION::Canada})
      if (!GetEditionRow(OXRCustomer(number)).key.empty()) builds.push_back({region, OXRCustomer(number)});
  return builds;
}

std::string NameOf(const SuiteBuild& build) {
  return GetEditionRow(build.edition).key + (build.region == REGION::Canada ? "Canada" : "US");
}

class EveryEdition : public MembrixTest, public testing::WithParamInterface<SuiteBuild> {
 protected:
  EveryEdition() : MembrixTest(GetParam().region, GetParam().edition) {
    // Drops the message that the installed profile belongs to another edition.
    user_.asked.clear();
  }

  // If EDITION_PICTURES is set, every window is saved in the build folder.
  void Inspect(Driver window, const std::string& what) {
    EXPECT_EQ(window.Settle().FindClipped(), std::vector<std::string>()) << what;
    if (getenv("EDITION_PICTURES")) window.Grab(BuildPath("edition ") + NameOf(GetParam()) + " " + what + ".png");
  }

  void OpenBoxes() {
    for (const auto& [command, name] :
         {std::pair<int, std::string>{MembrixCommand::Welcome, "welcome"}, {ID_APP_ABOUT, "about"}})
      Window().InDialog([&, name = name](Driver& box) { Inspect(box, name), box.Press("Escape"); }).Choose(command);
    const WSSettings before = Doc().GetSettings();
    Window().InDialog([&](Driver& sheet) {
      auto& pages = static_cast<CPropertySheet&>(sheet.GetWindow());
      for (int page = 0; page < pages.GetPageCount(); ++page)
        Inspect(sheet.Run([&] { pages.SetActivePage(page); }), Format("settings %d", page));
      sheet.Click(IDOK);
    });
    Window().Choose(MembrixCommand::Settings);
    EXPECT_TRUE(Doc().GetSettings() == before);
  }

  std::vector<std::string> ListMemberTypes() {
    if (!Input().IsShown(MemberForm::Type)) return {Input().Text(MemberForm::Type)};
    const CComboBox& list = Doc().GetFrame()->GetInputPane().Control<CComboBox>(MemberForm::Type);
    std::vector<std::string> types;
    for (int i = 0; i < list.GetCount(); ++i) types.push_back(list.GetLBText(i));
    return types;
  }

  // Runs the search, then the check of the first section that it finds.
  void DesignAndCheck(const std::string& type) {
    Inspect(Window(), type);
    EXPECT_GT(Member().data.liveDeflectionLimit, 0);
    Window().Choose(MembrixCommand::Run);
    if (Member().IsSlab() && GetCustomer().listedPanelValues) {  // the material data lack the firm's panels
      EXPECT_PRED_FORMAT2(testing::IsSubstring, "resistances that their manufacturer lists", Told());
      return;
    }
    ASSERT_TRUE(Doc().GetResults().Passed()) << Told();
    Window().Run([&] { Doc().ChooseSuggestedSection(0); });
    ASSERT_TRUE(Doc().GetResults().kind == RunKind::Check && Doc().GetResults().Passed()) << Told();
    Inspect(Window(), type + " summary");
    EXPECT_EQ(Told(), "");
  }

  void DrawDiagramsAndReopen() {
    const auto report = [&] {
      const std::string& text = Doc().GetResults().GetText(ResultFile::CheckReport);
      return text.substr(text.find(Member().data.description));
    };
    const std::string before = report();
    Inspect(Window().Choose(MembrixCommand::Diagrams), Member().IsColumnLike() ? "column diagrams" : "diagrams");
    const std::string path = PathOf("Kept").append(GetResultExtension(Doc().GetDocumentKind(), ResultFile::Document));
    Window().Run([&] {
      ASSERT_TRUE(Doc().DoSave(path));
      app_->CloseAllDocuments();
      ASSERT_TRUE(app_->OpenDocumentFile(path));
    });
    Window().Choose(MembrixCommand::Run);
    EXPECT_EQ(report(), before);
    EXPECT_EQ(Told(), "");
  }

  // Opens the example members, which the standard edition has saved. They pass in each edition.
  void OpenStandardMembers() {
    for (const std::string name : {"girder-", "post-"}) {
      const std::string file =
          name + (IsUSA() ? "usa.qz" : "canada.qz") + (name == "post-" ? "c" : "b") + (IsUSA() ? "u" : "c");
      SaveFile(PathOf(file), ReadFile(SourcePath("examples/membrix/") + file));
      Window().Run([&] {
        app_->CloseAllDocuments();
        ASSERT_TRUE(app_->OpenDocumentFile(PathOf(file)));
      });
      Window().Choose(MembrixCommand::Run);
      EXPECT_TRUE(Doc().GetResults().Passed()) << file;
      const std::string told = Told();
      EXPECT_TRUE(told.empty() || told.starts_with("This file is from the standard edition")) << told;
    }
  }

  // Designs a joist with the first I-joist material in the data, which isn't the firm's own.
  void DesignIJoist() {
    Window().Run([&] { app_->CloseAllDocuments(); });
    NewLoaded();
    if (!Input().IsShown(MemberForm::Type)) return;
    Input().Choose(MemberForm::Type, "Floor Joist");
    for (const MaterialEntry* material : ListMaterials(Usage::FloorJoist)) {
      if (material->materialType != MaterialType::IJoist) continue;
      Inspect(Input().Choose(ProductForm::Material, material->name), "I-joist");
      Window().Choose(MembrixCommand::Run);
      return DesignAndCheck("I-joist");
    }
    EXPECT_TRUE(!UsesIJoistProductData(MaterialType::IJoist) || BearsBySeries()) << "no I-joist is offered";
  }

  // Opens the dialogs of design groups for columns, walls, beams and joists, and changes the material in each. Confirms
  // only the change to I-joists, in editions that design them, and cancels all others.
  void TryGroupDialogs() {
    for (const std::string mode : {"C", "W", "B", "J"}) {
      Window().Press("Ctrl+" + mode).InDialog([&](Driver& dialog) {
        Inspect(dialog, "groups " + mode);
        const CComboBox& materials = dialog.GetWindow().Control<CComboBox>(ProductForm::Material);
        const std::string last = materials.GetLBText(materials.GetCount() - 1);
        EXPECT_EQ(dialog.Choose(ProductForm::Material, last).Text(ProductForm::Material), last);
        Inspect(dialog, "groups " + mode + " changed");
        const bool iJoists = mode == "J" && GetCustomer().ijoistProductData;
        if (mode == "J" && dialog.IsShown(GroupsForm::Details) && dialog.IsEnabled(GroupsForm::Details))
          dialog.InDialog([&](Driver& details) { Inspect(details, "group details"), details.Click(IDOK); })
              .Click(GroupsForm::Details);
        dialog.Click(iJoists ? IDOK : IDCANCEL);
      });
      Window().Press("Alt+G");
    }
  }

  // Returns the messages that the user has seen since the last call.
  std::string Told() {
    std::string texts;
    for (const UserQuestion& question : std::exchange(user_.asked, {})) texts += question.text + "\n";
    return texts;
  }
};
INSTANTIATE_TEST_SUITE_P(Builds, EveryEdition, testing::ValuesIn(ListBuilds()),
                         [](const auto& test) { return NameOf(test.param); });

TEST_P(EveryEdition, DesignsDrawsAndReportsItsMembers) {
  ASSERT_EQ(GetCustomer().edition, GetParam().edition);
  EXPECT_EQ(Window().IsOffered(MembrixCommand::NewConcept), !GetCustomer().noConceptMode);
  for (const DocumentKind kind : {DocumentKind::Beam, DocumentKind::Column}) {
    NewLoaded(kind);
    Member().data.description = "Kept member";
    if (kind == DocumentKind::Beam) OpenBoxes();
    const std::string first = Input().Text(MemberForm::Type);
    const std::vector<std::string> types = ListMemberTypes();
    ASSERT_NO_FATAL_FAILURE(DesignAndCheck(first));
    DrawDiagramsAndReopen();
    for (const std::string& type : types) {
      if (type == first) continue;
      SCOPED_TRACE(type);
      Window().Run([&] { app_->CloseAllDocuments(); });
      NewLoaded(kind);
      Input().Choose(MemberForm::Type, type);
      Told();  // drops the message that a panel still has the loads of the first type
      DesignAndCheck(type);
    }
  }
  DesignIJoist();
  OpenStandardMembers();
  if (GetCustomer().noConceptMode) return;
  const std::string example = IsCanada() ? "concept-canada.qzac" : "concept-usa.qzau";
  SaveFile(PathOf(example), ReadFile(SourcePath("examples/membrix/") + example));
  Window().Run([&] { ASSERT_TRUE(app_->OpenDocumentFile(PathOf(example))); });
  Inspect(Window(), "concept");
  TryGroupDialogs();
  Window().Choose(MembrixCommand::Run);
  EXPECT_TRUE(Window().IsOffered(MembrixCommand::ResultsByGroup));
  Inspect(Window(), "concept results");
  // TryGroupDialogs may have chosen I-joists of a maker who publishes no bearing resistance. These
  // joists fail in bearing, whatever its length. The last message of a first run names the grade of the lumber.
  const std::string told = Told();
  EXPECT_TRUE(told.empty() || told.starts_with("These members fail in bearing: j1 (too short), j2 (too short).") ||
              told.starts_with("SELECT STRUCTURAL LUMBER"))
      << told;
}

}  // namespace
