#pragma once
#include "platform/ui/Frame.h"

class WSSectionsBar;

// The window of Membrix. Menu, toolbar, data bar and status panes follow the kind of the active document.
class WSMainFrame : public CMDIFrameWnd {
 public:
  enum StatusPane { LevelPane = 1, XPane, YPane };  // panes of the status bar in concept mode

  WSMainFrame();
  WSSectionsBar& GetSectionsBar() const { return *sectionsBar_; }
  // The bar with the level and the data of the selected items in concept mode. It is null until a concept needs it.
  CDialogBar* GetConceptBar() const { return conceptBar_; }
  CDialogBar& SetConceptBar(std::unique_ptr<CDialogBar> bar);
  void ShowAsLastTime();

 protected:
  void OnCreate() override;
  bool OnClose() override;
  void OnActivate(bool active) override;
  void OnChildActivated(CMDIChildWnd* child) override;
  std::string GetProgramTitle() const override;

 private:
  void ShowBars();
  void SavePlacement() const;

  WSSectionsBar* sectionsBar_ = nullptr;
  CDialogBar* conceptBar_ = nullptr;
  bool dataBarWanted_ = true;
};
