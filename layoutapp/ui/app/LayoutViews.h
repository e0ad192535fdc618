#pragma once
// Creates the views that fill the tabs of a building, and the forms next to the plan.
#include <memory>

#include "layoutapp/document/LayoutAction.h"
#include "layoutapp/document/LayoutView.h"

class CView;
class WLDocument;

// Creates the view that fills a tab. Returns null if the program has no view for this tab.
std::unique_ptr<CView> MakeLayoutView(LayoutTab tab);
bool HasLayoutView(LayoutTab tab);
// Creates the form next to the plan for an action. Returns null if this action has no form.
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
