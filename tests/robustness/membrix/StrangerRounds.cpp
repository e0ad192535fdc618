// In the file of a member that fails, one number is changed, as if the file came from a stranger. If the member then
// passes, the report must show the reason: in its lists of the input, or in a warning.
#include "common/errors/MError.h"
#include "member/results/MemberChecks.h"
#include "member/results/WDesign.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/files/MemberFiles.h"
#include "memberapp/report/MemberReport.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/transfer/TransferFile.h"
#include "memberapp/ui/app/WSApp.h"
#include "tests/robustness/ChangedNumber.h"
#include "tests/robustness/PlantedChange.h"
#include "tests/robustness/ProgramInRounds.h"
#include "tests/robustness/membrix/NarrowMembers.h"
#include "tests/robustness/membrix/UsedMaterials.h"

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
  std::vector<UsedDatabase> databases;
};

class StrangerRounds : ProgramInRounds<WSApp> {
 public:
  StrangerRounds(REGION region, MessageBoxes boxes) : ProgramInRounds(region, boxes) {
    StartAfresh();
    for (const XmlRequest& request : MakeMembers(IsCanada())) AddFailing(request);
    for (const NarrowMember& member : MakeNarrowMembers()) AddFailing(member.request, member.check);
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
      for (const UsedDatabase& used : sample.databases) {
        const std::string path = round.Write(used.name, used.content);
        MaterialDatabase database = ReadDatabase(path);
        for (DatabaseSpecies& species : database.species)
          for (DatabaseGrade& grade : species.grades)
            for (DBGrade& record : grade.records)
              for (float* value : {&record.Fb, &record.Fv, &record.Fc, &record.Fcp, &record.E, &record.E05})
                *value *= 4;
        UseMaterial(sample, round, {used.name, EncodeDatabase(database)}, 0);
      }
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
    // The resistances of I-joists and steel stand in their database, and in the report among the results.
    if (const MaterialType type = input.member.GetMaterialType();
        type == MaterialType::IJoist || type == MaterialType::Steel) {
      const MemberDesignData& design = *input.member.GetDesignResults(WDesignResults::Governing);
      seen.lists += Format("%g %g %g %g ", design.shear.resistance, design.bending.sign[0].resistance,
                           design.axial.resistance, design.deflection.shearStiffness);
      seen.lists += Format("%g ", design.reference.axes[0].stiffness);
      for (const BearingResults::Support& bearing : design.bearing.supports)
        seen.lists += Format("%g ", bearing.capacity);
    }
    const std::string verdict = "PASSES the design code check";
    for (size_t section = Reactions; section < report.sections.size(); ++section)
      for (const ReportRow& row : report.sections[section].rows)
        if (const std::string text = row.GetText();
            row.kind == ReportRow::Kind::Paragraph && text.find(verdict) == text.npos)
          seen.warnings.insert(text);
    return seen;
  }

  static std::vector<MemberCheckKind> ListFailures(const RunResults& results) {
    const WProduct& product = results.member->data.product;
    const MemberDesignData& design = *product.GetDesignResults(WDesignResults::Governing);
    const float fireMinutes = results.member->data.fireDesign.requiredMinutes;
    std::vector<MemberCheckKind> failures;
    if (!design.bearing.passed) failures.push_back(MemberCheckKind::Bearing);
    for (const MemberCheck& check :
         GetMemberChecks(design, product.GetDesignResults(WDesignResults::Fire), fireMinutes))
      if (!check.passed) failures.push_back(check.kind);
    return failures;
  }

  // Saves the member with loads that are slightly more than it bears, so that it passes after a small change.
  // `check`: the only check that may fail.
  void AddFailing(const XmlRequest& request, std::optional<MemberCheckKind> check = {}) {
    SaveTextFile("Request.xml", request.ToText());
    MErrorArray log;
    MemberContent content = TransferFile("Request.xml").ReadMember(app->GetSettings(), app->GetDefaultMembers(), log);
    WMember& member = content.GetMember();
    if (GetRunKind(content) == RunKind::Search) {
      if (!RunMember(content, app->GetSettings(), {}, log).Passed()) throw std::logic_error("No section passes");
      TakeSuggestedSection(member, CollectSuggestedSections(member).at(0));
    }
    const std::string name = Format("Member%d%s", members_.size(), GetRegionalExtension(content.GetDocumentKind()));
    const auto design = [&](float scale) {
      MemberContent loaded = content;
      for (WLoad* load : loaded.GetMember().data.loads) load->Scale(scale);
      SaveMemberDocument(loaded, name);
      return RunMember(loaded, app->GetSettings(), {}, log);
    };
    float passing = 0.01f, failing = 100;
    if (!design(passing).Passed()) passing = failing = 1;  // it fails without loads, because the floor vibrates
    while (failing > 1.02f * passing) {
      const float between = std::sqrt(passing * failing);
      (design(between).Passed() ? passing : failing) = between;
    }
    const RunResults results = design(1.03f * failing);
    if (results.Passed() || (check && ListFailures(results) != std::vector{*check}))
      throw std::logic_error(name + " doesn't fail as it should");
    SaveTextFile(name + ".txt", results.GetText(ResultFile::CheckReport));
    members_.push_back({name, ReadFile(name), Read(results), CollectUsedDatabases(*results.member)});
  }

  void ChangeNumber(Round& round) {
    const FailingMember& sample = round.Pick(members_);
    size_t place = 0;
    const FileBytes changed = ChangeNumberIn(sample.content, round, place);
    if (changed != sample.content) Judge(sample, round.Write(sample.name, changed), place);
  }

  void ChangeMaterial(Round& round) {
    const FailingMember& sample = round.Pick(members_);
    const UsedDatabase& database = round.Pick(sample.databases);
    size_t place = 0;
    const FileBytes changed = ChangeNumberIn(database.content, round, place);
    if (changed != database.content) UseMaterial(sample, round, {database.name, changed}, place);
  }

  // Designs the member with a changed database of its material, as if the database came from a
  // stranger. The document itself stays unchanged.
  void UseMaterial(const FailingMember& sample, Round& round, const UsedDatabase& changed, size_t place) {
    try {
      const ReplacedMaterial replaced(*LoadMaterial(round.Write(changed.name, changed.content)));
      Judge(sample, round.Write(sample.name, sample.content), place);
    } catch (const SuiteError&) {
      CountOutcome("refused");
    }
  }

  void Judge(const FailingMember& sample, const std::string& path, size_t place) {
    const int toldBefore = user->messages;
    TellStep(Format("%s, changed at %d", sample.name, place));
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
      // Compare this report with the one in the folder above, which has the same name.
      SaveTextFile(path + ".txt", results.GetText(ResultFile::CheckReport));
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
