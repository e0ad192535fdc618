// Tests Tabwright with damaged databases, with a random user, and by killing it while it saves.
#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightView.h"
#include "platform/core/Path.h"
#include "platform/ui/Controls.h"
#include "tests/robustness/Mutator.h"
#include "tests/robustness/ProgramInRounds.h"

namespace {

constexpr int CopyCommand = 32780, ViewCommand = 32776, ModifyCommand = 32769;

class TabwrightRounds : ProgramInRounds<CTabwrightApp> {
 public:
  TabwrightRounds(REGION region, MessageBoxes boxes) : ProgramInRounds(region, boxes) { StartAfresh(); }

  void DamageDatabase(Round& round) {
    const std::string installed = round.Pick(ListFiles(Folder(), "*.ox?"));
    TellStep(installed);
    const std::string path = round.Write("Own" + GetExtension(installed), MutateBinary(ReadFile(installed), round));
    Doc().CloseDatabase();
    Window().Run([&] { View().OpenFile(path); });
    CountOutcome(Doc().databaseOpen ? "accepted" : "refused");
    if (!Doc().databaseOpen) return;
    for (const DBDialog::List list : {DBDialog::Species, DBDialog::Grades, DBDialog::Sections}) ShowRecord(list, round);
    Look();
    TellStep("save");
    TellFailures([&] {
      Doc().Write(path);
      CountOutcome("saved");
    });
  }

  void Work(Round& round) {
    if (const AgreeingUser meanwhile; round.Below(4) > 0) OpenCopy(round);
    WorkAtRandom(round, [&] { SaveAndOpen(round); });
  }

  // Damages the lists of active databases, which other programs also read.
  void DamageLists(Round& round) {
    StartAfresh();
    Profile& lists = app->GetProfile();
    lists.Save();
    const std::string path = lists.GetPath();
    app.reset();
    for (int change = 0; change < 4; ++change) SaveFile(path, MutateText(ReadFile(path), round));
    if (!Start()) return CountOutcome("refused");
    CountOutcome("accepted");
    OpenCopy(round);
    ShowRecord(DBDialog::Species, round);
    Look();
  }

  void KillWhileSaving(Round& round) { SaveAll(Trouble::Kills, round); }
  void SaveOnFullDisk(Round& round) { SaveAll(Trouble::FullDisk, round); }

 private:
  void SaveAll(Trouble trouble, Round& round) {
    StartAfresh();
    const std::string path = OpenCopy(round);
    Doc().database.species.at(0).record.name = "Changed";
    Doc().SetModifiedFlag();
    SaveInTrouble(trouble, "database", {{path}}, [&] {
      app->GetMainWnd()->SendCommand(ID_FILE_SAVE);
      return !Doc().IsModified();
    });
    Profile& lists = app->GetProfile();
    lists.Set("Tabwright", "WinLeft", "17");
    SaveInTrouble(trouble, "lists", {{lists.GetPath()}}, [&] {
      lists.Save();
      return true;
    });
  }

  // Saves the database and opens it again: it must be the same.
  void SaveAndOpen(const Round& round) const {
    const CTabwrightDoc& document = Doc();
    if (!document.databaseOpen || document.CheckComplete() != Missing::Nothing) return;
    TellStep("save and open");
    const std::string path = JoinPath(GetFolder(round.folder), "Copy.oxc");  // outside the user's folder
    document.Write(path);
    const FileBytes saved = ReadFile(path);
    WriteDatabase(ReadDatabase(path, DatabaseUnits::Metric), path);
    if (ReadFile(path) != saved) ReportFault("opened again it differs: " + path);
    CountOutcome("opened again");
  }

  CTabwrightView& View() const { return static_cast<CTabwrightView&>(*app->GetMainWnd()->GetActiveView()); }
  CTabwrightDoc& Doc() const { return View().GetDoc(); }
  std::string Folder() const { return app->GetLists().GetFolder(); }

  // Opens a copy of an installed database, which can be changed. Returns the path of the copy.
  std::string OpenCopy(Round& round) {
    std::string installed;
    for (Doc().CloseDatabase(); !Doc().databaseOpen || !Window().IsOffered(CopyCommand);) {
      installed = round.Pick(ListFiles(Folder(), "*.ox?"));
      Window().Run([&] { View().OpenFile(installed); });
    }
    const std::string copy = JoinPath(Folder(), "Own" + GetExtension(installed));
    const ScriptedFiles files{copy};
    ChooseIfOffered(CopyCommand);
    return copy;
  }

  void ShowRecord(DBDialog::List list, Round& round) {
    Driver form(View().GetForm());
    const int rows = View().GetForm().GetList(list).GetCount();
    if (rows == 0 || !form.IsShown(list) || !form.IsEnabled(list)) return;
    form.Select(list, int(round.Below(rows)));
    const int command = Window().IsOffered(ViewCommand) ? ViewCommand : ModifyCommand;
    if (!Window().IsOffered(command)) return;
    Window().InDialog([](Driver& dialog) {
      ExpectNumbers(dialog.GetWindow());
      dialog.Press("Escape");
    });
    ChooseIfOffered(command);
  }
};

using Tabwright = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, Tabwright, EachCountry, NameCountry);

TEST_P(Tabwright, DatabaseFiles) {
  RunRoundsOf(&TabwrightRounds::DamageDatabase, GetParam(), {.usa = 8, .canada = 8});
}
TEST_P(Tabwright, ListFiles) {
  RunRoundsOf(&TabwrightRounds::DamageLists, GetParam(), {.canada = 1});
}
TEST_P(Tabwright, Events) {
  RunRoundsOf(&TabwrightRounds::Work, GetParam(), {.usa = 1}, MessageBoxes::Shown);
}
TEST_P(Tabwright, Kills) {
  RunRoundsOf(&TabwrightRounds::KillWhileSaving, GetParam(), {.canada = 1});
}
TEST_P(Tabwright, FullDisk) {
  RunRoundsOf(&TabwrightRounds::SaveOnFullDisk, GetParam(), {.usa = 1});
}

}  // namespace
