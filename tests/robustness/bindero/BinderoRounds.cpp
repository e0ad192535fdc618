// Tests Bindero with damaged files, with a random user, and by killing it while it saves.
#include "connection/app/shell/CKrovelApp.h"
#include "connection/app/views/BinderoCommands.h"
#include "connection/app/views/CKrovelDoc.h"
#include "platform/core/Archive.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"
#include "tests/robustness/FileCalls.h"
#include "tests/robustness/Mutator.h"
#include "tests/robustness/ProgramInRounds.h"

namespace {

class BinderoRounds : ProgramInRounds<CKrovelApp> {
 public:
  BinderoRounds(REGION region, MessageBoxes boxes) : ProgramInRounds(region, boxes) {
    StartAfresh();
    const AgreeingUser meanwhile;
    AddSamples();
  }

  void DamageConnection(Round& round) {
    auto* document = static_cast<CKrovelDoc*>(Open(round.Write(Name(), MutateBinary(round.Pick(samples_), round))));
    CountOutcome(document ? "accepted" : "refused");
    if (document) Show(*document, round);
    CloseAll();
  }

  void Work(Round& round) {
    const std::string path = round.Write(Name(), round.Pick(samples_));
    if (const AgreeingUser meanwhile; round.Below(4) > 0) Open(path);
    WorkAtRandom(round, [&] {
      if (app->CollectDocuments().empty()) app->OpenDocumentFile(path);
      if (app->CollectDocuments().empty()) return;
      SaveAndOpen(static_cast<CKrovelDoc&>(*round.Pick(app->CollectDocuments())));
    });
  }

  void DamageProfile(Round& round) {
    StartAfresh();
    app->GetProfile().Set("OutputFont", "PtSize", "100");
    app->GetProfile().Save();
    const std::string profile = app->GetIniPath(OXRApp::ProgramIni), lists = app->GetIniPath(OXRApp::DatabaseIni);
    app.reset();
    for (int change = 0; change < 4; ++change) SaveFile(profile, MutateText(ReadFile(profile), round));
    if (FileExists(lists) && round.Below(2)) SaveFile(lists, MutateText(ReadFile(lists), round));
    if (!Start()) return CountOutcome("refused");
    CountOutcome("accepted");
    Show(static_cast<CKrovelDoc&>(*Open(round.Write(Name(), round.Pick(samples_)))), round);
    CloseAll();
  }

  void KillWhileSaving(Round& round) { SaveAll(Trouble::Kills, round); }
  void SaveOnFullDisk(Round& round) { SaveAll(Trouble::FullDisk, round); }

  // Prints to a file while the disk is full, and again when there is room.
  void PrintOnFullDisk(Round& round) {
    Open(round.Write(Name(), samples_.front()));
    ChooseIfOffered(BinderoCommand::Results);
    const std::string pages = JoinPath(round.folder, "Pages.pdf");
    SaveTextFile(pages, "earlier pages");
    const int before = user->messages;
    FillDiskAtFileCall(1);
    Window().InPrintDialog(pages).Choose(ID_FILE_PRINT);
    FillDiskAtFileCall(-1);
    if (user->messages != before + 1 || ReadTextFile(pages) != "earlier pages") ReportFault("a full disk is not told");
    Window().InPrintDialog(pages).Choose(ID_FILE_PRINT);
    const std::vector<uint8_t> printed = ReadFile(pages);
    if (!std::string(printed.begin(), printed.end()).ends_with("%%EOF\n")) ReportFault("the pages are not whole");
    CloseAll();
  }

 private:
  void SaveAll(Trouble trouble, Round& round) {
    const std::string path = round.Write(Name(), samples_.front());
    auto& document = static_cast<CKrovelDoc&>(*Open(path));
    ConnectionDesign& design = document.GetDesign();
    SaveTextFile(design.GetResultsPath(), "earlier results");
    const auto hasAllLines = [&](const std::string& left, const std::string&) {
      return std::ranges::count(left, '\n') >= std::ssize(design.GetResultLines());
    };
    SaveInTrouble(trouble, "results", {{design.GetResultsPath(), true, hasAllLines}}, [&] {
      design.MarkOutOfDate();
      design.UpdateDesign(path);
      return design.IsDesigned();
    });

    document.Choose(design.GetChoice().WithConnector(design.GetChoice().connectorIndex == 0));
    SaveInTrouble(trouble, "connection", {{path}}, [&] { return document.DoFileSave(); });
    CloseAll();
  }

  static std::string Name() { return IsUSA() ? "Joint.con" : "Joint.des"; }

  static FileBytes Store(ConnectionDesign& design) {
    FileBytes file;
    CArchive stored(file);
    design.Store(stored);
    return file;
  }
  // Saves the connection and opens it again: it must be the same.
  void SaveAndOpen(CKrovelDoc& document) {
    ConnectionDesign& design = document.GetDesign();
    if (!design.GetTopology()) return;
    TellStep("save and open");
    // An invalid entry would keep the next document from opening. The user is then told, and the field gets its value.
    Window().Run([] { CommitInput(); });
    const FileBytes file = Store(design);
    ConnectionDesign opened(design.GetSettings());
    CArchive archive{std::span<const uint8_t>(file)};
    opened.Load(archive);
    if (StoreMembers(opened) != StoreMembers(design)) ReportFault("opened again it differs");
    CountOutcome("opened again");
    if (design.IsDesigned() && !design.HasNewDetails()) CompareResults(design, file);
  }
  void CompareResults(const ConnectionDesign& design, const FileBytes& file) {
    // Each copy has a new name, since the user may have opened the last one from the list of recent files.
    const std::string path = AbsolutePath(Format("Copy %d", ++copies_) + GetExtension(Name()));
    SaveFile(path, file);
    const std::vector<std::string> before = design.GetResultLines();  // opening the copy may close `design`
    CDocument* copy = Open(path);
    if (!copy) return ReportFault("it does not open again");
    const std::vector<std::string>& after = static_cast<CKrovelDoc*>(copy)->GetDesign().GetResultLines();
    if (const auto [one, other] = std::ranges::mismatch(before, after); one != before.end() || other != after.end())
      ReportFault("opened again it has other results: " + (one == before.end() ? "more" : *one) +
                  "\n  then: " + (other == after.end() ? "fewer" : *other));
    CountOutcome("designed again");
    Window().Run([&] { copy->OnCloseDocument(); });
  }
  static FileBytes StoreMembers(ConnectionDesign& design) {
    FileBytes file;
    CArchive stored(file);
    design.GetWorksheet().Serialize(stored);
    return file;
  }

  // Adds the example with each connector that its members can have, and every topology in its initial state.
  void AddSamples() {
    const std::string example = IsUSA() ? "bolted-hanger-usa.con" : "riveted-hanger-canada.des";
    samples_.push_back(ReadFile(SourcePath("examples/bindero/") + example));
    SaveFile(Name(), samples_.front());
    const auto& document = static_cast<CKrovelDoc&>(*Open(AbsolutePath(Name())));
    ConnectionDesign design(document.GetDesign().GetSettings());
    CArchive archive{std::span<const uint8_t>(samples_.front())};
    design.Load(archive);
    const auto addWithEachConnector = [&](const ConnectionChoice topology, int times) {
      const int connectors = std::ssize(document.GetCatalogue().GetTopology(topology)->connectors);
      for (int connector = 0; connector < connectors; ++connector) {
        design.Choose(topology.WithConnector(connector));
        samples_.insert(samples_.end(), times, Store(design));
      }
    };
    const std::vector<ConnectionChoice> topologies = document.GetCatalogue().ListTopologies();
    addWithEachConnector(design.GetChoice(), 4 * std::ssize(topologies));
    for (const ConnectionChoice& topology : topologies) addWithEachConnector(topology, 1);
    CloseAll();
  }

  void Show(CKrovelDoc& document, Round& round) {
    Look();
    ConnectionDesign& design = document.GetDesign();
    for (const std::string& line : design.GetResultLines()) ExpectNumbers(line);
    if (!design.IsDesigned()) return;
    CountOutcome("designed");
    ExpectPassToRestOnNumbers([&] {
      design.MarkOutOfDate();
      return design.UpdateDesign("") && design.IsAdequate();
    });
    ChooseIfOffered(round.Below(2) ? BinderoCommand::Diagram : BinderoCommand::Results);
    Look();
    const ScriptedFiles pages{JoinPath(round.folder, "Pages.pdf")};
    if (round.Below(5) == 0) ChooseIfOffered(BinderoCommand::SaveAsPdf);
  }

  std::vector<FileBytes> samples_;
  int copies_ = 0;
};

using Bindero = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, Bindero, EachCountry, NameCountry);

TEST_P(Bindero, ConnectionFiles) {
  RunRoundsOf(&BinderoRounds::DamageConnection, GetParam(), {.usa = 8, .canada = 8});
}
TEST_P(Bindero, ProfileFiles) {
  RunRoundsOf(&BinderoRounds::DamageProfile, GetParam(), {.usa = 1});
}
TEST_P(Bindero, Events) {
  RunRoundsOf(&BinderoRounds::Work, GetParam(), {.canada = 1}, MessageBoxes::Shown);
}
TEST_P(Bindero, Kills) {
  RunRoundsOf(&BinderoRounds::KillWhileSaving, GetParam(), {.usa = 1});
}
TEST_P(Bindero, PrintsOnFullDisk) {
  RunRoundsOf(&BinderoRounds::PrintOnFullDisk, GetParam(), {.usa = 1});
}
TEST_P(Bindero, FullDisk) {
  RunRoundsOf(&BinderoRounds::SaveOnFullDisk, GetParam(), {.canada = 1});
}

}  // namespace
