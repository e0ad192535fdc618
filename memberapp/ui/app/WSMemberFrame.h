#pragma once
#include "common/documents/FrameTitles.h"
#include "platform/ui/Frame.h"

class WSMemberDoc;
enum class LoadPage;
enum class MemberViewRole;

// The frame of a beam or column document: the member's form or the load input in one pane, its picture in the other.
class WSMemberFrame : public CMDIChildWnd {
 public:
  CView& GetInputPane() const;
  CView& GetPicturePane() const;
  bool IsLoadViewShown() const { return loadViewShown_; }
  bool IsActive() const;

  void ShowMember();
  void ShowLoadPage(LoadPage page);
  void ReturnToInputView();  // shows the member's form again instead of the loads
  bool CommitInputPane();    // takes over what was typed; false if an entry is refused
  bool HasTypedLength() const;
  std::string GetJobTitle() const override;  // such as "Beam1 Beam Loads"

 protected:
  explicit WSMemberFrame(bool sideBySide);
  bool OnCreateClient(const CreateContext& context) override;
  bool OnClose() override;
  bool OnHelpInfo(int control) override;  // shows help if the user asks for it outside of any control
  void DestroyFrame() override;
  std::string GetContentTitle(const CDocument& document) const override;

 private:
  std::unique_ptr<CView> MakePane(MemberViewRole role) const;
  void SwitchInputPane(bool toLoads);
  bool CanPrint() const;
  FrameContent GetContent() const;

  const bool sideBySide_;
  WSMemberDoc* document_ = nullptr;
  CSplitterWnd* splitter_ = nullptr;
  bool loadViewShown_ = false;
};

class WSBeamFrame : public WSMemberFrame {
 public:
  WSBeamFrame() : WSMemberFrame(false) {}
};

class WSColumnFrame : public WSMemberFrame {
 public:
  WSColumnFrame() : WSMemberFrame(true) {}
};
