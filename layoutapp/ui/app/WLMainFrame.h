#pragma once
#include "platform/ui/Frame.h"

class LevelBar;
class WPoint;

// The main window of Tolvane: menu, toolbar, and a bar with the levels, around the tabs of the open building.
class WLMainFrame : public CMDIFrameWnd {
 public:
  enum StatusPane { LevelPane = 1, FirstCoordinate, SecondCoordinate };

  WLMainFrame();
  LevelBar& GetLevelBar() const { return *levelBar_; }
  void ShowAsLastTime();
  // Has to be called after every change. Updates the next step in the status bar, the levels and the commands.
  void ShowState();
  // Shows the position of the mouse, as in X: 12' and Y: 3'. Empty texts: the mouse has left the drawing.
  void ShowCoordinates(const std::string& first, const std::string& second);

 protected:
  void OnCreate() override;
  bool OnClose() override;
  void OnActivate(bool active) override;
  void OnChildActivated(CMDIChildWnd* child) override;
  std::string GetProgramTitle() const override;

 private:
  LevelBar* levelBar_ = nullptr;
};
