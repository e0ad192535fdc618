#include <gtest/gtest.h>

#include "building/capacity/SideStrength.h"
#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/structure/NewWalls.h"
#include "building/structure/UpdateShearLines.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/walls/WallChanges.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/files/StandardWallsFile.h"
#include "platform/core/AskUser.h"
#include "tests/building/House.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/member/Country.h"

namespace {

// A user who answers yes to every question.
class AgreeingUser : public UserPort {
 public:
  Answer Ask(const UserQuestion& question) override {
    asked.push_back(question.text);
    return Answer::Yes;
  }
  std::vector<std::string> asked;

 private:
  UserPortScope scope_{*this};
};

class WallFormTest : public testing::TestWithParam<REGION> {
 protected:
  WallFormTest() {
    content.structure = MakeHouseOfPlainWalls();
    editor.Reset();
    editor.Select({.walls = {0, 1}});
    choices.library = &library;
  }
  bool IsUS() const { return GetParam() == REGION::USA; }
  FieldStates Describe() { return DescribeWalls(input, choices); }
  FieldState Field(int control) { return *FindField(Describe(), control); }
  std::string Read(int control) { return Field(control).GetText(); }
  // Chooses an entry of a list, or types a text.
  Refusal Enter(int control, const std::string& text) {
    return ApplyWalls(input, choices, MakeEntry(Field(control), text));
  }
  Refusal Tick(int control, bool on) { return ApplyWalls(input, choices, {.control = control, .checked = on}); }
  Refusal Press(int control) { return ApplyWalls(input, choices, {.control = control}); }
  const WShearWall& Wall(int wall) { return *content.structure.walls[wall]; }

  TolvaneTexts texts;
  AgreeingUser user;
  Country country{GetParam()};
  LayoutContent content;
  LayoutEditor editor{content};
  LayoutSettings settings;
  LayoutInput input{editor, settings, GetLayoutFeatures()};
  StandardWalls library = StandardWalls::MakeBuiltIn(2019);
  WallFormChoices choices;
};
INSTANTIATE_TEST_SUITE_P(Countries, WallFormTest, testing::Values(REGION::USA, REGION::Canada));

TEST_P(WallFormTest, CommonValuesOfSelectedWallsAreShownAndSet) {
  Enter(WallForm::Type, IsUS() ? "Segmented" : "Where required only");
  EXPECT_EQ(Read(WallForm::Type), IsUS() ? "Segmented" : "Where required only");
  EXPECT_EQ(Wall(1).type, WallType::Segmented);
  Enter(WallForm::Material, IsUS() ? "Fiberboard" : "OSB");
  const SheathingSide& side = Wall(1).sides[0];
  EXPECT_EQ(side.sheathing.material, IsUS() ? SheathingMaterial::Fibreboard : SheathingMaterial::Osb);
  const auto kinds = GetFastenerKindsFor(side.sheathing, settings.design.o86Edition);
  EXPECT_TRUE(std::ranges::count(kinds, side.fastening.kind));

  editor.Select({.walls = {1}});
  Enter(WallForm::EndStuds[0], "4");
  Enter(WallForm::Holddown[1], "HD7");
  editor.Select({.walls = {0, 1}});
  EXPECT_EQ(Read(WallForm::EndStuds[0]), "");  // empty: the walls have different numbers of end studs
  Enter(WallForm::EndStuds[1], "3");
  EXPECT_EQ(Wall(1).ends[0].endStuds, 4);
  EXPECT_EQ(Wall(1).ends[1].holddown, 7);
  EXPECT_EQ(Wall(0).ends[1].endStuds, 3);
  editor.Undo();
  EXPECT_EQ(content.structure.walls[0]->ends[1].endStuds, 2);
}

// A choice for several walls may not suit the nails or panels of one of them. This wall then keeps its own value. A
// wall that already has the chosen value doesn't change at all.
TEST_P(WallFormTest, AnEntryForSeveralWallsRemovesNoSuitableValue) {
  struct Case {
    std::vector<std::pair<int, std::string>> own;  // entries for the second wall alone
    std::pair<int, std::string> chosen;            // entry for both walls together
  };
  using namespace WallForm;
  const std::vector<Case> us{{{{FastenerSize, "8d (0.131\" x 2-1/2\")"}}, {Thickness, "19/32\""}},
                             {{{Thickness, "5/16\""}, {Underlay, "1/2\""}}, {FastenerSize, "6d (0.113\" x 2\")"}}},
      canada{{{{Fastener, "Power-driven nails"}, {Diameter, "2.60"}}, {Fastener, "Power-driven nails"}},
             {{{Thickness, "7.5 mm"}, {FastenerSize, "2.3\""}}, {FastenerSize, "3\""}},
             {{{Thickness, "7.5 mm"}, {Diameter, "2.60"}}, {Diameter, "3.76"}},
             {{{Thickness, "13.3 mm"}}, {Material, "DF Plywood"}}};
  Enter(Material, IsUS() ? "Structural I" : "DF Plywood");
  Enter(FastenerSize, Field(FastenerSize).choices->texts.front());  // leaves the size to the design
  const LayoutContent start = content;
  for (const Case& each : IsUS() ? us : canada) {
    content = start;
    editor.Select({.walls = {1}});
    for (const auto& [control, text] : each.own) {
      ASSERT_FALSE(Enter(control, text));
      ASSERT_EQ(Read(control), text);
    }
    const std::array<SheathingSide, 2> own = Wall(1).sides;
    editor.Select({.walls = {0, 1}});
    const auto& [control, text] = each.chosen;
    ASSERT_EQ(std::ranges::count(Field(control).choices->texts, text), 1) << text;
    EXPECT_FALSE(Enter(control, text));
    EXPECT_EQ(Wall(1).sides, own) << text;
  }
}

// A wall that gets wet can be given suitable sheathing, whatever the other walls have.
TEST_P(WallFormTest, AWetWallCanGetOtherSheathingByItself) {
  const std::string dry = IsUS() ? "Gypsum wallboard" : "OSB", any = IsUS() ? "Structural I" : "DF Plywood";
  ASSERT_FALSE(Enter(WallForm::Material, dry));
  content.settings.design.moisture[LayoutDesignSettings::InService] = 0.3f;
  editor.Select({.walls = {0}});
  EXPECT_FALSE(Enter(WallForm::Material, any));
  EXPECT_TRUE(Enter(WallForm::Material, dry));
  EXPECT_EQ(Read(WallForm::Material), any);
  if (IsUS()) EXPECT_TRUE(Tick(WallForm::Variant, true));  // chooses OSB
}

// If walls differ in everything, an entry changes its own field only, and no field
// shows a value that only one of them has.
TEST_P(WallFormTest, AnEntryForSeveralWallsChangesOneField) {
  WShearWall& other = *content.structure.walls.GetAt(1);
  other.sides[0].sheathing.material = IsUS() ? SheathingMaterial::GypsumWallboard : SheathingMaterial::GypsumBoardTypeX;
  other.sides[0].fastening.kind = IsUS() ? FastenerKind::CoolerNail : FastenerKind::DrywallNail;
  other.spacing = ToInternalLength(24, Imperial, Scale::Inch);
  other.lineLoad = 1;
  other.ends[0].endStuds = 5;
  other.studModel.SetSpecies("Hem-Fir");
  for (const int control :
       std::initializer_list<int>{WallForm::Material, WallForm::Thickness, WallForm::Fastener, WallForm::StudSpacing,
                                  WallForm::DeadLoad, WallForm::StudSpecies, WallForm::EndStuds[0], WallForm::Place})
    EXPECT_EQ(Read(control), "") << control;
  EXPECT_FALSE(Field(WallForm::Thickness).enabled);
  Enter(WallForm::EndStuds[0], "4");
  EXPECT_EQ(Wall(1).sides[0].fastening.kind, IsUS() ? FastenerKind::CoolerNail : FastenerKind::DrywallNail);
  EXPECT_EQ(Wall(1).lineLoad, 1);
  EXPECT_NE(Wall(0).studModel.data.product.GetSpeciesName(), Wall(1).studModel.data.product.GetSpeciesName());
}

// True if the program has no strength for this sheathing, as the manual's design-values.md states.
bool IsKnownGap(const SheathingSide& side, float studSpacing) {
  if (IsUSA()) return side.sheathing.GetDesignClass() == SheathingClass::Lumber;
  if (side.sheathing.material == SheathingMaterial::GypsumBoardTypeX) return studSpacing > 410;
  return side.sheathing.material == SheathingMaterial::Osb && side.sheathing.thickness < 12;
}

// Each choice that a list offers can be stored, is shown again, and can be designed.
TEST_P(WallFormTest, OfferedChoicesAreAccepted) {
  constexpr int lists[] = {
      WallForm::Thickness,   WallForm::Plies,        WallForm::SpanRating,   WallForm::Orientation,
      WallForm::Underlay,    WallForm::Fastener,     WallForm::FastenerSize, WallForm::Diameter,
      WallForm::EdgeSpacing, WallForm::FieldSpacing, WallForm::StudSpacing,  WallForm::StudMaterial,
      WallForm::StudSpecies, WallForm::StudGrade,    WallForm::StudWidth,    WallForm::StudDepth};
  constexpr int studs[] = {WallForm::StudMaterial, WallForm::StudSpecies, WallForm::StudGrade, WallForm::StudWidth,
                           WallForm::StudDepth};
  editor.Select({.walls = {0}});
  const auto design = [&](const std::string& what) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) SetConstruction(*wall, GetConstruction(Wall(0)));
    house.input.defaultHolddown = MakeElasticHolddown();
    const BuildingDesignResults results = house.Design(20);
    const WallDesign& made = results.walls[1].designs(DesignRow::SeismicSide1, WDiaphragmMode::Flexible);
    EXPECT_TRUE(made.made) << what;
    const SheathingSide& side = made.construction.sides[0];
    if (!IsKnownGap(side, made.construction.studSpacing)) EXPECT_FALSE(made.sides[0].noPublishedValue) << what;
  };
  const ChoiceList materials = *Field(WallForm::Material).choices;
  for (const std::string& material : materials.texts) {
    EXPECT_FALSE(Enter(WallForm::Material, material)) << material;
    EXPECT_EQ(Read(WallForm::Material), material);
    if (material == "None") continue;
    for (const int list : lists) {
      const FieldState offered = Field(list);
      if (!offered.IsOffered()) continue;
      EXPECT_FALSE(offered.choices->texts.empty()) << material << " " << list;
      for (const std::string& text : offered.choices->texts) {
        const std::string what = Format("%s, %d: %s", material, list, text);
        EXPECT_FALSE(Enter(list, text)) << what;
        EXPECT_EQ(Read(list), text) << what;
        const bool ofStuds = std::ranges::count(studs, list) > 0;
        if (ofStuds)
          EXPECT_GT(GetFramingGravity(Wall(0).studModel.data.product), 0) << what;
        else
          design(what);
      }
      Enter(list, offered.GetText());
    }
  }
}

// In some lists the first entry leaves the choice to the design. A typed 0 selects this entry.
TEST_P(WallFormTest, ATypedZeroLeavesTheChoiceToTheDesign) {
  editor.Select({.walls = {0}});
  Enter(WallForm::Material, IsUS() ? "Fiberboard" : "OSB");
  const std::string open = Field(WallForm::Thickness).choices->texts.front();
  EXPECT_EQ(Enter(WallForm::Thickness, "0"), std::nullopt);
  EXPECT_EQ(Field(WallForm::Thickness).choices->selected, 0) << open;
  if (IsUS()) return;
  Enter(WallForm::Fastener, "Power-driven nails");
  Enter(WallForm::Diameter, "3.1");
  EXPECT_EQ(Wall(0).sides[0].fastening.customDiameter, 3.1f);
  EXPECT_EQ(Enter(WallForm::Diameter, "0"), std::nullopt);
  EXPECT_EQ(Wall(0).sides[0].fastening.customDiameter, 0);
}

// Listed sizes of nails and panels end in an inch sign, which the user needn't type.
TEST_P(WallFormTest, ASizeTypedLikeAListedOneIsTheListedSize) {
  const SetRevert units(DisplayUnitSystem, Imperial);
  editor.Select({.walls = {0}});
  for (const int control : std::initializer_list<int>{WallForm::EdgeSpacing, WallForm::FieldSpacing,
                                                      WallForm::Thickness, WallForm::FastenerSize}) {
    const ChoiceList sizes = *Field(control).choices;
    for (const std::string& size : sizes.texts) {
      if (!size.ends_with('"') || !Field(control).editable.value_or(false)) continue;
      Enter(control, size);
      const SheathingSide chosen = Wall(0).sides[0];
      Enter(control, sizes.texts.front());
      EXPECT_EQ(Enter(control, size.substr(0, size.size() - 1)), std::nullopt) << control << size;
      EXPECT_EQ(Wall(0).sides[0], chosen) << control << size;
    }
  }
}

// No nail of 3 in that is sold is thin enough for this panel, but the user can type a smaller diameter.
TEST_P(WallFormTest, DiametersOfDrivenNailsCanAlwaysBeTyped) {
  if (IsUS()) return;
  editor.Select({.walls = {0}});
  Enter(WallForm::Thickness, "7.5 mm");
  Enter(WallForm::FastenerSize, "3\"");
  EXPECT_EQ(Enter(WallForm::Diameter, "2.87"), std::nullopt);
  EXPECT_TRUE(Field(WallForm::Diameter).enabled);
  EXPECT_EQ(Read(WallForm::Diameter), "2.87");
}

// Chooses every entry of every field. Sizes that were typed in other fields
// stay, as long as the walls have wood panels.
TEST_P(WallFormTest, TypedSizesStayWhenOtherFieldsChange) {
  struct Typed {
    int control;
    const char *us, *canada;
    std::set<int> yieldsTo;
  };
  const Typed fields[] = {
      {WallForm::Thickness, "0.55", "13.3", {WallForm::Plies}},
      {WallForm::StudWidth, "1.7", "47", {}},
      {WallForm::StudDepth, "4.2", "133", {}},
      {WallForm::EdgeSpacing, "", "125", {}},
      {WallForm::FieldSpacing, "", "225", {}},
      {WallForm::FastenerSize, "", "2.3", {WallForm::Fastener}},
      {WallForm::Diameter, "", "3.1", {WallForm::Fastener}},
  };
  constexpr int others[] = {WallForm::Material,  WallForm::Thickness,   WallForm::Plies,        WallForm::SpanRating,
                            WallForm::Underlay,  WallForm::Orientation, WallForm::Fastener,     WallForm::FastenerSize,
                            WallForm::Diameter,  WallForm::EdgeSpacing, WallForm::FieldSpacing, WallForm::StudSpacing,
                            WallForm::StudWidth, WallForm::StudDepth,   WallForm::StudMaterial, WallForm::StudSpecies,
                            WallForm::StudGrade, WallForm::Type};
  Enter(WallForm::Material, IsUS() ? "Structural sheathing" : "OSB");
  if (!IsUS()) Enter(WallForm::Fastener, "Power-driven nails");
  for (const Typed& field : fields) {
    const std::string typed = IsUS() ? field.us : field.canada;
    if (typed.empty()) continue;
    ASSERT_EQ(Enter(field.control, typed), std::nullopt) << field.control;
    const std::string shown = Read(field.control);
    for (const int other : others) {
      if (other == field.control || field.yieldsTo.contains(other) || !Field(other).enabled) continue;
      const ChoiceList entries = *Field(other).choices;
      for (const std::string& text : entries.texts) {
        editor.Reset();
        editor.Select({.walls = {0, 1}});
        const bool isTaken = !Enter(other, text);
        const bool isPanel = Wall(0).sides[0].sheathing.GetDesignClass() == SheathingClass::WoodPanel;
        if (isTaken && isPanel && !Wall(0).IsProprietary() && Read(field.control) != shown)
          ADD_FAILURE() << field.control << " " << shown << " became " << Read(field.control) << " with " << other
                        << " " << text;
        if (editor.CanUndo()) editor.Undo();
      }
    }
  }
}

// A typed size of a stud means the listed one, however it is written.
TEST_P(WallFormTest, ListedSizesOfStudsMayBeTyped) {
  editor.Select({.walls = {0}});
  for (const auto& [control, other] : {std::pair(WallForm::StudWidth, "3.1"), {WallForm::StudDepth, "5.1"}}) {
    const auto get = [&] {
      const WWallStud& stud = Wall(0).studModel;
      return control == WallForm::StudWidth ? stud.GetWidthValue() : stud.GetDepthValue();
    };
    const ChoiceList sizes = *Field(control).choices;
    for (const std::string& listed : sizes.texts) {
      Enter(control, listed);
      const float sold = get();
      for (const std::string unit : IsUS() ? std::vector{".0", "\"", " in"} : std::vector{".0", " mm"}) {
        Enter(control, IsUS() ? other : "77");
        Enter(control, listed + unit);
        EXPECT_NEAR(get(), sold, 0.001f) << listed + unit << " shows " << Read(control);
      }
    }
  }
  // Enter returns a refusal: studs must be wide enough for the edges of two panels.
  EXPECT_TRUE(Enter(WallForm::StudWidth, IsUS() ? "1.2" : "30"));
  EXPECT_FALSE(Enter(WallForm::StudWidth, IsUS() ? "1.5" : "38"));
}

// Species and grades are chosen from those of the first wall. Other walls may have a material that lacks them.
TEST_P(WallFormTest, StudsGetNoSpeciesOrGradeThatTheUserDidNotChoose) {
  editor.Select({.walls = {1}});
  ASSERT_EQ(Enter(WallForm::StudMaterial, "MSR"), std::nullopt);
  editor.Select({.walls = {0, 1}});
  std::vector<std::string> notices;
  editor.onNotice = [&](const std::string& text) { notices.push_back(text); };
  for (const int control : {WallForm::StudSpecies, WallForm::StudGrade}) {
    const auto get = [&](int wall) {
      const IProduct& stud = Wall(wall).studModel.data.product;
      return control == WallForm::StudSpecies ? stud.GetSpeciesName() : stud.GetGradeName();
    };
    const ChoiceList offered = *Field(control).choices;
    for (const std::string& chosen : offered.texts) {
      const std::string before = get(1);
      const bool isNew = get(0) != chosen;
      notices.clear();
      Enter(control, chosen);
      EXPECT_EQ(get(0), chosen);
      if (isNew) EXPECT_EQ(notices.empty(), get(1) == chosen) << chosen;
      EXPECT_TRUE(get(1) == chosen || get(1) == before) << before << " became " << get(1) << " with " << chosen;
    }
  }
}

// Span ratings and plies are chosen from those of the first wall. Panels of another thickness may lack them.
TEST_P(WallFormTest, PanelsGetNoRatingOrPliesThatTheUserDidNotChoose) {
  const int control = IsUS() ? WallForm::SpanRating : WallForm::Plies;
  const std::string own = IsUS() ? "32/16" : "7";
  editor.Select({.walls = {0, 1}});
  ASSERT_EQ(Enter(WallForm::Material, IsUS() ? "Structural sheathing" : "DF Plywood"), std::nullopt);
  editor.Select({.walls = {0}});
  Enter(WallForm::Thickness, IsUS() ? "1/2\"" : "12.5 mm");
  editor.Select({.walls = {1}});
  Enter(WallForm::Thickness, IsUS() ? "5/8\"" : "18.5 mm");
  if (IsUS()) {
    editor.Select({.walls = {0, 1}});
    EXPECT_EQ(Read(control), "");  // empty: the panels of these walls have different ratings
    editor.Select({.walls = {1}});
  }
  Enter(control, own);
  ASSERT_EQ(Read(control), own);
  editor.Select({.walls = {0, 1}});
  const std::string chosen = Field(control).choices->texts.at(IsUS() ? 2 : 0);
  EXPECT_EQ(Enter(control, chosen), std::nullopt);
  editor.Select({.walls = {0}});
  EXPECT_EQ(Read(control), chosen);
  editor.Select({.walls = {1}});
  EXPECT_EQ(Read(control), own) << chosen << " doesn't come in this thickness";
}

// The lists have no studs of Standard grade with a depth of 8 in, so a typed 8 is the actual depth. In grade No.2 they
// have 2x8 studs, so a typed 8 is the nominal depth.
TEST_P(WallFormTest, ATypedNominalSizeIsTheListedOne) {
  if (!IsUS()) return;
  editor.Select({.walls = {0}});
  Enter(WallForm::StudGrade, "Standard");
  Enter(WallForm::StudDepth, "8");
  EXPECT_FLOAT_EQ(Wall(0).studModel.GetDepthValue(), 8);
  Enter(WallForm::StudGrade, "No.2");
  EXPECT_EQ(Read(WallForm::StudDepth), "8");
  EXPECT_FLOAT_EQ(Wall(0).studModel.GetDepthValue(), 7.25f);
}

// Power-driven nails have separate lengths and diameters: each can be typed or chosen without changing the other.
TEST_P(WallFormTest, LengthAndDiameterOfDrivenNailsAreIndependent) {
  if (IsUS()) return;
  editor.Select({.walls = {0}});
  Enter(WallForm::Material, "OSB");
  Enter(WallForm::Fastener, "Power-driven nails");
  const ChoiceList lengths = *Field(WallForm::FastenerSize).choices;
  ASSERT_GT(lengths.texts.size(), 2u);
  Enter(WallForm::FastenerSize, lengths.texts.back());
  EXPECT_EQ(Read(WallForm::FastenerSize), lengths.texts.back());
  for (const char* diameter : {"3.05", "2.33", "3.1"}) {
    Enter(WallForm::Diameter, diameter);
    EXPECT_EQ(Read(WallForm::FastenerSize), lengths.texts.back()) << diameter;
  }
  EXPECT_EQ(Read(WallForm::Diameter), "3.10");
  Enter(WallForm::FastenerSize, "2.3");
  EXPECT_EQ(Field(WallForm::FastenerSize).choices->texts, lengths.texts);
  Enter(WallForm::FastenerSize, lengths.texts[1]);
  EXPECT_EQ(Read(WallForm::FastenerSize), lengths.texts[1]);
  EXPECT_EQ(Read(WallForm::Diameter), "3.10");
}

// Both ends of a segment have a tie-down, or neither has one. This includes the
// segments next to the first and the last opening.
TEST_P(WallFormTest, ATiedownIsAtBothEndsOfASegment) {
  WShearWall& wall = *content.structure.walls.GetAt(0);
  for (const float start : {0.25f, 0.6f}) {
    WPoint from = wall.GetBaseLine().GetPointAtShare(start), to = wall.GetBaseLine().GetPointAtShare(start + 0.1f);
    from.z = wall.GetBaseElevation() + ToInternalLength(80, Imperial, Scale::Inch);
    ASSERT_TRUE(wall.AddOpening(from, to, {WOpeningSide(1), WOpeningSide(1)}));
  }
  editor.Select({.walls = {0}});
  Tick(WallForm::OpeningsFollow, false);
  EXPECT_EQ(Enter(WallForm::RestraintKind[0], "Tie-down"), std::nullopt);
  using enum EndRestraint;
  const auto get = [&](int opening, int side) { return Wall(0).openings.at(opening).sides[side].restraint; };
  EXPECT_EQ(Wall(0).ends[1].restraint, Tiedown);
  EXPECT_EQ(get(0, 0), Tiedown);
  EXPECT_EQ(get(0, 1), Holddown);
  EXPECT_EQ(get(1, 0), Holddown);
  EXPECT_EQ(get(1, 1), Tiedown);

  // Openings that follow the ends of the wall have a tie-down if the ends have one.
  Tick(WallForm::OpeningsFollow, true);
  const auto expectAll = [&](EndRestraint kind) {
    for (const int opening : {0, 1})
      for (const int side : {0, 1}) EXPECT_EQ(get(opening, side), kind) << opening << side;
  };
  expectAll(Tiedown);
  EXPECT_EQ(Enter(WallForm::RestraintKind[0], "Hold-down"), std::nullopt);
  expectAll(Holddown);
}

// If the default hold-down has an anchor bolt, the bolt goes through the floor to a second hold-down below. This also
// applies if the user returns to the default later.
TEST_P(WallFormTest, AnAnchorBoltChosenAgainGoesThroughTheFloor) {
  content.structure.holddowns[0].anchor = HolddownAnchor::Bolt;
  content.structure.holddowns[1].anchor = HolddownAnchor::NoBolt;
  const int upper = content.structure.walls.GetSize() - 1;
  ASSERT_EQ(Wall(upper).level, 2);
  editor.Select({.walls = {upper}});
  Enter(WallForm::Holddown[0], "HD7");
  EXPECT_EQ(Wall(upper).ends[0].attachmentCode, 1);
  Enter(WallForm::RestraintKind[0], "Tie-down");
  Enter(WallForm::RestraintKind[0], "Hold-down");
  for (const WOpeningSide& end : Wall(upper).ends) {
    EXPECT_EQ(end.holddown, DefaultRestraint);
    EXPECT_EQ(end.attachmentCode, 2);
  }
}

// The details of tie-down rods can only be entered if all selected walls have rods.
TEST_P(WallFormTest, DetailsOfRodsApplyToAllSelectedWalls) {
  EXPECT_FALSE(Field(WallForm::RodDetails[0]).enabled);
  EXPECT_EQ(Enter(WallForm::RestraintKind[0], "Tie-down"), std::nullopt);
  EXPECT_TRUE(Field(WallForm::RodDetails[0]).enabled);
  editor.Select({.walls = {0, 1, 2}});
  EXPECT_FALSE(Field(WallForm::RodDetails[0]).enabled);
}

// Studs of a new material or species get the usual grade. The first grade in the list would be select structural.
TEST_P(WallFormTest, AnotherMaterialOrSpeciesHasTheUsualGradeAndThisIsReported) {
  std::vector<std::string> notices;
  editor.onNotice = [&](const std::string& text) { notices.push_back(text); };
  const std::string usual = IsUS() ? "No.2" : "No.1/No.2";
  for (const char* material : {"MSR", "Lumber-soft"}) ASSERT_EQ(Enter(WallForm::StudMaterial, material), std::nullopt);
  EXPECT_EQ(Read(WallForm::StudGrade), usual);
  ASSERT_EQ(notices.size(), 2u);
  EXPECT_NE(notices[1].find(usual), std::string::npos) << notices[1];
  Enter(WallForm::StudSpecies, "Hem-Fir");  // Hem-Fir has the usual grade too, so nothing changes
  EXPECT_EQ(Read(WallForm::StudGrade), usual);
  EXPECT_EQ(notices.size(), 2u);
}

TEST_P(WallFormTest, ChangesInOtherFieldsAreReported) {
  std::vector<std::string> notices;
  editor.onNotice = [&](const std::string& text) { notices.push_back(text); };
  Enter(WallForm::StandardWall, "Exterior segmented, design group");
  Tick(WallForm::InGroup, false);
  Enter(WallForm::EndStuds[0], "5");
  EXPECT_EQ(notices, std::vector<std::string>());
  // The selected walls return to their design group. Only their end studs change, since
  // the rest is still built as in the group.
  Tick(WallForm::InGroup, true);
  ASSERT_EQ(notices.size(), 1u);
  EXPECT_NE(notices[0].find("2 at the start"), std::string::npos) << notices[0];
  notices.clear();
  Tick(WallForm::InGroup, false);
  if (IsUS()) {
    Enter(WallForm::Material, "Structural I");
    Tick(WallForm::Blocked, false);
    EXPECT_EQ(notices, std::vector<std::string>());
    Enter(WallForm::Underlay, "1/2\"");
    EXPECT_TRUE(*Field(WallForm::Blocked).checked);
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_NE(notices[0].find("blocked"), std::string::npos);
    Enter(WallForm::StudGrade, "Construction");  // studs of this grade are at most 4 in deep
    ASSERT_EQ(notices.size(), 2u);
    EXPECT_NE(notices[1].find("2 x 4"), std::string::npos) << notices[1];
    return;
  }
  Enter(WallForm::Type, "Where required only");
  Enter(WallForm::Material, "OSB");
  Enter(WallForm::EdgeSpacing, "100 mm");
  EXPECT_EQ(notices, std::vector<std::string>());
  Enter(WallForm::EdgeSpacing, "75 mm");
  EXPECT_EQ(Read(WallForm::Type), "Hold-downs on all segments");
  ASSERT_EQ(notices.size(), 1u);  // one notice for both walls
  EXPECT_NE(notices[0].find("all segments"), std::string::npos);
}

// Blocked edges make gypsum board up to a quarter stronger. So a newly chosen board must not keep the
// blocking that the former material had or needed.
TEST_P(WallFormTest, GypsumBoardIsBlockedOnlyIfTheUserChoosesThis) {
  const std::string panel = IsUS() ? "Structural I" : "OSB", board = IsUS() ? "Gypsum wallboard" : "GWB Type X";
  const auto isBlocked = [&] { return *Field(WallForm::Blocked).checked; };
  Enter(WallForm::Material, panel);
  ASSERT_TRUE(isBlocked());
  ASSERT_FALSE(Enter(WallForm::Material, board));
  EXPECT_FALSE(isBlocked());
  if (IsUS()) {
    Enter(WallForm::Material, "Gyp. wallboard 2-ply");
    EXPECT_TRUE(isBlocked());
    Enter(WallForm::Material, board);
    EXPECT_FALSE(isBlocked());
  }
  Tick(WallForm::Blocked, true);
  Enter(WallForm::Thickness, Field(WallForm::Thickness).choices->texts.back());
  EXPECT_TRUE(isBlocked());
}

// The studs have a spacing that is in no list, as is possible in files. The next entry changes it to a smaller
// one from the list, never to a larger one.
TEST_P(WallFormTest, StudSpacingNeverIncreasesWithAnotherEntry) {
  for (int wall : {0, 1}) content.structure.walls[wall]->spacing = IsUS() ? 14.0f : 350.0f;
  Enter(WallForm::EdgeSpacing, IsUS() ? "4\"" : "100 mm");
  EXPECT_EQ(Wall(0).spacing, IsUS() ? 12 : 300);
}

TEST_P(WallFormTest, AnEntryThatChangesNothingAddsNoUndoStep) {
  editor.Select({.walls = {0}});
  Enter(WallForm::Type, IsUS() ? "Segmented" : "Where required only");
  Enter(WallForm::Material, IsUS() ? "Structural sheathing" : "OSB");
  Enter(WallForm::Thickness, IsUS() ? "0.55" : "31.75");
  Enter(WallForm::DeadLoad, "2");
  editor.Reset();
  editor.Select({.walls = {0}});
  for (const auto& [control, text] : std::initializer_list<std::pair<int, std::string>>{
           {WallForm::Thickness, IsUS() ? "0.550" : "31.8"},
           {WallForm::Thickness, IsUS() ? "0.5501" : "31.75"},
           {WallForm::Type, IsUS() ? "Segmented" : "Where required only"},
           {WallForm::DeadLoad, "2.0"},
           {WallForm::StudSpecies, Read(WallForm::StudSpecies)},
           {WallForm::EndStuds[0], "2"},
           {WallForm::Holddown[1], Read(WallForm::Holddown[1])}}) {
    EXPECT_EQ(Enter(control, text), std::nullopt) << control;
    EXPECT_FALSE(editor.CanUndo()) << control << " " << text;
  }
}

// Each wall keeps the dead load that was typed for it, until one is typed for all.
TEST_P(WallFormTest, ADeadLoadAppliesToTheWallsForWhichItWasTyped) {
  for (const int wall : {0, 1}) {
    editor.Select({.walls = {wall}});
    Tick(WallForm::LoadsWholeLine, false);
    Enter(WallForm::DeadLoad, wall == 0 ? "2" : "3");
  }
  const float first = Wall(0).lineLoad, second = Wall(1).lineLoad;
  EXPECT_GT(second, first);
  editor.Select({.walls = {0, 1}});
  Tick(WallForm::LoadsWholeLine, true);
  Tick(WallForm::LoadsWholeLine, false);
  EXPECT_EQ(Wall(0).lineLoad, first);
  EXPECT_EQ(Wall(1).lineLoad, second);
  Enter(WallForm::DeadLoad, "4");
  EXPECT_GT(Wall(0).lineLoad, second);
  EXPECT_EQ(Wall(1).lineLoad, Wall(0).lineLoad);
}

// With "On the whole line", a dead load also replaces those that the user has typed for other walls.
TEST_P(WallFormTest, ADeadLoadThatReplacesThoseOfOtherWallsIsReported) {
  const WLine base = Wall(0).GetBaseLine();
  const int beside = AddWall(content.structure, 1, base.GetPointAtShare(1), base.GetPointAtShare(1.3f), Wall(0));
  UpdateShearLines(content.structure, settings.design);
  editor.Reset();
  std::vector<std::string> told;
  choices.tellLineLoad = [&](const std::string& line) { told.push_back(line); };
  const auto enter = [&](int wall, const char* load) {
    editor.Select({.walls = {wall}});
    Enter(WallForm::DeadLoad, load);
  };
  enter(0, "2");
  EXPECT_EQ(Wall(beside).lineLoad, Wall(0).lineLoad);
  EXPECT_TRUE(told.empty()) << "the other wall had no load";
  enter(beside, "3");
  EXPECT_EQ(Wall(beside).lineLoad, Wall(0).lineLoad);
  EXPECT_EQ(told, std::vector{content.structure.lines[FindLineOfWall(content.structure.lines, 0)].name});
  Tick(WallForm::LoadsWholeLine, false);
  enter(beside, "4");
  EXPECT_GT(Wall(beside).lineLoad, Wall(0).lineLoad);
  EXPECT_EQ(told.size(), 1u);
}

TEST_P(WallFormTest, BothSidesCanBeMadeEqual) {
  editor.Select({.walls = {0}});
  Enter(WallForm::Side, "Interior side");
  Enter(WallForm::Material, "None");
  Enter(WallForm::Side, "Both sides alike");
  EXPECT_EQ(Wall(0).sides[0], Wall(0).sides[1]);
  EXPECT_EQ(Read(WallForm::Side), "Both sides alike");
  Enter(WallForm::EdgeSpacing, IsUS() ? "4\"" : "100 mm");
  EXPECT_EQ(Wall(0).sides[0], Wall(0).sides[1]);
  EXPECT_FLOAT_EQ(Wall(0).sides[1].fastening.edgeSpacing, IsUS() ? 4 : 100);
  // Another wall has different sides: the form shows them, but changes nothing.
  const SheathingSide before = Wall(3).sides[1];
  editor.Select({.walls = {3}});
  EXPECT_EQ(Read(WallForm::Side), "Exterior side");
  EXPECT_EQ(Wall(3).sides[1], before);
}

// Equal sides of a partition are changed together until the user chooses one of them.
TEST_P(WallFormTest, EqualSidesChangeTogether) {
  WShearWall& wall = *content.structure.walls.GetAt(0);
  wall.sides[1] = wall.sides[0];
  editor.Select({.walls = {0}});
  EXPECT_EQ(Read(WallForm::Side), "Both sides alike");
  Enter(WallForm::EdgeSpacing, IsUS() ? "4\"" : "100 mm");
  EXPECT_EQ(Wall(0).sides[0], Wall(0).sides[1]);
  Enter(WallForm::Side, "Interior side");
  Enter(WallForm::EdgeSpacing, IsUS() ? "3\"" : "75 mm");
  EXPECT_NE(Wall(0).sides[0], Wall(0).sides[1]);
  EXPECT_EQ(Read(WallForm::Side), "Interior side");
}

TEST_P(WallFormTest, WallsThatAreNotOfWoodHaveAnEnteredCapacityAndNoHolddowns) {
  settings.design.distribution = ForceSharing::ByCapacity;  // with this setting, walls that aren't of wood are refused
  EXPECT_TRUE(Enter(WallForm::Type, "Non-wood/Proprietary"));
  EXPECT_FALSE(Wall(0).IsProprietary());
  settings.design.distribution = ForceSharing::ByStiffness;
  EXPECT_FALSE(FindField(Describe(), WallForm::Capacity[0])->shown);
  std::vector<std::string> told;
  editor.onNotice = [&](const std::string& notice) { told.push_back(notice); };
  for (int times : {1, 2}) {
    Enter(WallForm::Type, Field(WallForm::Type).choices->texts[1]);
    Enter(WallForm::Type, "Non-wood/Proprietary");
    EXPECT_EQ(told.size(), 1u) << times << ": the first time a hold-down is lost that was chosen";
  }
  EXPECT_EQ(Wall(0).ends[0].holddown, NoRestraint);
  EXPECT_FALSE(Enter(WallForm::Capacity[1], "1200"));
  EXPECT_TRUE(Enter(WallForm::Capacity[1], "-5"));
  EXPECT_GT(Wall(1).proprietary.capacity[1], 0);
  EXPECT_EQ(Wall(1).proprietary.capacity[0], 0);
  Tick(WallForm::NotDesigned, true);
  EXPECT_TRUE(Wall(0).proprietary.notDesigned);
  EXPECT_EQ(Read(WallForm::Capacity[1]), "");  // not used, since only the rigidity of this wall counts
  EXPECT_GT(Wall(0).proprietary.capacity[1], 0);
  EXPECT_FALSE(Field(WallForm::Capacity[0]).enabled);
  EXPECT_FALSE(Field(WallForm::Material).enabled);
  Enter(WallForm::Type, Field(WallForm::Type).choices->texts[1]);
  EXPECT_EQ(Wall(0).ends[0].holddown, DefaultRestraint);
}

// If one of the selected walls can't have the chosen type, the entry is refused, and no wall changes.
TEST_P(WallFormTest, TypesThatDontFitAreRefused) {
  content.structure = MakeHouse();  // each lower wall has an opening, and is perforated
  for (WShearWall* wall : content.structure.walls) {
    wall->CopyConstruction(WShearWall(0, 2019));
    wall->sides[1].sheathing.material = SheathingMaterial::NoSheathing;
  }
  editor.Reset();
  editor.Select({.walls = {0, 1}});
  EXPECT_TRUE(Enter(WallForm::Type, "Non-wood/Proprietary"));
  EXPECT_EQ(Wall(0).type, WallType::Perforated);
  EXPECT_EQ(Wall(0).openings.size(), 1u);
  if (!IsUS()) return;
  // Enter returns a refusal, since a perforated wall needs wood panels.
  EXPECT_TRUE(Enter(WallForm::Material, "Gypsum wallboard"));
  EXPECT_EQ(Wall(1).sides[0].sheathing.GetDesignClass(), SheathingClass::WoodPanel);
  EXPECT_FALSE(editor.CanUndo());
}

// If one wall gets another material, the other walls of its line get it too. The entry is refused if a
// perforated wall would lose its wood panels.
TEST_P(WallFormTest, PerforatedWallsKeepTheirPanelsOnALineOfAnotherMaterial) {
  if (!IsUS()) return;
  const WLine base = Wall(0).GetBaseLine();
  const int beside = AddWall(content.structure, 1, base.GetPointAtShare(1), base.GetPointAtShare(1.3f), Wall(0));
  UpdateShearLines(content.structure, settings.design);
  editor.Reset();
  editor.Select({.walls = {0}});
  for (const WallType type : {WallType::Perforated, WallType::Segmented}) {
    content.structure.walls[beside]->type = type;
    EXPECT_EQ(Enter(WallForm::Material, "Gypsum wallboard").has_value(), type == WallType::Perforated);
    for (const int wall : {0, beside})
      EXPECT_EQ(Wall(wall).sides[0].sheathing.GetDesignClass(),
                type == WallType::Perforated ? SheathingClass::WoodPanel : SheathingClass::Gypsum);
  }
}

// Fiberboard needs studs at 16 in. If one wall gets fiberboard, the other walls of its line
// get it too, and with it this stud spacing.
TEST_P(WallFormTest, WallsThatFollowTheirLineHaveStudsForTheirMaterial) {
  if (!IsUS()) return;
  const WLine base = Wall(0).GetBaseLine();
  const int beside = AddWall(content.structure, 1, base.GetPointAtShare(1), base.GetPointAtShare(1.3f), Wall(0));
  UpdateShearLines(content.structure, settings.design);
  content.structure.walls[0]->spacing = 16;
  content.structure.walls[beside]->spacing = 24;
  editor.Reset();
  editor.Select({.walls = {0}});
  EXPECT_EQ(Enter(WallForm::Material, "Fiberboard"), std::nullopt);
  EXPECT_EQ(Wall(beside).sides[0].sheathing.material, SheathingMaterial::Fibreboard);
  EXPECT_EQ(Wall(beside).spacing, 16);
}

TEST_P(WallFormTest, AWallGetsTheConstructionOfAStandardWall) {
  library.walls[0]->sides[0].fastening.edgeSpacing = IsUS() ? 3 : 75;
  editor.Select({.walls = {0}});
  const int line = FindLineOfWall(content.structure.lines, 0);
  const int onLine = static_cast<int>(std::ranges::count_if(content.structure.lines[line].walls, [&](int wall) {
    return Wall(wall).level == Wall(0).level && Wall(wall).IsShearWall();
  }));
  for (const bool alike : {false, true}) {
    settings.design.sameMaterials = alike;
    EXPECT_EQ(Field(WallForm::Construction).caption->find("shear line") != std::string::npos, alike);
    Enter(WallForm::StandardWall, library.walls[0]->name);
    const auto isBuiltSo = [&](const WShearWall& wall) {
      return wall.sides[0].fastening == library.walls[0]->sides[0].fastening;
    };
    EXPECT_EQ(content.structure.walls.MatchIndices(isBuiltSo).size(), static_cast<size_t>(alike ? onLine : 1));
  }
}

// In the US all walls of a line have one kind of material. So if one wall gets a standard wall of gypsum board, the
// other walls of its line get gypsum board too. The program refuses such a standard wall if the walls get wet.
TEST_P(WallFormTest, AStandardWallChangesTheMaterialOfItsShearLine) {
  if (!IsUS()) return;
  const auto gypsum = library.walls.MatchIndices([](const WShearWall& standard) {
    return standard.IsShearWall() && standard.sides[0].sheathing.GetDesignClass() == SheathingClass::Gypsum;
  });
  ASSERT_FALSE(gypsum.empty());
  editor.Select({.walls = {0}});
  content.settings.design.moisture[LayoutDesignSettings::InService] = 0.3f;
  EXPECT_TRUE(Enter(WallForm::StandardWall, library.walls[gypsum[0]]->name));
  content.settings.design.moisture[LayoutDesignSettings::InService] = 0.1f;
  EXPECT_FALSE(Enter(WallForm::StandardWall, library.walls[gypsum[0]]->name));
  for (const int wall : content.structure.lines[FindLineOfWall(content.structure.lines, 0)].walls)
    if (Wall(wall).level == Wall(0).level)
      EXPECT_EQ(Wall(wall).sides[0].sheathing.GetDesignClass(), SheathingClass::Gypsum) << Wall(wall).name;
}

TEST_P(WallFormTest, EveryStandardWallCanBeChosen) {
  editor.Select({.walls = {0}});
  for (const WShearWall* standard : library.walls) {
    EXPECT_FALSE(Enter(WallForm::StandardWall, standard->name)) << standard->name;
    EXPECT_EQ(Read(WallForm::StandardWall), standard->name);
  }
}

// The walls of a design group change together, and their standard wall changes with them.
TEST_P(WallFormTest, WallsOfADesignGroupChangeTogether) {
  std::vector<std::string> told;
  choices.tellGroup = [&](const std::string& group) { told.push_back(group); };
  const auto group = library.walls.MatchIndices([](const WShearWall& wall) { return wall.standardWall != -1; });
  ASSERT_FALSE(group.empty());
  const std::string name = library.walls[group[0]]->name;
  for (const int wall : {0, 3}) {
    editor.Select({.walls = {wall}});
    Enter(WallForm::StandardWall, name);
    EXPECT_EQ(Read(WallForm::StandardWall), name);
  }
  EXPECT_TRUE(told.empty());
  Enter(WallForm::StudSpacing, Field(WallForm::StudSpacing).choices->texts[1]);
  EXPECT_EQ(Wall(0).spacing, Wall(3).spacing);
  EXPECT_EQ(library.walls[group[0]]->spacing, Wall(3).spacing);
  EXPECT_NE(Wall(1).spacing, Wall(3).spacing);
  EXPECT_EQ(told, std::vector{name});
  Enter(WallForm::Holddown[0], "HD7");  // no standard wall has had this hold-down before
  EXPECT_EQ(Wall(0).ends[0].holddown, 7);
  EXPECT_EQ(told, (std::vector{name, name}));
  editor.Undo();
  const auto follow = [&](void (LayoutEditor::*step)()) {
    const GroupsInUse groups = FindGroupsInUse(library, content.structure.walls);
    (editor.*step)();
    return FollowDesignGroups(library, content.structure.walls, groups);
  };
  EXPECT_TRUE(follow(&LayoutEditor::Undo));
  EXPECT_EQ(library.walls[group[0]]->spacing, Wall(3).spacing);
  EXPECT_TRUE(follow(&LayoutEditor::Redo));
  // Values that a design has found for the walls of a building don't apply to other walls.
  const float spacing = library.walls[group[0]]->spacing;
  for (const int wall : {0, 3}) content.structure.walls[wall]->spacing = spacing / 2;
  EXPECT_FALSE(follow(&LayoutEditor::Undo));
  EXPECT_FALSE(follow(&LayoutEditor::Redo));
  EXPECT_EQ(library.walls[group[0]]->spacing, spacing);
  Tick(WallForm::InGroup, false);
  Enter(WallForm::StudSpacing, Field(WallForm::StudSpacing).choices->texts.back());
  EXPECT_NE(Wall(0).spacing, Wall(3).spacing);
}

// Each of several walls stays in its group, and none loses its entered values without a question.
TEST_P(WallFormTest, WallsSelectedTogetherStayInTheirGroups) {
  const auto groups = library.walls.MatchIndices([](const WShearWall& wall) { return wall.standardWall != -1; });
  const std::string name = library.walls[groups[0]]->name;
  library.walls.AddCopy(*library.walls[groups[0]]);
  WShearWall& twin = *library.walls.GetAt(library.walls.GetSize() - 1);
  twin.name = "Twin";
  library.NumberGroups();
  editor.Select({.walls = {0}});
  Enter(WallForm::StandardWall, "Twin");
  SetConstruction(*content.structure.walls.GetAt(1), GetConstruction(Wall(0)));
  editor.Select({.walls = {0, 1}});
  Tick(WallForm::InGroup, true);
  EXPECT_EQ(Wall(0).standardWallName, "Twin");
  EXPECT_EQ(Wall(1).standardWallName, name);

  Tick(WallForm::InGroup, false);
  editor.Select({.walls = {1}});
  Enter(WallForm::StudSpacing, Field(WallForm::StudSpacing).choices->texts[1]);
  editor.Select({.walls = {0}});
  Enter(WallForm::StandardWall, "Twin");
  editor.Select({.walls = {0, 1}});
  user.asked.clear();
  Enter(WallForm::StandardWall, name);
  EXPECT_EQ(user.asked.size(), 1u);
}

// The standard walls are edited in a copy of the library. When the copy is saved,
// the walls of the design groups change too.
TEST_P(WallFormTest, StandardWallsAreEdited) {
  int saved = 0;
  choices.saveLibrary = [&](const StandardWallDraft&, bool) { ++saved; };
  const int count = library.walls.GetSize();
  const auto group = library.walls.MatchIndices([](const WShearWall& wall) { return wall.standardWall != -1; });
  const std::string name = library.walls[group[0]]->name;
  content.settings.buildingDefaults.standardWalls[0] = name;
  editor.Select({.walls = {0}});
  Enter(WallForm::StandardWall, name);
  Press(WallForm::EditLibrary);
  EXPECT_EQ(Read(WallForm::Name), name);
  EXPECT_FALSE(Field(WallForm::Selected).shown);
  Enter(WallForm::EndStuds[0], "5");
  EXPECT_EQ(Wall(0).ends[0].endStuds, 2);
  Press(WallForm::Cancel);
  EXPECT_EQ(library.walls[group[0]]->ends[0].endStuds, 2);

  Press(WallForm::EditLibrary);
  Enter(WallForm::EndStuds[0], "5");
  EXPECT_FALSE(Enter(WallForm::Name, "Garage"));
  // Enter returns a refusal, since another standard wall has this name.
  EXPECT_TRUE(Enter(WallForm::Name, library.walls[0]->name));
  Press(WallForm::New);
  EXPECT_EQ(Read(WallForm::Name), "Wall 1");
  EXPECT_TRUE(Field(WallForm::InGroup).checked);
  Press(WallForm::Copy);
  EXPECT_EQ(Read(WallForm::Name), "Wall 2");
  Press(WallForm::Delete);
  Enter(WallForm::StandardWall, library.walls[0]->name);
  Press(WallForm::Delete);  // the walls after the deleted one move up
  EXPECT_FALSE(Press(WallForm::Save));
  EXPECT_EQ(saved, 1);
  EXPECT_EQ(library.walls.GetSize(), count);
  EXPECT_EQ(Wall(0).ends[0].endStuds, 5);
  EXPECT_EQ(Wall(0).standardWallName, "Garage");
  EXPECT_EQ(library.walls[Wall(0).standardWall]->name, "Garage");
  EXPECT_EQ(Read(WallForm::StandardWall), "Garage");

  // New walls have the construction of the same standard wall, under its new name.
  EXPECT_EQ(MakeWallModels(library, content.settings.buildingDefaults).exterior.name, "Garage");

  editor.Undo();  // the library stays as it was saved
  FollowDesignGroups(library, content.structure.walls, {});
  EXPECT_EQ(Wall(0).standardWall, -1);
  editor.Redo();
  FollowDesignGroups(library, content.structure.walls, {});
  EXPECT_EQ(library.walls[Wall(0).standardWall]->name, "Garage");

  Press(WallForm::EditLibrary);
  // Deletes standard walls until the program refuses: the last one has to stay.
  while (!Press(WallForm::Delete)) continue;
  EXPECT_EQ(choices.draft->GetLibrary().walls.GetSize(), 1);
  Enter(WallForm::Name, "Last");
  Tick(WallForm::InGroup, true);
  EXPECT_FALSE(Press(WallForm::Save));
  EXPECT_EQ(MakeWallModels(library, {}).exterior.standardWallName, "Last");  // new walls belong to the group "Last"

  editor.Select({.walls = {0}});
  Enter(WallForm::StandardWall, "Last");
  Enter(WallForm::Holddown[0], "HD7");
  std::vector<std::string> told;
  editor.onNotice = [&](const std::string& notice) { told.push_back(notice); };
  Press(WallForm::EditLibrary);
  for (const char* material : {"MSR", "Lumber-soft"}) ASSERT_EQ(Enter(WallForm::StudMaterial, material), std::nullopt);
  EXPECT_EQ(told.size(), 2u);  // two notices: each new stud material has changed other fields, too
  told.clear();
  Enter(WallForm::Type, "Non-wood/Proprietary");
  EXPECT_FALSE(Press(WallForm::Save));
  EXPECT_TRUE(Wall(0).IsProprietary());
  EXPECT_EQ(std::ranges::count(told, LoadText(HolddownsGone)), 1);
}

// If a standard wall is made a design group, the walls with its construction belong to this group.
TEST_P(WallFormTest, AStandardWallBecomesADesignGroup) {
  const std::string name = library.walls[0]->name;
  ASSERT_EQ(library.walls[0]->standardWall, -1);
  Enter(WallForm::StandardWall, name);
  Press(WallForm::EditLibrary);
  Tick(WallForm::InGroup, true);
  EXPECT_FALSE(Press(WallForm::Save));
  EXPECT_EQ(Read(WallForm::StandardWall), name);
  EXPECT_TRUE(*Field(WallForm::InGroup).checked);
  Press(WallForm::EditLibrary);
  Tick(WallForm::InGroup, false);
  EXPECT_FALSE(Press(WallForm::Save));
  EXPECT_EQ(Read(WallForm::StandardWall), name);
  EXPECT_FALSE(*Field(WallForm::InGroup).checked);
}

// Walls that only have the same construction, but are in no group, don't change. A message reports this at once, so
// that the user needn't find out from a report.
TEST_P(WallFormTest, WallsThatDoNotFollowTheirStandardWallAreReported) {
  constexpr int WallsStay = 62180;
  const std::string name = library.walls[0]->name;
  ASSERT_EQ(library.walls[0]->standardWall, -1);
  std::vector<std::string> told;
  editor.onNotice = [&](const std::string& notice) { told.push_back(notice); };
  editor.Select({.walls = {0, 1}});
  Enter(WallForm::StandardWall, name);
  Press(WallForm::EditLibrary);
  Enter(WallForm::StudSpacing, Field(WallForm::StudSpacing).choices->texts.back());
  const float spacing = Wall(0).spacing;
  told.clear();
  EXPECT_FALSE(Press(WallForm::Save));
  EXPECT_EQ(Wall(0).spacing, spacing);
  const auto count = content.structure.walls.MatchIndices([&](const WShearWall& wall) {
    return IsSameDesign(GetConstruction(wall), GetConstruction(Wall(0)), IgnoreInDesign::EndStuds);
  });
  EXPECT_EQ(told, std::vector{FormatNumbered(LoadText(WallsStay), name, Format("%d walls", std::ssize(count)))});
}

// Walls whose construction matches no standard wall may become the first ones of a new group.
TEST_P(WallFormTest, AStandardWallIsMadeFromTheSelectedWalls) {
  const auto count = static_cast<size_t>(library.walls.GetSize());
  Enter(WallForm::EndStuds[0], "3");
  Enter(WallForm::StudSpacing, Field(WallForm::StudSpacing).choices->texts.back());
  Enter(WallForm::EdgeSpacing, Field(WallForm::EdgeSpacing).choices->texts[1]);
  ASSERT_EQ(Read(WallForm::StandardWall), "As entered below");
  Press(WallForm::EditLibrary);
  ASSERT_EQ(user.asked.size(), 1u);
  EXPECT_EQ(Read(WallForm::Name), "Wall 1");
  EXPECT_FALSE(Enter(WallForm::Name, "Garage"));
  Enter(WallForm::EndStuds[0], "4");
  EXPECT_FALSE(Press(WallForm::Save));
  EXPECT_EQ(library.walls.GetSize(), static_cast<int>(count) + 1);
  for (const int wall : {0, 1}) {
    EXPECT_EQ(Wall(wall).standardWallName, "Garage");
    EXPECT_EQ(Wall(wall).ends[0].endStuds, 4);
  }
  EXPECT_EQ(Read(WallForm::StandardWall), "Garage");
  EXPECT_EQ(Wall(2).standardWall, -1);
}

// Without a selection the form shows the construction of new walls, and changes nothing.
TEST_P(WallFormTest, WithoutASelectionTheFormShowsNewWalls) {
  editor.Select({});
  EXPECT_NE(Read(WallForm::Material), "");
  for (const FieldState& field : Describe())
    if (field.choices && field.control != WallForm::StandardWall && field.control != WallForm::Side)
      EXPECT_FALSE(field.enabled) << field.control;
  EXPECT_FALSE(Enter(WallForm::Side, "Interior side"));
  EXPECT_EQ(Read(WallForm::Side), "Interior side");
  EXPECT_FALSE(editor.CanUndo());
}

TEST_P(WallFormTest, AWallIsMovedByEnteringItsPlace) {
  editor.Select({.walls = {0}});
  const float before = Wall(0).GetPlaneCoordinate();
  EXPECT_FALSE(Enter(WallForm::Place, Read(WallForm::Place)));
  EXPECT_FALSE(Enter(WallForm::Place, " "));
  EXPECT_EQ(Wall(0).GetPlaneCoordinate(), before);
  const float place = RoundToIncrement(before + ToInternalLength(24, Imperial, Scale::Inch), 0);
  EXPECT_FALSE(Enter(WallForm::Place, QuantityField{.kind = Quantity::Length}.Write(place)));
  EXPECT_NEAR(Wall(0).GetPlaneCoordinate(), place, ToInternalLength(5, Metric, Scale::Millimetre));
  const int state = editor.GetDrawingState();
  const float hair = ToInternalLength(1, Metric, Scale::Millimetre);  // a distance smaller than the grid of the plan
  const QuantityField exact{.kind = Quantity::Length, .style = {.precision = 4}};
  EXPECT_EQ(Enter(WallForm::Place, exact.Write(place + hair)), "");
  EXPECT_EQ(editor.GetDrawingState(), state);
  editor.Select({});
  EXPECT_FALSE(Field(WallForm::Type).enabled);
  EXPECT_TRUE(Field(WallForm::StandardWall).enabled);  // this field chooses the construction of new walls
}

TEST_P(WallFormTest, ATypedPlaceIsRoundedToTheGridOfThePlan) {
  editor.Select({.walls = {0}});
  const float step = settings.plan.gridSpacing;
  const float low = RoundToIncrement(Wall(0).GetPlaneCoordinate() + 24 * step, step), place = low + 0.4f * step;
  const QuantityField exact{.kind = Quantity::Length, .style = {.precision = 4}};
  for (const auto& [grid, expected] : {std::pair(step, low), {step / 2, low + step / 2}, {0.4f * step, place}}) {
    settings.plan.gridSpacing = grid;
    Enter(WallForm::Place, exact.Write(place));
    EXPECT_NEAR(Wall(0).GetPlaneCoordinate(), expected, 0.02f * step) << grid;
  }
}

// The wall runs from north-west to south-east. Its angle is measured at the
// southern end, counterclockwise from the east.
TEST_P(WallFormTest, ASkewWallTurnsToATypedAngleAndKeepsItWhenItsEndMoves) {
  const SetRevert<ProgramId> program(RunningProgram, ProgramId::ShearWalls);
  const float foot = ToInternalLength(1, Imperial, Scale::Foot);
  content.structure.walls.RemoveAll();
  content.structure.lines.clear();
  const int added = AddWall(content.structure, {10 * foot, 20 * foot}, {20 * foot, 10 * foot});
  editor.Reset();
  editor.Select({.walls = {added}});
  ASSERT_EQ(Wall(added).GetOrientation(), WLineOrientation::Skew);
  const auto measure = [&] { return (Wall(added).GetHighEnd() - Wall(added).GetLowEnd()).GetPlanLength(); };
  const float length = measure();
  const auto getAngle = [&] { return RadiansToDegrees(Wall(added).GetPlanAngle()); };
  EXPECT_EQ(Read(WallForm::Angle), "135");
  for (const char* angle : {"150", "-40"}) {
    EXPECT_EQ(Enter(WallForm::Angle, angle), std::nullopt);
    EXPECT_NEAR(getAngle(), *angle == '-' ? 140 : 150, 0.01);
    EXPECT_NEAR(measure(), length, 0.01f * foot);
    EXPECT_NEAR(Wall(added).GetHighEnd().x, 20 * foot, 0.01f * foot);
  }
  const std::string shorter = IsUS() ? "18" : "5.5";
  EXPECT_EQ(Enter(WallForm::EndX, shorter), std::nullopt);
  EXPECT_NEAR(getAngle(), 140, 0.01);
  EXPECT_NEAR(Wall(added).GetHighEnd().x, IsUS() ? 18 * foot : 5500, 0.01f * foot);
  Tick(WallForm::KeepAngle, false);
  const float y = Wall(added).GetHighEnd().y;
  EXPECT_EQ(Enter(WallForm::EndX, IsUS() ? "19" : "6"), std::nullopt);
  EXPECT_EQ(Wall(added).GetHighEnd().y, y);
}

// If the user makes walls too low for their openings, the openings become lower or are deleted, and the program reports
// this. Without its door, a wall would be stronger than the one that will be built.
TEST_P(WallFormTest, ChangedOpeningsInLowerWallsAreReported) {
  std::vector<std::string> notices;
  editor.onNotice = [&](const std::string& text) { notices.push_back(text); };
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  const auto enterWallHeight = [&](float height) {
    const FieldState field = *FindField(LevelInput.describe(input), BlockForm::WallHeight[0]);
    return LevelInput.apply(input, MakeEntry(field, QuantityField{.kind = Quantity::Length}.Write(inches(height))));
  };
  const auto getOpeningHeight = [&] {
    return Wall(0).openings.empty() ? 0 : Wall(0).openings[0].GetHeight(WHeightOf::Lower) / inches(1);
  };
  EXPECT_FALSE(enterWallHeight(94));
  EXPECT_TRUE(notices.empty());
  WShearWall& wall = *content.structure.walls[0];
  WPoint from = wall.GetBaseLine().GetPointAtShare(0.2f), to = wall.GetBaseLine().GetPointAtShare(0.3f);
  from.z = wall.GetBaseElevation() + inches(80);
  to.z = wall.GetBaseElevation() + inches(40);
  ASSERT_TRUE(wall.AddOpening(from, to, {WOpeningSide(1), WOpeningSide(1)}));
  EXPECT_FALSE(enterWallHeight(90));
  EXPECT_TRUE(notices.empty());
  EXPECT_FALSE(enterWallHeight(60));
  EXPECT_NEAR(getOpeningHeight(), 60 - 3 - 40, 0.1);  // height of the wall, less the plates and the sill
  EXPECT_FALSE(enterWallHeight(40));
  EXPECT_TRUE(Wall(0).openings.empty());
  ASSERT_EQ(notices.size(), 2u);
  EXPECT_NE(notices[0].find(
                "The walls are now too low for these openings, so the openings were made lower: opening 1 of wall "),
            std::string::npos);
  EXPECT_NE(notices[1].find("deleted: opening 1 of wall "), std::string::npos) << notices[1];

  // If the user corrects a mistyped wall height, the opening gets its former height back,
  // even if the wall was changed in between.
  editor.Select({.walls = {0}});
  Enter(WallForm::EndStuds[0], "4");
  EXPECT_FALSE(enterWallHeight(70));
  EXPECT_NEAR(getOpeningHeight(), 70 - 3 - 40, 0.1);
  EXPECT_FALSE(enterWallHeight(94));
  EXPECT_NEAR(getOpeningHeight(), 40, 0.1);
  editor.Undo();
  editor.Undo();
  EXPECT_EQ(getOpeningHeight(), 0);
  EXPECT_FALSE(enterWallHeight(94));
  EXPECT_NEAR(getOpeningHeight(), 40, 0.1);
  // If the user changes the height of the opening itself before correcting the
  // wall height, the opening keeps this height.
  EXPECT_FALSE(enterWallHeight(60));
  editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& changed) -> Refusal {
    EXPECT_TRUE(changed.structure.walls[0]->ChangeOpening(0, WOpeningDimension::Height, inches(12)));
    return {};
  });
  EXPECT_FALSE(enterWallHeight(94));
  EXPECT_NEAR(getOpeningHeight(), 12, 0.1);
  EXPECT_EQ(notices.size(), 3u);
}

TEST_P(WallFormTest, ARigidityIsEnteredPerFootOrMetreOfWall) {
  ASSERT_FALSE(Enter(WallForm::Type, "Non-wood/Proprietary"));
  ASSERT_FALSE(Tick(WallForm::NotDesigned, true));
  ASSERT_FALSE(Enter(WallForm::Deflection[0], "12000"));
  EXPECT_EQ(Field(WallForm::Deflection[0]).unit, IsUS() ? "lbs/in/ft" : "N/mm/m");
  EXPECT_EQ(Read(WallForm::Deflection[0]), "12000");
  // 12000 lbs/in/ft is a rigidity of 1000 lbs/in for each inch of wall, and 12000
  // N/mm/m one of 12 N/mm for each millimetre.
  EXPECT_FLOAT_EQ(Wall(0).proprietary.deflection[0], IsUS() ? 1000 : 12);
}

// A program that doesn't design walls can't leave a choice to the design, so its lists don't offer that. If a file
// leaves such a value open, the form still shows it as open.
TEST_P(WallFormTest, OnlyProgramsThatDesignWallsOfferUnknownValues) {
  editor.Select({.walls = {0}});
  const auto offersOpen = [&](int control) {
    return std::ranges::count(Field(control).choices.value().texts, ZeroText()) > 0;
  };
  constexpr int controls[] = {WallForm::Thickness, WallForm::EdgeSpacing, WallForm::FieldSpacing,
                              WallForm::StudSpacing};
  for (const int control : controls) EXPECT_TRUE(offersOpen(control)) << control;
  if (IsUS()) return;
  const SetRevert braced(RunningProgram, ProgramId::Strutwell);
  WShearWall& wall = *content.structure.walls[0];
  wall.CopyConstruction(WShearWall(0, 2019));
  for (const int control : controls) EXPECT_FALSE(offersOpen(control)) << control;
  wall.sides[0].fastening.edgeSpacing = wall.spacing = 0;
  EXPECT_EQ(Read(WallForm::EdgeSpacing), ZeroText());
  EXPECT_EQ(Read(WallForm::StudSpacing), ZeroText());
}

// A proprietary wall gets the materials of its line, but nothing else.
TEST_P(WallFormTest, AProprietaryWallKeepsItsTypeOnItsShearLine) {
  settings.design.sameMaterials = true;
  editor.Select({.walls = {0}});
  const WLine base = Wall(0).GetBaseLine();
  const int beside = AddWall(content.structure, 1, base.GetPointAtShare(1), base.GetPointAtShare(1.3f), Wall(0));
  const int next = AddWall(content.structure, 1, base.GetPointAtShare(1.3f), base.GetPointAtShare(1.5f), Wall(0));
  for (const int wall : {beside, next}) {
    content.structure.walls[wall]->type = WallType::Proprietary;
    content.structure.walls[wall]->proprietary.capacity = {100, 200};
  }
  UpdateShearLines(content.structure, settings.design);
  ASSERT_EQ(FindLineOfWall(content.structure.lines, 0), FindLineOfWall(content.structure.lines, beside));
  Enter(WallForm::StandardWall, library.walls[0]->name);
  EXPECT_TRUE(Wall(beside).IsProprietary());
  EXPECT_EQ(Wall(beside).proprietary.capacity[1], 200);
  editor.Select({.walls = {next}});
  EXPECT_FALSE(Enter(WallForm::Capacity[1], "50"));
  EXPECT_NE(Wall(next).proprietary.capacity[1], 200);
  EXPECT_EQ(Wall(beside).proprietary.capacity[1], 200);
}

// Without hold-downs at all ends, Canadian walls are at most 3.6 m high. The US limits none of its types.
TEST_P(WallFormTest, HighWallsHaveFewerTypesInCanada) {
  const size_t all = Field(WallForm::Type).choices->texts.size();
  content.structure.walls[1]->SetTopElevation(Wall(1).GetBaseElevation() + ToInternalLength(4, Metric, Scale::Metre));
  EXPECT_EQ(Field(WallForm::Type).choices->texts.size(), IsUS() ? all : 2);
}

TEST_P(WallFormTest, TheChosenShearLineIsShown) {
  const float near = ToInternalLength(20, Imperial, Scale::Inch);
  settings.design.lineTolerance = content.settings.design.lineTolerance = 1.2f * near;
  const WShearWall& first = Wall(0);
  const WPoint away = first.GetOrientation() == WLineOrientation::ConstantX ? WPoint(near, 0) : WPoint(0, near);
  std::vector<int> walls{0};
  for (const float times : {1, 2})
    walls.push_back(
        AddWall(content.structure, 1, first.GetLowEnd() + away * times, first.GetHighEnd() + away * times, Wall(0)));
  UpdateShearLines(content.structure, settings.design);
  for (const int wall : walls) {
    editor.Select({.walls = {wall}});
    EXPECT_EQ(Read(WallForm::Line), "Auto");
    const ChoiceList lines = *Field(WallForm::Line).choices;
    for (size_t i = 1; i < lines.texts.size(); ++i) {
      EXPECT_FALSE(Enter(WallForm::Line, lines.texts[i]));
      EXPECT_EQ(Read(WallForm::Line), content.structure.lines[FindLineOfWall(content.structure.lines, wall)].name);
      EXPECT_FALSE(Enter(WallForm::Line, "Auto"));
    }
  }
}

// If the user replaces gypsum board by panels, the form leaves the size of the nails open. For example, 6d means a
// cooler nail in gypsum board, but a common nail in panels.
TEST_P(WallFormTest, NewFastenersDoNotKeepTheFormerSize) {
  editor.Select({.walls = {0}});
  Enter(WallForm::Material, IsUS() ? "Gypsum wallboard" : "GWB Type X");
  Enter(WallForm::Thickness, IsUS() ? "5/8\"" : "12.5 mm");
  Enter(WallForm::FastenerSize, Field(WallForm::FastenerSize).choices->texts.back());
  ASSERT_GT(Wall(0).sides[0].fastening.size, 0);
  Enter(WallForm::Material, IsUS() ? "Structural sheathing" : "OSB");
  EXPECT_EQ(Wall(0).sides[0].fastening.size, INailing::UnknownSize);
  if (!IsUS()) EXPECT_EQ(Wall(0).sides[0].sheathing.thickness, 12.5f);
}

// Closer nails at the edges alone would not make wallboard stronger.
TEST_P(WallFormTest, WallboardHasTheSameNailSpacingOnAllStuds) {
  if (!IsUS()) return;
  editor.Select({.walls = {0}});
  Enter(WallForm::Material, "Gypsum wallboard");
  Enter(WallForm::Fastener, "Cooler nails");
  for (const char* spacing : {"7\"", "4\"", "7\""}) {
    Enter(WallForm::EdgeSpacing, spacing);
    EXPECT_EQ(Read(WallForm::FieldSpacing), spacing);
  }
}

// The flag for OSB also means staggered lath, which is nearly twice as strong as other lath.
TEST_P(WallFormTest, LathIsNotStaggeredBecauseTheFormerPanelsWereOSB) {
  if (!IsUS()) return;
  editor.Select({.walls = {0}});
  content.structure.walls[0]->interior = WFrameInterior::Interior;
  for (const char* material : {"Structural I", "Gypsum lath & plaster", "Structural I"}) {
    Enter(WallForm::Material, material);
    EXPECT_FALSE(*Field(WallForm::Variant).checked) << material;
    Tick(WallForm::Variant, true);
  }
}

// Canada: a nail that is too thick for the new panel is replaced, also if its
// diameter was set together with its length.
TEST_P(WallFormTest, ThinPanelsHaveThinNails) {
  if (IsUS()) return;
  editor.Select({.walls = {0}});
  Enter(WallForm::Material, "OSB");
  Enter(WallForm::Thickness, "15");
  Enter(WallForm::Fastener, "Power-driven nails");
  Enter(WallForm::FastenerSize, "3\"");
  EXPECT_EQ(Read(WallForm::Diameter), "3.76");
  EXPECT_FALSE(Enter(WallForm::Thickness, "9.5"));
  settings.design.o86Edition = 2014;
  EXPECT_FALSE(Enter(WallForm::Thickness, "11"));
  EXPECT_TRUE(MayHold(Wall(0).sides[0].sheathing, GetFastenerDiameter(Wall(0).sides[0].fastening), 2014));
}

// Canada: choosing a nail's diameter also chooses a length that suits the panel. If the
// present length has this diameter, it stays.
TEST_P(WallFormTest, EveryListedDiameterCanBeChosen) {
  if (IsUS()) return;
  editor.Select({.walls = {0}});
  const ChoiceList panels = *Field(WallForm::Thickness).choices;
  for (const std::string& thickness : panels.texts)
    for (const char* kind : {"Common wire nails", "Spiral nails", "Ring nails"}) {
      Enter(WallForm::Thickness, thickness);
      Enter(WallForm::Fastener, kind);
      const ChoiceList nails = *Field(WallForm::Diameter).choices;
      for (const std::string& diameter : nails.texts) {
        Enter(WallForm::Diameter, diameter);
        EXPECT_EQ(Read(WallForm::Diameter), diameter) << thickness << kind;
      }
    }
  Enter(WallForm::Thickness, "9.5 mm");
  Enter(WallForm::Fastener, "Common wire nails");
  Enter(WallForm::FastenerSize, "2-1/4\"");
  Enter(WallForm::Diameter, "2.87");
  EXPECT_EQ(Read(WallForm::FastenerSize), "2-1/4\"");
}

}  // namespace
