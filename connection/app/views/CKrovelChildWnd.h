#pragma once
// A window on a connection: the tree of the catalogue at the left, one of the document's views at the right. It answers
// the commands that lead from one view to another.
#include "connection/app/hosting/ConnectorCatalogue.h"
#include "connection/app/views/BinderoCommands.h"
#include "platform/ui/Document.h"
#include "platform/ui/Frame.h"

class CKrovelDoc;
class ConnectionTree;

class CKrovelChildWnd : public CMDIChildWnd {
 public:
  CKrovelChildWnd();
  static CKrovelChildWnd& Of(const CView& view);

  ViewNumber GetViewNumber() const { return viewNumber_; }
  CView& GetRightView() const { return *splitter_->GetView(0, 1); }
  ConnectionTree& GetTreeView() const;

  // The user has chosen a place in the catalogue. He is asked before input is lost.
  void ApplySelection(const ConnectionChoice& selected);
  void ShowChoice();  // the view that follows from the document's choice
  // Brings that view of the document to the front, in a new frame where it has none. Results are brought up to date.
  void ShowView(ViewNumber number);
  void UpdateFrameTitle() override;

 protected:
  bool OnCreateClient(const CreateContext& context) override;

 private:
  CKrovelDoc& GetDoc() const;
  std::vector<CKrovelChildWnd*> GetFramesOfDocument() const;
  void ReplaceView(ViewNumber number);
  void ShowTreePane(bool show);
  void AddViewCommand(int command, ViewNumber number, bool (CKrovelChildWnd::*offered)() const);
  void AddPrintCommands();

  bool HasMethods() const;
  bool HasConnector() const;
  bool IsDesignReady() const;
  bool MayHaveDesign() const;
  bool CanExportDXF() const;
  void OnAccept();
  void OnExportDXF();
  void OnEditResults();
  void OnSaveAsPdf();

  CSplitterWnd* splitter_ = nullptr;
  ViewNumber viewNumber_ = ViewNumber::Geometry;
  bool treeShown_ = true;
  bool toldOfReplacement_ = false;  // of the results file, by the next design
};

// Opens every document on the view that fits what has been chosen in it.
class CKrovelDocTemplate : public CMultiDocTemplate {
 public:
  CKrovelDocTemplate(int resource, DocumentType kind, MakeDocument document);
  CDocument* OpenDocumentFile(const std::string& path, bool visible = true) override;
};
