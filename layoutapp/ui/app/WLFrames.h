#pragma once
// The tabs of a building: its plan with the input form, and what is shown beside it.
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
  // Brings a new one to the front; nothing where there is no view for it.
  static void Open(WLDocument& document, LayoutTab tab);

 protected:
  explicit WLFrame(LayoutTab tab);
  bool OnCreateClient(const CreateContext& context) override;
  std::string GetContentTitle(const CDocument& document) const override;
  std::string GetTabTitle() const override;  // only one building is open: the window's title names it
  bool OnHelpInfo(int control) override;
  bool OnClose() override;  // leads back to the plan

  WLDocument* document_ = nullptr;

 private:
  const LayoutTab tab_;
};

// With which the document ends.
class WLPlanFrame : public WLFrame {
 public:
  WLPlanFrame() : WLFrame(LayoutTab::Plan) {}
  static WLPlanFrame* Find(const WLDocument& document);
  // Shows the form of what the user works on, or none.
  void FollowAction();
  bool MayDesign();
  bool IsLibraryEdited() const;      // in the form beside the plan
  bool HasUnsavedStandards() const;  // there, or in a form that was there before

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
  std::optional<LayoutAction> form_;  // made last
  std::map<LayoutAction, FormerForm> formerForms_;
  bool formShown_ = true;
};
