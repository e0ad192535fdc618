#pragma once
// Bindero's document: one connection, its file, and the data that its views share.
#include <map>

#include "connection/app/document/ConnectionDesign.h"
#include "platform/ui/DC.h"
#include "platform/ui/Document.h"

class DetailsPanels;

// The appearance of all documents, on the screen and on paper.
struct BinderoAppearance {
  std::string programTitle;
  CFont outputFont, drawingFont;
};

class CKrovelDoc : public CDocument {
 public:
  // What has changed, for UpdateAllViews.
  enum Hint { Appearance = 0, InputChanged, DesignUpdated, SettingsChanged };

  CKrovelDoc(const BinderoSettings& settings, const BinderoAppearance& appearance);
  static CKrovelDoc& Of(const CView& view);

  ConnectionDesign& GetDesign() { return design_; }
  const ConnectionDesign& GetDesign() const { return design_; }
  const ConnectorCatalogue& GetCatalogue() const { return design_.GetSettings().catalogue; }
  const BinderoAppearance& GetAppearance() const { return appearance_; }
  const CPicture* GetPicture(const CTopologyDefn& topology) const;  // null: the picture could not be loaded

  void Choose(const ConnectionChoice& choice);
  void OnInputChanged();
  void OnSettingsChanged();  // call it after a change of units, O86 edition or output options
  void UpdateDesign();       // designs if the results are out of date, and updates the views
  void AcceptDesign();
  bool WritesResultsBeside() const;  // false: results go to a file that all documents share
  std::string ExportDXF();           // writes DXF files; returns a message for the user

  // Creates the connector's panels in `area`. They exist as long as the caller keeps
  // the result and the connector stays chosen.
  std::shared_ptr<DetailsPanels> CreateDetailsPanels(CWnd& area, CWnd* statusBar);

  bool OnNewDocument() override;
  bool OnOpenDocument(const std::string& path) override;
  bool OnSaveDocument(const std::string& path) override;
  bool SaveModified() override;
  void Serialize(CArchive& archive) override;

 private:
  bool RunDesign();  // false: input is missing, or the results were up to date
  bool LoadTopologyPictures(const ConnectionChoice& within);
  bool LoadPicture(const std::string& name);
  void CheckDetailsChanged();
  void RefreshDetailsPanels();
  void DestroyDetailsPanels();
  void AdoptUnits(UNIT_SYSTEM units);

  const BinderoAppearance& appearance_;
  ConnectionDesign design_;
  bool keepsOldResults_ = false;
  std::map<std::string, CPicture> topologyPictures_;  // by file name; empty: the picture could not be loaded
  std::weak_ptr<DetailsPanels> detailsPanels_;
};
