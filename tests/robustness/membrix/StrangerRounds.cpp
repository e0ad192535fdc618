// In the file of a member that fails, one number is changed, as if the file came from a stranger. If the member then
// passes, the report must show the reason: in its lists of the input, or in a warning.
#include "common/errors/MError.h"
#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/WLMaterialData.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/files/MemberFiles.h"
#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/transfer/TransferFile.h"
#include "memberapp/ui/app/WSApp.h"
#include "platform/core/Path.h"
#include "tests/memberapp/files/SampleRequests.h"
#include "tests/robustness/ChangedNumber.h"
#include "tests/robustness/PlantedChange.h"
#include "tests/robustness/ProgramInRounds.h"

namespace {

// What a report shows of the input, and its warnings.
struct SeenInput {
  std::string lists;
  std::set<std::string> warnings;
};

struct FailingMember {
  std::string name;
  FileBytes content;
  SeenInput seen;
};

class StrangerRounds : ProgramInRounds<WSApp> {
 public:
  StrangerRounds(REGION region, MessageBoxes boxes) : ProgramInRounds(region, boxes) {
    StartAfresh();
    for (const XmlRequest& request : MakeMembers(IsCanada())) AddFailing(request);
  }

  void ChangeNumbers(Round& round) {
    constexpr int ChangesInARound = 100;
    for (int change = 0; change < ChangesInARound; ++change) ChangeNumber(round);
  }
  void ChangeMaterials(Round& round) {
    constexpr int ChangesInARound = 100;
    for (int change = 0; change < ChangesInARound; ++change) ChangeMaterial(round);
  }

  // Reduces the loads of each member, and takes the input out of what the reports list.
  void HideNumbers(Round& round) {
    listsInput_ = false;
    for (const FailingMember& sample : members_) {
      const std::string path = round.Write(sample.name, sample.content);
      MErrorArray log;
      MemberContent lighter =
          OpenMemberDocument(path, DocumentKindFromExtension(path), app->GetWorkspace(), log)->content;
      for (WLoad* load : lighter.GetMember().data.loads) load->Scale(0.5f);
      SaveMemberDocument(lighter, path);
      Judge(sample, path, 0);
    }
  }
  // Makes the materials stronger, and takes the input out of what the reports list.
  void HideMaterials(Round& round) {
    listsInput_ = false;
    for (const FailingMember& sample : members_)
      UseMaterial(sample, round, 0, [](const std::string& path) {
        MaterialDatabase database = ReadDatabase(path);
        for (DatabaseSpecies& species : database.species)
          for (DatabaseGrade& grade : species.grades)
            for (DBGrade& record : grade.records)
              for (float* value : {&record.Fb, &record.Fv, &record.Fc, &record.Fcp, &record.E, &record.E05})
                *value *= 4;
        return EncodeDatabase(database);
      });
  }

 private:
  SeenInput Read(const RunResults& results) const {
    const ReportInput input(*results.member, results.settings, results.kind);
    const Report report = BuildMemberReport(input);
    constexpr size_t Description = 1, Fire = 2, Loads = 3, Reactions = 4, Factors = 7;
    SeenInput seen;
    for (const size_t section : {Description, Fire, Loads, Factors})
      seen.lists += RenderText(report.sections.at(section));
    for (const float place : input.member.ComputeSupportLocations())
      seen.lists += Format("%.2f ", place);  // position of a support, which the report shows in a picture
    // Values that the report lists among the results.
    const WMemberData& data = input.member.data;
    for (const float limit : {data.liveDeflectionLimit, data.totalDeflectionLimit, data.permanentDeflectionLimit})
      seen.lists += Format("L/%g ", limit);
    if (input.member.joist) seen.lists += Format("%g ", input.member.joist->sheathing.compositeAction);
    const std::string verdict = "PASSES the design code check";
    for (size_t section = Reactions; section < report.sections.size(); ++section)
      for (const ReportRow& row : report.sections[section].rows)
        if (const std::string text = row.GetText();
            row.kind == ReportRow::Kind::Paragraph && text.find(verdict) == text.npos)
          seen.warnings.insert(text);
    return seen;
  }

  void AddFailing(const XmlRequest& request) {
    SaveTextFile("Request.xml", request.ToText());
    MErrorArray log;
    MemberContent content = TransferFile("Request.xml").ReadMember(app->GetSettings(), app->GetDefaultMembers(), log);
    WMember& member = content.GetMember();
    if (GetRunKind(content) == RunKind::Search) {
      if (!RunMember(content, app->GetSettings(), {}, log).Passed()) return;
      TakeSuggestedSection(member, CollectSuggestedSections(member).at(0));
    }
    for (int times = 0; times < 20; ++times) {
      for (WLoad* load : member.data.loads) load->Scale(1.3f);
      MemberContent tried = content;
      const RunResults results = RunMember(tried, app->GetSettings(), {}, log);
      if (!results.HasResults() || results.Passed()) continue;
      const std::string name = Format("Member%d%s", members_.size(), GetRegionalExtension(content.GetDocumentKind()));
      SaveMemberDocument(content, name);
      return members_.push_back({name, ReadFile(name), Read(results)});
    }
  }

  void ChangeNumber(Round& round) {
    const FailingMember& sample = round.Pick(members_);
    size_t place = 0;
    const FileBytes changed = ChangeNumberIn(sample.content, round, place);
    if (changed != sample.content) Judge(sample, round.Write(sample.name, changed), place);
  }

  void ChangeMaterial(Round& round) {
    const FailingMember& sample = round.Pick(members_);
    size_t place = 0;
    UseMaterial(sample, round, place,
                [&](const std::string& path) { return ChangeNumberIn(ReadFile(path), round, place); });
  }

  // Designs the member with a changed database of its material, as if the database came from a
  // stranger. The document itself stays unchanged.
  void UseMaterial(const FailingMember& sample, Round& round, const size_t& place,
                   const std::function<FileBytes(const std::string& path)>& change) {
    const std::string path = round.Write(sample.name, sample.content);
    MErrorArray log;
    const auto opened = OpenMemberDocument(path, DocumentKindFromExtension(path), app->GetWorkspace(), log);
    const MaterialEntry* own = opened->content.GetMember().GetMaterial();
    if (!own) return;
    const std::string name = own->fileName;
    const FileBytes changed = change(JoinPath(InstalledDatabaseFolder(), name));
    try {
      const std::unique_ptr<MaterialEntry> stranger = LoadMaterial(round.Write(name, changed));
      const auto exchange = [&] {
        for (const DatabaseType type : {DatabaseType::Beam, DatabaseType::Joist, DatabaseType::Column})
          for (const auto& [key, material] : *GetMaterialData().GetMaterials(type))
            if (material->fileName == name) return std::swap(material->species, stranger->species);
      };
      exchange();
      Judge(sample, path, place);
      exchange();
    } catch (const SuiteError&) {
      CountOutcome("refused");
    }
  }

  void Judge(const FailingMember& sample, const std::string& path, size_t place) {
    const int toldBefore = user->messages;
    MErrorArray log;
    try {
      auto opened = OpenMemberDocument(path, DocumentKindFromExtension(path), app->GetWorkspace(), log);
      if (!opened) return CountOutcome("refused");
      const RunResults results = RunMember(opened->content, app->GetSettings(), {}, log);
      if (!results.HasResults()) return CountOutcome("not designed");
      if (!results.Passed()) return CountOutcome("fails");
      if (results.kind != RunKind::Check) return CountOutcome("lists other sections");
      const SeenInput seen = Read(results);
      const bool isWarned = !std::ranges::includes(sample.seen.warnings, seen.warnings);
      if (user->messages > toldBefore || !log.IsEmpty()) return CountOutcome("passes, and the user is told");
      if (isWarned) return CountOutcome("passes with a warning");
      if (listsInput_ && seen.lists != sample.seen.lists) return CountOutcome("passes by what the report lists");
      ReportFault(Format("%s passes by a hidden number at %d", sample.name, place));
      CountOutcome("passes in silence");
    } catch (const SuiteError&) {
      CountOutcome("refused");
    }
  }

  std::vector<FailingMember> members_;
  bool listsInput_ = true;
};

using Stranger = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, Stranger, EachCountry, NameCountry);

TEST_P(Stranger, Numbers) {
  RunRoundsOf(&StrangerRounds::ChangeNumbers, GetParam(), {.usa = 1, .canada = 1});
}

TEST_P(Stranger, Materials) {
  RunRoundsOf(&StrangerRounds::ChangeMaterials, GetParam(), {.usa = 1, .canada = 1});
}

TEST(StrangersPlanted, HiddenNumbersAreFound) {
  for (const auto hide : {&StrangerRounds::HideNumbers, &StrangerRounds::HideMaterials})
    ExpectFound([=] { RunRoundsOf(hide, REGION::USA, {.usa = 1}); });
}

}  // namespace
