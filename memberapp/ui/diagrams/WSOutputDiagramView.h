#pragma once
// The analysis diagrams of the last Run of a beam or a column, and the bar above them.
#include <ctime>
#include <functional>
#include <optional>

#include "memberapp/ui/diagrams/ResultDiagrams.h"
#include "memberapp/ui/diagrams/WSPictureView.h"
#include "platform/ui/Frame.h"
#include "platform/ui/Help.h"

namespace DiagramBarForm {
enum : int { Form = 9063, View = 1049, PrintAll = 1050, Combinations = 1182, Deflections = 1443, ViewMenu = 213 };
}
namespace DiagramCommand {
enum : int { Reaction = 32833, Shear, Bending, Deflection, LoadEnvelope, ShowAll, ShowOnlyOne = 32840 };
}

// The bar above the diagrams, with the lists of load combinations and of deflections. The view is told of a choice
// by a command with the number of the list.
class WSOutputDiagramBar : public CDialogBar {
 public:
  WSOutputDiagramBar();
  // Fills the list of load combinations. Selects the entry with the index `selection`, or
  // the first one if there is no such entry.
  void FillLoadCombinations(const std::vector<std::string>& entries, int selection);
  void FillDeflectionList(DeflectionCurve selection);
  int GetLoadCombination();
  DeflectionCurve GetDeflectionKind();

 private:
  bool OnHelpInfo(int) override { return ShowHelp("results"); }
  void ShowPopupMenu();
};

class WSOutputDiagramView : public WSPictureView {
 public:
  WSOutputDiagramView();
  Sketch LayOut(CDC& dc, const CRect& area) const override;
  void OnInitialUpdate() override;
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  void OnActivateView(bool activate, CView* activated, CView* deactivated) override;
  // Runs a print job. Meanwhile this view prints one page for each load combination in its list.
  bool PrintAllCombinations(const std::function<bool()>& job);

 protected:
  bool OnHelpInfo(int) override { return ShowHelp("results"); }
  bool OnPreparePrinting(CPrintInfo& info) override;
  std::string GetNotice() const override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;

 private:
  WSOutputDiagramBar* GetBar() const;
  std::optional<DiagramSource> GetSource() const;  // empty if the last Run gave no diagrams
  std::vector<std::string> ListCombinations() const;
  Sketch LayOut(CDC& dc, const CRect& area, const DiagramChoice& choice) const;
  void AddDiagramCommands();
  void FillBar();
  void OnBarChanged();

  DiagramChoice choice_;
  bool printsAll_ = false;
  std::time_t timeOfResults_ = 0;  // time of the last Run, for the header of printed pages
};
