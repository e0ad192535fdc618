#pragma once
#include <memory>
#include <vector>

#include "memberapp/choices/MemberInput.h"
#include "memberapp/choices/loads/LoadSelection.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/Run.h"
#include "memberapp/ui/app/WSDocument.h"

class MErrorArray;
class TransferFile;
class WSMemberFrame;

// A beam or column document: its content, which forms change, and the results of the last Run, which result views show.
// Hints for UpdateAllViews are those of MemberHint.
class WSMemberDoc : public WSDocument {
 public:
  ~WSMemberDoc() override;
  static WSMemberDoc& Of(const CView& view);

  MemberContent& GetContent() { return content_; }
  const MemberContent& GetContent() const { return content_; }
  WMember& GetMember() { return content_.GetMember(); }
  const WMember& GetMember() const { return content_.GetMember(); }
  const RunResults& GetResults() const { return results_; }
  // Has to be called after a change of the content. Marks the document as modified,
  // and updates all views except the sender.
  void ContentChanged(CView* sender, int hint);

  WSMemberFrame* GetFrame() const;          // the frame with input and picture
  LoadPage loadViewPage = LoadPage::Loads;  // the page that the load input shows
  LoadSelection loadSelection;              // selected rows, and how loads are drawn
  InputSelection inputSelection;            // the span and the supports that the form shows
  // If the member was taken from a concept: its name there, and a checksum of its data at that time (see
  // DesignMarks.h). They are kept until the document is closed.
  std::string conceptMember, conceptMark;
  // The number of the open plan that the member was taken from, and a checksum of that plan at that time.
  int conceptPlan = 0;
  std::string planMark;
  // Shows or removes the notice that the plan has changed since this member was taken from it.
  void SetPlanChanged(bool changed);
  // Returns the notice that the plan of the building from which this member was
  // taken has changed; empty if there is none.
  std::string GetPlanNotice() const;
  std::string GetOutdatedNotice() const override;
  int GetTitleMember() const;  // returns a value of TitleMember: the kind of member that frame titles name

  // Takes the member of another program's request. Every Run then writes its
  // answer to `outputPath`, unless that is empty.
  void LoadTransferFile(std::unique_ptr<TransferFile> request, std::string outputPath, MErrorArray& log);

  void OnRun();
  void RunQuietly();  // runs without the question whether to save, and without a message if no section was found
  bool IsEnhancedCheckAvailable() const;
  bool IsEnhancedCheckShown() const { return enhancedCheckOn_ && IsEnhancedCheckAvailable(); }

  // Returns the sections that the last search found, if the member still has their material.
  const std::vector<WProduct>& GetSuggestedSections() const;
  // Takes a section from the list of suggested ones, and checks it. -1: leaves the section
  // open, so that the next Run searches for one.
  void ChooseSuggestedSection(int index);

  DocumentKind GetDocumentKind() const override { return content_.GetDocumentKind(); }
  WSSavedSettings& GetDocumentSettings() override { return content_.settings; }
  void ActivateDocument() override;
  void TakeSettings(const WSSavedSettings& settings) override;
  bool CommitActivePane() override;
  void ShowResultFrame(ResultFile file) override;
  std::string GetResultText(ResultFile file) const override { return results_.GetText(file); }
  std::string GetResultPath(ResultFile file) const override { return results_.GetPath(file); }
  void WriteTo(const std::string& path) override;
  void SetModifiedFlag(bool modified = true) override;
  bool OnNewDocument() override;
  bool OnOpenDocument(const std::string& path) override;
  bool OnSaveDocument(const std::string& path) override;  // saves the results too if the path is new
  void SetPathName(const std::string& path, bool addToRecent = true) override;

 protected:
  explicit WSMemberDoc(DocumentKind kind);
  void AddInputCommands(int showMember, int details);
  void AddLoadPageCommand(int command, LoadPage page);
  virtual bool CanShowLoadPage(LoadPage page) const = 0;
  virtual bool HasDetails() const { return true; }
  const DesignMarks& GetResultMarks() const override { return results_.marks; }
  std::string MarkDesign() const override;
  std::vector<std::string> GetMaterialFiles() const override;

 private:
  bool SaveBeforeRunning();
  bool Run(bool quiet);  // false: the user cancelled before the design
  RunPlace GetRunPlace(const std::string& path) const;
  void RenewReportsOf(RunResults& results, const std::string& path);
  void TellOfRun(const MErrorArray& log, bool nothingFound) const;
  void ShowResults();
  void KeepSuggestions();
  void RefreshSectionsBar();
  void ToggleEnhancedCheck();
  void ShowRightCheckView();
  void WriteTransferOutput();

  MemberContent content_;
  RunResults results_;
  // Set while the document is saved under a new name: a copy of the results with this name. It replaces `results_` as
  // soon as the document itself has the new name.
  std::optional<RunResults> carried_;
  std::vector<WProduct> suggestions_;
  bool checksSuggestion_ = false;
  std::unique_ptr<TransferFile> transfer_;
  std::string transferOutputPath_;
  bool transferAnswered_ = false;
  bool planChanged_ = false;
  bool enhancedCheckOn_ = true;
  bool summaryInFrame_ = false;  // true: the frame of the design check shows the page, not the text
};

class WSBeamDoc : public WSMemberDoc {
 public:
  WSBeamDoc();
  void ActivateDocument() override;  // also removes web holes that no longer fit into the beam

 protected:
  bool CanShowLoadPage(LoadPage page) const override;
  bool HasDetails() const override;
};

class WSColumnDoc : public WSMemberDoc {
 public:
  WSColumnDoc();

 protected:
  bool CanShowLoadPage(LoadPage page) const override;
};
