#pragma once
// The tabs of a building: the plan with the input form, and the other views.
#include <any>
#include <map>
#include <optional>

#include "layoutapp/document/LayoutAction.h"
#include "layoutapp/document/LayoutView.h"
#include "platform/ui/Frame.h"

class WLDocument;

class WLFrame : public CMDIChildWnd {
 public:
  LayoutTab GetTab() const { return tab_; }
  // Opens a new tab in front. Does nothing if there is no view for it.
  static void Open(WLDocument& document, LayoutTab tab);
  std::string GetJobTitle() const override;  // such as "house Plan View Walls, Level 1 of 2"

 protected:
  explicit WLFrame(LayoutTab tab);
  bool OnCreateClient(const CreateContext& context) override;
  std::string GetContentTitle(const CDocument& document) const override;
  std::string GetTabTitle() const override;  // without the building's name, which the window shows
  bool OnHelpInfo(int control) override;
  bool OnClose() override;  // closes the tab and shows the plan

  WLDocument* document_ = nullptr;

 private:
  const LayoutTab tab_;
};

// The frame of the plan. Closing it closes the document.
class WLPlanFrame : public WLFrame {
 public:
  WLPlanFrame() : WLFrame(LayoutTab::Plan) {}
  static WLPlanFrame* Find(const WLDocument& document);
  // Shows the form for the current action, if there is one.
  void FollowAction();
  bool MayDesign();
  bool IsLibraryEdited() const;  // true while the form next to the plan edits a standard wall or member
  // True if the current form, or a form that was shown earlier, has unsaved
  // changes of a standard wall or standard member.
  bool HasUnsavedStandards() const;

 protected:
  bool OnCreateClient(const CreateContext& context) override;
  bool OnClose() override;
  void DestroyFrame() override;

 private:
  struct FormerForm {
    std::any choices;
    bool editsLibrary = false;
  };

  CSplitterWnd* splitter_ = nullptr;
  std::optional<LayoutAction> form_;  // action whose form was created last
  std::map<LayoutAction, FormerForm> formerForms_;
  bool formShown_ = true;
};
