// Enters the members whose hand calculations are in USMembers.cpp and CanadianMembers.cpp by keys and clicks alone,
// with their supports and loads, and designs them by Run.
#include "member/results/WDesign.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/choices/supports/SupportControls.h"
#include "memberapp/ui/settings/WSDesignSettingsPage.h"
#include "platform/ui/Controls.h"
#include "tests/member/design/WholeMember.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

using namespace ProductForm;
using CriteriaForm::BottomBracing, CriteriaForm::LiveLimit, CriteriaForm::TopBracing, CriteriaForm::TotalLimit;

constexpr const char *Ticked = "x", *Unticked = "";
constexpr const char *Line = "Full Uniform Line", *Area = "Full Uniform Area", *Point = "Point Load", *Axial = "Axial",
                     *AlongWall = "Axial UDL";

struct Entry {
  int control;
  const char* text;
};
using Entries = std::vector<Entry>;

struct EnteredLoad {
  const char *type, *distribution, *magnitude;
  const char* location = nullptr;
};

struct EnteredMember {
  const char *name, *type, *spans;
  std::vector<const char*> product;  // material, species, grade, width, depth, plies
  Entries entries{};                 // entries in other fields of a new member, which has steel supports
  Entries details{};                 // entries in the dialog of the floor
  std::vector<EnteredLoad> loads;
  Entries loadOptions{};
  std::optional<Ratios> byHand{}, inFire{}, byLRFD{};
};

// Makes these entries in the form: chooses a text that the control lists, and types any other.
void Enter(Driver form, const Entries& entries) {
  for (const auto& [control, text] : entries) {
    CWnd& window = form.GetWindow().Control<CWnd>(control);
    auto* list = dynamic_cast<CComboBox*>(&window);
    bool listed = false;
    for (int i = 0; list && i < list->GetCount(); ++i) listed = listed || list->GetLBText(i) == text;
    if (dynamic_cast<CButton*>(&window)) {
      if (form.IsOn(control) != (*text != '\0')) form.Click(control);
    } else if (form.Text(control) != text) {
      listed ? form.Choose(control, text) : form.Type(control, std::string(text) + "\t");
    }
  }
}

class EnteredMembers : public MembrixTest, public testing::WithParamInterface<EnteredMember> {
 protected:
  using MembrixTest::MembrixTest;

  void EnterAndRun(const EnteredMember& member) {
    app_->GetSettings().preferences.UseModalLoadView = false;
    EnterMember(member);
    if (!member.details.empty())
      Window()
          .InDialog([&](Driver& dialog) { Enter(dialog, member.details), dialog.Click(IDOK); })
          .Choose(MembrixCommand::BeamDetails);
    Window().Choose(MembrixCommand::ShowLoads);
    if (Member().IsColumnLike()) Enter(Input(), {{LoadOptionForm::AutoEccentricity, Unticked}});
    for (const EnteredLoad& load : member.loads) AddLoad(load);
    Enter(Input(), member.loadOptions);
    Window().Choose(MembrixCommand::Run);

    const auto& designed = Doc().GetResults().member;
    ASSERT_TRUE(designed) << (user_.asked.empty() ? "" : user_.asked.back().text);
    if (member.byHand) ExpectRatios(*designed, *member.byHand);
    if (member.inFire) ExpectInFire(*designed, *member.inFire);
    if (!member.byLRFD) return;
    ChooseLRFD();
    Window().Choose(MembrixCommand::Run);
    ExpectRatios(*Doc().GetResults().member, *member.byLRFD);
  }

 private:
  static void ExpectInFire(const WMember& designed, const Ratios& byHand) {
    const MemberDesignData* burnt = designed.data.product.GetDesignResults(WDesignResults::Fire);
    ASSERT_TRUE(burnt);
    EXPECT_NEAR(burnt->bending.sign[0].ratio, byHand.bending, 0.001f);
    if (byHand.shear > 0) {
      EXPECT_NEAR(burnt->shear.ratio, byHand.shear, 0.001f);
    }
  }

  void ChooseLRFD() {
    Window().InDialog([](Driver& dialog) {
      constexpr int designPage = 1;
      auto& sheet = static_cast<CPropertySheet&>(dialog.GetWindow());
      dialog.Run([&] { sheet.SetActivePage(designPage); });
      dialog.In(sheet.GetPage(designPage))
          .Choose(DesignSettingsForm::Procedure, "Load and Resistance Factor Design (LRFD)");
      dialog.Click(IDOK);
    });
    Window().Choose(MembrixCommand::Settings);
  }

  void EnterMember(const EnteredMember& member) {
    const std::string type = member.type;
    const bool upright = type == "Column" || type == "Wall Stud";
    upright ? NewColumn() : NewBeam();
    Enter(Input(), {{MemberForm::Type, member.type}});
    Input().Type(SpanForm::Length, std::string(member.spans) + "\n");
    constexpr int controls[] = {Material, Species, Grade, WidthFrom, DepthFrom, PliesFrom};
    for (size_t i = 0; i < member.product.size(); ++i) {
      if (controls[i] == Grade && Input().IsShown(Combination) && Input().IsEnabled(Combination))
        Input().Click(Combination);
      Enter(Input(), {{controls[i], member.product[i]}});
    }
    if (!upright)
      Enter(Input(), {{SupportForm::Type, "Other non-wood"}, {BearingForm::Length, IsUSA() ? "3.5" : "89"}});
    Enter(Input(), member.entries);
  }

  void AddLoad(const EnteredLoad& load) {
    Enter(Input(), {{LoadForm::Type, load.type}, {LoadForm::Distribution, load.distribution}});
    if (load.location) Input().Type(LoadForm::FirstLocation, std::string(load.location) + "\t");
    Input().Type(LoadForm::FirstValue, std::string(load.magnitude) + "\n");
  }
};

const EnteredMember USMembers[] = {
    {.name = "FloorBeam",
     .type = "Floor Beam",
     .spans = "12",
     .product = {"Lumber-soft", "D.Fir-L", "No.2", "4", "12"},
     .loads = {{"Dead", Line, "60"}, {"Live", Line, "200"}},
     .byHand = {{.bending = 0.8167f, .shear = 0.2803f, .deflection = 0.3558f, .bearing = 0.2160f}},
     .byLRFD = {{.bending = 0.7122f, .shear = 0.2428f, .deflection = 0.3558f, .bearing = 0.2152f}}},
    {.name = "Header",
     .type = "Floor Beam",
     .spans = "6",
     .product = {"Built-up", "S-P-F", "No.2", "2", "10", "2"},
     .entries = {{TopBracing, "Continuous"}},
     .loads = {{"Dead", Line, "150"}, {"Snow", Line, "300"}, {"Snow", Point, "1000", "2"}},
     .byHand = {{.bending = 0.6132f, .shear = 0.4277f, .deflection = 0.2115f, .bearing = 0.3621f}}},
    {.name = "RoofJoist",
     .type = "Roof Joist",
     .spans = "12",
     .product = {"Lumber-soft", "S-P-F", "No.2", "2", "8"},
     .entries = {{Spacing, "24"},
                 {SpanForm::Slope, "4"},
                 {LiveLimit, "360"},
                 {TotalLimit, "240"},
                 {SupportForm::Type, "Sill plate"},
                 {SupportForm::Species, "D.Fir-L"}},
     .loads = {{"Dead", Area, "12"}, {"Snow", Area, "30"}},
     .byHand = {{.bending = 0.8241f, .shear = 0.3103f, .deflection = 1.0253f, .bearing = 0.1782f, .support = 0.1042f}}},
    {.name = "WallStud",
     .type = "Wall Stud",
     .spans = "8",
     .product = {"Lumber-soft", "S-P-F", "Stud", "2", "4"},
     .entries = {{Spacing, "16"}, {SupportForm::Type, "None"}},
     .loads = {{"Dead", AlongWall, "300"}, {"Live", AlongWall, "600"}},
     .byHand = {{.axial = 0.5823f}}},
    {.name = "Post",
     .type = "Column",
     .spans = "10",
     .product = {"Timber-soft", "D.Fir-L", "No.1", "6", "6"},
     .loads = {{"Dead", Axial, "6000"}, {"Live", Axial, "9000"}},
     .byHand = {{.axial = 0.7205f}},
     .byLRFD = {{.axial = 0.6485f}}},
    {.name = "GlulamGirder",
     .type = "Floor Beam",
     .spans = "28",
     .product = {"Glulam", "Western Species", "24F-V4", "5-1/8", "21"},
     .entries = {{TopBracing, "48"}},
     .loads = {{"Dead", Line, "150"}, {"Live", Line, "400"}},
     .byHand = {{.bending = 0.8138f, .shear = 0.3659f, .deflection = 0.9188f, .bearing = 0.6970f}}},
    {.name = "Overhang",
     .type = "Floor Beam",
     .spans = "10\n4",
     .product = {"Lumber-soft", "D.Fir-L", "No.1", "4", "10"},
     .entries = {{SpanForm::Cantilevers, "Right"}},
     .loads = {{"Dead", Line, "50"}, {"Live", Line, "150"}},
     .byHand = {{.bending = 0.4836f,
                 .negativeBending = 0.3390f,
                 .shear = 0.2611f,
                 .deflection = 0.4128f,
                 .bearing = 0.2401f}}},
    {.name = "JoistOfTwoSpans",
     .type = "Floor Joist",
     .spans = "14\n14",
     .product = {"Lumber-soft", "Hem-Fir", "No.2", "2", "10"},
     .entries = {{Spacing, "16"}, {BottomBracing, "24"}, {SupportForm::LaterallySupported, Ticked}},
     .loads = {{"Dead", Area, "12"}, {"Live", Area, "40"}},
     .byHand = {{.bending = 0.6548f,
                 .negativeBending = 0.9507f,
                 .shear = 0.4076f,
                 .deflection = 0.5394f,
                 .bearing = 0.5367f}}},
    {.name = "BuiltUpBeam",
     .type = "Floor Beam",
     .spans = "12",
     .product = {"Built-up", "Southern Pine", "No.2", "2", "12", "3"},
     .entries = {{TopBracing, "Continuous"}},
     .loads = {{"Dead", Line, "90"}, {"Live", Line, "260"}},
     .byHand = {{.bending = 0.9580f, .shear = 0.3023f, .deflection = 0.4314f, .bearing = 0.2506f}}},
    {.name = "NotchedJoist",
     .type = "Floor Joist",
     .spans = "12",
     .product = {"Lumber-soft", "D.Fir-L", "No.2", "2", "10"},
     .entries = {{Spacing, "16"},
                 {SupportForm::NotchAppliesTo, "Left end"},
                 {NotchForm::Kind, "Bottom"},
                 {NotchForm::Depth, "2"},
                 {NotchForm::Length, "3.5"}},
     .loads = {{"Dead", Area, "12"}, {"Live", Area, "40"}},
     .byHand = {{.bending = 0.6442f, .shear = 0.5436f, .deflection = 0.4042f, .bearing = 0.1359f}}},
    {.name = "LaminatedVeneerBeam",
     .type = "Floor Beam",
     .spans = "16",
     .product = {"LVL generic", "LVL", "1.9E generic", "1-3/4", "11-7/8", "2"},
     .entries = {{TopBracing, "Continuous"}},
     .loads = {{"Dead", Line, "100"}, {"Live", Line, "300"}},
     .byHand = {{.bending = 0.7356f, .shear = 0.3565f, .deflection = 0.9293f, .bearing = 0.3634f}}},
    {.name = "ColumnInTheWind",
     .type = "Column",
     .spans = "10",
     .product = {"Lumber-soft", "D.Fir-L", "No.2", "4", "6"},
     .entries = {{ColumnForm::WidthBracing, "Continuous"}, {LiveLimit, "180"}, {TotalLimit, "180"}},
     .loads = {{"Dead", Axial, "2000"}, {"Snow", Axial, "3000"}, {"Wind", Line, "60"}},
     .byHand = {{.bending = 0.1635f, .shear = 0.0487f, .deflection = 0.1565f, .axial = 0.2566f, .combined = 0.1970f}}},
    {.name = "CrossLaminatedFloor",
     .type = "Floor Panel",
     .spans = "16",
     .product = {"CLT", "S-P-F", "E1", "12", "6-7/8"},
     .entries = {{FireForm::Bottom, Ticked}},
     .loads = {{"Dead", Area, "20"}, {"Live", Area, "40"}},
     .loadOptions = {{LoadOptionForm::CreepFactor, "1.5"}},
     .byHand =
         {{.bending = 0.2349f, .shear = 0.2251f, .deflection = 0.4067f, .bearing = 0.0349f, .vibration = 0.9041f}},
     .inFire = {{.bending = 0.1894f}}},
    {.name = "GirderInFire",
     .type = "Floor Beam",
     .spans = "18",
     .product = {"Glulam", "Western Species", "24F-V4", "6-3/4", "13-1/2"},
     .entries =
         {{TopBracing, "Continuous"}, {FireForm::Left, Ticked}, {FireForm::Bottom, Ticked}, {FireForm::Right, Ticked}},
     .loads = {{"Dead", Line, "150"}, {"Live", Line, "600"}},
     .inFire = {{.bending = 0.7806f, .shear = 0.3393f}}}};

Entries NailedOSB(const char* compositeAction) {
  return {{DetailsForm::Material, "OSB"},
          {DetailsForm::Thickness, "18.0"},
          {DetailsForm::Connection, "Nailed or screwed"},
          {DetailsForm::CompositeAction, compositeAction}};
}

const EnteredMember CanadianMembers[] = {
    {.name = "FloorBeam",
     .type = "Floor Beam",
     .spans = "3.6",
     .product = {"Lumber-soft", "D.Fir-L", "No.1/No.2", "89", "286"},
     .loads = {{"Dead", Line, "1"}, {"Live", Line, "3"}},
     .byHand = {{.bending = 0.7981f, .shear = 0.2724f, .deflection = 0.3438f, .bearing = 0.2459f}}},
    {.name = "Header",
     .type = "Floor Beam",
     .spans = "1.8",
     .product = {"Built-up", "S-P-F", "No.1/No.2", "38", "235", "2"},
     .entries = {{TopBracing, "Continuous"}},
     .loads = {{"Dead", Line, "2"}, {"Snow", Line, "4"}, {"Snow", Point, "4", "0.6"}},
     .byHand = {{.bending = 0.6137f, .shear = 0.4801f, .deflection = 0.2219f, .bearing = 0.4226f}}},
    {.name = "RoofJoist",
     .type = "Roof Joist",
     .spans = "3.6",
     .product = {"Lumber-soft", "S-P-F", "No.1/No.2", "38", "184"},
     .entries = {{Spacing, "600"},
                 {SpanForm::Slope, "4"},
                 {LiveLimit, "360"},
                 {TotalLimit, "240"},
                 {SupportForm::Type, "Sill plate"},
                 {SupportForm::Species, "S-P-F"}},
     .details = NailedOSB("0"),
     .loads = {{"Dead", Area, "0.5"}, {"Snow", Area, "2"}},
     .byHand = {{.bending = 0.9474f, .shear = 0.3179f, .deflection = 1.3285f, .bearing = 0.2722f, .support = 0.2000f}}},
    {.name = "WallStud",
     .type = "Wall Stud",
     .spans = "2.4",
     .product = {"Lumber-soft", "S-P-F", "No.3/Stud", "38", "89"},
     .entries = {{Spacing, "400"}, {ProductForm::LoadSharing, "None"}, {SupportForm::Type, "None"}},
     .loads = {{"Dead", AlongWall, "5"}, {"Live", AlongWall, "10"}},
     .byHand = {{.axial = 0.5964f}}},
    {.name = "Post",
     .type = "Column",
     .spans = "3",
     .product = {"Timber-soft", "D.Fir-L", "No.1", "140", "140"},
     .loads = {{"Dead", Axial, "40"}, {"Live", Axial, "60"}},
     .byHand = {{.axial = 1.0143f}}},
    {.name = "GlulamGirder",
     .type = "Floor Beam",
     .spans = "9",
     .product = {"Glulam", "D.Fir-L", "24f-E", "175", "684"},
     .entries = {{TopBracing, "1200"}, {FireForm::Left, Ticked}, {FireForm::Bottom, Ticked}, {FireForm::Right, Ticked}},
     .loads = {{"Dead", Line, "4"}, {"Live", Line, "10"}},
     .byHand = {{.bending = 0.5830f, .shear = 0.5143f, .deflection = 0.5721f, .bearing = 0.9416f}},
     .inFire = {{.bending = 0.8574f, .shear = 0.5137f}}},
    {.name = "Overhang",
     .type = "Floor Beam",
     .spans = "3\n1.2",
     .product = {"Lumber-soft", "D.Fir-L", "No.1/No.2", "89", "235"},
     .entries = {{SpanForm::Cantilevers, "Right"}},
     .loads = {{"Dead", Line, "0.8"}, {"Live", Line, "2.4"}},
     .byHand = {{.bending = 0.5571f,
                 .negativeBending = 0.3856f,
                 .shear = 0.2418f,
                 .deflection = 0.4590f,
                 .bearing = 0.2837f}}},
    {.name = "JoistOfTwoSpans",
     .type = "Floor Joist",
     .spans = "4.2\n4.2",
     .product = {"Lumber-soft", "S-P-F", "No.1/No.2", "38", "235"},
     .entries = {{Spacing, "400"}, {BottomBracing, "600"}, {SupportForm::LaterallySupported, Ticked}},
     .details = NailedOSB("0.45"),
     .loads = {{"Dead", Area, "0.6"}, {"Live", Area, "2.25"}},
     .byHand = {{.bending = 0.4729f,
                 .negativeBending = 0.6814f,
                 .shear = 0.3224f,
                 .deflection = 0.4433f,
                 .bearing = 0.6228f,
                 .vibration = 0.9603f}}},
    {.name = "BuiltUpBeam",
     .type = "Floor Beam",
     .spans = "3.6",
     .product = {"Built-up", "S-P-F", "No.1/No.2", "38", "286", "3"},
     .entries = {{TopBracing, "Continuous"}, {TotalLimit, "240"}},
     .loads = {{"Dead", Line, "3"}, {"Live", Line, "2"}},
     .byHand = {{.bending = 0.6866f, .shear = 0.3503f, .deflection = 0.3556f, .bearing = 0.3297f}}},
    {.name = "NotchedJoist",
     .type = "Floor Joist",
     .spans = "3.6",
     .product = {"Lumber-soft", "S-P-F", "No.1/No.2", "38", "235"},
     .entries = {{Spacing, "400"},
                 {ProductForm::LoadSharing, "None"},
                 {SupportForm::NotchAppliesTo, "Left end"},
                 {NotchForm::Kind, "Bottom"},
                 {NotchForm::Depth, "40"},
                 {NotchForm::LengthIsBearing, Unticked},
                 {NotchForm::Length, "149"}},
     .details = NailedOSB("0"),
     .loads = {{"Dead", Area, "0.5"}, {"Live", Area, "2"}},
     .byHand =
         {{.bending = 0.5951f, .shear = 0.5512f, .deflection = 0.4481f, .bearing = 0.1929f, .vibration = 0.8677f}}},
    {.name = "LaminatedVeneerBeam",
     .type = "Floor Beam",
     .spans = "4.8",
     .product = {"LVL generic", "LVL", "1.9E generic", "44.45", "301.6", "2"},
     .entries = {{TopBracing, "Continuous"}},
     .loads = {{"Dead", Line, "1.5"}, {"Live", Line, "4.5"}},
     .byHand = {{.bending = 0.6316f, .shear = 0.3642f, .deflection = 0.8820f, .bearing = 0.3610f}}},
    {.name = "ColumnInTheWind",
     .type = "Column",
     .spans = "3",
     .product = {"Lumber-soft", "S-P-F", "No.1/No.2", "89", "140"},
     .entries = {{ColumnForm::WidthBracing, "Continuous"}},
     .loads = {{"Dead", Axial, "8"}, {"Snow", Axial, "12"}, {"Wind", Line, "0.9"}},
     .byHand = {{.bending = 0.2661f, .shear = 0.0977f, .deflection = 0.2209f, .axial = 0.3327f, .combined = 0.3304f}}},
    {.name = "CrossLaminatedFloor",
     .type = "Floor Panel",
     .spans = "4.8",
     .product = {"CLT", "S-P-F", "E1", "1000", "175"},
     .loads = {{"Dead", Area, "1"}, {"Live", Area, "2.4"}},
     .loadOptions = {{LoadOptionForm::CreepFactor, "1.5"}},
     .byHand =
         {{.bending = 0.1919f, .shear = 0.2430f, .deflection = 0.4176f, .bearing = 0.0378f, .vibration = 0.8902f}}},
    {.name = "HollowSteelColumn",
     .type = "Column",
     .spans = "3.5",
     .product = {"Hollow steel", "350W", "Rectangular", "76.2", "127"},
     .entries = {{Spacing, "6.4"}},
     .loads = {{"Dead", Axial, "60"}, {"Live", Axial, "80"}, {"Wind", Line, "1.5"}},
     .byHand = {{.bending = 0.1093f, .shear = 0.0138f, .deflection = 0.1203f, .axial = 0.7856f, .combined = 0.8277f}}}};

void PrintTo(const EnteredMember& member, std::ostream* out) {
  *out << member.name;
}

class EnteredInUS : public EnteredMembers {};
INSTANTIATE_TEST_SUITE_P(, EnteredInUS, testing::ValuesIn(USMembers), testing::PrintToStringParamName());
TEST_P(EnteredInUS, EachMemberHasTheRatiosOfItsHandCalculation) {
  EnterAndRun(GetParam());
}

class EnteredInCanada : public EnteredMembers {
 protected:
  EnteredInCanada() : EnteredMembers(REGION::Canada) {}
};
INSTANTIATE_TEST_SUITE_P(, EnteredInCanada, testing::ValuesIn(CanadianMembers), testing::PrintToStringParamName());
TEST_P(EnteredInCanada, EachMemberHasTheRatiosOfItsHandCalculation) {
  EnterAndRun(GetParam());
}

}  // namespace
