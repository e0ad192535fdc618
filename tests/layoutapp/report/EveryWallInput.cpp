// Goes through the controls of the wall form. Each has to change the design of a house or a line of its report, or is
// listed here with the reason why it doesn't. A new control fails this test until it is listed.
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "layoutapp/choices/walls/WallInput.h"
#include "tests/layoutapp/report/EveryInput.h"

namespace {

// These controls choose what is shown, open something, or change the library of standard walls.
const std::set<int> OnlyChoose{
    WallForm::Selected,         WallForm::Names,        WallForm::Construction, WallForm::Side,
    WallForm::Details,          WallForm::StandardWall, WallForm::EditLibrary,  WallForm::Library,
    WallForm::Proprietary,      WallForm::Name,         WallForm::New,          WallForm::Copy,
    WallForm::Delete,           WallForm::Save,         WallForm::Cancel,       WallForm::InGroup,
    WallForm::DeflectionCaption};
// The tests of shear lines, of moved walls and of the form cover these controls.
const std::set<int> TestedElsewhere{WallForm::Line, WallForm::Start, WallForm::End, WallForm::LoadsWholeLine};
const std::set<int> OfTiedowns{WallForm::RestraintKind[0], WallForm::RestraintKind[1], WallForm::RodDetails[0],
                               WallForm::RodDetails[1]};

struct Entry {
  int control;
  const char* text;  // what is entered; "+" ticks a box, "-" clears it
};
struct Input {
  Entry change;
  std::vector<Entry> given{};  // entries made first, since `change` has no effect without them
};

constexpr Entry Bought{WallForm::Type, "Non-wood/Proprietary"}, Resists{WallForm::Capacity[0], "9000"},
    ResistsQuake{WallForm::Capacity[1], "9000"};

const std::vector<Input> InBoth{
    {{WallForm::DeadLoad, "3"}},
    {{WallForm::Type, "Non-shearwall"}},
    {{WallForm::Blocked, "-"}},
    {{WallForm::Orientation, "Vertical"}},
    {{WallForm::EndStuds[0], "4"}},
    {{WallForm::EndStuds[1], "4"}},
    {{WallForm::Holddown[0], "HD7"}},
    {{WallForm::Holddown[1], "None"}},
    {{WallForm::ThroughFloor[0], "+"}},
    {{WallForm::ThroughFloor[1], "+"}},
    {{WallForm::OpeningsFollow, "+"}, {{WallForm::OpeningsFollow, "-"}, {WallForm::Holddown[0], "HD7"}}},
    {{WallForm::NotDesigned, "+"}, {Bought, Resists}},
    {Resists, {Bought}},
    {ResistsQuake, {Bought}},
    {{WallForm::Deflection[0], "0.5"}, {Bought, Resists}},
    {{WallForm::Deflection[1], "0.5"}, {Bought, ResistsQuake}},
    {{WallForm::StudSpecies, "Hem-Fir"}},
};
const std::vector<Input> US{
    {{WallForm::Place, "29.5"}},
    {{WallForm::StudGrade, "No.3"}},
    {{WallForm::Material, "Structural sheathing"}},
    {{WallForm::Thickness, "15/32\""}},
    {{WallForm::SpanRating, "24/0"}, {{WallForm::Thickness, "15/32\""}}},
    {{WallForm::Plies, "5"}},
    {{WallForm::Variant, "+"}},
    {{WallForm::Underlay, "1/2\""}},
    {{WallForm::Fastener, "Galv. box nails"}},
    {{WallForm::FastenerSize, "10d (0.148\" x 3\")"}},
    {{WallForm::RingShank, "+"}, {{WallForm::Type, "Non-shearwall"}}},
    {{WallForm::EdgeSpacing, "3\""}},
    {{WallForm::FieldSpacing, "6\""}},
    {{WallForm::StudMaterial, "MSR"}},
    {{WallForm::StudWidth, "3"}},
    {{WallForm::StudDepth, "4"}},
    {{WallForm::StudSpacing, "24\""}},
};
const std::vector<Input> Canada{
    {{WallForm::Place, "9"}},
    {{WallForm::StudGrade, "No.3/Stud"}},
    {{WallForm::Material, "CS Plywood"}},
    {{WallForm::Thickness, "18.5 mm"}},
    {{WallForm::Plies, "4"}, {{WallForm::Thickness, "12.5 mm"}}},
    {{WallForm::Underlay, "12.7 mm"}},
    {{WallForm::Fastener, "Common wire nails"}},
    {{WallForm::FastenerSize, "3\""}},
    {{WallForm::Diameter, "3.05"}, {{WallForm::FastenerSize, "3\""}}},
    {{WallForm::EdgeSpacing, "75 mm"}},
    {{WallForm::FieldSpacing, "150 mm"}},
    {{WallForm::StudMaterial, "MSR"}},
    {{WallForm::StudWidth, "64"}},
    {{WallForm::StudDepth, "89"}},
    {{WallForm::StudSpacing, "600 mm"}},
};

class EveryWallInput : public EveryInput {
 protected:
  // Returns the report of the house after these entries for one of its walls, which has an opening.
  std::string Print(const std::vector<Entry>& entries) {
    ReportHouse house;
    for (WShearWall* wall : house.content.structure.walls) wall->type = WallType::Segmented;
    const bool bought = !entries.empty() && entries.front().control == WallForm::Type;
    if (bought) house.content.structure.walls[0]->openings.clear();
    LayoutEditor editor(house.content);
    editor.Select({.walls = {0}});
    LayoutInput input{editor, settings_, GetLayoutFeatures()};
    WallFormChoices choices;
    for (const Entry& entry : entries) {
      const FieldEntry entered = Enter(DescribeWalls(input, choices), entry.control, entry.text);
      const Refusal refusal = ApplyWalls(input, choices, entered);
      EXPECT_FALSE(refusal) << entry.control << ": " << refusal.value_or("");
    }
    return EveryInput::Print(house);
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, EveryWallInput, testing::Values(REGION::USA, REGION::Canada));

TEST_P(EveryWallInput, ChangesTheReport) {
  std::vector<Input> inputs = GetParam() == REGION::USA ? US : Canada;
  inputs.insert(inputs.end(), InBoth.begin(), InBoth.end());
  std::set<int> tested;
  std::map<std::vector<std::string>, std::string> before;
  for (const Input& input : inputs) {
    std::vector<std::string> key;
    for (const Entry& given : input.given) key.push_back(std::to_string(given.control) + given.text);
    if (!before.contains(key)) before[key] = Print(input.given);
    std::vector<Entry> entries = input.given;
    entries.push_back(input.change);
    EXPECT_TRUE(Print(entries) != before[key]) << input.change.control << ": " << input.change.text;
    tested.insert(input.change.control);
  }
  ReportHouse house;
  LayoutEditor editor(house.content);
  editor.Select({.walls = {0}});
  for (const FieldState& field : DescribeWalls({editor, settings_, GetLayoutFeatures()}, {})) {
    const bool isCountrys =
        field.shown || (field.control != WallForm::Diameter && field.control != WallForm::Variant &&
                        field.control != WallForm::RingShank && field.control != WallForm::SpanRating);
    const bool ofOtherPrograms = field.control == WallForm::EndXRow || field.control == WallForm::EndX ||
                                 field.control == WallForm::Angle || field.control == WallForm::KeepAngle ||
                                 field.control == WallForm::Bracing;
    if (isCountrys && !ofOtherPrograms && !OnlyChoose.contains(field.control) &&
        !TestedElsewhere.contains(field.control) && !OfTiedowns.contains(field.control))
      EXPECT_TRUE(tested.contains(field.control)) << field.control;
  }
}

}  // namespace
