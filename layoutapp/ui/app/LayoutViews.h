#pragma once
// The classes that fill the panes, frames and dialogs of a building. The tables are in LayoutViews.cpp.
#include <memory>

#include "layoutapp/document/LayoutAction.h"
#include "layoutapp/document/LayoutView.h"

class CView;
class WLDocument;

// Returns the view of a tab, or null if the table has none.
std::unique_ptr<CView> MakeLayoutView(LayoutTab tab);
bool HasLayoutView(LayoutTab tab);
// Returns the form next to the plan, or null if the table has none.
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
