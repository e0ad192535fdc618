// Changes each control in the forms of Tolvane, and checks that this control keeps the entry. New controls are tested
// automatically.
#include "building/structure/FramingEdits.h"
#include "building/structure/SupportSearch.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/units/Lengths.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/framing/FramingInput.h"
#include "layoutapp/choices/framing/MemberVertices.h"
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/choices/loads/LoadList.h"
#include "layoutapp/choices/loads/MemberLoads.h"
#include "layoutapp/choices/loads/NewLoad.h"
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/choices/pictures/PictureInput.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "platform/core/AskUser.h"
#include "tests/common/text/OwnFields.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"

namespace {

// A house with openings, a beam, a column, a joist area and loads, and what its forms remember.
struct EditedHouse {
  explicit EditedHouse(const LayoutContent& drawn) : content(drawn) { editor.Reset(); }

  // Makes a form of functions that get a LayoutInput first.
  template <class Describe, class Apply>
  static TriedForm Make(const std::shared_ptr<EditedHouse>& house, LayoutSelection selection, Describe describe,
                        Apply apply) {
    house->editor.Select(std::move(selection));
    return {[=] { return FieldStates(describe(house->input)); },
            [=](const FieldEntry& entry) { return Refusal(apply(house->input, entry)); }};
  }

  LayoutContent content;
  LayoutSettings settings;
  LayoutEditor editor{content};
  LayoutInput input{editor, settings, GetLayoutFeatures()};
  WallFormChoices walls;
  OpeningChoices openings;
  GenerationChoices generation;
  DrawnAngle angle;
  FramingChoices framing{.drawnAngle = &angle};
  PictureImport pictures;
  LoadListView loads;
};
using House = std::shared_ptr<EditedHouse>;

// Returns a draft that keeps the house it refers to.
template <class Draft>
std::shared_ptr<Draft> Keep(const House& house, Draft* draft) {
  return {draft, [house](Draft* old) { delete old; }};
}

class AgreeingUser : public UserPort {
 public:
  Answer Ask(const UserQuestion& question) override {
    return question.buttons == Buttons::OkCancel ? Answer::Ok : Answer::Yes;
  }

 private:
  UserPortScope scope_{*this};
};

class OwnFields : public testing::TestWithParam<REGION> {
 protected:
  OwnFields() {
    ReportHouse house;
    house.GenerateAll();
    WStructure& structure = house.content.structure;
    const FramingModels models;
    const auto at = [](float x, float y) { return WPoint(Inches(12 * x), Inches(12 * y)); };
    structure.beams = {};
    structure.columns = {};
    structure.joistAreas = {};
    AddBeam(structure, 1, at(5, 12), at(20, 12), models.beam, 0);
    AddColumn(structure, 1, at(20, 12), models.column);
    EXPECT_EQ(AddJoistArea(structure, 1, {at(5, 5), at(20, 5), at(20, 12), at(5, 12)}, models.joistArea), Refusal());
    content_ = house.content;
  }
  House Open() const { return std::make_shared<EditedHouse>(content_); }
  // Tries a form for the selected part of the house.
  template <class Describe, class Apply>
  void Try(const FormFiles& files, const LayoutSelection& selection, Describe describe, Apply apply,
           const std::set<int>& others = {}) {
    SCOPED_TRACE(files.front());
    ExpectOwnFields(
        files,
        [&] {
          const House house = Open();
          return EditedHouse::Make(
              house, selection, [=](LayoutInput& input) { return describe(input, *house); },
              [=](LayoutInput& input, const FieldEntry& entry) { return apply(input, *house, entry); });
        },
        others);
  }
  void Try(const FormFiles& files, const LayoutSelection& selection, const LayoutSubject& subject,
           const std::set<int>& others = {}) {
    Try(
        files, selection, [&](LayoutInput& input, EditedHouse&) { return subject.describe(input); },
        [&](LayoutInput& input, EditedHouse&, const FieldEntry& entry) { return subject.apply(input, entry); }, others);
  }

  const AgreeingUser user_;
  const Country country_{GetParam()};
  const TolvaneTexts texts_;
  LayoutContent content_;
};
INSTANTIATE_TEST_SUITE_P(Countries, OwnFields, testing::Values(REGION::USA, REGION::Canada));

TEST_P(OwnFields, OfBlocksAndRoofs) {
  const LayoutSelection block{.block = 0};
  Try({"tolvane/forms/structure"}, block, BlockInput);
  Try({"tolvane/forms/structure"}, block, LevelInput);
  Try({"tolvane/forms/structure"}, block, DiaphragmInput);
  Try({"tolvane/forms/structure"}, block, BracingInput);
  Try({"tolvane/forms/structure"}, block, SwayInput);
  Try({"tolvane/forms/structure"}, block, RoofInput);
}

TEST_P(OwnFields, OfWallsAndOpenings) {
  for (const bool notDesigned : {false, true}) {
    for (WShearWall* wall : content_.structure.walls) wall->proprietary.notDesigned = notDesigned;
    Try(
        {"tolvane/forms/walls"}, {.walls = {0}},
        [](LayoutInput& input, EditedHouse& house) { return DescribeWalls(input, house.walls); },
        [](LayoutInput& input, EditedHouse& house, const FieldEntry& entry) {
          return ApplyWalls(input, house.walls, entry);
        });
  }
  Try(
      {"tolvane/forms/openings"}, {.walls = {0}, .opening = 0},
      [](LayoutInput& input, EditedHouse& house) { return DescribeOpenings(input, house.openings); },
      [](LayoutInput& input, EditedHouse& house, const FieldEntry& entry) {
        return ApplyOpenings(input, house.openings, entry);
      });
}

TEST_P(OwnFields, OfFraming) {
  const SetRevert framing(RunningProgram, ProgramId::ShearWalls);
  SetProgramStrings("membrix");  // the program that frames buildings has the texts for members
  UpdateFraming(content_.structure);
  for (const FramingKind kind : {FramingKind::Beam, FramingKind::Column, FramingKind::JoistArea}) {
    LayoutSelection selection;
    selection.*GetFramingList(kind) = {0};
    Try(
        {"tolvane/forms/framing"}, selection,
        [=](LayoutInput& input, EditedHouse& house) { return DescribePlace(input, kind, house.framing); },
        [=](LayoutInput& input, EditedHouse& house, const FieldEntry& entry) {
          return ApplyPlace(input, kind, house.framing, entry);
        },
        // Beams and columns have a caption with the number of a field for joist areas.
        kind == FramingKind::JoistArea ? std::set<int>() : std::set<int>{FramingForm::Caption});
    ExpectOwnFields({"tolvane/forms/framing"}, [&] {
      const House house = Open();
      const auto corners = Keep(house, new MemberVertices(house->input, FramingPart{kind, 0}));
      return TriedForm{[=] { return corners->Describe(); },
                       [=](const FieldEntry& entry) { return corners->Apply(entry); }};
    });
  }
}

TEST_P(OwnFields, OfLoads) {
  Try(
      {"tolvane/forms/loads"}, {}, [](LayoutInput& input, EditedHouse&) { return DescribeGeneration(input); },
      [](LayoutInput& input, EditedHouse& house, const FieldEntry& entry) {
        return ApplyGeneration(input, house.generation, entry);
      });
  Try(
      {"tolvane/forms/loads"}, {},
      [](LayoutInput& input, EditedHouse& house) { return DescribeLoadList(input, house.loads); },
      [](LayoutInput& input, EditedHouse& house, const FieldEntry& entry) {
        return ApplyLoadList(input, house.loads, entry);
      });
  Try(
      {"tolvane/forms/structure"}, {},
      [](LayoutInput& input, EditedHouse& house) { return DescribePictures(input, house.pictures); },
      [](LayoutInput& input, EditedHouse& house, const FieldEntry& entry) {
        return ApplyPictures(input, house.pictures, entry);
      });
  ExpectOwnFields({"tolvane/forms/loads"}, [&] {
    const House house = Open();
    const auto load = std::make_shared<NewLoad>(house->input, nullptr);
    return TriedForm{[=] { return load->Describe(house->input); },
                     [=](const FieldEntry& entry) { return load->Apply(house->input, entry); }};
  });
}

TEST_P(OwnFields, OfSiteAndSettings) {
  for (const auto rows : {GetWindRows, GetSeismicRows})
    ExpectOwnFields(
        {"tolvane/forms/site"},
        [&] {
          const House house = Open();
          const auto draft = Keep(house, new SiteDraft(house->content.structure, house->settings));
          return TriedForm{[=] { return DescribeSite(rows(), *draft); },
                           [=](const FieldEntry& entry) { return ApplySite(rows(), *draft, entry); }};
        },
        IsCanada() ? std::set<int>{SiteForm::Fv} : std::set<int>());  // a text in the Canadian form
  // Of some load cases one is always shown, so that the only one that is on can't be switched off.
  const std::set<int> alwaysOn{45506, 45525, 45530, 45606};
  for (const auto rows : {GetDesignRows, GetHolddownRows, GetDefaultsRows, GetLoadRows, GetOptionRows})
    ExpectOwnFields(
        {"tolvane/forms/settings"},
        [&] {
          const House house = Open();
          const auto draft =
              Keep(house, new LayoutSettingsDraft{.settings = house->settings, .structure = &house->content.structure});
          return TriedForm{[=] { return Describe(rows(), *draft); },
                           [=](const FieldEntry& entry) { return Apply(rows(), *draft, entry); }};
        },
        alwaysOn);
}

}  // namespace
