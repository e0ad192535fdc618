#pragma once
#include <span>
#include <string>
#include <vector>

#include "matedit/CTabwrightView.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"

inline constexpr int AddFirstChild = 142;  // result: the record is fine, and the user goes on with the one below it
inline constexpr int beamsRadio = 236, postsRadio = 237;  // the size classes of timbers

// What the dialogs of all records have in common: they make a new record, change one or only show it, tell in the
// status bar what a field is for, and insist on a name of its own.
class RecordDialog : public CDialog {
 public:
  bool IsNew() const { return isNew_; }
  bool IsEditable() const { return isNew_ || view_.GetDoc().databaseEditable; }

  struct Prompts {
    int add, modify, show;  // while no field has the focus
  };
  struct Titles {
    int add, modify, show;
  };
  struct FieldPrompt {
    int control, text;
  };

 protected:
  RecordDialog(int form, CTabwrightView& view, bool isNew, Prompts prompts);

  // Title, buttons and locked fields, once the controls are filled.
  void PrepareWindow(Titles titles, int firstChildButton = AddFirstChild);
  void SetFieldPrompts(std::span<const FieldPrompt> prompts) { fieldPrompts_.assign(prompts.begin(), prompts.end()); }
  void SetFieldPrompt(int control, int text) { fieldPrompts_.push_back({control, text}); }
  void ShowSizeClass(SizeClass sizeClass);
  void HideEmptyGroups(std::initializer_list<std::pair<int, std::vector<int>>> groups);

  // False when a check failed; the user was told, and the focus stands in the field.
  virtual bool Validate() { return UpdateData(true); }
  bool Refuse(int control, const std::string& text);
  // Not empty, not the name of another record, not the one that a new record begins with.
  bool CheckName(int control, const std::vector<std::string>& others, int duplicateText, int initialName,
                 int initialNameText);
  bool CheckLetters();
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
