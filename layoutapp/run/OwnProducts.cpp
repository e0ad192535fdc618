#include "layoutapp/run/OwnProducts.h"

#include "building/structure/ProjectProducts.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/files/LayoutWorkspace.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

void AskAboutOwnProducts(LayoutEditor& editor, const LayoutWorkspace& workspace) {
  const std::string names = FindDifferingProducts(editor.GetStructure(), workspace.GetProducts());
  if (names.empty()) return;
  const UserQuestion question{Format(LoadText(LayoutText::OwnProducts), names), Severity::Question, Buttons::YesNo};
  // If nobody answers or the user refuses, the building keeps its own data. The next design then
  // warns that they differ from the user's list.
  if (IsHiddenRun() || AskUser(question) != Answer::Yes) return;
  editor.Change(LayoutHint::ProductsChanged, [&](LayoutContent& content) -> Refusal {
    TakeCatalogueData(content.structure, workspace.GetProducts(), FollowingProducts::All);
    return {};
  });
}

void WarnOfOwnProducts(const WStructure& structure, const LayoutWorkspace& workspace, RunFindings& findings) {
  constexpr int UnlistedProducts = 20201;
  const ForeignProducts names = FindForeignProducts(structure, workspace.GetProducts());
  const auto warn = [&](int text, const std::string& products) {
    if (products.empty()) return;
    AddFinding(findings, {.severity = RunFinding::Severity::Warning, .subject = Format(LoadText(text), products)});
  };
  warn(LayoutText::DesignedWithOwnProducts, names.differing);
  warn(UnlistedProducts, names.unlisted);
}
