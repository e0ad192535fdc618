// Draws, designs, undoes and reopens buildings without a window, which is much faster than with one.
#include "common/app/OXRApp.h"
#include "common/units/RegionScope.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/files/OpenBuilding.h"
#include "member/model/ModelMembers.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "tests/Folders.h"
#include "tests/robustness/Mutator.h"
#include "tests/robustness/ProgramInRounds.h"
#include "tests/robustness/RandomEntry.h"
#include "tests/robustness/tolvane/RandomBuilder.h"
#include "tests/robustness/tolvane/ThereAndBack.h"

namespace {

class TolvaneWithoutWindow : public OXRApp {
 public:
  ProgramId GetProgramId() const override { return ProgramId::Tolvane; }
  int GetMainMenuId() const override { return LayoutText::ProgramTitle; }
  std::string_view GetPartnerProgram() const override { return "membrix"; }
};

// The form for one wall of a building.
class OneWall {
 public:
  OneWall(LayoutContent building, int wall, LayoutWorkspace& workspace)
      : wall_(wall), workspace_(workspace), content_(std::move(building)) {
    editor_.getWallModels = [this] { return workspace_.MakeWallModels(content_); };
    form_.library = &workspace.standardWalls;
    form_.products = &workspace.GetProducts();
    editor_.SetAction(LayoutAction::Walls);
    editor_.Select({.walls = {wall}});
  }

  void EnterAnything(Round& round) {
    const auto entry = PickEntry(TakeInputs(Describe(), {"tolvane/forms/walls"}), round);
    // Forms show typed thicknesses only to 1/32 in or 0.1 mm, so they couldn't be typed again exactly.
    const bool rounded = entry && (entry->control == WallForm::Thickness || entry->control == WallForm::StudWidth);
    if (entry && (!rounded || entry->index >= 0)) Enter(*entry);
  }
  // Enters what the form of `model` shows. Returns true if the form of this wall then shows the same.
  bool EnterAll(OneWall& model) {
    constexpr int Passes = 6;
    for (int pass = 0; pass < Passes; ++pass) {
      bool same = true;
      for (const WallSideShown side : {WallSideShown::Both, WallSideShown::Exterior, WallSideShown::Interior}) {
        form_.side = model.form_.side = side;
        for (const FieldState& field : model.Describe()) same &= !field.IsOffered() || field.mixed || TakeOver(field);
      }
      if (same) return true;
    }
    return false;
  }

  const WShearWall& GetWall() const { return *content_.structure.walls[wall_]; }
  const LayoutContent& GetBuilding() const { return content_; }

 private:
  template <class Work>
  auto InForm(const Work& work) {
    const LayoutSettings settings = SettingsFor(workspace_.settings, content_.settings);
    const AppliedSettings applied(settings);
    LayoutInput input{editor_, settings, GetLayoutFeatures()};
    return work(input);
  }
  // Returns the fields of the form, without those for the wall's position.
  FieldStates Describe() {
    using namespace WallForm;
    constexpr int elsewhere[] = {Place, Start, End, Line, EditLibrary, Names, Name, WallForm::Side};
    FieldStates fields = InForm([&](LayoutInput& input) { return DescribeWalls(input, form_); });
    std::erase_if(fields, [&](const FieldState& field) {
      return std::ranges::count(elsewhere, field.control) > 0 || !(field.text || field.choices || field.checked);
    });
    return fields;
  }
  void Enter(const FieldEntry& entry) {
    InForm([&](LayoutInput& input) { return ApplyWalls(input, form_, entry); });
  }
  bool TakeOver(const FieldState& field) {
    const FieldStates fields = Describe();
    const FieldState* now = FindField(fields, field.control);
    if (now && now->GetText() == field.GetText() && now->checked == field.checked) return true;
    if (!now || !now->IsOffered()) return false;
    TellStep(Format("retype '%s' in %d, which shows '%s'", field.GetText(), field.control, now->GetText()));
    FieldEntry entry = MakeEntry(*now, field.GetText());
    entry.checked = field.checked.value_or(false);
    if (entry.index >= 0 || now->text || now->checked) Enter(entry);
    return false;
  }

  const int wall_;
  LayoutWorkspace& workspace_;
  LayoutContent content_;
  LayoutEditor editor_{content_};
  WallFormChoices form_;
};

class DrawnRounds {
 public:
  explicit DrawnRounds(REGION region) : region_(region) {
    if (!app_.InitInstance(SuiteBuild{region})) throw SuiteError("The program did not start");
    workspace_ = LayoutWorkspace::Start(app_);
    settings_ = workspace_->settings;
    standardWalls_ = workspace_->standardWalls;
  }

  void Draw(Round& round) {
    StartAfresh(round.Below(4) > 0 ? ProgramId::Tolvane : round.Pick(OtherPrograms));
    LayoutContent content = workspace_->MakeNewContent();
    if (round.Below(5) == 0 && RunningProgram == ProgramId::Tolvane) content = OpenExample();
    WorkOn(content, round, {.gestures = 40, .stretches = 4});
  }

  // Changes a building that has loads. Afterwards, the loads must still be right, or
  // the design must report that they aren't.
  void ChangeLoaded(Round& round) {
    StartAfresh(ProgramId::Tolvane);
    LayoutContent content = OpenExample();
    LayoutEditor editor(content);
    editor.getWallModels = [&] { return workspace_->MakeWallModels(content); };
    editor.getFramingModels = [&] { return workspace_->MakeFramingModels(); };
    RandomBuilder user(editor, *workspace_, round);
    for (int stretch = 0; stretch < 5; ++stretch) {
      user.GenerateAndDesign();
      for (int gestures = 0; gestures < 4; ++gestures) {
        user.Work(2);
        user.CompareLoads();
      }
    }
  }

  // Enters the values from the form of one wall into a wall with a different history. The results must be the same,
  // because only the values that the form shows may matter.
  void RetypeWall(Round& round) {
    StartAfresh(ProgramId::Tolvane);
    const LayoutContent example = OpenExample();
    const int wall = int(round.Below(size_t(example.structure.walls.GetSize())));
    OneWall entered(example, wall, *workspace_), retyped(example, wall, *workspace_);
    for (int entries = 0; entries < 14; ++entries) entered.EnterAnything(round);
    TellStep("retype");
    if (!retyped.EnterAll(entered)) return CountOutcome("not retyped");
    LayoutContent other = entered.GetBuilding();
    WShearWall& replaced = *other.structure.walls[wall];
    const WOpeningArray openings = replaced.openings;  // openings have a separate form
    replaced = retyped.GetWall();
    replaced.openings = openings;
    ExpectSameResults(entered.GetBuilding(), other, *workspace_, "retyped");
    CountOutcome("retyped");
  }

  // Changes values in the forms of a building and changes them back. The building must then be the same as before.
  void ChangeThereAndBack(Round& round) {
    StartAfresh(ProgramId::Tolvane);
    LayoutContent content = OpenExample();
    {
      LayoutEditor editor(content);
      editor.getWallModels = [&] { return workspace_->MakeWallModels(content); };
      editor.getFramingModels = [&] { return workspace_->MakeFramingModels(); };
      RandomBuilder user(editor, *workspace_, round);
      user.Work(int(round.Below(3)) * 8);
      user.GenerateAndDesign();
    }
    EnterThereAndBack(content, *workspace_, round, 12);
  }

  // Damages the file of a building. If the file can still be read, the building must work like any other.
  void WorkOnDamaged(Round& round) {
    StartAfresh(ProgramId::Tolvane);
    const std::string path = JoinPath(round.folder, IsUSA() ? "Damaged.qswu" : "Damaged.qswc");
    WriteLayoutFile(path, OpenExample());
    SaveFile(path, MutateBinary(ReadFile(path), round));
    LayoutContent content;
    try {
      content = OpenBuilding(path, *workspace_).content;
    } catch (const SuiteError&) {
      return CountOutcome("refused");
    }
    CountOutcome("accepted");
    WorkOn(content, round, {.gestures = int(round.Below(10)), .stretches = 2, .damaged = true});
  }

 private:
  struct Work {
    int gestures, stretches;
    bool damaged = false;
  };
  // True if the building can be saved. A damaged file may have values that no file may
  // contain, and then saving fails with a message.
  static bool CanBeSaved(const LayoutContent& content, const Round& round) {
    TellStep("save what was damaged");
    try {
      WriteLayoutFile(JoinPath(round.folder, IsUSA() ? "Tried.qswu" : "Tried.qswc"), content);
      return true;
    } catch (const SuiteError&) {
      CountOutcome("not to be saved");
      return false;
    }
  }
  void WorkOn(LayoutContent& content, Round& round, Work work) {
    ChooseFormats(workspace_->settings.format, round);
    content.settings.format = workspace_->settings.format;  // only the unit system affects the building
    if (round.Below(3) == 0) content.settings.format.UnitSystem = IsUSA() ? Metric : Imperial;
    LayoutEditor editor(content);
    editor.getWallModels = [&] { return workspace_->MakeWallModels(content); };
    editor.getFramingModels = [&] { return workspace_->MakeFramingModels(); };
    RandomBuilder user(editor, *workspace_, round);
    for (; work.stretches > 0; --work.stretches) {
      user.Work(work.gestures);
      user.GenerateAndDesign();
    }
    if (!work.damaged || CanBeSaved(content, round)) user.SaveAndOpen();
  }

  LayoutContent OpenExample() const {
    return OpenBuilding(SourcePath("examples/tolvane/house-") + (IsUSA() ? "usa.qswu" : "canada.qswc"), *workspace_)
        .content;
  }

  static constexpr ProgramId OtherPrograms[] = {ProgramId::ShearWalls, ProgramId::Pavrel, ProgramId::Strutwell};

  void StartAfresh(ProgramId program) {
    RunningProgram = program;
    TellStep(Format("program %d", int(program)));
    workspace_->settings = program == ProgramId::Tolvane ? settings_ : LayoutSettings();
    workspace_->settings.Apply();
    workspace_->standardWalls = standardWalls_;
    workspace_->standardJoistArea = CurrentStandardBeamIndex = CurrentStandardColumnIndex = 0;
    workspace_->beamAngle = {.kept = true};
    workspace_->areaAngle = {};
  }

  const REGION region_;
  const RegionScope scope_{region_};
  AgreeingUser user_;
  TolvaneWithoutWindow app_;
  std::unique_ptr<LayoutWorkspace> workspace_;
  LayoutSettings settings_;
  StandardWalls standardWalls_;
};

using Drawn = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, Drawn, EachCountry, NameCountry);
TEST_P(Drawn, Buildings) {
  RunRounds(4, [] { return std::bind_front(&DrawnRounds::Draw, std::make_shared<DrawnRounds>(GetParam())); });
}
TEST_P(Drawn, LoadsOfChanged) {
  RunRounds(1, [] { return std::bind_front(&DrawnRounds::ChangeLoaded, std::make_shared<DrawnRounds>(GetParam())); });
}
TEST_P(Drawn, RetypedWalls) {
  RunRounds(4, [] { return std::bind_front(&DrawnRounds::RetypeWall, std::make_shared<DrawnRounds>(GetParam())); });
}
TEST_P(Drawn, ThereAndBack) {
  RunRounds(
      2, [] { return std::bind_front(&DrawnRounds::ChangeThereAndBack, std::make_shared<DrawnRounds>(GetParam())); });
}
TEST_P(Drawn, DamagedBuildings) {
  RunRounds(4, [] { return std::bind_front(&DrawnRounds::WorkOnDamaged, std::make_shared<DrawnRounds>(GetParam())); });
}

}  // namespace
