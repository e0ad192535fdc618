#pragma once
#include <ctime>
#include <set>

#include "common/ui/PageHeader.h"
#include "layoutapp/choices/walls/WallChanges.h"
#include "layoutapp/document/LayoutView.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/run/LayoutRun.h"
#include "platform/ui/Document.h"

class CView;
class WLPlanFrame;
struct FramingDesign;

// The open building, and what its windows show of it.
class WLDocument : public CDocument {
 public:
  WLDocument();
  static WLDocument& Of(const CView& view);

  const LayoutContent& GetContent() const { return content_; }
  LayoutEditor& GetEditor() { return editor_; }
  const LayoutEditor& GetEditor() const { return editor_; }
  LayoutSettings GetSettings() const;  // settings of the building, completed by those of the application

  const LayoutView& GetView() const { return view_; }
  // Changes what the windows of the building show, and updates them.
  void ChangeView(const std::function<void(LayoutView&)>& change, LayoutHint hint = LayoutHint::SelectionChanged);
  void TabActivated(LayoutTab tab);  // called when a tab becomes active

  // Carries out an edit of a view or a form as one undo step. If it is refused, the user is told why.
  bool Change(LayoutHint hint, const LayoutEditor::Edit& edit);
  void SetAction(LayoutAction action);    // changes what the user edits, and shows the plan
  void ShowTab(LayoutTab tab);            // brings the tab to the front, and creates it if necessary
  void GenerateLoads(bool anew = false);  // `anew`: deletes all generated loads first
  void Design();
  void DesignFraming();
  // Takes the loads down through the framing to the foundation, and shows them in the plan.
  void TakeLoadsDown();

  std::string GetLogText(LayoutTab log) const;
  // Returns why the last design no longer holds: the building or its materials have changed. Empty if it holds.
  std::string GetOutdatedNotice() const;
  void UpdateNotices();  // updates this notice in the report and the logs
  // Returns the project's path without its extension. A project without a path has
  // an untitled one in the user's data folder.
  std::string GetBaseName() const;
  PageHeader MakePageHeader(const std::string& caption = {}) const;
  std::time_t GetOpeningTime() const { return openingTime_; }

  // Call this when the last change of the building also changed and saved the user's standard walls. Undo then saves
  // the former standard walls again.
  void StandardWallsSaved() { statesOfSavedWalls_.insert(editor_.GetDrawingState()); }

  void TellNotes();       // shows notes about the opened file once, and asks about old loads
  void BecomeUntitled();  // removes the path, so that the opened file isn't overwritten

  bool OnNewDocument() override;
  bool OnOpenDocument(const std::string& path) override;
  // Removes the standard walls of the building that was open before this one.
  void DropFormerStandardWalls();
  // Writes the logs of the loads and the design in the file next to it again, in place of those of unsaved runs.
  void PutLogsBack() const { PutLogsBack(saved_, GetRunPlace(), HasFileChanged()); }
  bool OnSaveDocument(const std::string& path) override;
  void OnCloseDocument() override;
  bool DoSave(const std::string& path, bool replace = true) override;
  bool SaveModified() override;
  void SetPathName(const std::string& path, bool addToRecent = true) override;

  // The files that dialogs offer as background of the plan.
  static std::vector<std::string> PictureFilters() {
    return {"Pictures (*.png *.jpg *.jpeg *.bmp *.gif *.svg *.tif *.tiff)", "All Files (*)"};
  }

 private:
  void AddCommands();
  bool KeepLoadsFromAbove(const FramingDesign& design);
  void AddCommand(int command, std::function<void()> action);
  void ToggleSwitch(int command);
  void ShowCommand(CCmdUI& ui) const;
  void UndoOrRedo(void (LayoutEditor::*step)());
  void ToggleImport();
  void PlacePicture();
  void ApplyDesigns();
  void ContentChanged(LayoutHint hint);
  void FollowSelection(LayoutHint hint);
  void KeepSaved(bool changedBeside = false);
  bool DiffersFromSaved() const;
  std::string AskForPicture(int level, const std::string& fileName);
  void FindWrittenTabs();
  void ShowRun(const RunReport& report, LayoutTab first);
  LayoutRunPlace GetRunPlace() const;
  CFrameWnd* FindFrame(LayoutTab tab) const;

  LayoutContent content_;
  LayoutEditor editor_{content_};
  LayoutView view_;
  std::vector<std::string> notes_;
  std::string notice_;  // the notice that the report shows, see GetOutdatedNotice
  // During undo and redo: the groups of walls before the step. They are needed to update the library of standard walls.
  std::optional<GroupsInUse> groupsBefore_;
  std::set<int> statesOfSavedWalls_;  // numbers of the drawing's states, see StandardWallsSaved
  bool hasOldWindLoads_ = false;
  const std::time_t openingTime_ = std::time(nullptr);
  // What the file of the building contains, to find unsaved changes: the number of the drawing's state, the preferences
  // for load generation, and the defaults for new parts.
  struct Saved {
    int drawing = 0;
    WLoadGenerationPreferences generation;
    BuildingDefaults defaults;
    std::vector<ConfirmedEntry> confirmed;
    LayoutResults results;
  } saved_;
  void PutLogsBack(const Saved& ofFile, const LayoutRunPlace& file, bool fileChanged) const;

  bool changedBeside_ = false;  // true: settings or pictures have changed since the building was saved
};
