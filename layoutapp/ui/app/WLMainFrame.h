#pragma once
#include "platform/ui/Frame.h"

class LevelBar;
class WPoint;

// The window of Tolvane: menu, toolbar and a bar with the levels around the tabs of the open building.
class WLMainFrame : public CMDIFrameWnd {
 public:
  enum StatusPane { LevelPane = 1, FirstCoordinate, SecondCoordinate };

  WLMainFrame();
  LevelBar& GetLevelBar() const { return *levelBar_; }
  void ShowAsLastTime();
  // After every change: the next step in the status bar, the levels, and which commands are offered.
  void ShowState();
  // Where the mouse is: "X: 12'", "Y: 3'". Empty texts when it has left the drawing.
  void ShowCoordinates(const std::string& first, const std::string& second);

 protected:
  void OnCreate() override;
  bool OnClose() override;
  void OnChildActivated(CMDIChildWnd* child) override;
  std::string GetProgramTitle() const override;

 private:
  LevelBar* levelBar_ = nullptr;
};
