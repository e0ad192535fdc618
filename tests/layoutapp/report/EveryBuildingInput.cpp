// Goes through the forms of blocks, levels, roofs, load generation, new loads and products. Each control has to change
// the design of a house or a line of its report, or is listed here with the reason why it doesn't. The test also finds
// and tries controls that are added to a form later.
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "building/structure/NewWalls.h"
#include "building/structure/TiedownEdits.h"
#include "common/materials/ProductColumns.h"
#include "common/units/Lengths.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/choices/loads/NewLoad.h"
#include "layoutapp/choices/products/HolddownEditor.h"
#include "layoutapp/choices/products/TiedownEditor.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/choices/walls/TiedownDetails.h"
#include "platform/data/Recordset.h"
#include "tests/layoutapp/TolvaneTexts.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"
#include "tests/platform/core/TestFolder.h"

namespace {

using Controls = std::set<int>;

// Returns an entry that differs from the one shown. Nothing for fields that only show something, and for
// the chosen one of several radio buttons.
std::optional<FieldEntry> MakeOtherEntry(const FieldState& field, const Controls& buttons) {
  if (!field.IsOffered()) return {};
  if (field.checked) {
    if (*field.checked && buttons.contains(field.control)) return {};
    return FieldEntry{.control = field.control, .checked = !*field.checked};
  }
  if (field.choices && !field.editable.value_or(false)) {
    const int other = field.choices->selected == 0 ? 1 : 0;
    if (std::ssize(field.choices->texts) <= other) return {};
    return FieldEntry{.control = field.control, .text = field.choices->texts[other], .index = other};
  }
  if (!field.text) return {};
  const double number = std::strtod(field.text->c_str(), nullptr);
  const double other = number == std::floor(number) && number > 1 ? std::floor(0.8 * number) : 0.8 * number;
  return FieldEntry{.control = field.control, .text = Format("%.4g", number == 0 ? 0.5 : other)};
}

class EveryBuildingInput : public testing::TestWithParam<REGION> {
 protected:
  EveryBuildingInput() {
    WHolddown product;
    product.id = 1;
    product.name = "HD";
    product.displacements = {{.capacity = 1e6f, .capacitySPF = 1e6f, .displacement = 2}};
    house_.SetHolddown(product);
    house_.SetWallTypes(WallType::Segmented);
    house_.content.generationPreferences =
        WLoadGenerationPreferences(GenerationInput().settings.buildingDefaults.gravity, /*all=*/false);
    house_.content.generationPreferences.SetAll(true);
    house_.content.generationPreferences.levels = {1, 2};
    settings_.design = house_.settings;
  }

  void Generate(ReportHouse& house) const {
    GenerationInput input;
    input.settings.design = house.settings;
    input.preferences = house.content.generationPreferences;
    WProgress progress;
    const LoadGenerationResult made = GenerateLoads(house.content.structure, input, progress);
    if (made.structure) house.content.structure = *made.structure;
  }
  static std::string Write(const ReportHouse& house) {
    ReportChoice choice;
    choice.settings.format.UnitSystem = DisplayUnitSystem;
    choice.features.tiedowns = true;
    choice.time = 0;
    return Describe(BuildBuildingReport(BuildingReportInput(house.content, house.results, choice)));
  }

  // Applies an entry to a house as a form does, and returns the reason if the form refuses it. If the entry is null,
  // prepares the unchanged house, with which the changed ones are compared.
  using Act = std::function<Refusal(ReportHouse&, const FieldEntry*)>;

  // Enters another value in each control, and checks that the report changes. `silent`: controls that are not tried,
  // since they only choose what is shown or how other entries act, or since other tests cover them.
  void TryEach(const FieldStates& fields, const Controls& silent, const Controls& buttons, const Act& act,
               bool generate = false) {
    ReportHouse first = house_;
    EXPECT_FALSE(act(first, nullptr));
    const std::string undesigned = Write(first);
    if (generate) Generate(first);
    const std::string loaded = Write(first);
    first.Design();
    const std::string designed = Write(first);
    int entries = 0;
    for (const FieldState& field : fields) {
      const auto entry = silent.contains(field.control) ? std::nullopt : MakeOtherEntry(field, buttons);
      if (!entry) continue;
      ReportHouse changed = house_;
      const Refusal refusal = act(changed, &*entry);
      EXPECT_FALSE(refusal) << entry->control << " " << entry->text << ": " << refusal.value_or("");
      // True if the entry changes the report. Most entries change it even before there are loads or a design, so the
      // reports of that stage are compared first.
      const auto changes = [&] {
        if (Write(changed) != undesigned) return true;
        if (generate) Generate(changed);
        if (Write(changed) != loaded) return true;
        changed.Design();
        return Write(changed) != designed;
      };
      EXPECT_TRUE(changes()) << entry->control << " " << entry->text;
      ++entries;
    }
    EXPECT_GT(entries, 0);
  }

  template <class Work>
  auto WithInput(ReportHouse& house, Work work) {
    LayoutEditor editor(house.content);
    editor.Select({.block = 0});
    LayoutInput input{editor, settings_, GetLayoutFeatures()};
    return work(input);
  }
  // Tries the controls of a form that changes the building. Loads are then generated from the building.
  template <class Describe, class Apply>
  void TryForm(Describe describe, const Controls& silent, const Controls& buttons, Apply apply) {
    const auto act = [&](ReportHouse& house, const FieldEntry* entry) {
      return WithInput(house, [&](LayoutInput& input) { return entry ? apply(input, *entry) : Refusal(); });
    };
    TryEach(WithInput(house_, [&](LayoutInput& input) { return describe(input); }), silent, buttons, act, true);
  }

  Country country_{GetParam()};
  TolvaneTexts texts_;
  LayoutSettings settings_;
  ReportHouse house_;
};
INSTANTIATE_TEST_SUITE_P(Countries, EveryBuildingInput, testing::Values(REGION::USA, REGION::Canada));

TEST_P(EveryBuildingInput, OfBlocksAndLevelsChangesTheReport) {
  using namespace BlockForm;
  // These controls have no effect on the report: names, units, and values that follow from other entries. The first
  // block can't be moved either, since it has to stay next to the second one.
  Controls silent{Name, Levels, OriginX, WidthX, HeightUnit, DepthUnit, ShrinkageUnit, BoltUnit, ElevationUnit};
  silent.insert(std::begin(Caption), std::end(Caption));
  silent.insert(std::begin(Elevation), std::end(Elevation));
  for (const LayoutSubject* subject : {&BlockInput, &LevelInput, &DiaphragmInput})
    TryForm(subject->describe, silent, {}, subject->apply);
}

TEST_P(EveryBuildingInput, OfRoofsChangesTheReport) {
  const auto alone = [](const LayoutInput& input) {
    input.editor.SetRoofChoices({.sameSlopes = false, .sameOppositeSlopes = false});
  };
  const Controls silent{
      RoofForm::Block,  RoofForm::Levels, RoofForm::MatchOverhangs, RoofForm::SameSlopes, RoofForm::SameOppositeSlopes,
      BlockForm::WidthX};
  const Controls buttons{RoofForm::AlongX,           RoofForm::AlongY,          RoofForm::FirstEndType[0],
                         RoofForm::FirstEndType[1],  RoofForm::FirstEndType[2], RoofForm::SecondEndType[0],
                         RoofForm::SecondEndType[1], RoofForm::SecondEndType[2]};
  TryForm(
      [&](const LayoutInput& input) {
        alone(input);
        return RoofInput.describe(input);
      },
      silent, buttons,
      [&](LayoutInput& input, const FieldEntry& entry) {
        alone(input);
        return RoofInput.apply(input, entry);
      });
}

TEST_P(EveryBuildingInput, OfLoadGenerationChangesTheReport) {
  WStructure& structure = house_.content.structure;
  const WShearWall& outer = *structure.walls[0];
  const WPoint middle = outer.GetBaseLine().GetMidPoint();
  WShearWall model;
  model.CopyConstruction(outer);
  const float near = Inches(120), far = Inches(240);
  const bool alongX = outer.GetOrientation() == WLineOrientation::ConstantY;
  const WPoint from(near, near, middle.z), to(alongX ? far : near, alongX ? near : far, middle.z);
  model.interior = WFrameInterior::Interior;
  AddWall(structure, 1, from, to, model);
  UpdateShearLines(structure, house_.settings);
  for (WShearWall* wall : structure.walls) wall->lineLoad = 5;
  GenerationChoices choices;
  // No roof of this house runs into another one, so this control changes nothing.
  TryForm(DescribeGeneration, {GenerationForm::UncoveredRoofs}, {GenerationForm::LineLoads, GenerationForm::AreaLoads},
          [&](LayoutInput& input, const FieldEntry& entry) { return ApplyGeneration(input, choices, entry); });
}

TEST_P(EveryBuildingInput, OfNewLoadsChangesTheReport) {
  house_.GenerateAll();
  Controls buttons(std::begin(NewLoadForm::Type), std::end(NewLoadForm::Type));
  buttons.insert(std::begin(NewLoadForm::Distribution), std::end(NewLoadForm::Distribution));
  for (const int type : NewLoadForm::Type) {
    SCOPED_TRACE(type);
    // Fills in values that a new load still lacks.
    const auto complete = [](const LayoutInput& input, NewLoad& load) {
      for (const auto& [control, text] : {std::pair(LoadForm::StartMagnitude, "2"), {LoadForm::TributaryWidth, "3"}}) {
        const FieldStates fields = load.Describe(input);
        const FieldState& field = *FindField(fields, control);
        if (field.IsOffered() && std::strtod(field.text->c_str(), nullptr) == 0)
          EXPECT_FALSE(load.Apply(input, {.control = control, .text = text}));
      }
    };
    const auto begin = [&](const LayoutInput& input) {
      NewLoad load(input, nullptr);
      EXPECT_FALSE(load.Apply(input, {.control = type, .checked = true}));
      complete(input, load);
      return load;
    };
    const FieldStates fields = WithInput(house_, [&](LayoutInput& input) { return begin(input).Describe(input); });
    // A load can act on a wall only if that wall is selected in the plan.
    TryEach(fields, {NewLoadForm::Source}, buttons, [&](ReportHouse& house, const FieldEntry* entry) {
      return WithInput(house, [&](LayoutInput& input) {
        NewLoad load = begin(input);
        if (Refusal refusal = entry ? load.Apply(input, *entry) : Refusal()) return refusal;
        complete(input, load);
        return load.Add(input);
      });
    });
  }
}

// --- Tests of the forms for hold-downs and tie-down rods ---

class EveryProductInput : public EveryBuildingInput {
 protected:
  EveryProductInput() {
    CDatabase database(path_, CDatabase::Create::Yes);
    for (const ProductTable& table : GetProductTables()) database.ExecuteSQL(MakeCreateStatement(table));
    house_.holddown.id = -1;
    house_.holddown.id = file_.Save(house_.holddown);
    house_.GenerateAll();
  }
  HolddownProducts Read() {
    return file_.Read([](const std::string& text) { ADD_FAILURE() << text; });
  }
  static float Pounds(float force) { return ToInternalForce(force, Imperial, Scale::Pound); }

  const TestFolder folder_;
  const std::string path_ = folder_ / "Holddowns.db";
  ProductDatabase file_{path_, ""};
};
INSTANTIATE_TEST_SUITE_P(Countries, EveryProductInput, testing::Values(REGION::USA, REGION::Canada));

TEST_P(EveryProductInput, OfHolddownsChangesTheReport) {
  using namespace ProductForm;
  // The studs of level 1 are of another species, since the hold-down has capacities for two species.
  for (WShearWall* wall : house_.content.structure.walls)
    if (wall->level == 1) wall->studModel.SetSpecies("D.Fir-L");
  WHolddown product = house_.holddown;
  product.anchor = HolddownAnchor::Bolt;
  product.boltDiameter = Inches(0.625f);
  product.boltMaximumLength = Inches(5);
  product.boltCentreLine = Inches(1);
  product.fastenerDiameter = Inches(0.25f);
  product.fastenerCount = 2;
  product.displacements = {{.studWidth = Inches(1),
                            .studDepth = Inches(3),
                            .capacity = Pounds(9000),
                            .capacitySPF = Pounds(8000),
                            .displacement = Inches(0.1f),
                            .displacementAtStrength = Inches(0.14f)}};
  file_.Save(product);
  const auto act = [&](ReportHouse& house, const FieldEntry* entry) {
    file_.Save(product);
    HolddownEditor editor(file_, Read());
    if (Refusal refusal = entry ? editor.Apply(*entry) : Refusal()) return refusal;
    EXPECT_EQ(editor.GetFault(), "");
    house.SetHolddown(editor.GetProducts().holddowns.front());
    return Refusal();
  };
  // These controls have no effect on the report: the short name is shown in lists only, and the size of the post only
  // selects a row of the table of displacements.
  const Controls silent{Holddowns, Default, Posts, Status, ShortName, PostDepth, PostWidth};
  TryEach(HolddownEditor(file_, Read()).Describe(), silent, {NoBolt, HasBolt, Bolts, Nails}, act);
}

// A house with tie-down rods at the ends of all walls.
class EveryTiedownInput : public EveryProductInput {
 protected:
  EveryTiedownInput() {
    WTiedownComponents tiedown;
    tiedown.id = -1;
    tiedown.name = "Rod of 5/8";
    tiedown.takeupDevice = {.modelNumber = "T1",
                            .minRodDiameter = Inches(0.5f),
                            .maxRodDiameter = Inches(0.75f),
                            .maxShrinkageCompensation = Inches(1),
                            .allowableLoad = Pounds(9000),
                            .seatingIncrement = Inches(0.02f),
                            .deflection = Inches(0.03f)};
    tiedown.rod = {.modelNumber = "R5", .rodDiameter = Inches(0.625f), .tensionCapacity = Pounds(6500)};
    tiedown.bearingPlate = {.modelNumber = "P3",
                            .width = Inches(3),
                            .length = Inches(3),
                            .thickness = Inches(0.5f),
                            .holeDiameter = Inches(0.6875f),
                            .allowableLoadDF = Pounds(5600),
                            .allowableLoadSP = Pounds(5000),
                            .allowableLoadHF = Pounds(3600),
                            .allowableLoadSPF = Pounds(3800)};
    const int device = file_.Save({.component = tiedown.takeupDevice}), rod = file_.Save({.component = tiedown.rod}),
              plate = file_.Save({.component = tiedown.bearingPlate});
    tiedown.id = file_.Save(tiedown, device, rod, plate);
    file_.SetDefaultTiedown(tiedown.id);
    for (WShearWall* wall : house_.content.structure.walls) wall->openings.clear();
    Hold(house_, tiedown);
  }
  static void Hold(ReportHouse& house, const WTiedownComponents& tiedown) {
    house.content.structure.tiedownComponents = {tiedown};
    for (WShearWall* wall : house.content.structure.walls)
      for (WOpeningSide& end : wall->ends) {
        end.restraint = EndRestraint::Tiedown;
        end.tiedownComponents = tiedown.id;
      }
    UpdateShearLines(house.content.structure, house.settings);
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, EveryTiedownInput, testing::Values(REGION::USA, REGION::Canada));

TEST_P(EveryTiedownInput, OfRodsChangesTheReport) {
  using namespace TiedownDetailsForm;
  WStructure& structure = house_.content.structure;
  for (const int level : {1, 2}) {
    const auto wall = std::ranges::find_if(structure.walls, [&](const WShearWall* each) {
      return each->level == level && FindTiedown(structure, each->ends[0], level);
    });
    ASSERT_NE(wall, structure.walls.end());
    const TiedownEdit edit = *FindTiedown(structure, (*wall)->ends[0], level);
    TryEach(TiedownDetails(structure, edit).Describe(),
            {CopyToFloors, AlignFloors, LeaveFloors, Adjust, CheckOnly, LeaveRod}, {},
            [&](ReportHouse& house, const FieldEntry* entry) {
              TiedownDetails details(house.content.structure, edit);
              Refusal refusal = entry ? details.Apply(*entry) : Refusal();
              EditTiedown(house.content.structure, details.GetEdit(), settings_.design, settings_.holddowns.alignment);
              return refusal;
            });
  }
}

TEST_P(EveryTiedownInput, OfTiedownProductsChangesTheReport) {
  using namespace TiedownForm;
  const HolddownProducts before = Read();
  // These controls have no effect on the report: they decide which parts fit together, or are names for drawings.
  Controls silent{Tiedowns, ShortName, Default, Device, Rod, Plate, Status, Devices, ChecksPlates, Rods, Plates};
  for (const int first : {FirstOfDevice, FirstOfRod, FirstOfPlate}) silent.insert(first + 11);
  for (const int size : {0, 1, 2, 3, 4}) silent.insert(FirstOfDevice + size);
  for (const int size : {0, 1, 2, 3}) silent.insert(FirstOfPlate + size);
  // The bearing plate has a capacity for each wood species. All walls are of one
  // species, so only one of these capacities counts.
  for (const int size : {4, 5, 6}) silent.insert(FirstOfPlate + size);
  TryEach(TiedownEditor(file_, before).Describe(), silent, {}, [&](ReportHouse& house, const FieldEntry* entry) {
    TiedownEditor editor(file_, before);
    Refusal refusal = entry ? editor.Apply(*entry) : Refusal();
    Hold(house, editor.GetProducts().tiedowns.front());
    return refusal;
  });
}

}  // namespace
