// Tests the forms of beams, columns and joist areas, field by field.
#include <gtest/gtest.h>

#include "building/blocks/BlockEdits.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/StoreyEdits.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/framing/FramingInput.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/PlanTools.h"
#include "layoutapp/files/LayoutFile.h"
#include "layoutapp/run/FramingDesign.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "tests/platform/core/TestFolder.h"

namespace {

class FramingForms : public testing::TestWithParam<std::tuple<REGION, FramingKind>> {
 protected:
  void SetUp() override {
    SetProgramStrings("tolvane", "membrix");
    ASSERT_TRUE(GetMaterialData().LoadInstalled());
    library_ = StandardWalls::MakeBuiltIn(2019);
    ResetStoreys(content_.structure,
                 GetStoreyDefaults(content_.settings.buildingDefaults, content_.settings.holddowns));
    const float foot = IsMetric() ? 300 : 12;
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      content.structure.blocks.AddNewBlock({0, 0}, {40 * foot, 24 * foot}, content.structure.storeys, 1,
                                           GetRoofDefaults(content.settings.buildingDefaults));
      return {};
    });
    editor_.SetAction(LayoutAction::Walls);
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      for (int i = 0; i < 3; ++i) {
        const float x = static_cast<float>(12 * i) * foot;
        AddBeam(content.structure, 1, {x, 12 * foot}, {x + 12 * foot, 12 * foot}, *library_.beams[0], 0);
        AddColumn(content.structure, 1, {x, 12 * foot}, *library_.columns[0]);
        EXPECT_FALSE(AddJoistArea(content.structure, 1,
                                  {{x, 0}, {x + 12 * foot, 0}, {x + 12 * foot, 12 * foot}, {x, 12 * foot}},
                                  *library_.joistAreas[0]));
      }
      return {};
    });
    Select({0});
    choices_.library = &library_;
    choices_.current = &current_;
  }
  void TearDown() override {
    SetProgramStrings("membrix");
    GetMaterialData().Clear();
  }

  void Select(std::vector<int> parts) {
    LayoutSelection selection;
    (kind_ == FramingKind::Beam     ? selection.beams
     : kind_ == FramingKind::Column ? selection.columns
                                    : selection.joistAreas) = std::move(parts);
    editor_.Select(std::move(selection));
  }
  FieldStates Describe() {
    const LayoutInput input{editor_, settings_, GetLayoutFeatures()};
    return DescribeMembers(input, kind_, choices_);
  }
  Refusal Enter(const FieldEntry& entry) {
    const LayoutInput input{editor_, settings_, GetLayoutFeatures()};
    return ApplyToMembers(input, kind_, choices_, entry);
  }

  const RegionScope region_{std::get<0>(GetParam())};
  const FramingKind kind_ = std::get<1>(GetParam());
  const SetRevert<ProgramId> program_{RunningProgram, ProgramId::ShearWalls};
  LayoutContent content_;
  LayoutEditor editor_{content_};
  LayoutSettings settings_;
  StandardWalls library_;
  int current_ = 0;
  FramingChoices choices_;
};
INSTANTIATE_TEST_SUITE_P(All, FramingForms,
                         testing::Combine(testing::Values(REGION::USA, REGION::Canada),
                                          testing::Values(FramingKind::Beam, FramingKind::Column,
                                                          FramingKind::JoistArea)));

// Returns an entry that differs from the one shown; nothing if there is no other.
std::optional<FieldEntry> MakeOther(const FieldState& field) {
  if (!field.IsOffered()) return {};
  if (field.checked) return FieldEntry{.control = field.control, .checked = !*field.checked};
  if (field.choices && field.choices->texts.size() > 1) {
    const int next = (field.choices->selected + 1) % static_cast<int>(field.choices->texts.size());
    return FieldEntry{.control = field.control, .text = field.choices->texts[next], .index = next};
  }
  const bool isNumber =
      field.text && !field.text->empty() && field.text->find_first_not_of("0123456789.") == size_t(-1);
  if (!isNumber) return {};
  return FieldEntry{.control = field.control, .text = *field.text == "1.00" ? "0.9" : *field.text + "1"};
}

TEST_P(FramingForms, AnEntryChangesTheWholeGroupAndItsStandard) {
  const size_t materials = FindField(Describe(), ProductForm::Material)->choices->texts.size();
  size_t entered = 0;
  for (size_t material = 0; material < materials; ++material) {
    Select({0});
    const std::string name = FindField(Describe(), ProductForm::Material)->choices->texts[material];
    SCOPED_TRACE(name);
    ASSERT_FALSE(Enter({.control = ProductForm::Material, .text = name, .index = static_cast<int>(material)}));
    for (const FieldState& listed : Describe()) {
      Select({0});
      const FieldStates before = Describe();
      const FieldState* field = FindField(before, listed.control);
      const auto entry = field && listed.control != ProductForm::Material ? MakeOther(*field) : std::nullopt;
      if (!entry || Enter(*entry)) continue;
      ++entered;
      const FieldStates own = Describe();
      const int state = editor_.GetDrawingState();
      const FieldState* now = FindField(own, listed.control);
      if (now && now->IsOffered() && now->choices == field->choices) {
        EXPECT_FALSE(Enter(*entry));
        EXPECT_EQ(editor_.GetDrawingState(), state) << listed.control << ": nothing to undo";
      }
      Select({1});
      EXPECT_EQ(Describe(), own) << listed.control;
      const LayoutInput input{editor_, settings_, GetLayoutFeatures()};
      const FieldStates standards = DescribeStandards(input, kind_, choices_);
      EXPECT_EQ(FindField(standards, StandardForm::List)->choices->selected, 0) << listed.control;
      EXPECT_EQ(FindField(standards, StandardForm::InGroup)->checked, true) << listed.control;
      EXPECT_EQ(FindStandard(library_, kind_, GetPart(content_.structure, kind_, 1)), 0) << listed.control;
    }
  }
  EXPECT_GT(entered, 50u);
}

// Members of a group are built like a standard member in the library. Undo also restores this
// standard member, and files keep the groups.
TEST_P(FramingForms, GroupsStayAfterUndoAndInFiles) {
  const auto limit = [&](const BuiltPart& part) { return part.member->data.liveDeflectionLimit; };
  const float before = limit(GetPart(library_, kind_, 0));
  const auto standard = [&] { return limit(GetPart(library_, kind_, 0)); };
  ASSERT_FALSE(Enter({.control = CriteriaForm::LiveLimit, .text = "555"}));
  EXPECT_EQ(limit(GetPart(content_.structure, kind_, 2)), 555);
  EXPECT_EQ(standard(), 555);
  editor_.Undo();
  EXPECT_TRUE(FollowFramingGroups(library_, content_.structure));
  EXPECT_EQ(standard(), before);

  // Takes the first member out of its group. A change of this member then leaves the
  // others and the standard member as they are.
  LayoutInput input{editor_, settings_, GetLayoutFeatures()};
  Select({0});
  ASSERT_FALSE(ApplyStandards(input, kind_, choices_, {.control = StandardForm::InGroup}));
  ASSERT_FALSE(Enter({.control = CriteriaForm::LiveLimit, .text = "444"}));
  EXPECT_EQ(limit(GetPart(content_.structure, kind_, 1)), before);
  EXPECT_EQ(standard(), before);

  // The file keeps the first member out of the group, although it is built like the standard member again.
  TakeConstruction(GetPart(content_.structure, kind_, 0), GetPart(library_, kind_, 0));
  const TestFolder folder;
  const std::string path = JoinPath(folder.path, IsUSA() ? "House.qswu" : "House.qswc");
  WriteLayoutFile(path, content_);
  OpenedLayout opened = ReadLayoutFile(path, {});
  ASSERT_TRUE(opened.hasFramingGroups);
  LeaveFramingGroups(opened.content.structure, library_);
  EXPECT_EQ(GetPart(opened.content.structure, kind_, 0).GetGroup(), "");
  EXPECT_EQ(GetPart(opened.content.structure, kind_, 1).GetGroup(), GetStandardName(library_, kind_, 0));
  ASSERT_FALSE(Enter({.control = CriteriaForm::LiveLimit, .text = "444"}));

  for (int i = 0; i < 3; ++i) GetPart(content_.structure, kind_, i).GetGroup().clear();
  JoinFramingGroups(content_.structure, library_);
  EXPECT_EQ(GetPart(content_.structure, kind_, 0).GetGroup(), "");
  EXPECT_EQ(GetPart(content_.structure, kind_, 1).GetGroup(), GetStandardName(library_, kind_, 0));
}

// Beams of different lengths have supports at different places, and so notches at
// different places. They still belong to one group.
TEST_P(FramingForms, NotchedBeamsOfOtherLengthsStayAGroup) {
  if (kind_ != FramingKind::Beam) return;
  editor_.Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
    WMember& beam = *content.structure.beams[1];
    beam.SetPoint2(beam.GetPointAtPlanDistance(beam.GetPlanLength() / 2));
    return {};
  });
  constexpr int bottom = 2;
  ASSERT_FALSE(Enter({.control = NotchForm::Kind, .index = bottom}));
  ASSERT_FALSE(Enter({.control = NotchForm::Depth, .text = IsMetric() ? "20" : "1"}));
  ASSERT_TRUE(content_.structure.beams[1]->HasNotches());
  LeaveFramingGroups(content_.structure, library_);
  for (int i = 0; i < 3; ++i)
    EXPECT_EQ(GetPart(content_.structure, kind_, i).GetGroup(), GetStandardName(library_, kind_, 0)) << i;
}

// A notch that the user enters is at all supports of the beam, even if the beam gets more supports later.
TEST_P(FramingForms, ANotchIsAddedAndRemovedAtAllSupports) {
  if (kind_ != FramingKind::Beam) return;
  const float foot = IsMetric() ? 300 : 12;
  const auto change = [&](float length) {
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      content.structure.beams[0]->SetPoint2(content.structure.beams[0]->GetPoint1() + WPoint(length, 0));
      return {};
    });
    Select({0});
    return content_.structure.beams[0]->GetSpanCount();
  };
  const FieldEntry none{.control = NotchForm::Kind, .index = 0}, bottom{.control = NotchForm::Kind, .index = 2};
  ASSERT_EQ(change(12 * foot), 1);
  ASSERT_FALSE(Enter(bottom));
  ASSERT_GT(change(36 * foot), 1);
  EXPECT_EQ(FindField(Describe(), NotchForm::Kind)->choices->selected, bottom.index);
  ASSERT_FALSE(Enter({.control = NotchForm::Depth, .text = IsMetric() ? "20" : "1"}));
  const WMember& beam = *content_.structure.beams[0];
  for (int support = 0; support <= beam.GetSpanCount(); ++support)
    EXPECT_EQ(beam.HasNotchAt(support), !beam.IsFreeEnd(support)) << support;
  ASSERT_EQ(change(12 * foot), 1);
  ASSERT_FALSE(Enter(none));
  EXPECT_TRUE(content_.structure.beams[0]->beam->notches.empty());
}

// If the user switches load sharing off, it stays off, even if a material without load sharing is chosen in between.
TEST_P(FramingForms, LoadSharingThatWasSwitchedOffStaysOff) {
  if (kind_ == FramingKind::Beam) return;  // single beams share no load
  const auto choose = [&](int control, const std::string& text) {
    const FieldState field = *FindField(Describe(), control);
    EXPECT_FALSE(Enter(MakeEntry(field, text))) << text;
  };
  const auto getSharing = [&](int part) { return GetPart(content_.structure, kind_, part).member->data.loadSharing; };
  const FieldState material = *FindField(Describe(), ProductForm::Material);
  const bool asCheck = FindField(Describe(), ProductForm::Repetitive)->shown;
  size_t detours = 0;
  for (const std::string& other : material.choices->texts) {
    if (other == material.GetText()) continue;
    SCOPED_TRACE(other);
    for (int i = 0; i < 3; ++i) GetPart(content_.structure, kind_, i).GetGroup().clear();
    if (asCheck)
      ASSERT_FALSE(Enter({.control = ProductForm::Repetitive}));
    else
      choose(ProductForm::LoadSharing, FindField(Describe(), ProductForm::LoadSharing)->choices->texts.front());
    choose(ProductForm::Material, other);
    detours += !FindField(Describe(), asCheck ? ProductForm::Repetitive : ProductForm::LoadSharing)->enabled;
    choose(ProductForm::Material, material.GetText());
    EXPECT_EQ(getSharing(0), LoadSharing::None);
  }
  EXPECT_GT(detours, 0u);
}

// If a standard member in the library is edited, the members of its group follow.
// If it is deleted, they stay as they are.
TEST_P(FramingForms, TheGroupFollowsTheLibrary) {
  LayoutInput input{editor_, settings_, GetLayoutFeatures()};
  const auto enter = [&](const FieldEntry& entry) { return ApplyStandards(input, kind_, choices_, entry); };
  const BuiltPart part = GetPart(content_.structure, kind_, 1);
  ASSERT_FALSE(enter({.control = StandardForm::EditLibrary}));
  ASSERT_FALSE(enter({.control = StandardForm::Name, .text = "Main"}));
  ASSERT_FALSE(Enter({.control = CriteriaForm::LiveLimit, .text = "555"}));
  ASSERT_FALSE(enter({.control = StandardForm::Save}));
  EXPECT_EQ(part.member->data.liveDeflectionLimit, 555);
  EXPECT_EQ(part.GetGroup(), "Main");
  ScriptedUser sure{Answer::Yes};
  ASSERT_FALSE(enter({.control = StandardForm::EditLibrary}));
  ASSERT_FALSE(enter({.control = StandardForm::Delete}));
  ASSERT_FALSE(enter({.control = StandardForm::Save}));
  EXPECT_EQ(part.member->data.liveDeflectionLimit, 555);
  EXPECT_EQ(part.GetGroup(), "");
}

// The library once stored standard members in a shorter form, without many of the values that can be entered.
TEST_P(FramingForms, StandardsKeepAllThatWasEntered) {
  for (const FramingKind kind : {FramingKind::Beam, FramingKind::Column, FramingKind::JoistArea}) {
    WMember& standard = *GetPart(library_, kind, 0).member;
    standard.data.permanentDeflectionLimit = 480;
    standard.data.incisingFactorStrength = 0.7f;
    standard.data.fireDesign.exposedSides = 1;
    standard.data.fireDesign.exposed = {false, true, false, false};
    standard.data.fireDesign.sideProtection.fill(BoardProtection::OneThick);
    standard.data.fireDesign.membrane = FireMembrane::GypsumBoard;
  }
  const std::vector<uint8_t> bytes = library_.Write();
  const StandardWalls read = StandardWalls::Read(bytes);
  EXPECT_EQ(CountStandards(read, kind_), CountStandards(library_, kind_));
  EXPECT_EQ(FindStandard(read, kind_, GetPart(library_, kind_, 0)), 0);
  EXPECT_EQ(GetPart(read, kind_, 0).GetGroup(), GetStandardName(library_, kind_, 0));

  const std::string_view added = "WMemberData";  // older files of the library end six bytes before this class name
  const auto at = std::ranges::search(bytes, added, {}, {}, [](char c) { return static_cast<uint8_t>(c); });
  const StandardWalls old = StandardWalls::Read({bytes.data(), static_cast<size_t>(at.begin() - bytes.begin()) - 6});
  EXPECT_EQ(CountStandards(old, kind_), CountStandards(library_, kind_));
  EXPECT_NE(GetPart(old, kind_, 0).member->data.incisingFactorStrength, 0.7f);
}

// Glulam is chosen by stress class or by combination, and each has its own grades.
TEST_P(FramingForms, TheGradesOfGlulamAreThoseOfTheChosenLayup) {
  const std::vector<std::string> materials = FindField(Describe(), ProductForm::Material)->choices->texts;
  const auto glulam = std::ranges::find(materials, "Glulam");
  if (IsCanada() || kind_ != FramingKind::Beam) return;  // only US beams offer stress classes and combinations
  ASSERT_NE(glulam, materials.end());
  ASSERT_FALSE(Enter({.control = ProductForm::Material, .index = static_cast<int>(glulam - materials.begin())}));
  ASSERT_FALSE(Enter({.control = ProductForm::Species, .index = 1}));
  const auto list = [&] { return FindField(Describe(), ProductForm::Grade)->choices->texts; };
  const std::vector<std::string> first = list();
  const bool byClass = FindField(Describe(), ProductForm::StressClass)->checked == true;
  ASSERT_FALSE(Enter({.control = byClass ? ProductForm::Combination : ProductForm::StressClass, .checked = true}));
  EXPECT_EQ(FindField(Describe(), ProductForm::StressClass)->checked, !byClass);
  EXPECT_NE(list(), first);
}

TEST_P(FramingForms, WoodThatNoDatabaseHasIsNotDesigned) {
  if (kind_ != FramingKind::Column) return;
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    AddColumn(content.structure, 1, content.structure.beams[2]->GetPoint2(), *library_.columns[0]);
    AddUsualLoad(content.structure, {kind_, 0}, WMemberLoadType::Live);
    return {};
  });
  EXPECT_TRUE(DesignFraming(content_, settings_, {{kind_, 0}}).Passed());
  content_.structure.columns[0]->SetGrade("No.9");
  const FramingDesign design = DesignFraming(content_, settings_, {{kind_, 0}});
  EXPECT_FALSE(design.Passed());
  EXPECT_NE(design.Describe().find("c1: cannot be designed\nD.Fir-L No.9 is not available"), std::string::npos)
      << design.Describe();
}

TEST_P(FramingForms, BuiltInStandardsAreOfWoodFromTheDatabases) {
  for (int i = 0; i < CountStandards(library_, kind_); ++i) {
    const BuiltPart standard = GetPart(library_, kind_, i);
    EXPECT_TRUE(standard.member->GetGrade()) << standard.GetName() << standard.member->data.product.GetGradeName();
  }
}

TEST_P(FramingForms, TheSizesOfABuiltUpColumnAreListed) {
  if (kind_ != FramingKind::Column) return;
  for (const int control : {ProductForm::WidthFrom, ProductForm::DepthFrom}) {
    const FieldState field = *FindField(Describe(), control);
    EXPECT_GE(field.choices->selected, 0) << field.GetText();
  }
}

// A column stands on what is below it, and reaches up to the beam that it carries. The user can type the
// elevation of its top only if it carries no beam.
TEST_P(FramingForms, TheTopOfAColumnCanBeTypedIfItCarriesNoBeam) {
  if (kind_ != FramingKind::Column) return;
  const LayoutInput input{editor_, settings_, GetLayoutFeatures()};
  const FieldStates fields = DescribePlace(input, kind_, choices_);
  EXPECT_FALSE(FindField(fields, FramingForm::Start[2])->enabled);
  const float top = content_.structure.columns[0]->GetPoint2().z;
  const FieldEntry lower{.control = FramingForm::End[2], .text = IsMetric() ? "3" : "9"};
  EXPECT_TRUE(ApplyPlace(input, kind_, choices_, lower));
  EXPECT_EQ(content_.structure.columns[0]->GetPoint2().z, top);
  editor_.Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
    content.structure.beams.RemoveAll();
    return {};
  });
  EXPECT_FALSE(ApplyPlace(input, kind_, choices_, lower));
  EXPECT_LT(content_.structure.columns[0]->GetPoint2().z, top);
}

// The joists span 12 ft from the exterior wall to the beams. An entry turns them parallel to that wall, where they have
// no supports. So the program offers to lay them in a direction with supports.
TEST_P(FramingForms, JoistsWithoutSupportsCanBeRotated) {
  if (kind_ != FramingKind::JoistArea) return;
  LayoutInput input{editor_, settings_, GetLayoutFeatures()};
  const auto isSupported = [&] {
    // Number 1 is the middle one of the joist areas.
    return GetSupportState(content_.structure, {kind_, 1}) == SupportState::Supported;
  };
  Select({1});
  ASSERT_TRUE(isSupported());
  const bool across = content_.structure.joistAreas[1]->layout == WJoistLayout::Perpendicular;
  const FieldEntry turn{.control = across ? FramingForm::SpanMode : FramingForm::AcrossEdge, .checked = true};
  for (const Answer answer : {Answer::No, Answer::Yes}) {
    ScriptedUser user{answer};
    EXPECT_FALSE(ApplyPlace(input, kind_, choices_, turn));
    EXPECT_EQ(user.asked.size(), 1u);
    EXPECT_EQ(isSupported(), answer == Answer::Yes);
    if (answer == Answer::No) editor_.Undo();
  }
}

TEST_P(FramingForms, RaftersTakeNoSubfloor) {
  if (kind_ != FramingKind::JoistArea) return;
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
    return AddJoistAreasFromRoofs(content.structure, *library_.joistAreas[0]);
  });
  const int rafters = content_.structure.joistAreas.GetSize() - 1;
  for (const int control : {DetailsForm::Connection, DetailsForm::Thickness}) {
    Select({0});
    EXPECT_TRUE(FindField(Describe(), control)->enabled);
    Select({rafters});
    EXPECT_FALSE(FindField(Describe(), control)->enabled) << "it would not be designed with";
  }
}

TEST_P(FramingForms, ASpacingThatIsNotInTheListIsShown) {
  if (kind_ != FramingKind::JoistArea) return;
  const LayoutInput input{editor_, settings_, GetLayoutFeatures()};
  const float own = IsMetric() ? 450 : 18;
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    content.structure.joistAreas[0]->spacing = own;
    return {};
  });
  const FieldState field = *FindField(DescribePlace(input, kind_, choices_), FramingForm::Spacing);
  EXPECT_EQ(field.GetText(), IsMetric() ? "450 mm" : "18 in");
  ApplyPlace(input, kind_, choices_, MakeEntry(field, field.GetText()));
  EXPECT_EQ(content_.structure.joistAreas[0]->spacing, own);
  EXPECT_FALSE(ApplyPlace(input, kind_, choices_, MakeEntry(field, field.choices->texts.front())));
  EXPECT_EQ(content_.structure.joistAreas[0]->spacing, IsMetric() ? 300 : 12);
}

TEST_P(FramingForms, ACornerLeavesThePlaneOfTheAreaOnlyIfTheUserConfirms) {
  if (kind_ != FramingKind::JoistArea) return;
  LayoutInput input{editor_, settings_, GetLayoutFeatures()};
  constexpr int corner = 2;
  const int control = FramingForm::Corners[corner][2];
  const auto elevation = [&] { return content_.structure.joistAreas[0]->GetVertex(corner).z; };
  const float before = elevation();
  const FieldEntry lower =
      MakeEntry(*FindField(DescribePlace(input, kind_, choices_), control), IsMetric() ? "3" : "9");
  for (const Answer answer : {Answer::Cancel, Answer::Ok}) {
    ScriptedUser user{answer};
    ApplyPlace(input, kind_, choices_, lower);
    EXPECT_FALSE(user.asked.empty());
    EXPECT_EQ(elevation() == before, answer == Answer::Cancel);
  }
}

// Canadian I-joists are checked for vibration with a floor of the library, which the form names.
TEST_P(FramingForms, IJoistsHaveAFloorAssemblyFromTheLibrary) {
  if (kind_ != FramingKind::JoistArea || !IsCanada()) return;
  const SetRevert<WFloorArray> floors(GetFloorAssemblies(), WFloorArray(2));
  GetFloorAssemblies()[0].name = "Thin";
  GetFloorAssemblies()[0].subfloor = {SubfloorKind::OSB, 11, PanelAttachment::Nailed};
  GetFloorAssemblies()[1].name = "Thick";
  GetFloorAssemblies()[1].subfloor = {SubfloorKind::OSB, 28.5f, PanelAttachment::NailedAndGlued};
  EXPECT_FALSE(FindField(Describe(), FloorPageForm::FloorType)->shown);
  const std::vector<std::string> materials = FindField(Describe(), ProductForm::Material)->choices->texts;
  const auto joists = std::ranges::find(materials, "I-joist generic");
  ASSERT_NE(joists, materials.end());
  ASSERT_FALSE(Enter({.control = ProductForm::Material, .index = static_cast<int>(joists - materials.begin())}));
  ASSERT_FALSE(Enter({.control = ProductForm::Grade, .index = 1}));
  ASSERT_FALSE(Enter({.control = ProductForm::DepthFrom, .index = 1}));
  EXPECT_FALSE(FindField(Describe(), DetailsForm::Thickness)->shown);
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    AddColumn(content.structure, 1, content.structure.beams[2]->GetPoint2(), *library_.columns[0]);
    AddUsualLoad(content.structure, {kind_, 0}, WMemberLoadType::Live);
    return {};
  });
  float limits[2];
  for (const int floor : {0, 1}) {
    ASSERT_FALSE(Enter({.control = FloorPageForm::FloorType, .text = floor == 0 ? "Thin" : "Thick", .index = floor}));
    const FramingDesign design = DesignFraming(content_, settings_, {{kind_, 0}});
    ASSERT_FALSE(design.members.empty()) << design.refusal;
    limits[floor] = design.members[0].results.member->GetDesignResults(WDesignResults::Governing)->vibration.limit;
  }
  EXPECT_GT(limits[1], 1.05f * limits[0]);
}

// I-joists without a grade and with a grade have no sizes in common. So the form
// offers no list of sizes if both are selected.
TEST_P(FramingForms, NoEmptyListIsOfferedForSeveralMembers) {
  if (kind_ != FramingKind::JoistArea) return;
  for (int i = 0; i < 3; ++i) GetPart(content_.structure, kind_, i).GetGroup().clear();
  Select({0, 1});
  const std::vector<std::string> materials = FindField(Describe(), ProductForm::Material)->choices->texts;
  const auto joists =
      std::ranges::find_if(materials, [](const std::string& name) { return name.starts_with("I-joist"); });
  ASSERT_NE(joists, materials.end());
  ASSERT_FALSE(Enter({.control = ProductForm::Material, .index = static_cast<int>(joists - materials.begin())}));
  Select({0});
  ASSERT_FALSE(Enter({.control = ProductForm::Grade, .index = 1}));
  Select({0, 1});
  for (const FieldState& field : Describe())
    EXPECT_FALSE(field.IsOffered() && field.choices && field.choices->texts.empty()) << field.control;
}

// The selected members offer different lists of choices, so a chosen entry is found by its name, not by its position.
TEST_P(FramingForms, AChoiceForSeveralMembersHoldsForEach) {
  for (int i = 0; i < 3; ++i) GetPart(content_.structure, kind_, i).GetGroup().clear();
  const auto choose = [&](int control, int index) {
    const FieldState field = *FindField(Describe(), control);
    return Enter({.control = control, .text = field.choices->texts.at(index), .index = index});
  };
  const auto count = [&](int control) {
    return static_cast<int>(FindField(Describe(), control)->choices->texts.size());
  };
  const int allSpecies = count(ProductForm::Species);
  for (int species = 1; species < allSpecies; ++species) {
    Select({0});
    ASSERT_FALSE(choose(ProductForm::Species, species));
    for (const int control : {ProductForm::Grade, ProductForm::DepthFrom}) {
      Select({0, 1});
      const int last = count(control) - 1;
      const std::string chosen = FindField(Describe(), control)->choices->texts.at(last);
      ASSERT_FALSE(choose(control, last)) << chosen;
      for (const int part : {0, 1}) {
        Select({part});
        EXPECT_EQ(FindField(Describe(), control)->GetText(), chosen) << "species " << species << " part " << part;
      }
    }
  }
  const auto type = [&](int control, float inches) {
    const float size = ToInternalLength(inches, Imperial, Scale::Inch);
    return Enter({.control = control, .text = QuantityField{.kind = Quantity::ShortLength}.Write(size)});
  };
  Select({1});
  ASSERT_FALSE(type(ProductForm::DepthFrom, 12));
  Select({0});
  ASSERT_FALSE(type(ProductForm::DepthFrom, 6));
  const float depth = GetPart(content_.structure, kind_, 0).member->data.depth.to;
  Select({0, 1});
  const Refusal refusal = type(ProductForm::DepthTo, 8);
  ASSERT_TRUE(refusal) << "less than the least depth of the second";
  EXPECT_EQ(refusal->find(GetPart(content_.structure, kind_, 1).GetName()), 0u) << *refusal;
  EXPECT_EQ(GetPart(content_.structure, kind_, 0).member->data.depth.to, depth);

  Select({0});
  ASSERT_FALSE(choose(ProductForm::Material, count(ProductForm::Material) - 1));
  Select({0, 1});
  EXPECT_FALSE(FindField(Describe(), ProductForm::WidthFrom)->enabled) << "that of steel may be a mass";
  EXPECT_TRUE(FindField(Describe(), ProductForm::Material)->enabled);
}

}  // namespace
