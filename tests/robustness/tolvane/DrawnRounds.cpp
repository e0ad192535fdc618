// Buildings that are drawn, designed, undone and opened again without a window: many in the time of one that has one.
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
#include "tests/robustness/tolvane/RandomBuilder.h"

namespace {

class TolvaneWithoutWindow : public OXRApp {
 public:
  ProgramId GetProgramId() const override { return ProgramId::Tolvane; }
  int GetMainMenuId() const override { return LayoutText::ProgramTitle; }
  std::string_view GetPartnerProgram() const override { return "membrix"; }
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

  // After a few changes the loads still hold, or the design says that they don't.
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

  // What can be read of a damaged file is as good as any other building.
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
    WorkOn(content, round, {.gestures = int(round.Below(10)), .stretches = 2});
  }

 private:
  struct Work {
    int gestures, stretches;
  };
  void WorkOn(LayoutContent& content, Round& round, Work work) {
    LayoutEditor editor(content);
    editor.getWallModels = [&] { return workspace_->MakeWallModels(content); };
    editor.getFramingModels = [&] { return workspace_->MakeFramingModels(); };
    RandomBuilder user(editor, *workspace_, round);
    for (; work.stretches > 0; --work.stretches) {
      user.Work(work.gestures);
      user.GenerateAndDesign();
    }
    user.SaveAndOpen();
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
TEST_P(Drawn, DamagedBuildings) {
  RunRounds(4, [] { return std::bind_front(&DrawnRounds::WorkOnDamaged, std::make_shared<DrawnRounds>(GetParam())); });
}

}  // namespace
