// Reads and writes the file of a connection: a head, the worksheet with the members and loads, and the details of the
// connector. The text `Signature` stands before and after the details, so that a file of another program is recognised.
#include <algorithm>
#include <cstdlib>

#include "connection/app/document/ConnectionDesign.h"
#include "connection/app/hosting/BinderoMessages.h"
#include "platform/core/Archive.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int VersionText = 50004;  // number of the text that names the product and the year of the file format
const std::string Signature = "~Krovel!~";

// The head of the file. Most of its values describe the last design. They aren't used when the file is
// read, since the connection is designed again.
struct ConnectionFileHead {
  uint32_t topologyCode = 0;
  std::string classId, interfaceId;
  uint16_t pictureSize = 0;
  bool inputComplete = false, detailsPresent = false, detailsLaidOut = false;
  uint16_t connectionIndex = 0;
  bool newWorksheet = false, lastDesignFailed = false, redesignRequired = false;
  std::string resultsFile;
  uint16_t resultsLineWidth = 0, resultsLineCount = 0;
  bool layoutBuilt = false, metric = false;
  std::vector<uint8_t> memberFlags;

  void Serialize(CArchive& archive) {
    const auto flags = [&](auto&... flag) { (archive.As<uint8_t>(flag), ...); };
    archive& topologyCode& classId& interfaceId& pictureSize;
    flags(inputComplete, detailsPresent, detailsLaidOut);
    archive& connectionIndex;
    flags(newWorksheet, lastDesignFailed, redesignRequired);
    archive& resultsFile& resultsLineWidth& resultsLineCount;
    flags(layoutBuilt, metric);
    archive& memberFlags;
  }
};

[[noreturn]] void Refuse(int message) {
  throw ArchiveError(ArchiveError::Cause::BadIndex, LoadText(message));
}

bool IsReadableVersion(const std::string& text) {
  const std::vector<std::string> file = Split(text, ' '), own = Split(LoadText(VersionText), ' ');
  return file.size() > 1 && EqualNoCase(file[0], own[0]) &&
         std::strtoll(file[1].c_str(), nullptr, 10) <= std::strtoll(own[1].c_str(), nullptr, 10);
}

void ArchiveSignature(CArchive& archive) {
  std::string text = Signature;
  archive& text;
  if (text != Signature) Refuse(BinderoMessage::ForeignFile);
}

// Reads the details of a connector that isn't available, and returns them as plain bytes. Only that connector knows how
// many bytes they have, so everything up to the signature at the end of the file is read.
std::vector<uint8_t> ReadUnknownDetails(CArchive& archive) {
  const size_t closing = 1 + Signature.size();
  std::vector<uint8_t> details(archive.GetRemaining() - std::min(archive.GetRemaining(), closing));
  if (!details.empty()) archive.Bytes(details.data(), details.size());
  return details;
}

// True if the worksheet comes from a US file. Its forces are service loads. They can't be used in Canada, where the
// user enters forces that include the load factors.
bool HasUSLoads(const CWorksheet& worksheet) {
  return std::ranges::any_of(worksheet.members, [](const auto& member) {
    const CPointLoad* load = member->GetPointLoad();
    return load && std::max(load->duration1, load->duration2) >= ConnectionDuration::Permanent;
  });
}

uint16_t LimitToWord(size_t count) {
  return static_cast<uint16_t>(std::min<size_t>(count, UINT16_MAX));
}

}  // namespace

void ConnectionDesign::Store(CArchive& archive) {
  ConnectionFileHead head;
  head.topologyCode = GetTopology()->code;
  if (GetConnector()) {
    const ConnectorDefn& connector = GetTopology()->connectors[choice_.connectorIndex];
    head.classId = connector.classId;
    head.interfaceId = connector.interfaceId;
    head.detailsPresent = head.detailsLaidOut = true;
  } else {
    head.classId = absent_.classId;
    head.interfaceId = absent_.interfaceId;
    head.detailsPresent = head.detailsLaidOut = !absent_.details.empty();
  }
  head.pictureSize = LimitToWord(settings_.catalogue.pictureSize);
  head.inputComplete = state_ != DesignState::Incomplete;
  head.newWorksheet = worksheet_->members.empty();
  head.layoutBuilt = !head.newWorksheet;
  head.lastDesignFailed = lastDesignFailed_;
  head.redesignRequired = !IsDesigned();
  head.resultsFile = GetFileName(resultsPath_);
  for (const std::string& line : resultLines_)
    head.resultsLineWidth = std::max(head.resultsLineWidth, LimitToWord(CharacterCount(line) + 2));
  head.resultsLineCount = LimitToWord(resultLines_.size());
  head.metric = IsMetric();
  head.memberFlags = memberFlags_;

  std::string version = LoadText(VersionText);
  archive& version;
  head.Serialize(archive);
  worksheet_->Serialize(archive);
  ArchiveSignature(archive);
  if (GetConnector())
    GetConnector()->SerializeDetails(archive);
  else if (head.detailsPresent)
    archive.Bytes(absent_.details.data(), absent_.details.size());
  ArchiveSignature(archive);
}

UNIT_SYSTEM ConnectionDesign::Load(CArchive& archive) {
  std::string version;
  archive& version;
  if (!IsReadableVersion(version)) Refuse(BinderoMessage::ForeignFile);
  ConnectionFileHead head;
  head.Serialize(archive);
  const std::optional<ConnectionChoice> choice = settings_.catalogue.FindTopology(head.topologyCode);
  if (!choice) Refuse(BinderoMessage::UnknownTopology);

  BeginTopology(*choice);
  worksheet_->Serialize(archive);
  if (IsCanada() && HasUSLoads(*worksheet_)) Refuse(BinderoMessage::USFile);
  if (worksheet_->members.empty())
    NewWorksheet();
  else if (!layout_.Describes(*worksheet_))
    Refuse(BinderoMessage::ForeignFile);
  memberFlags_.assign(worksheet_->members.size(), false);
  lastDesignFailed_ = head.lastDesignFailed;
  ArchiveSignature(archive);

  Choose(choice->WithConnector(GetTopology()->FindConnector(head.classId, head.interfaceId)));
  if (!GetConnector())
    absent_ = {head.classId, head.interfaceId, ReadUnknownDetails(archive)};
  else if (head.detailsPresent)
    GetConnector()->SerializeDetails(archive);
  ArchiveSignature(archive);
  if (!head.classId.empty() && !GetConnector() && !host_.GetUsableConnectors().empty())
    ShowWarning(BinderoMessage::ConnectorUnavailable);
  return head.metric ? Metric : Imperial;
}
