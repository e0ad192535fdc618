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
// The hints for UpdateAllViews are those of MemberHint.
class WSMemberDoc : public WSDocument {
 public:
  ~WSMemberDoc() override;
  static WSMemberDoc& Of(const CView& view);

  MemberContent& GetContent() { return content_; }
  const MemberContent& GetContent() const { return content_; }
  WMember& GetMember() { return content_.GetMember(); }
  const WMember& GetMember() const { return content_.GetMember(); }
  const RunResults& GetResults() const { return results_; }
  // After a change of the content: marks the document as modified and tells the views, all but the sender.
  void ContentChanged(CView* sender, int hint);

  WSMemberFrame* GetFrame() const;          // with input and picture
  LoadPage loadViewPage = LoadPage::Loads;  // what the load input is to show
  LoadSelection loadSelection;              // its rows, and how the loads are drawn
  InputSelection inputSelection;            // the span and the supports that the form shows
  // Until it is closed: the member of the concept that it was taken from, and the design mark that it then had.
  std::string conceptMember, conceptMark;
  // The open plan that it was taken from, by the number of its document, and the design mark that the plan then had.
  int conceptPlan = 0;
  std::string planMark;
  void SetPlanChanged(bool changed);  // its loads and spans may be those of the former plan
  std::string GetPlanNotice() const;  // says so; empty while the plan is the same
  std::string GetOutdatedNotice() const override;
  int GetTitleMember() const;  // for MakeFrameTitle

  // Takes the member of another program's request. Every Run then answers into `outputPath`, where there is one.
  void LoadTransferFile(std::unique_ptr<TransferFile> request, std::string outputPath, MErrorArray& log);

  void OnRun();
  void RunQuietly();  // without the question to save, and without "Cannot find a section"
  bool IsEnhancedCheckAvailable() const;
  bool IsEnhancedCheckShown() const { return enhancedCheckOn_ && IsEnhancedCheckAvailable(); }

  // The sections that the last search found, while the member is of their material.
  const std::vector<WProduct>& GetSuggestedSections() const;
  void ChooseSuggestedSection(int index);  // and checks it; -1 leaves the choice to the next search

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
  bool OnSaveDocument(const std::string& path) override;  // with the results, where the path is a new one
  void SetPathName(const std::string& path, bool addToRecent = true) override;

 protected:
  explicit WSMemberDoc(DocumentKind kind);
  void AddInputCommands(int showMember, int details);
  void AddLoadPageCommand(int command, LoadPage page);
  virtual bool CanShowLoadPage(LoadPage page) const = 0;
  virtual bool HasDetails() const { return true; }
  const DesignMarks& GetResultMarks() const override { return results_.marks; }
  std::string MarkDesign() const override;

 private:
  bool SaveBeforeRunning();
  bool Run(bool quiet);  // false when the user gives up before the design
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
  std::optional<RunResults> carried_;  // saved under another name, which the document may take
  std::vector<WProduct> suggestions_;
  bool checksSuggestion_ = false;
  std::unique_ptr<TransferFile> transfer_;
  std::string transferOutputPath_;
  bool transferAnswered_ = false;
  bool planChanged_ = false;
  bool enhancedCheckOn_ = true;
  bool summaryInFrame_ = false;  // the frame of the design check holds the page, not the text
};

class WSBeamDoc : public WSMemberDoc {
 public:
  WSBeamDoc();
  void ActivateDocument() override;  // and drops the web holes that no longer fit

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
