#pragma once
#include "memberapp/concept/editor/PlanEditor.h"
#include "memberapp/concept/run/ConceptRun.h"
#include "memberapp/ui/app/WSDocument.h"
#include "memberapp/ui/input/floors/FloorUser.h"

class WSConceptView;
class WSElevationView;

// The document of concept mode: the plan, what is being edited in it, and the results of the last Run.
class WSConceptDoc : public WSDocument, public FloorUser {
 public:
  WSConceptDoc();
  static WSConceptDoc& Of(const CView& view);
  static WSConceptDoc* Find();  // the open concept, of which there is at most one

  ConceptContent& GetContent() { return content_; }
  const ConceptContent& GetContent() const { return content_; }
  PlanEditor& GetEditor() { return editor_; }
  const ConceptResults& GetResults() const { return results_; }

  // Has to be called after a change of the content. Marks the document as modified,
  // deletes the reactions and updates the views.
  void PlanChanged();
  // Updates views, data bar and title after a change of the selection, the mode or the level.
  void SelectionChanged();
  // Takes over the plan from a dialog that has edited a copy. This clears the selection, since the dialog may have
  // given other indices to the items of the plan.
  void ReplacePlan(ConceptPlan plan, int currentLevel);

  WSConceptView* GetPlanView() const;
  WSElevationView* GetElevationView() const;
  void SetEditMode(PlanEditMode mode);  // also brings the plan to the front
  void OnRun();

  DocumentKind GetDocumentKind() const override { return DocumentKind::Concept; }
  WSSavedSettings& GetDocumentSettings() override { return content_.settings; }
  void ActivateDocument() override;
  void TakeSettings(const WSSavedSettings& settings) override;
  std::optional<ConceptViewDraft> GetViewDraft() const override;
  void TakeViewDraft(const ConceptViewDraft& draft) override;
  void ShowContextMenu(CPoint screenPoint, bool withTextOption) override;
  void ShowResultFrame(ResultFile file) override;
  std::string GetResultText(ResultFile file) const override { return results_.GetText(file); }
  std::string GetResultPath(ResultFile file) const override { return results_.paths.at(static_cast<size_t>(file)); }
  void WriteTo(const std::string& path) override;
  bool OnNewDocument() override;
  bool OnOpenDocument(const std::string& path) override;
  // The result files belong to the path of the document. So if the path is new, the results are saved for it too.
  bool OnSaveDocument(const std::string& path) override;
  void SetPathName(const std::string& path, bool addToRecent = true) override;
  bool UsesFloor(const std::string& name) const override;
  void FollowFloors(const WFloorArray& before, const std::map<std::string, std::string>& newNames) override;
  FloorUser* groupsOnScreen = nullptr;  // the dialog that edits a copy of the design groups; null if none is open

 protected:
  const DesignMarks& GetResultMarks() const override { return results_.marks; }
  std::string MarkDesign() const override;
  std::vector<std::string> GetMaterialFiles() const override;

 private:
  void AddCommands();
  void ShowStatus() const;
  void DropReactions();
  void TellTakenMembers() const;  // shows in documents of members from this plan whether the plan has changed
  // True if the plan is the same as when it had the checksum `markThen`, apart from sections that a Run has chosen.
  bool IsSamePlan(const std::string& markThen) const;
  // Designs all members. Returns false if there are no new results: the old ones then remain.
  bool Design(MErrorArray& findings, MErrorArray& failures);
  bool HasReactions() const { return !results_.baseReactions.empty(); }
  void ShowElevationView();
  bool AskToChooseGridline();
  void TilePlanAndElevation();

  // Switches to the documents of beams or columns. If a member of the plan is selected, it opens as such a document.
  // This function and the next four are in WSConceptDocTransfer.cpp.
  void TransferTo(DocumentKind target);
  void SwitchModes();
  bool ConfirmLeavingSelection(DocumentKind target) const;
  void TransferMember(PlanItem member, DocumentKind target);
  TakeOverOptions AskTakeOverOptions(PlanItem member);

  ConceptContent content_;
  ConceptResults results_;
  // Set while the document is saved under a new name: a copy of the results with this name. It replaces `results_` as
  // soon as the document itself has the new name.
  std::optional<ConceptResults> carried_;
  PlanEditor editor_;
  // Number of this concept among all that were opened since the start of the program.
  const int number_;
};
