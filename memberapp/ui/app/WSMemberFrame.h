#pragma once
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
  void ReturnToInputView();  // doesn't activate the frame
  bool CommitInputPane();    // false: an entry is refused
  bool HasTypedLength() const;

 protected:
  explicit WSMemberFrame(bool sideBySide);
  bool OnCreateClient(const CreateContext& context) override;
  bool OnClose() override;
  bool OnHelpInfo(int control) override;  // for a click on the picture, or between controls
  void DestroyFrame() override;
  std::string GetContentTitle(const CDocument& document) const override;

 private:
  std::unique_ptr<CView> MakePane(MemberViewRole role) const;
  void SwitchInputPane(bool toLoads);
  bool CanPrint() const;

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
