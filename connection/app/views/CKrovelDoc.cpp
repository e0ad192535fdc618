#include "connection/app/views/CKrovelDoc.h"

#include "connection/app/hosting/BinderoMessages.h"
#include "connection/app/input/MemberInput.h"
#include "platform/core/Archive.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/App.h"

// The details panels that a connector has created for a view. The destructor destroys them, unless Destroy has done
// so before. Destroy is needed when the document changes its view: the old view is deleted only after the new one
// has created panels of the same connector.
class DetailsPanels {
 public:
  DetailsPanels(IjtvObj& connector, CWnd& area, CWnd* statusBar) : connector_((connector.AddRef(), &connector)) {
    connector.CreateDetailsPanels(area, statusBar);
  }
  ~DetailsPanels() { Destroy(); }
  void Refresh() const {
    if (connector_) connector_->RefreshDetailsPanels();
  }
  void Destroy() {
    if (const Counted<IjtvObj> connector = std::move(connector_)) connector->DestroyDetailsPanels();
  }

 private:
  Counted<IjtvObj> connector_;
};

namespace {

constexpr const char* CanadianExtension = ".des";

namespace ExportText {
enum : int { SaveFirst = 6010, Created = 61223, Failed = 61224 };
}

}  // namespace

CKrovelDoc::CKrovelDoc(const BinderoSettings& settings, const BinderoAppearance& appearance)
    : appearance_(appearance), design_(settings) {
  const auto hasTopology = [this](CCmdUI& ui) { ui.Enable(design_.GetTopology()); };
  OnCommand(
      ID_FILE_SAVE, [this] { DoFileSave(); }, hasTopology);
  OnCommand(
      ID_FILE_SAVE_AS, [this] { DoSave(""); }, hasTopology);
}

CKrovelDoc& CKrovelDoc::Of(const CView& view) {
  return static_cast<CKrovelDoc&>(*view.GetDocument());
}

// --- the pictures of the topologies ---

const CPicture* CKrovelDoc::GetPicture(const CTopologyDefn& topology) const {
  const auto found = topologyPictures_.find(topology.bitmapName);
  return found == topologyPictures_.end() || found->second.IsEmpty() ? nullptr : &found->second;
}

bool CKrovelDoc::LoadTopologyPictures(const ConnectionChoice& within) {
  for (const ConnectionChoice& choice : GetCatalogue().ListTopologies(within))
    if (!LoadPicture(GetCatalogue().GetTopology(choice)->bitmapName)) return false;
  return true;
}

bool CKrovelDoc::LoadPicture(const std::string& name) {
  const auto [place, isNew] = topologyPictures_.try_emplace(name);
  if (!isNew) return !place->second.IsEmpty();
  const std::string path = JoinPath(design_.GetSettings().pictureFolder, name);
  const CPicture picture(FindPath(path));
  if (picture.IsEmpty())
    ShowError(BinderoMessage::PictureUnreadable, path);
  else if (std::max(picture.GetSize().cx, picture.GetSize().cy) > ConnectorCatalogue::LargestPicture)
    ShowError(BinderoMessage::PictureTooLarge, path);
  else
    place->second = picture;
  return !place->second.IsEmpty();
}

// --- choosing a connector and designing the connection ---

void CKrovelDoc::Choose(const ConnectionChoice& choice) {
  const CWaitCursor wait;
  const ConnectionChoice before = design_.GetChoice();
  DestroyDetailsPanels();
  design_.Choose(choice);
  // Without a topology there is nothing to save.
  if (design_.GetChoice() != before) SetModifiedFlag(design_.GetTopology());
}

// True if results are written next to the document's file. They have to belong to the saved document, so this is false
// while changes aren't saved. Results that were there when the file was opened may come from an earlier version, and
// may be signed, so only saving replaces them.
bool CKrovelDoc::WritesResultsBeside() const {
  return !GetPathName().empty() && !IsModified() && !keepsOldResults_;
}

bool CKrovelDoc::RunDesign() {
  return design_.UpdateDesign(WritesResultsBeside() ? GetPathName() : "");
}

void CKrovelDoc::OnInputChanged() {
  SetModifiedFlag();
  RunDesign();
  RefreshDetailsPanels();
  // the details panels may have cleared or changed details that no longer fit the members
  if (design_.HasNewDetails()) RunDesign();
  UpdateAllViews(nullptr, InputChanged);
}

void CKrovelDoc::OnSettingsChanged() {
  design_.GetHost().ApplySettings();
  RefreshDetailsPanels();
  if (design_.GetConnector())
    JointMemberInput{design_};  // updates the texts of the sizes to the current units, for the report
  UpdateAllViews(nullptr, SettingsChanged);
  UpdateDesign();
}

void CKrovelDoc::UpdateDesign() {
  CheckDetailsChanged();
  if (RunDesign()) UpdateAllViews(nullptr, DesignUpdated);
}

void CKrovelDoc::AcceptDesign() {
  UpdateDesign();
  if (!design_.IsDesigned()) return;
  design_.GetConnector()->TransferResultsToDetails();
  RefreshDetailsPanels();
  UpdateDesign();
}

void CKrovelDoc::CheckDetailsChanged() {
  if (design_.GetConnector() && design_.GetConnector()->IsDetailsChanged()) SetModifiedFlag();
}

std::string CKrovelDoc::ExportDXF() {
  if (GetPathName().empty()) return LoadText(ExportText::SaveFirst);
  const std::string stem = WithExtension(GetPathName(), "");
  const std::string files[] = {stem + ".dxf", stem + "Shop.dxf", stem + "Asmbly.dxf"};
  for (int option = 0; option < std::ssize(files); ++option)
    if (EqualNoCase(files[option], GetPathName()) || !design_.GetConnector()->WriteDXF(files[option], option))
      return LoadText(ExportText::Failed);
  return Format(LoadText(ExportText::Created), files[2], files[1], files[0]);
}

std::shared_ptr<DetailsPanels> CKrovelDoc::CreateDetailsPanels(CWnd& area, CWnd* statusBar) {
  DestroyDetailsPanels();
  // The connector reads the present members here, since they determine which details its panels offer.
  design_.GetConnector()->CheckInput(design_.GetWorksheet());
  const auto panels = std::make_shared<DetailsPanels>(*design_.GetConnector(), area, statusBar);
  detailsPanels_ = panels;
  return panels;
}

void CKrovelDoc::RefreshDetailsPanels() {
  if (const auto panels = detailsPanels_.lock()) panels->Refresh();
}

void CKrovelDoc::DestroyDetailsPanels() {
  if (const auto panels = detailsPanels_.lock()) panels->Destroy();
}

// --- opening and saving the document's file ---

bool CKrovelDoc::OnNewDocument() {
  if (!LoadTopologyPictures({0, 0})) return false;
  LoadTopologyPictures({});
  return CDocument::OnNewDocument();
}

bool CKrovelDoc::OnOpenDocument(const std::string& path) {
  try {
    const std::vector<uint8_t> content = ReadFile(path);
    CArchive archive{std::span<const uint8_t>(content)};
    Serialize(archive);
  } catch (const FileError& error) {
    TellUser(error.what(), Severity::Error);
    return false;
  } catch (const SuiteError& error) {
    const bool canadian = IsUSA() && EqualNoCase(GetExtension(path), CanadianExtension);
    ShowError(BinderoMessage::IncompatibleFile,
              GetFileName(path) + ": " + (canadian ? LoadText(BinderoMessage::CanadianFile) : error.what()));
    return false;
  }
  if (!LoadTopologyPictures(design_.GetChoice())) return false;
  LoadTopologyPictures({});
  keepsOldResults_ = ConnectionDesign::HasResultsBeside(path);
  return true;
}

void CKrovelDoc::Serialize(CArchive& archive) {
  if (archive.IsStoring()) return design_.Store(archive);
  AdoptUnits(design_.Load(archive));
}

// Takes the units of a file that is opened. In the US the program keeps its own units,
// since no command could change them back.
void CKrovelDoc::AdoptUnits(UNIT_SYSTEM units) {
  if (IsUSA() || std::exchange(DisplayUnitSystem, units) == units) return;
  for (const auto& document : GetDocTemplate()->GetDocuments()) static_cast<CKrovelDoc&>(*document).OnSettingsChanged();
}

bool CKrovelDoc::OnSaveDocument(const std::string& path) {
  CheckDetailsChanged();  // marks the document as modified: it stays so if the file cannot be written
  if (!design_.GetTopology() || !CDocument::OnSaveDocument(path)) return false;
  keepsOldResults_ = false;
  TellFailures([&] { design_.RenewResults(path); });  // reports old results that cannot be removed
  UpdateAllViews(nullptr, DesignUpdated);
  return true;
}

bool CKrovelDoc::SaveModified() {
  if (!CommitInput()) return false;
  CheckDetailsChanged();
  return CDocument::SaveModified();
}
