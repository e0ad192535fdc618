#pragma once
#include "common/ui/BoundField.h"
#include "layoutapp/choices/products/HolddownEditor.h"
#include "layoutapp/choices/products/TiedownEditor.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Help.h"

class WLDocument;

// A dialog for hold-down products. Changes are stored in the user's file at once, so the only button is Close.
class HolddownProductsDlg : public CDialog {
 public:
  // Number of the button for tie-down products, and result of the dialog after a click on this button.
  static constexpr int EditTiedowns = 21795;

  HolddownProductsDlg(CWnd* parent, ProductDatabase& file, HolddownProducts products, std::string_view first);
  const HolddownProducts& GetProducts() const { return editor_.GetProducts(); }
  bool HasChanged() const { return editor_.HasChanged(); }

 protected:
  bool OnInitDialog() override;
  void OnCancel() override;  // the button, the close box and Escape
  bool OnHelpInfo(int) override { return ShowHelp("products"); }

 private:
  HolddownEditor editor_;
  BoundFields fields_{*this};
};

// A dialog for tie-down products, in programs that offer continuous rods.
class TiedownProductsDlg : public CDialog {
 public:
  TiedownProductsDlg(CWnd* parent, ProductDatabase& file, HolddownProducts products);
  HolddownProducts GetProducts() const { return editor_.GetProducts(); }

 protected:
  bool OnInitDialog() override;
  void OnCancel() override;  // the button, the close box and Escape
  bool OnHelpInfo(int) override { return ShowHelp("products"); }

 private:
  TiedownEditor editor_;
  BoundFields fields_{*this};
};

// Shows the products, beginning with that of the selected wall or opening. Then updates
// the building's copies of edited products.
void EditHolddownProducts(WLDocument* document);
