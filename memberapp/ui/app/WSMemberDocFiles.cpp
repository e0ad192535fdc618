// A beam or column document begins, is opened and is saved.
#include "common/materials/WLMaterialData.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "platform/core/Archive.h"
#include "platform/core/File.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

bool WSMemberDoc::CheckDatabase() const {
  const bool column = content_.IsColumnDocument();
  if (!GetMaterialData().GetMaterialsInOrder(column ? DatabaseType::Column : DatabaseType::Beam).empty()) return true;
  TellUser(Format(LoadText(AppText::NoDatabase), LoadText(column ? AppText::Column : AppText::Beam)), Severity::Error);
  return false;
}

bool WSMemberDoc::OnNewDocument() {
  if (!CheckDatabase()) return false;
  WSApp& app = WSApp::Get();
  const AppliedSettings applied(app.GetSettings());
  content_ = MemberContent(GetDocumentKind(), app.GetSettings(), app.GetDefaultMembers());
  return true;
}

bool WSMemberDoc::OnOpenDocument(const std::string& path) {
  if (!CheckDatabase()) return false;
  const std::vector<uint8_t> bytes = ReadFile(path);
  CArchive archive{std::span<const uint8_t>(bytes)};
  content_.Serialize(archive);
  results_ = ReadRunResults(content_, WSApp::Get().GetSettings(), GetRunPlace(path));
  return true;
}

void WSMemberDoc::WriteTo(const std::string& path) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  content_.Serialize(archive);
  SaveFile(path, bytes);
}
