#pragma once
// The main window of Bindero. It opens where it was closed.
#include "platform/ui/Frame.h"

class Profile;

class BinderoMainFrame : public CMDIFrameWnd {
 public:
  BinderoMainFrame(Profile& profile, std::string programTitle)
      : profile_(profile), programTitle_(std::move(programTitle)) {}
  void UpdateFrameTitle() override;

 protected:
  void OnCreate() override;
  bool OnClose() override;
  void OnActivate(bool active) override;

 private:
  Profile& profile_;
  std::string programTitle_;
};
