#pragma once
#include <optional>
#include <set>
#include <utility>

#include "common/settings/WSSettings.h"
#include "memberapp/document/DesignMarks.h"
#include "memberapp/ui/settings/ConceptViewDraft.h"
#include "platform/ui/Document.h"
#include "platform/ui/Geometry.h"

class WSTextFrame;

// The least that no other open document of its kind has: without a name, they would write their results into one file.
class UntitledNumber {
 public:
  explicit UntitledNumber(DocumentKind kind);
  ~UntitledNumber();
  UntitledNumber(const UntitledNumber&) = delete;
  UntitledNumber& operator=(const UntitledNumber&) = delete;
  int Get() const { return number_; }

 private:
  static std::set<std::pair<DocumentKind, int>>& Taken();

  DocumentKind kind_;
  int number_ = 1;
};

// What the beam, column and concept documents have in common: settings of their own, a place in the project, frames
// with results, and the commands that lead from one kind to another.
class WSDocument : public CDocument {
 public:
  virtual DocumentKind GetDocumentKind() const = 0;
  virtual WSSavedSettings& GetDocumentSettings() = 0;
  // The document's own joined to those of the application. Whoever reads or writes numbers for a document that may not
  // be the active one holds `AppliedSettings applied(document.GetSettings())` meanwhile.
  WSSettings GetSettings() const;
  // Its path; without one "Untitled" or "Untitled 2" in the data folder. Result files are named after it.
  std::string GetFileName() const;

  void OnCloseDocument() override;
  // One of its frames has become the active one. The base applies its units and formats.
  virtual void ActivateDocument();
  // After the settings sheet, also where only the application's have changed. The base keeps them and tells the views.
  virtual void TakeSettings(const WSSavedSettings& settings);
  // What the page "View" of the settings shows of a concept, and what the user made of it. It follows TakeSettings.
  virtual std::optional<ConceptViewDraft> GetViewDraft() const { return {}; }
  virtual void TakeViewDraft(const ConceptViewDraft&) {}
  virtual bool CommitActivePane();  // takes over what was typed; false while an entry is refused
  virtual void ShowResultFrame(ResultFile file) = 0;
  // For WSResultsView. Empty: there is no such result, or it is not on the disk.
  virtual std::string GetResultText(ResultFile file) const = 0;
  virtual std::string GetResultPath(ResultFile file) const = 0;
  // Writes the file and changes nothing else; throws a SuiteError, also for the extension of another kind.
  virtual void WriteTo(const std::string& path) = 0;

  // The one answer to whether the results in hand are those of the present content and settings. Every view and page
  // that shows results shows the notice where they are not.
  bool AreResultsCurrent() const { return GetResultMarks().contains(MarkDesign()); }
  virtual std::string GetOutdatedNotice() const;  // empty while they hold

  WSTextFrame* FindResultFrame(ResultFile file) const;
  void CloseResultFrames();
  void ActivateInputFrame();  // the frame that was made with the document
  virtual void ShowContextMenu(CPoint screenPoint, bool withTextOption);

  bool OnSaveDocument(const std::string& path) override;
  bool DoSave(const std::string& path, bool replace = true) override;
  bool SaveModified() override;

 protected:
  WSDocument();
  virtual const DesignMarks& GetResultMarks() const = 0;
  virtual std::string MarkDesign() const = 0;                  // of what a Run would design now
  bool DiffersFromOwn(const WSSavedSettings& settings) const;  // in what the file keeps, but for the units of display
  void SwitchToMode(DocumentKind kind);                        // to an open document of that kind, or a new one

 private:
  mutable std::optional<UntitledNumber> untitled_;
  void NextMode();
};
