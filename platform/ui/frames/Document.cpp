#include "platform/ui/Document.h"

#include <algorithm>
#include <optional>

#include "platform/core/Archive.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/App.h"
#include "platform/ui/CommandWatch.h"
#include "platform/ui/Frame.h"

CDocument::CDocument() {
  OnCommand(ID_FILE_SAVE, [this] { DoFileSave(); });
  OnCommand(ID_FILE_SAVE_AS, [this] { DoSave(""); });
  OnCommand(ID_FILE_CLOSE, [this] {
    if (SaveModified()) OnCloseDocument();
  });
}

void CDocument::ShowTitle() {
  for (CView* view : views_)
    if (CFrameWnd* frame = view->GetParentFrame()) frame->UpdateFrameTitle();
}

void CDocument::SetTitle(std::string_view title) {
  title_ = title;
  ShowTitle();
}

std::string CDocument::GetTitleWithoutExtension() const {
  return path_.empty() ? title_ : GetFileTitle(title_);
}

void CDocument::SetPathName(const std::string& path, bool addToRecent) {
  path_ = path;
  SetTitle(GetFileName(path));
  if (addToRecent && CWinApp::Get()) CWinApp::Get()->AddToRecentFileList(path);
}

bool CDocument::OpenFile(const std::string& path) {
  stamp_ = GetFileStamp(path);  // before any question: somebody else may save the file until it is answered
  return OnOpenDocument(path);
}

void CDocument::SetModifiedFlag(bool modified) {
  if (modified_ == modified) return;
  modified_ = modified;
  ShowTitle();
  CommandsChanged();
}

void CDocument::UpdateAllViews(CView* sender, int hint, CObject* object) {
  // During its update, a view may close others, or itself.
  const std::vector<CView*> views = views_;
  for (CView* view : views)
    if (view != sender && std::find(views_.begin(), views_.end(), view) != views_.end())
      view->OnUpdate(sender, hint, object);
  CommandsChanged();
}

bool CDocument::OnNewDocument() {
  DeleteContents();
  path_.clear();
  SetModifiedFlag(false);
  return true;
}

bool CDocument::OnOpenDocument(const std::string& path) {
  try {
    const std::vector<uint8_t> content = ReadFile(path);
    DeleteContents();
    SetModifiedFlag(false);
    CArchive archive{std::span<const uint8_t>(content)};
    Serialize(archive);
    return true;
  } catch (const SuiteError& error) {
    DeleteContents();
    TellUser(error.what(), Severity::Error);
    return false;
  }
}

bool CDocument::OnSaveDocument(const std::string& path) {
  try {
    std::vector<uint8_t> content;
    CArchive archive(content);
    Serialize(archive);
    SaveFile(path, content);
    SetModifiedFlag(false);
    return true;
  } catch (const SuiteError& error) {
    TellUser(error.what(), Severity::Error);
    return false;
  }
}

void CDocument::OnCloseDocument() {
  const std::vector<CView*> views = views_;
  for (CView* view : views)
    if (std::find(views_.begin(), views_.end(), view) != views_.end())
      if (CFrameWnd* frame = view->GetParentFrame()) frame->DestroyFrame();
  DeleteContents();
  if (template_) template_->RemoveDocument(*this);
}

bool CDocument::SaveModified() {
  if (!CommitInput()) return false;
  if (!modified_) return true;
  const std::string name = path_.empty() ? title_ : GetFileName(path_);
  switch (AskUser({Format("Save changes to %s?", name), Severity::Question, Buttons::YesNoCancel})) {
    case Answer::Yes: return DoFileSave();
    case Answer::No: return true;
    default: return false;
  }
}

bool CDocument::GivesWayToFile() {
  CommitInput();
  if (!modified_) return HasFileChanged() && FileExists(path_);
  return AskUser({"Do you want to discard your changes and read the saved file?", Severity::Warning, Buttons::YesNo}) ==
         Answer::Yes;
}

bool CDocument::DoFileSave() {
  const bool isProtected = FileExists(path_) && IsReadOnly(path_);
  if (isProtected)
    TellUser(Format("%s is read-only. Save your changes under another name.", GetFileName(path_)),
             Severity::Information);
  return DoSave(isProtected ? "" : path_);
}

bool CDocument::DoSave(const std::string& path, bool replace) {
  if (!CommitInput()) return false;
  std::string target = path;
  if (target.empty()) {
    FileChoice choice{
        .caption = "Save As", .folder = GetFolder(path_), .name = path_.empty() ? title_ : GetFileName(path_)};
    if (template_) choice.filters = {template_->kind.filter};
    target = ChooseFileToSave(choice, CWinApp::Get() ? CWinApp::Get()->GetMainWnd() : nullptr);
    if (target.empty()) return false;
  }
  // With two documents for one file, the first would be lost without a question.
  if (const CDocument* open = template_ ? template_->FindDocument(target) : nullptr; open && open != this)
    return TellUser(Format("%s is open. Close it first, or save under another name.", GetFileName(target))), false;
  const bool ownFile = target == path_, wasModified = modified_;
  if (ownFile && !MayReplaceFile(path_, stamp_)) return false;
  std::optional<KnownPlace> place;
  if (ownFile) place.emplace(path_, stamp_);
  if (!OnSaveDocument(target)) return false;
  if (ownFile || replace) stamp_ = GetFileStamp(target);
  if (replace) {
    SetPathName(target);
  } else {
    SetModifiedFlag(wasModified);  // saving a copy doesn't change whether the document is saved
  }
  return true;
}

DocumentType DocumentType::FromText(std::string_view text) {
  std::vector<std::string> parts = Split(text, '\n');
  parts.resize(std::max<size_t>(parts.size(), 5));
  return {parts[1], parts[2], parts[3], Split(parts[4], ';')};
}

CDocTemplate::CDocTemplate(int resource, DocumentType kind, MakeDocument document, MakeFrame frame, MakeView view)
    : resource(resource),
      kind(std::move(kind)),
      makeFrame_(std::move(frame)),
      makeDocument_(std::move(document)),
      makeView_(std::move(view)) {}
CDocTemplate::~CDocTemplate() = default;

int CDocTemplate::MatchDocType(const std::string& path) const {
  for (const std::string& extension : kind.extensions)
    if (EqualNoCase(GetExtension(path), extension)) return 2;
  return 0;
}

CDocument* CDocTemplate::FindDocument(const std::string& path) const {
  for (const auto& document : documents_)
    if (!path.empty() && document->GetPathName() == path) return document.get();
  return nullptr;
}

CDocument& CDocTemplate::CreateNewDocument() {
  documents_.push_back(makeDocument_());
  documents_.back()->template_ = this;
  return *documents_.back();
}

void CDocTemplate::RemoveDocument(CDocument& document) {
  auto found = std::find_if(documents_.begin(), documents_.end(), [&](const auto& d) { return d.get() == &document; });
  if (found == documents_.end()) return;
  std::unique_ptr<CDocument> removed = std::move(*found);
  documents_.erase(found);
  DeleteLater(std::move(removed));
}

CFrameWnd* CDocTemplate::CreateNewFrame(CDocument& document) {
  std::unique_ptr<CFrameWnd> frame = makeFrame_();
  CFrameWnd* made = frame.get();
  const CreateContext context{&document, makeView_};
  auto* main = dynamic_cast<CMDIFrameWnd*>(CWinApp::Get()->GetMainWnd());
  if (main && dynamic_cast<CMDIChildWnd*>(made)) {
    main->AddChild(std::unique_ptr<CMDIChildWnd>(static_cast<CMDIChildWnd*>(frame.release())), context, resource);
  } else {
    CWinApp::Get()->SetMainFrame(std::move(frame));
    made->LoadFrame(resource, context);
  }
  return made;
}

CDocument* CSingleDocTemplate::OpenDocumentFile(const std::string& path, bool visible) {
  const bool first = GetDocuments().empty();
  CDocument& document = first ? CreateNewDocument() : *GetDocuments().front();
  if (!first && !document.SaveModified()) return nullptr;
  if (first) CreateNewFrame(document);
  CFrameWnd& frame = *CWinApp::Get()->GetMainWnd();
  const auto beginNew = [&] {
    document.SetTitle(kind.title.empty() ? "Untitled" : kind.title);
    return document.OnNewDocument();
  };
  bool opened = false;
  if (!path.empty()) {
    CWaitCursor wait;
    opened = document.OpenFile(path);
    if (opened) document.SetPathName(path);
  }
  if (!opened && !beginNew()) return nullptr;
  opened |= path.empty();
  frame.InitialUpdateFrame(visible);
  return opened ? &document : nullptr;
}

CDocument* CMultiDocTemplate::OpenDocumentFile(const std::string& path, bool visible) {
  CDocument& document = CreateNewDocument();
  CFrameWnd* frame = CreateNewFrame(document);
  bool opened = false;
  if (path.empty()) {
    document.SetTitle(Format("%s%d", kind.title.empty() ? "Untitled" : kind.title, ++untitled_));
    opened = document.OnNewDocument();
  } else {
    CWaitCursor wait;
    opened = document.OpenFile(path);
    if (opened) document.SetPathName(path);
  }
  if (!opened) {
    document.OnCloseDocument();
    return nullptr;
  }
  if (frame) frame->InitialUpdateFrame(visible);
  return &document;
}
