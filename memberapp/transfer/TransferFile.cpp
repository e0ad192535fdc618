#include "memberapp/transfer/TransferFile.h"

#include <algorithm>
#include <sstream>

#include "common/app/InstalledDocuments.h"
#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/ProgramVersion.h"
#include "common/edition/Spacings.h"
#include "common/errors/MError.h"
#include "common/text/NameList.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/SpacingInput.h"
#include "memberapp/choices/TaperInput.h"
#include "memberapp/choices/loads/LoadEntry.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/Run.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/transfer/AnswerFile.h"
#include "memberapp/transfer/TransferKeys.h"
#include "memberapp/transfer/TransferPurposes.h"
#include "memberapp/transfer/TransferSubjects.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/OneLine.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

constexpr const char *rootName = "TransferData", *resultsName = "OutputData";
constexpr int UnreadableText = 7919, UnknownFieldsText = 7938, LostLettersText = 7782, NoUnitsText = 7786,
              FailedCriteriaText = 7787, OtherLoadsText = 7788, WithoutHolesText = 64613;

constexpr TransferWord kindWords[] = {
    {"Beam", DocumentKind::Beam}, {"Column", DocumentKind::Column}, {"Concept", DocumentKind::Concept}};
constexpr TransferWord unitWords[] = {{"Imperial", Imperial}, {"Metric", Metric}};
constexpr TransferWord calculateKLWords[] = {{"Calculate KL", true}, {"Assume KL = 1", false}};
constexpr TransferWord procedureWords[] = {{"ASD", DesignProcedure::ASD}, {"LRFD", DesignProcedure::LRFD}};
constexpr TransferWord beamTypeWords[] = {{"Beam", Usage::Beam},
                                          {"Beam", Usage::RoofBeam},
                                          {"Beams", Usage::Beam},
                                          {"Joist", Usage::FloorJoist},
                                          {"Joists", Usage::FloorJoist},
                                          {"Floor Joist", Usage::FloorJoist},
                                          {"Floor Joists", Usage::FloorJoist},
                                          {"Roof Joist", Usage::RoofJoist},
                                          {"Roof Joists", Usage::RoofJoist},
                                          {"Floor Slab", Usage::FloorPanel},
                                          {"Slab", Usage::FloorPanel},
                                          {"Panel", Usage::FloorPanel},
                                          {"Floor Panel", Usage::FloorPanel},
                                          {"Roof Slab", Usage::RoofPanel},
                                          {"Roof Panel", Usage::RoofPanel}};
constexpr TransferWord columnTypeWords[] = {{"Column", Usage::Column},
                                            {"Columns", Usage::Column},
                                            {"WallStud", Usage::WallStud},
                                            {"WallStuds", Usage::WallStud},
                                            {"Wall Slab", Usage::WallPanel}};

struct MemberSections {
  // Names of the XML elements with the data and with the loads of a member. `view`, `loading`: those for this kind of
  // member. `otherView`, `otherLoading`: those for columns if the member is a beam, and the reverse.
  const char *view, *loading, *otherView, *otherLoading;
  TransferWords types;
};
MemberSections GetMemberSections(const MemberContent& content) {
  return content.IsColumnDocument()
             ? MemberSections{"ColumnView", "ColumnLoading", "BeamView", "BeamLoading", columnTypeWords}
             : MemberSections{"BeamView", "BeamLoading", "ColumnView", "ColumnLoading", beamTypeWords};
}

void ExchangeProjectSetup(TransferFields fields, WSSavedSettings& settings, WLCompanySettings& company) {
  fields.Choice("Unit System", settings.format.UnitSystem, unitWords);
  int line = 0;
  for (std::string* text : {&company.Name, &company.Address, &company.Phone, &company.Fax})
    fields.Text(Format("Company Information Line %d", ++line).c_str(), *text);
  line = 0;
  for (std::string& text : settings.project.Lines)
    fields.Text(Format("Project Information Line %d", ++line).c_str(), text);
  fields.Flag("Ignore Cantilever Deflections in Design", settings.gravity.IgnoreCantileverDeflection);
  fields.Choice("Sawn Lumber KL", settings.gravity.CalculateKL, calculateKLWords);
  fields.Number("KB if MfMr less than", settings.gravity.BendRatio, {0, 1});
  // ASD or LRFD. The request also gives the capacities of connections at supports for this method: allowable loads for
  // ASD, and factored resistances for LRFD.
  constexpr const char* procedureKey = "Design Method";
  if (fields.Offer(IsUSA(), {procedureKey})) fields.Choice(procedureKey, settings.gravity.Procedure, procedureWords);
}

// Selects the member of the requested type, with the defaults of that type.
// Returns what has changed in the new document.
MemberChange SelectMemberType(TransferFields& view, MemberContent& content, const WSSettings& settings,
                              const WDefaultMembers& defaults) {
  const Usage first = content.GetSingleMember().data.usage;
  Usage usage = first;
  view.Choice("Type", usage, GetMemberSections(content).types);
  content.SelectMemberByUsage(usage);
  WMember& member = content.GetMember();
  if (member.data.usage != usage) {
    member.SetUsage(usage);
    StartMember(member, settings, defaults);
  }
  if (IsUsedInFraming(member))
    member.SetSpacing(SnapSpacing(GetDefaultSpacing(usage, member.GetMaterialType()), DisplayUnitSystem));
  return usage == first ? MemberChange::Material : MemberChange::Usage;
}

// Fills in what the request leaves out, by the rules of the forms, where one entry changes others.
class FormRules {
 public:
  FormRules(MemberContent& content, const WSSettings& settings, const WDefaultMembers& defaults)
      : content_(content), settings_(settings), defaults_(defaults) {}

  void Follow(MemberChange change) {
    MemberInput input = MakeInput();
    input.Changed(change);
    FollowChanges(input);
  }
  // Sets the load sharing of the member, which depends on its plies. The number of plies stays as requested.
  void FollowPlies() {
    MemberInput input = MakeInput();
    ShareLoadAmongPlies(input);
    SpacingInput.follow(input);
  }
  void LimitLoadSharing() {
    MemberInput input = MakeInput();
    SpacingInput.follow(input);
  }
  // Makes the notches of a sloped member as deep as their seats need.
  void FollowSlope() {
    MemberInput input = MakeInput();
    input.Changed(MemberChange::Slope);
    if (input.GetMember().beam) NotchInput.follow(input);
  }
  // Gives the member the supports that a new member has in its form. But for the bearing length of loads above a
  // support, the form shows the usual value and lets the user correct it. In a request without supports nobody has seen
  // this value, so the lower one counts that requests with supports have, too.
  void StartSupports() {
    WMember& member = content_.GetMember();
    if (member.IsColumnLike()) member.data.supportingMembers.clear();
    const WSupportingMember usual = MakeNewSupport(MakeInput());
    for (const auto& support : member.data.supportingMembers) {
      const bool braces = support->support.laterallySupported;
      const float lengthAbove = support->support.pointLoadBearingLength;
      *support = usual;
      support->support.laterallySupported = braces;
      support->support.pointLoadBearingLength = lengthAbove;
    }
    Follow(MemberChange::Spans);
  }

 private:
  MemberInput MakeInput() {
    MemberInput input(content_, settings_, selection_);
    input.defaults = &defaults_;
    return input;
  }

  InputSelection selection_;
  MemberContent& content_;
  const WSSettings& settings_;
  const WDefaultMembers& defaults_;
};

// While this object exists, numbers are read and written in the formats of the file. Forces are never
// in kips, as the file has no way to say so.
class TransferUnits {
 public:
  explicit TransferUnits(const WSSettings& settings)
      : applied_(InPounds(settings)), sizes_(Formats, settings.format.GetFormats(Quantity::ShortLength)) {}

 private:
  static WSSettings InPounds(WSSettings settings) {
    settings.format.ForceUnits = Scale::Pound;
    return settings;
  }

  AppliedSettings applied_;
  SetRevert<NumberFormats> sizes_;
};

// Turns a name from a design request into a plain file name, without slashes or dots in front. Otherwise a request
// could make the program overwrite files outside the folder in which it saves the document.
std::string MakeFileName(std::string name) {
  std::ranges::replace_if(
      name, [](char c) { return c == '/' || c == '\\' || c == ':' || (c >= 0 && c < ' '); }, '_');
  name.erase(0, name.find_first_not_of(". "));
  return name;
}

using SectionNames = std::vector<const char*>;

// Collects the elements with a name in document order, ignoring case. Leaves out
// those within an element that `outside` names.
void CollectElements(XmlNode element, std::string_view name, const SectionNames& outside, std::vector<XmlNode>& found) {
  const auto isElement = [&](const char* each) { return EqualNoCase(element.GetName(), each); };
  if (!element || std::ranges::any_of(outside, isElement)) return;
  if (EqualNoCase(element.GetName(), name)) found.push_back(element);
  for (XmlNode child : element.GetChildren()) CollectElements(child, name, outside, found);
}
std::vector<XmlNode> FindElements(XmlNode root, std::string_view name, const SectionNames& outside = {}) {
  std::vector<XmlNode> found;
  CollectElements(root, name, outside, found);
  return found;
}

// Returns a message that names the fields which the program doesn't know; empty if there are none. If several sections
// of the file have the same name, the program only reads the first, so the fields of the others are listed too. Unknown
// fields are no reason to refuse the request, since other programs may add them for their own use.
std::string DescribeUnknownFields(XmlNode root, const MemberSections& sections, TransferLog& log) {
  constexpr const char* commandSection = "Command";
  std::vector<std::string> unknown;
  const auto addAll = [&](const std::vector<XmlNode>& fields) {
    for (XmlNode field : fields) unknown.push_back(ToOneLine(field.FindAttribute("name").value_or("")));
  };
  // Messages about fields that occur twice in the element Command are dropped: it doesn't describe the member.
  MErrorArray repeatedInCommand;
  TransferLog commandLog{repeatedInCommand, {}};
  const SectionNames read{"ProjectSetup", sections.view, sections.loading, commandSection};
  for (const char* section : read) {
    const std::vector<XmlNode> found = FindElements(root, section);
    for (size_t i = 0; i < found.size(); ++i)
      if (i == 0)
        std::ranges::move(CheckTransferKeys(found[i], section == commandSection ? commandLog : log),
                          std::back_inserter(unknown));
      else
        addAll(FindElements(found[i], "Field"));
  }
  SectionNames known{"VersionInfo", resultsName, sections.otherView, sections.otherLoading};
  known.insert(known.end(), read.begin(), read.end());
  addAll(FindElements(root, "Field", known));

  std::string names;
  for (auto key = unknown.begin(); key != unknown.end(); ++key)
    if (std::find(unknown.begin(), key, *key) == key) names += (names.empty() ? "\"" : ", \"") + *key + "\"";
  return names.empty() ? "" : Format(LoadText(UnknownFieldsText), names);
}

// Lists what the program may have understood differently from what the caller means, such as unknown fields or missing
// units.
std::vector<std::string> ListDoubts(XmlNode root, const MemberSections& sections, TransferLog& log) {
  std::vector<std::string> doubts{DescribeUnknownFields(root, sections, log)};
  const std::vector<XmlNode> setup = FindElements(root, "ProjectSetup");
  const auto units = setup.empty() ? std::nullopt : TransferFields::Reading(setup.front(), log).Find("Unit System");
  if (Trim(units.value_or("")).empty())
    doubts.push_back(Format(LoadText(NoUnitsText), IsMetric() ? "metric" : "imperial"));
  for (XmlNode section : FindElements(root, sections.otherLoading))
    if (!FindElements(section, "Load").empty()) {
      doubts.push_back(Format(LoadText(OtherLoadsText), sections.otherLoading, sections.loading));
      break;
    }
  std::erase(doubts, "");
  return doubts;
}

std::string JoinWords(const std::string& text) {
  std::istringstream words(text);
  std::string joined;
  for (std::string word; words >> word;) joined += (joined.empty() ? "" : " ") + word;
  return joined;
}

// Describes the result in words. For a given section: the criteria that fail, and the notes and warnings of the report,
// since many criteria have no ratio in the answer. For suggested sections: the warnings that apply to all of them.
std::string DescribeCheck(const RunResults& results) {
  if (!results.member) return {};
  const ReportInput input(*results.member, results.settings, results.kind);
  const bool given = results.kind == RunKind::Check;
  std::string text;
  if (const std::string names = given ? JoinTexts(GetFailedCriteria(input)) : ""; !names.empty())
    text = Format(LoadText(FailedCriteriaText), names) + " ";
  ReportSection notes;
  if (given) {
    PrintResultSummary(input, notes);
    WarnOfMember(input, notes);
  } else {
    WarnOfTreatment(input, notes);
    WarnOfEntries(input, notes);
  }
  for (const ReportRow& row : notes.rows) text += row.GetText() + " ";
  return JoinWords(text);
}

// Lists the conditions under which the result holds. The formats of the report, which ReportInput sets while it exists,
// don't apply to the answer.
std::string ListConditions(const RunResults& results) {
  const ReportInput input(*results.member, results.settings, results.kind);
  return ListWhatToConfirm(input);
}

void TellOfLostLetters(XmlNode section) {
  for (XmlNode field : FindElements(section, "Field")) {
    const std::string text = ToOneLine(field.FindAttribute("value").value_or(""));
    if (!FindLetterBeyondWindows1252(text).empty()) return TellUser(Format(LoadText(LostLettersText), text));
  }
}

}  // namespace

TransferFile::TransferFile() {
  tree_.CreateRoot(rootName);
}

TransferFile::TransferFile(const std::string& path) {
  if (!tree_.Load(path)) throw SuiteError(LoadText(UnreadableText) + tree_.GetReason());
  // Collects the messages about words that the program doesn't know. They aren't shown: if the command is unknown,
  // the program opens the request as a beam.
  MErrorArray unknownWords;
  TransferLog log{unknownWords, {}};
  TransferFields fields = TransferFields::Reading(FindSection("Command"), log);
  command_.silent = EqualNoCase(Trim(fields.Find("Mode").value_or("")), "SILENT");
  fields.Choice("CommandId", command_.kind, kindWords);
  command_.programName = fields.Find("Program name").value_or("");
  command_.saveFolder = fields.Find("Save folder").value_or("");
  command_.saveFile = fields.Find("Save file").value_or("");
}

XmlNode TransferFile::FindSection(const char* name) const {
  const std::vector<XmlNode> found = FindElements(tree_.GetRoot(), name);
  return found.empty() ? XmlNode() : found.front();
}

XmlNode TransferFile::MakeSection(const char* name) {
  const XmlNode found = FindSection(name);
  return found ? found : tree_.GetRoot().AppendChild(name);
}

WSSavedSettings TransferFile::ReadProjectSetup(WSSettings& application, TransferLog& log) const {
  WSSavedSettings settings = application.GetSaved();
  // The settings may ask for a table of spans or web holes, if the user last made one in the windows. The caller of a
  // request wants the design of the member instead.
  settings.preferences.SpanTableMode = settings.preferences.WebholeTableMode = false;
  ExchangeProjectSetup(TransferFields::Reading(FindSection("ProjectSetup"), log), settings, application.company);
  TellOfLostLetters(FindSection("ProjectSetup"));
  return settings;
}

MemberContent TransferFile::ReadMember(WSSettings& application, const WDefaultMembers& defaults, MErrorArray& errors) {
  TransferLog log{errors, {}};
  log.isAnswer = static_cast<bool>(FindSection(resultsName));
  const WSSavedSettings saved = ReadProjectSetup(application, log);
  const WSSettings settings = SettingsFor(application, saved);
  const TransferUnits units(settings);
  MemberContent content(command_.kind, settings, defaults);
  const MemberSections sections = GetMemberSections(content);

  TransferFields view = TransferFields::Reading(FindSection(sections.view), log);
  const MemberChange change = SelectMemberType(view, content, settings, defaults);
  WMember& member = content.GetMember();
  if (!view.GetElement().GetChildren().empty()) {
    FormRules forms(content, settings, defaults);
    ExchangeProductNames(view, member);
    forms.Follow(change);
    ExchangeSizes(view, member);
    forms.FollowPlies();
    ExchangeGeometry(view, member, content.settings.gravity, false);
    TakeSlopesFromDepths(member);
    ExchangeCriteria(view, member, content.settings);
    const bool sharesLoad = member.data.loadSharing != LoadSharing::None;
    forms.LimitLoadSharing();
    if (sharesLoad && member.data.loadSharing == LoadSharing::None)
      for (const char* key : {"Load Sharing", "Repetitive Member"})
        if (view.Has(key)) view.Tell(key, TransferDoubt::NoEffect);
    ExchangeFireDesign(view, member, content.settings.gravity);
    if (!ReadSupports(view, member)) forms.StartSupports();
    forms.FollowSlope();
  }
  TransferFields loading = TransferFields::Reading(FindSection(sections.loading), log);
  ReadLoading(loading, content, command_.programName);
  // Finds all loads of the request, except those in the section for the other kind of member (beam
  // or column). If some of them aren't in the section for this kind, the request is refused:
  // without one of its loads the member might pass.
  const std::vector<XmlNode> loads = FindElements(tree_.GetRoot(), "Load", {sections.otherLoading});
  if (loads.size() > loading.GetElements("Load").size())
    TransferFields::Reading({}, log, sections.loading).Refuse("Load", TransferProblem::StrayLoad);
  // Supports in the section for the other kind of member are refused too. Without them the member would get
  // the usual supports, which may be stronger.
  const std::vector<XmlNode> supports = FindElements(tree_.GetRoot(), "Support", {sections.otherView});
  if (supports.size() > view.GetElements("Support").size())
    TransferFields::Reading({}, log, sections.view).Refuse("Support", TransferProblem::StraySupport);
  if (errors.IsEmpty()) {
    TellOfFieldsWithoutEffect(FindSection("ProjectSetup"), "ProjectSetup", content, log);
    TellOfFieldsWithoutEffect(view.GetElement(), sections.view, content, log);
    TellOfFieldsWithoutEffect(loading.GetElement(), sections.loading, content, log);
    for (const char* tag : {"Support", "Load"}) {
      int number = 0;
      for (XmlNode element : (EqualNoCase(tag, "Load") ? loading : view).GetElements(tag))
        TellOfFieldsWithoutEffect(element, Format("%s %d", tag, ++number), content, log);
    }
  }
  doubts_ = ListDoubts(tree_.GetRoot(), sections, log);
  std::ranges::move(log.doubts, std::back_inserter(doubts_));
  for (const std::string& doubt : doubts_) TellUser(doubt);
  for (const TransferFields& fields : {view, loading}) TellOfLostLetters(fields.GetElement());
  return content;
}

std::string TransferFile::GetSavePath(const std::string& memberDescription) const {
  std::string name = MakeFileName(command_.saveFile);
  if (name.empty()) name = MakeFileName(memberDescription);
  if (name.empty()) name = "untitled";
  name += GetResultExtension(command_.kind, ResultFile::Document);
  return command_.saveFolder.empty() ? name : JoinPath(command_.saveFolder, name);
}

void TransferFile::WriteVersionInfo() {
  constexpr const char* keys[] = {"Major Version", "Minor Version", "Update Number", "Build Number"};
  TransferFields fields = TransferFields::Writing(MakeSection("VersionInfo"));
  const std::vector<std::string> numbers = Split(GetProgramVersion().fileVersion, '.');
  for (size_t i = 0; i < std::size(keys); ++i)
    fields.Set(keys[i], i < numbers.size() && !numbers[i].empty() ? numbers[i] : "0");
  fields.Set("Country", IsCanada() ? "Canada" : "USA");
}

void TransferFile::WriteCommandSection(DocumentKind kind) {
  TransferFields fields = TransferFields::Writing(MakeSection("Command"));
  fields.Choice("CommandId", kind, kindWords);
  if (!fields.Has("Mode"))
    TransferFields::Writing(fields.GetElement(), TransferFields::LowerValue).Add("Mode", "Interactive");
  fields.Set("Program name", command_.programName);
}

void TransferFile::WriteTransferOutput(const std::string& path, const MemberContent& designed,
                                       const RunResults& results, const std::string& notice) {
  MemberContent content = designed;  // a copy, since the functions that write fields may change it
  WLCompanySettings company = results.settings.company;
  const TransferUnits units(results.settings);
  if (tree_.GetRoot().GetName() != rootName) tree_.CreateRoot(rootName);
  TransferFields::Writing(tree_.GetRoot()).RemoveElements(resultsName);
  const MemberSections sections = GetMemberSections(content);
  std::string warnings = notice + (notice.empty() ? "" : " ") + DescribeCheck(results);
  for (const std::string& doubt : doubts_) warnings += " " + doubt;
  if (std::ranges::any_of(content.GetMember().data.loads,
                          [](const WLoad* load) { return IsOpeningType(load->GetMemberLoadType()); }))
    warnings += " " + LoadText(WithoutHolesText);
  WriteVersionInfo();
  WriteCommandSection(content.GetDocumentKind());
  ExchangeProjectSetup(TransferFields::Writing(MakeSection("ProjectSetup")), content.settings, company);

  WMember& member = content.GetMember();
  TransferFields view = TransferFields::Writing(MakeSection(sections.view));
  view.Choice("Type", member.data.usage, sections.types);
  ExchangeProductNames(view, member);
  ExchangeSizes(view, member);
  ExchangeCriteria(view, member, content.settings);
  ExchangeFireDesign(view, member, content.settings.gravity);
  WriteSupports(view, member);
  ExchangeGeometry(view, member, results.settings.gravity, results.settings.preferences.Pitch);
  TransferFields loading = TransferFields::Writing(MakeSection(sections.loading));
  WriteLoading(loading, content);

  const XmlNode outputData = tree_.GetRoot().AppendChild(resultsName);
  if (results.member)
    WriteOutputData(outputData, *results.member, {results.settings.gravity, results.settings.analysis},
                    {Trim(warnings), ListConditions(results)});
  Save(path);
}

// Saves the answer. If the style sheet OutputFormat.xsl is installed, it makes
// the text of the file readable for people.
void TransferFile::Save(const std::string& path) const {
  SaveXmlDocument(Installation::Find(GetProgramId(), Region), path, tree_, SaveAnswer);
}
