#pragma once
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "common/settings/WSSettings.h"
#include "memberapp/document/DesignMarks.h"
#include "memberapp/ui/settings/ConceptViewDraft.h"
#include "platform/ui/Document.h"
#include "platform/ui/Geometry.h"

class WSTextFrame;

// The lowest number that no other open document of this kind has. Documents without a name need it, or they
// would write their results to the same file.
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

// The base of beam, column and concept documents. They have their own settings, belong to the project, show results in
// frames, and have commands that switch to another kind of document.
class WSDocument : public CDocument {
 public:
  virtual DocumentKind GetDocumentKind() const = 0;
  virtual WSSavedSettings& GetDocumentSettings() = 0;
  // Returns the document's own settings, completed by those of the application. If the document may not be the active
  // one, code that reads or writes its numbers has to hold `AppliedSettings applied(document.GetSettings())` meanwhile.
  WSSettings GetSettings() const;
  // Returns the path or, without one, "Untitled" or "Untitled 2" in the data folder. Result files are named after it.
  std::string GetFileName() const;

  void OnCloseDocument() override;
  // Called when one of the document's frames becomes active. This base function
  // applies the document's units and formats.
  virtual void ActivateDocument();
  // Called after the settings were edited, even if only those of the application have changed. This base
  // function stores them and updates the views.
  virtual void TakeSettings(const WSSavedSettings& settings);
  // GetViewDraft returns the options of a concept that the settings page "View" edits, such as the size of
  // the drawing area. TakeViewDraft stores them again when the user has confirmed the settings. It is
  // called after TakeSettings: if the user has also changed the units, TakeSettings resets the snap
  // distance, and TakeViewDraft then stores the new one.
  virtual std::optional<ConceptViewDraft> GetViewDraft() const { return {}; }
  virtual void TakeViewDraft(const ConceptViewDraft&) {}
  virtual bool CommitActivePane();  // takes over what was typed; returns false if an entry is refused
  virtual void ShowResultFrame(ResultFile file) = 0;
  // Return a result for WSResultsView. Empty: there is no such result, or its file doesn't exist.
  virtual std::string GetResultText(ResultFile file) const = 0;
  virtual std::string GetResultPath(ResultFile file) const = 0;
  // Writes the file and changes nothing else. Throws a SuiteError, also if the
  // extension belongs to another kind of document.
  virtual void WriteTo(const std::string& path) = 0;

  // True if the results belong to the current content and settings. Results can also be outdated for other reasons,
  // such as a change of the concept that the member came from. So views and pages with results don't call this
  // function: they show the text of GetOutdatedNotice if it isn't empty.
  bool AreResultsCurrent() const { return GetResultMarks().contains(MarkDesign()); }
  virtual std::string GetOutdatedNotice() const;  // returns why the results are outdated; empty if they are current
  // Returns the text of a report. If it is outdated, it begins with the notice and has no verdict.
  std::string GetNotedText(ResultFile file) const;

  WSTextFrame* FindResultFrame(ResultFile file) const;
  void CloseResultFrames();
  void ActivateInputFrame();  // activates the frame that was created with the document
  virtual void ShowContextMenu(CPoint screenPoint, bool withTextOption);

  bool OnSaveDocument(const std::string& path) override;
  bool DoSave(const std::string& path, bool replace = true) override;
  bool SaveModified() override;

 protected:
  WSDocument();
  virtual const DesignMarks& GetResultMarks() const = 0;
  virtual std::string MarkDesign() const = 0;  // returns a text that changes whenever a Run would design something else
  virtual std::vector<std::string> GetMaterialFiles() const = 0;  // the names of the databases with its materials
  // True if these settings differ from those of the document in more than units and number formats.
  bool DiffersFromOwn(const WSSavedSettings& settings) const;
  // Has to be called after reports were saved. If the design has used former values of a material, the saved reports
  // get the notice too, since people read them outside the program.
  void NoteFormerMaterials() const;
  void SwitchToMode(DocumentKind kind);  // activates an open document of that kind, or creates one

 private:
  bool HasFormerMaterials() const;

  mutable std::optional<UntitledNumber> untitled_;
  void NextMode();
};
