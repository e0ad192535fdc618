#pragma once
#include <span>
#include <string>
#include <vector>

#include "matedit/CTabwrightView.h"
#include "platform/ui/Controls.h"
#include "platform/ui/DataExchange.h"
#include "platform/ui/Dialog.h"

// Result of a dialog: the user wants to add a grade to this species, or a section to this grade
inline constexpr int AddFirstChild = 142;
inline constexpr int beamsRadio = 236, postsRadio = 237;  // radio buttons for the size class of timbers

// The base class of the dialogs for records. They create, change or only show a record, explain the current field in
// the status bar, and require a unique name.
class RecordDialog : public CDialog {
 public:
  bool IsNew() const { return isNew_; }
  virtual bool IsEditable() const { return isNew_ || view_.GetDoc().databaseEditable; }

  struct Prompts {
    int add, modify, show;  // hints in the status bar if no field has the focus
  };
  struct Titles {
    int add, modify, show;
  };
  struct FieldPrompt {
    int control, text;
  };

 protected:
  RecordDialog(int form, CTabwrightView& view, bool isNew, Prompts prompts);

  // Sets title and buttons, and locks the fields of a read-only record. Call this after filling the controls.
  void PrepareWindow(Titles titles, int firstChildButton = AddFirstChild);
  void SetFieldPrompts(std::span<const FieldPrompt> prompts) { fieldPrompts_.assign(prompts.begin(), prompts.end()); }
  void SetFieldPrompt(int control, int text) { fieldPrompts_.push_back({control, text}); }
  void ShowSizeClass(SizeClass sizeClass);
  void HideEmptyGroups(std::initializer_list<std::pair<int, std::vector<int>>> groups);

  // Returns false if a check has failed. The user then knows why, and the focus is in the wrong field.
  virtual bool Validate() { return UpdateData(true); }
  bool Refuse(int control, const std::string& text);
  // Refuses an empty name, the name of another record, and the initial name of a new record.
  bool CheckName(int control, const std::vector<std::string>& others, int duplicateText, int initialName,
                 int initialNameText);
  bool CheckLetters();
  // Exchanges a plain number, typed with a point or a comma. Refuses one outside the range.
  static void ExchangeNumber(CDataExchange& exchange, int control, float& value, CDataExchange::Range range,
                             int decimals);
  void CloseWith(int result);
  void OnOK() override { CloseWith(IDOK); }
  void OnCancel() override;

  CTabwrightView& view_;

 private:
  void OnFocus(int control);
  void ShowPrompt(int text);
  void LockFields();

  bool isNew_;
  Prompts prompts_;
  std::vector<FieldPrompt> fieldPrompts_;
};
