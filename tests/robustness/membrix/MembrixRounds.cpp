// Tests Membrix with damaged files, with a random user, and by killing it while it saves.
#include "common/errors/MError.h"
#include "memberapp/document/DesignMarks.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/files/ConceptFiles.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "memberapp/ui/concept/ConceptCommands.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "platform/core/Folders.h"
#include "platform/ui/Dialog.h"
#include "tests/Folders.h"
#include "tests/memberapp/concept/OldFile.h"
#include "tests/memberapp/files/OldMemberFile.h"
#include "tests/memberapp/files/SampleRequests.h"
#include "tests/robustness/Mutator.h"
#include "tests/robustness/ProgramInRounds.h"
#include "tests/robustness/membrix/SameResults.h"

namespace {

struct Sample {
  std::string name;
  FileBytes content;
};

FileBytes ToBytes(const std::string& text) {
  return {text.begin(), text.end()};
}

std::vector<XmlRequest> MakeRequests() {
  std::vector<XmlRequest> requests = MakeMembers(IsCanada());
  const std::string axial = XmlLoad("Dead", "Axial", 900);
  requests.push_back(FloorBeam());
  requests.push_back({"Material=Glulam;Span Length=16;Span Length=12;Fire Exposed Sides=3;Fire Duration=1",
                      XmlLoad("Dead", "Full Uniform Line", 150) + XmlLoad("Snow", "Full Uniform Line", 300)});
  requests.push_back(
      {"Type=Wall Slab;Material=CLT;Height=9", axial + XmlLoad("Wind", "Full Uniform Area", 20), "Column"});
  if (IsCanada()) requests.push_back({"Material=Steel;Span Length=16", XmlLoad("Live", "Full Uniform Line", 300)});
  return requests;
}

class MembrixRounds : ProgramInRounds<WSApp> {
 public:
  MembrixRounds(REGION region, MessageBoxes boxes) : ProgramInRounds(region, boxes) {
    StartAfresh();
    for (const XmlRequest& request : MakeRequests()) AddMember(request);
    AddOldFiles();
  }

  void DamageMember(Round& round) { TryDamaged(round, round.Pick(members_)); }
  void DamageOldMember(Round& round) { TryDamaged(round, round.Pick(oldMembers_)); }
  void DamageConcept(Round& round) { TryDamaged(round, round.Below(3) == 0 ? building_ : round.Pick(oldConcepts_)); }

  void DamageRequest(Round& round) {
    const std::string path = round.Write("Request.xml", MutateText(round.Pick(requests_), round));
    WSDocument* document = OpenCounted(path);
    if (document) DesignAndShow(*document, round);
    if (const auto* member = dynamic_cast<WSMemberDoc*>(document); member && member->GetResults().HasResults()) {
      const std::string answer = JoinPath(round.folder, "Answer.xml");
      TellStep("answer");
      TransferFile(path).WriteTransferOutput(answer, member->GetContent(), member->GetResults());
      ExpectNumbers(ReadTextFile(answer));
    }
    CloseAll();
  }

  void DamageProject(Round& round) {
    const std::string path = WriteProject(round);
    SaveFile(path, MutateText(ReadFile(path), round));
    Window().Run([&] { app->OpenDocumentFile(path); });
    CountOutcome(app->IsProjectOpen() ? "accepted" : "refused");
    if (WSDocument* document = app->GetActiveDocument()) DesignAndShow(*document, round);
    Window().InDialog([](Driver& sheet) {
      ExpectNumbers(sheet.GetWindow());
      sheet.Click(IDCANCEL);
    });
    app->IsProjectOpen() ? Window().Choose(MembrixCommand::ManageProject) : Window().Choose(MembrixCommand::Settings);
    CloseAll();
    Window().Run([&] { app->SaveProjectIfModified(false); });
  }

  void DamageDiagrams(Round& round) {
    const std::string path = Write(round, round.Pick(members_));
    MemberContent content = Read(path);
    MErrorArray log;
    const std::string diagrams = RunMember(content, Settings(), {path}, log).GetPath(ResultFile::DiagramData);
    SaveFile(diagrams, MutateBinary(ReadFile(diagrams), round));
    auto& document = static_cast<WSMemberDoc&>(*Open(path));
    CountOutcome(document.GetResults().diagrams ? "accepted" : "refused");
    Show(document, ResultFile::DiagramData);
    if (document.GetResults().diagrams) Print(round);
    CloseAll();
  }

  void DamageLogo(Round& round) {
    const std::string name = round.Pick(std::array{"Logo.png", "Logo.jpg", "Logo.bmp", "Logo.svg"});
    const std::string path = JoinPath(round.folder, name);
    if (name.ends_with(".svg")) {
      SaveFile(path, MutateDrawing(ReadFile(FindResource(app->GetIconPath())), round));
    } else {
      Driver(*app->GetMainWnd()->GetStatusBarWindow()).Grab(path);
      FileBytes picture = ReadFile(path);
      // Damages any part of the picture, or only its first 180 bytes, which contain its sizes and tables.
      const size_t head = round.Below(2) ? picture.size() : 180;
      FileBytes damaged = MutateBinary({picture.begin(), picture.begin() + head}, round);
      damaged.insert(damaged.end(), picture.begin() + head, picture.end());
      SaveFile(path, damaged);
    }
    CountOutcome(CPicture(path).IsEmpty() ? "refused" : "accepted");
    Settings().company.Logo = path;
    if (!app->GetCurrentMemberDocument()) Open(Write(round, members_.front()));
    TellStep("show");
    Window().Run([&] { app->GetCurrentMemberDocument()->RunQuietly(); });
    Print(round);
  }

  // Damages the database of a member's material and designs the member.
  void DamageDatabase(Round& round) {
    const std::string path = Write(round, round.Pick(members_));
    const std::string database = FindDatabase(Read(path).GetMember());
    const FileBytes whole = ReadFile(database);
    SaveFile(database, MutateBinary(whole, round));
    const int before = user->messages;
    app->GetWorkspace().ReloadMaterials();
    CountOutcome(user->messages == before ? "accepted" : "refused");
    if (auto* document = static_cast<WSMemberDoc*>(Open(path))) {
      if (round.Below(2)) ReopenSection(document->GetMember());
      DesignAndShow(*document, round);
    }
    CloseAll();
    SaveFile(database, whole);
    app->GetWorkspace().ReloadMaterials();
  }

  void DamageProfile(Round& round) {
    StartAfresh();
    app->GetWorkspace().SaveSettings();
    app->GetWorkspace().SaveDefaultMembers();
    const std::string profile = app->GetIniPath(OXRApp::ProgramIni), lists = app->GetIniPath(OXRApp::DatabaseIni);
    const std::string defaults = WDefaultMembers::GetFilePath(app->GetUserDataFolder());
    app.reset();
    for (int change = 0; change < 8; ++change) SaveFile(profile, MutateText(ReadFile(profile), round));
    if (round.Below(3) == 0) SaveFile(lists, MutateText(ReadFile(lists), round));
    if (round.Below(3) == 0) SaveFile(defaults, MutateBinary(ReadFile(defaults), round));
    if (!Start()) return CountOutcome("refused");
    if (WSDocument* document = OpenCounted(round.Write("Request.xml", round.Pick(requests_))))
      DesignAndShow(*document, round);
  }

  void WorkOnBeams(Round& round) { WorkOn(DocumentKind::Beam, round); }
  void WorkOnColumns(Round& round) { WorkOn(DocumentKind::Column, round); }
  void WorkOnConcepts(Round& round) { WorkOn(DocumentKind::Concept, round); }

  void KillWhileSaving(Round& round) { SaveAll(Trouble::Kills, round); }
  void SaveOnFullDisk(Round& round) { SaveAll(Trouble::FullDisk, round); }

 private:
  WSSettings& Settings() const { return app->GetSettings(); }
  static std::string Write(Round& round, const Sample& sample) {
    TellStep(sample.name);
    return round.Write(sample.name, sample.content);
  }
  MemberContent Read(const std::string& path) const {
    MErrorArray log;
    return OpenMemberDocument(path, DocumentKindFromExtension(path), app->GetWorkspace(), log).value().content;
  }
  std::string FindDatabase(const WMember& member) const {
    const std::string file = GetFileName(member.data.product.GetMaterial()->fileName);
    return FindPath(JoinPath(app->GetFolder(OXRApp::DatabaseIni), file));
  }

  // If the section is unknown, takes the first one that the search finds. Returns false if no section passes.
  bool SettleOnSection(MemberContent& content) const {
    if (GetRunKind(content) != RunKind::Search) return true;
    MErrorArray log;
    if (!RunMember(content, Settings(), {}, log).Passed()) return false;
    TakeSuggestedSection(content.GetMember(), CollectSuggestedSections(content.GetMember()).at(0));
    return true;
  }

  // Adds a member with a known section: a check is fast, and has all reports.
  void AddMember(const XmlRequest& request) {
    requests_.push_back(ToBytes(request.ToText()));
    SaveFile("Request.xml", requests_.back());
    MErrorArray log;
    MemberContent content = TransferFile("Request.xml").ReadMember(Settings(), app->GetDefaultMembers(), log);
    if (!SettleOnSection(content)) throw SuiteError("No section passes for " + request.view);
    const std::string name = Format("Member%d%s", members_.size(), GetRegionalExtension(content.GetDocumentKind()));
    SaveMemberDocument(content, name);
    members_.push_back({name, ReadFile(name)});
  }

  void AddOldFiles() {
    for (const MemberFileLayout& layout : MemberFileLayouts)
      for (const auto& [kind, name] : {std::pair{MemberKind::Beam, "Beam%d.qzb"},
                                       {MemberKind::Joist, "Joist%d.qzb"},
                                       {MemberKind::Column, "Column%d.qzc"}})
        oldMembers_.push_back({Format(name, layout.version), OldMemberFile(layout, kind).bytes});
    const ConceptContent fresh = MakeNewConcept(Settings(), app->GetDefaultMembers());
    const auto group = [&](const char* name) {
      return fresh.plan.groups[fresh.plan.groups.Find([&](const auto& each) { return each.name == name; })];
    };
    oldMembers_.insert(oldMembers_.end(), 4, {"Records.qzb", MakeOldBeam(group("Beam1")).bytes});
    oldMembers_.insert(oldMembers_.end(), 4, {"First.qz", MakeFirstVersionColumn(group("Column1")).bytes});
    for (const int version : OldConceptVersions)
      oldConcepts_.push_back(
          {Format("Wall%d.qza", version), MakeOldWallConcept(version, group("Wall1"), "wall").bytes});
    const std::string example = IsUSA() ? "concept-usa.qzau" : "concept-canada.qzac";
    building_ = {example, ReadFile(SourcePath("examples/membrix/") + example)};
  }

  std::string WriteProject(Round& round) const {
    ProjectFile project(JoinPath(round.folder, IsUSA() ? "Job.qprju" : "Job.qprjc"));
    for (const Sample* sample : {&members_[0], &members_[4]}) project.AddFile(Write(round, *sample));
    project.SetDescription({.Lines = {"Job 17"}});
    project.Write();
    return project.GetPath();
  }

  WSDocument* OpenCounted(const std::string& path) {
    CDocument* document = Open(path);
    CountOutcome(document ? "accepted" : "refused");
    return static_cast<WSDocument*>(document);
  }

  void TryDamaged(Round& round, const Sample& sample) {
    TellStep(sample.name);
    if (WSDocument* document = OpenCounted(round.Write(sample.name, MutateBinary(sample.content, round)))) {
      DesignAndShow(*document, round);
      TellStep("save");
      Window().Run([&] {
        document->DoSave(JoinPath(round.folder, "Saved" + GetRegionalExtension(document->GetDocumentKind())));
      });
    }
    CloseAll();
  }

  void CheckWithoutWindows(WSDocument& document) const {
    MErrorArray log;
    if (const auto* building = dynamic_cast<WSConceptDoc*>(&document)) {
      if (!CanRunConcept(building->GetContent())) return;
      return ExpectPassToRestOnNumbers([&] {
        ConceptContent content = building->GetContent();
        return std::ranges::any_of(RunConcept(content, Settings(), "", log).members, &ConceptMemberResult::passed);
      });
    }
    MemberContent content = static_cast<WSMemberDoc&>(document).GetContent();
    if (CanRun(content) && SettleOnSection(content))
      ExpectPassToRestOnNumbers([&] { return RunMember(content, Settings(), {}, log).Passed(); });
  }

  // Designs the document, and looks for invalid numbers in all reports. Some rounds also open the window with the
  // diagrams, or print: this is slow, so not every round does it.
  void DesignAndShow(WSDocument& document, Round& round) {
    Settings().preferences.SaveMode = SaveBeforeRun::Never;
    Look();
    CheckWithoutWindows(document);
    if (!ChooseIfOffered(MembrixCommand::Run)) return;
    std::string reports;
    for (const ResultFile file : {ResultFile::DesignReport, ResultFile::CheckReport, ResultFile::Listing})
      reports += document.GetResultText(file);
    if (!reports.empty()) CountOutcome("designed");
    ExpectNumbers(reports);
    Look();
    if (document.GetDocumentKind() != DocumentKind::Concept && round.Below(2)) Show(document, ResultFile::DiagramData);
    if (round.Below(5) == 0) Print(round);
  }

  void Show(WSDocument& document, ResultFile file) const {
    TellStep("show");
    Window().Run([&] { document.ShowResultFrame(file); });
    Look();
  }

  std::string Print(const Round& round) const {
    TellStep("print");
    const std::string path = JoinPath(round.folder, "Pages.pdf");
    Window().Run([&] { SaveViewAsPdf(*app->GetMainFrame().MDIGetActive()->GetActiveView(), path); });
    return path;
  }

  void WorkOn(DocumentKind kind, Round& round) {
    Settings().preferences.SaveMode = SaveBeforeRun::Never;
    WriteProject(round);
    const Sample* sample = round.Below(2) ? &building_ : &oldConcepts_.back();
    while (DocumentKindFromExtension(sample->name) != kind) sample = &round.Pick(members_);
    const std::string path = Write(round, *sample);
    Window().Run([&] { round.Below(4) == 0 ? app->NewDocumentOfKind(kind) : app->OpenDocumentFile(path); });
    // The random user soon leaves the documents of the tested kind, so he is often brought back to one of them.
    WorkAtRandom(round, [&] {
      const std::vector<WSDocument*> documents = app->GetDocuments(kind);
      if (documents.empty())
        app->NewDocumentOfKind(kind);
      else if (round.Below(3) > 0)
        documents.front()->ActivateInputFrame();
      for (WSDocument* document : documents) SaveAndOpen(*document, round);
    });
  }

  // Saves the document and opens it again: it must be the same.
  void SaveAndOpen(WSDocument& document, Round& round) const {
    TellStep("save and open");
    const std::string& own = document.GetPathName();
    const std::string extension = GetRegionalExtension(document.GetDocumentKind());
    const std::string copy = JoinPath(GetFolder(round.folder), "Copy" + extension);  // outside the user's folder
    // True if the document must be the same as its file. After a run they may differ, because the run stores the found
    // sections in the document without marking it as modified.
    const bool unchanged = !document.IsModified() && !own.empty() && !document.AreResultsCurrent();
    const auto compare = [&](const auto& content, const auto& open, const auto& save) {
      const auto store = [&](auto stored) {
        save(stored, copy);
        return ReadFile(copy);
      };
      const FileBytes saved = store(content);
      const auto opened = open(copy);
      if (store(opened) != saved) ReportFault("opened again it differs: " + copy);
      if (Mark(opened) != Mark(content)) ReportFault("opened again its results are out of date: " + copy);
      if (unchanged && Mark(open(own)) != Mark(opened)) {
        SaveFile(own + ".lost", saved);
        ReportFault("changes that would be lost: " + own);
      }
      if (round.Below(3) == 0) CompareResults(content, opened, Settings());
    };
    if (auto* member = dynamic_cast<WSMemberDoc*>(&document))
      compare(
          member->GetContent(), [&](const std::string& path) { return Read(path); }, SaveMemberDocument);
    else
      compare(
          static_cast<WSConceptDoc&>(document).GetContent(),
          [&](const std::string& path) {
            MErrorArray log;
            return OpenConceptDocument(path, Settings(), log).value();
          },
          SaveConceptDocument);
    CountOutcome("opened again");
    if (unchanged) CountOutcome("as saved");
  }

  // Returns a text with everything that the design depends on.
  std::string Mark(MemberContent content) const {
    content.GetMember().data.product.designKey = 0;  // left out, because each run changes it
    return GetDesignMark(content, Settings());
  }
  std::string Mark(const ConceptContent& content) const { return GetConceptMark(content, Settings()); }

  // Returns the files of reports, for a test that interrupts their saving. Reports contain the time, so
  // only the number of their lines is compared.
  static std::vector<SavedFile> Reports(std::span<const std::string> paths) {
    std::vector<SavedFile> files;
    for (const std::string& path : paths) {
      if (path.empty()) continue;
      files.push_back({path, true, [](const std::string& left, const std::string& saved) {
                         return std::ranges::count(left, '\n') == std::ranges::count(saved, '\n');
                       }});
    }
    return files;
  }

  void SaveAll(Trouble trouble, Round& round) {
    StartAfresh();
    const std::string projectPath = WriteProject(round);
    ProjectFile project = ProjectFile::Read(projectPath);
    project.SetMaxOpenFiles(3);
    SaveInTrouble(trouble, "project", {{projectPath}}, [&] {
      project.Write();
      return true;
    });
    SaveSettings(trouble);
    SaveMember(trouble, round);

    const std::string path = Write(round, oldConcepts_.back());
    auto& building = static_cast<WSConceptDoc&>(*Open(path));
    building.GetContent().settings.project.Lines[0] = "Changed";
    SaveInTrouble(trouble, "concept", {{path}}, [&] { return building.DoFileSave(); });
    Window().Run([&] { building.OnRun(); });
    ConceptContent changed = building.GetContent();
    changed.settings.project.Lines[0] = "Changed again";
    MErrorArray before;
    RunConcept(changed, Settings(), "", before);
    SaveInTrouble(trouble, "concept reports", Reports(building.GetResults().paths), [&] {
      MErrorArray log;
      RunConcept(changed, Settings(), path, log);
      return log.GetSize() == before.GetSize();
    });
  }

  void SaveSettings(Trouble trouble) {
    MemberWorkspace& workspace = app->GetWorkspace();
    workspace.SaveSettings();
    workspace.settings.company.Logo = "Changed.png";
    SaveInTrouble(trouble, "profile", {{app->GetIniPath(OXRApp::ProgramIni)}}, [&] {
      workspace.SaveSettings();
      return true;
    });
    workspace.SaveDefaultMembers();
    workspace.defaultMembers.TakeDefaultLoads(Read(members_.front().name).GetMember());
    SaveInTrouble(trouble, "default members", {{WDefaultMembers::GetFilePath(app->GetUserDataFolder())}}, [&] {
      workspace.SaveDefaultMembers();
      return true;
    });
  }

  void SaveMember(Trouble trouble, Round& round) {
    const std::string path = Write(round, round.Pick(members_)), answer = JoinPath(round.folder, "Answer.xml");
    auto& document = static_cast<WSMemberDoc&>(*Open(path));
    Window().Run([&] { document.RunQuietly(); });
    const std::string pages = Print(round);
    MemberContent& content = document.GetContent();
    MErrorArray log;
    const RunResults before = RunMember(content, Settings(), {path, true}, log);
    TransferFile().WriteTransferOutput(answer, content, before);

    content.settings.project.Lines[0] = "Changed";
    content.GetMember().data.description = "Changed";
    SaveInTrouble(trouble, "member", {{path}}, [&] { return document.DoFileSave(); });
    SaveInTrouble(trouble, "answer", {{answer}}, [&] {
      TransferFile().WriteTransferOutput(answer, content, before);
      return true;
    });
    std::vector<SavedFile> reports = Reports(std::span(before.paths).first(4));
    reports.push_back({before.GetPath(ResultFile::DiagramData), true});
    reports.push_back(Reports(std::array{GetResultsCsvPath(path, ResultsCsv::DesignCheck)}).front());
    SaveInTrouble(trouble, "reports", reports, [&] {
      return RunMember(content, Settings(), {path, true}, log).filesWritten;
    });
    const auto isPdf = [](const std::string& left, const std::string&) { return Trim(left).ends_with("%%EOF"); };
    SaveInTrouble(trouble, "pages", {{pages, false, isPdf}},
                  [&] { return SaveViewAsPdf(*app->GetMainFrame().MDIGetActive()->GetActiveView(), pages); });
    CloseAll();
  }

  std::vector<FileBytes> requests_;
  std::vector<Sample> members_, oldMembers_, oldConcepts_;
  Sample building_;
};

class Membrix : public testing::TestWithParam<REGION> {
 protected:
  void Run(void (MembrixRounds::*work)(Round&), ShortRun rounds) { RunRoundsOf(work, GetParam(), rounds); }
  void Work(void (MembrixRounds::*work)(Round&), ShortRun rounds) {
    RunRoundsOf(work, GetParam(), rounds, MessageBoxes::Shown);
  }
};
INSTANTIATE_TEST_SUITE_P(, Membrix, EachCountry, NameCountry);

// clang-format off
TEST_P(Membrix, MemberFiles)    { Run(&MembrixRounds::DamageMember, {.usa = 8}); }
TEST_P(Membrix, OldMemberFiles) { Run(&MembrixRounds::DamageOldMember, {.canada = 6}); }
TEST_P(Membrix, ConceptFiles)   { Run(&MembrixRounds::DamageConcept, {.usa = 4}); }
TEST_P(Membrix, ProjectFiles)   { Run(&MembrixRounds::DamageProject, {.canada = 3}); }
TEST_P(Membrix, RequestFiles)   { Run(&MembrixRounds::DamageRequest, {.canada = 6}); }
TEST_P(Membrix, DiagramFiles)   { Run(&MembrixRounds::DamageDiagrams, {.usa = 3}); }
TEST_P(Membrix, LogoFiles)      { Run(&MembrixRounds::DamageLogo, {.canada = 2}); }
TEST_P(Membrix, DatabaseFiles)  { Run(&MembrixRounds::DamageDatabase, {.usa = 4}); }
TEST_P(Membrix, ProfileFiles)   { Run(&MembrixRounds::DamageProfile, {.canada = 1}); }
TEST_P(Membrix, BeamEvents)     { Work(&MembrixRounds::WorkOnBeams, {.usa = 1}); }
TEST_P(Membrix, ColumnEvents)   { Work(&MembrixRounds::WorkOnColumns, {.canada = 1}); }
TEST_P(Membrix, ConceptEvents)  { Work(&MembrixRounds::WorkOnConcepts, {.canada = 1}); }
TEST_P(Membrix, Kills)          { Run(&MembrixRounds::KillWhileSaving, {.usa = 1}); }
TEST_P(Membrix, FullDisk)       { Run(&MembrixRounds::SaveOnFullDisk, {.canada = 1}); }
// clang-format on

}  // namespace
