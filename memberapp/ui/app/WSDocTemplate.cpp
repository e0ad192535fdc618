#include "memberapp/ui/app/WSDocTemplate.h"

#include "common/app/ui/OtherCountry.h"
#include "memberapp/ui/app/FileFilters.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocument.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"

WSDocTemplate::WSDocTemplate(DocumentKind kind, int menu, MakeDocument document, MakeFrame frame, MakeView view)
    : CDocTemplate(menu, DescribeDocumentType(kind), std::move(document), std::move(frame), std::move(view)),
      kind_(kind) {}

int WSDocTemplate::MatchDocType(const std::string& path) const {
  return DocumentKindFromExtension(path) == kind_ && ResultIndexFromExtension(path) == ResultFile::Document ? 2 : 0;
}

CDocument* WSDocTemplate::OpenDocumentFile(const std::string& path, bool visible) {
  if (path.empty()) return NewDocument({}, visible);
  return OpenInPlace(
      path, [](const WSDocument&) { return true; }, visible);
}

WSDocument* WSDocTemplate::OpenInPlace(const std::string& path,
                                       const std::function<bool(const WSDocument& made)>& makeRoom, bool visible) {
  return CreateAndShow(
      [&](WSDocument& document) {
        const FileStamp read = GetFileStamp(path);
        if (!OpenHereOrThere(path, [&] { return document.OpenFile(path); }) || !makeRoom(document)) return false;
        // Other documents were closed meanwhile, and one of them may have been
        // saved to this file. It is then read again.
        if (GetFileStamp(path) != read && !document.OpenFile(path)) return false;
        document.SetPathName(path);
        return true;
      },
      visible);
}

WSDocument* WSDocTemplate::NewDocument(const std::function<bool(WSDocument&)>& fill, bool visible) {
  return CreateAndShow(
      [&](WSDocument& document) {
        document.SetTitle(Format("%s%d", kind.title, untitled_ + 1));
        if (!document.OnNewDocument() || (fill && !fill(document))) return false;
        ++untitled_;
        return true;
      },
      visible);
}

WSDocument* WSDocTemplate::CreateAndShow(const std::function<bool(WSDocument&)>& fill, bool visible) {
  WSApp& app = WSApp::Get();
  CommitInput();  // reads what the user has typed, while the units of the old document still apply
  app.FollowMaterials();
  auto& document = static_cast<WSDocument&>(CreateNewDocument());
  bool filled = false;
  TellFailures([&] { filled = fill(document); });
  if (!filled) {
    RemoveDocument(document);
    app.ApplyActiveSettings();
    return nullptr;
  }
  app.ApplyProjectDescription(document);
  document.GetSettings().Apply();
  CreateNewFrame(document)->InitialUpdateFrame(visible);
  app.ApplyActiveSettings();
  return &document;
}
