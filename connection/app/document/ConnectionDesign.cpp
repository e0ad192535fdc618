#include "connection/app/document/ConnectionDesign.h"

#include <algorithm>

#include "connection/app/hosting/BinderoMessages.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

namespace RefusalText {
enum : int { SelectionNotValid = 6011, CannotBeUsed = 50019 };
}

bool HasInput(const std::unique_ptr<CMember>& member) {
  const CPointLoad* load = member->GetPointLoad();
  return member->material.width != 0 || member->material.depth != 0 ||
         (load && (load->force1 != 0 || load->force2 != 0));
}

bool CanHoldResultsBeside(const std::string& documentPath) {
  return !documentPath.empty() && !EqualNoCase(GetExtension(documentPath), ".rlt");
}

// Returns the path that is passed to the connector. The connector replaces the extension of this path by .rlt, and
// writes the results there. Usually the path is that of the document. But a Canadian document a.des may have a US
// document a.con next to it, to which the results file a.rlt belongs. Then this function returns "a.des.", so that the
// results of a.des are written to a.des.rlt.
std::string GetResultsName(const std::string& documentPath) {
  const bool shared =
      EqualNoCase(GetExtension(documentPath), ".des") && FileExists(WithExtension(documentPath, ".con"));
  return shared ? documentPath + "." : documentPath;
}

std::string GetResultsBeside(const std::string& documentPath) {
  return WithExtension(GetResultsName(documentPath), ".rlt");
}

}  // namespace

ConnectorMessage ExplainRefusal(ConnectorMessage message, const std::string& connectorName) {
  const std::string cannotBeUsed = connectorName + " " + LoadText(RefusalText::CannotBeUsed);
  const std::string& notValid = LoadText(RefusalText::SelectionNotValid);
  const auto says = [&](std::string_view words, size_t from = 0) {
    return message.detail.find(words, from) != std::string::npos;
  };
  if (message.headline.starts_with("Invalid Details") && !says("not valid")) return {cannotBeUsed, message.detail};
  if (says("are not available because", 1)) return {cannotBeUsed, says(notValid) ? "" : message.detail};
  if (message.headline.empty() && message.detail.empty()) return {cannotBeUsed, notValid};
  return message;
}

ConnectionDesign::ConnectionDesign(const BinderoSettings& settings) : settings_(settings), host_(settings) {
  NewWorksheet();
}

std::string ConnectionDesign::GetConnectorName() const {
  return GetConnector() ? GetTopology()->connectors[choice_.connectorIndex].name : "";
}

void ConnectionDesign::NewWorksheet() {
  worksheet_ = std::make_unique<CWorksheet>();
  worksheet_->AddConnection();
  worksheet_->SetDatabaseFolder(settings_.databaseFolder);
  worksheet_->settingsPath = settings_.profilePath;
  memberFlags_.clear();
}

void ConnectionDesign::BeginTopology(const ConnectionChoice& choice) {
  choice_ = choice.WithConnector(-1);
  host_.ReleaseAllConnectorObjects();
  absent_ = {};
  NewWorksheet();
  resultsPath_.clear();
  lastDesignFailed_ = false;
  const CTopologyDefn* topology = GetTopology();
  layout_ = topology ? MemberLayout::BuildLayout({topology->code}, settings_) : MemberLayout();
}

void ConnectionDesign::CreateMembers() {
  if (!worksheet_->members.empty()) return;
  layout_.CreateMembers(*worksheet_);
  memberFlags_.assign(worksheet_->members.size(), false);
}

void ConnectionDesign::Choose(const ConnectionChoice& choice) {
  if (!choice.HasSameTopology(choice_)) BeginTopology(choice);
  if (GetTopology() && host_.GetUsableConnectors().empty()) host_.CheckConnectors(*GetTopology());
  choice_.connectorIndex = host_.GetConnectorObject(choice.connectorIndex) ? choice.connectorIndex : -1;
  if (GetConnector()) {
    absent_ = {};
    CreateMembers();
  }
  state_ = DesignState::Incomplete;
  message_ = {};
  resultLines_.clear();
}

bool ConnectionDesign::WouldLoseInput(const ConnectionChoice& choice) const {
  return !choice.HasSameTopology(choice_) && std::ranges::any_of(worksheet_->members, HasInput);
}

void ConnectionDesign::SetInputState(std::vector<uint8_t> memberFlags, ConnectorMessage missing) {
  memberFlags_ = std::move(memberFlags);
  message_ = std::move(missing);
  state_ = message_.headline.empty() && GetConnector() ? DesignState::OutOfDate : DesignState::Incomplete;
  resultLines_.clear();
}

bool ConnectionDesign::IsAdequate() const {
  return IsDesigned() && GetConnector()->IsDesignAdequate() && GetConnector()->IsSelectionAdequate();
}

void ConnectionDesign::MarkOutOfDate() {
  if (state_ != DesignState::Incomplete) state_ = DesignState::OutOfDate;
}

bool ConnectionDesign::HasNewDetails() const {
  return state_ != DesignState::Incomplete && GetConnector()->IsDesignChanged();
}

std::vector<FileStamp> ConnectionDesign::StampMaterials() const {
  std::vector<FileStamp> stamps;
  for (const auto& member : worksheet_->members)
    if (!member->material.databaseFile.empty()) stamps.push_back(GetFileStamp(member->material.GetDatabasePath()));
  return stamps;
}

bool ConnectionDesign::IsUpToDate() const {
  return IsDesigned() && !HasNewDetails() && !HaveMaterialsChanged();
}

bool ConnectionDesign::UpdateDesign(const std::string& documentPath) {
  if (state_ == DesignState::Incomplete || IsUpToDate()) return false;
  state_ = DesignState::Refused;
  resultLines_.clear();
  materials_ = StampMaterials();
  try {
    lastDesignFailed_ = !RunDesign(documentPath);
    if (lastDesignFailed_)
      message_ = ExplainRefusal(GetConnector()->GetDesignMessage(), GetConnectorName());
    else
      LoadResults();
  } catch (const SuiteError& error) {
    message_ = {LoadText(BinderoMessage::ResultsUnreadable), error.what()};
  }
  return true;
}

bool ConnectionDesign::HasResultsBeside(const std::string& documentPath) {
  return CanHoldResultsBeside(documentPath) && FileExists(GetResultsBeside(documentPath));
}

void ConnectionDesign::RenewResults(const std::string& documentPath) {
  if (!GetConnector() || !CanHoldResultsBeside(documentPath)) return;
  const std::string results = GetResultsBeside(documentPath);
  if (IsUpToDate() && resultsPath_ == results) return;
  MarkOutOfDate();
  UpdateDesign(documentPath);
  if (!IsDesigned()) RemoveFile(results);
}

// Lets the connector design the connection. Returns false if the connector refuses the input. The results are written
// next to the document, or to the data folder if the document is untitled or its own folder is read-only.
bool ConnectionDesign::RunDesign(const std::string& documentPath) {
  IjtvObj& connector = *GetConnector();
  if (!connector.CheckInput(*worksheet_)) return false;
  const auto design = [&](std::string path) {
    const bool designed = connector.Design(path, *worksheet_, lastDesignFailed_, settings_.outputOptions);
    resultsPath_ = path;
    return designed;
  };
  try {
    if (CanHoldResultsBeside(documentPath)) return design(GetResultsName(documentPath));
  } catch (const FileError&) {
  }
  return design(JoinPath(settings_.dataFolder, "Temp.rlt"));
}

void ConnectionDesign::LoadResults() {
  resultLines_ = ReadTextLines(resultsPath_);
  message_ = {resultLines_.empty() ? LoadText(BinderoMessage::ResultsCorrupted) : "", ""};
  if (!resultLines_.empty()) state_ = DesignState::Designed;
}
