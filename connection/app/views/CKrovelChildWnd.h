#pragma once
// A window on a connection, with the tree of the catalogue on the left and one of the document's views on the right.
// The user switches between the views with the commands of this window.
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
  std::string GetJobTitle() const override;  // such as "hanger Results"
  CView& GetRightView() const { return *splitter_->GetView(0, 1); }
  ConnectionTree& GetTreeView() const;

  // Takes over a choice that the user made in the catalogue. Asks first if input would be lost.
  void ApplySelection(const ConnectionChoice& selected);
  // Shows the view that fits the topology and the connector that the document has chosen.
  void ShowChoice();
  // Updates the results, and brings this view of the document to the front. If there
  // is no such view, it opens in a new frame.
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
  bool toldOfReplacement_ = false;  // true: the user knows that each design replaces the results file
};

// Opens each document with the view in which the user goes on: with the materials if the document already has a
// connector, otherwise with the choice of a topology or connector that is still missing.
class CKrovelDocTemplate : public CMultiDocTemplate {
 public:
  CKrovelDocTemplate(int resource, DocumentType kind, MakeDocument document);
  CDocument* OpenDocumentFile(const std::string& path, bool visible = true) override;
};
