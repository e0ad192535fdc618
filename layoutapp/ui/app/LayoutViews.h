#pragma once
// Which class fills which pane, frame and dialog of a building: the tables stand in LayoutViews.cpp.
#include <memory>

#include "layoutapp/document/LayoutAction.h"
#include "layoutapp/document/LayoutView.h"

class CView;
class WLDocument;

// Null where the table has no row.
std::unique_ptr<CView> MakeLayoutView(LayoutTab tab);
bool HasLayoutView(LayoutTab tab);
// The form beside the plan.
std::unique_ptr<CView> MakeInputForm(LayoutAction action);
bool HasInputForm(LayoutAction action);

enum class LayoutDialog {
  Settings,
  DefaultSettings,
  HolddownSettings,
  LoadSettings,
  ViewSettings,
  ProjectSettings,
  Products,
  Site
};
bool HasLayoutDialog(LayoutDialog which);
bool NeedsBuilding(LayoutDialog which);
void RunLayoutDialog(LayoutDialog which, WLDocument* document);
