#include "layoutapp/ui/app/WLDocTemplate.h"

#include "common/app/ui/OtherCountry.h"
#include "common/units/Units.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLFrames.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {

DocumentType DescribeBuildings() {
  const std::string extension = IsCanada() ? ".qswc" : ".qswu";
  return {.title = LoadText(LayoutText::Untitled),
          .name = "Building",
          .filter = "Buildings (*" + extension + " *.qsw)",
          .extensions = {extension, ".qsw"}};
}

}  // namespace

WLDocTemplate::WLDocTemplate()
    : CDocTemplate(
          LayoutText::ProgramTitle, DescribeBuildings(), [] { return std::make_unique<WLDocument>(); },
          [] { return std::make_unique<WLPlanFrame>(); }, {}) {}

CDocument* WLDocTemplate::OpenDocumentFile(const std::string& path, bool visible) {
  return Replace(path, visible);
}

WLDocument* WLDocTemplate::Replace(const std::string& path, bool visible, bool asCopy) {
  WLApp& app = WLApp::Get();
  WLDocument* const former = app.GetDocument();
  LayoutWorkspace& workspace = app.GetWorkspace();
  const bool isOpen = former && !path.empty() && FindDocument(path) == former;
  const bool getsNewMaterials = isOpen && !former->IsModified() && workspace.HaveMaterialsChanged();
  if (isOpen && !getsNewMaterials && !former->GivesWayToFile()) {
    former->ShowTab(LayoutTab::Plan);
    return former;
  }
  CommitInput();
  if (isOpen) former->PutLogsBack();  // the new document reads them
  // Opening a building adds its standard walls. They leave again if the former building stays open.
  const LayoutWorkspace::StateInUse before = workspace.GetStateInUse();
  workspace.FollowMaterialsAndProducts();
  const auto stay = [&](WLDocument& opened) {
    RemoveDocument(opened);
    workspace.PutBack(before);
    app.ApplySettings();
  };
  auto& document = static_cast<WLDocument&>(CreateNewDocument());
  bool filled = false;
  TellFailures([&] {
    filled = path.empty() ? document.OnNewDocument() : OpenHereOrThere(path, [&] { return document.OpenFile(path); });
  });
  if (!filled || (former && !isOpen && !former->SaveModified())) {
    stay(document);
    return nullptr;
  }
  // The open building was just saved to this file, so it stays open.
  if (former && !isOpen && !path.empty() && former->GetPathName() == path) {
    stay(document);
    former->ShowTab(LayoutTab::Plan);
    return former;
  }
  if (former) former->OnCloseDocument();
  document.DropFormerStandardWalls();
  if (path.empty())
    document.SetTitle(kind.title);
  else if (asCopy)
    document.BecomeUntitled();
  else
    document.SetPathName(path);
  app.ApplySettings();
  CFrameWnd* plan = CreateNewFrame(document);
  plan->InitialUpdateFrame(visible);
  if (visible) plan->SetZoomed(true);  // maximised, even if the former building's windows were tiled
  plan->UpdateFrameTitle();            // the title has a star if there are unsaved changes
  document.TellNotes();
  return &document;
}
