#pragma once
// Joins the controls of a form to the windowless functions that describe them and take their entries (FieldState.h).
//
//   BoundFields fields_{*this, [this] { GetDocument()->SetModifiedFlag(); }};
//   fields_.Add({.describe = [this] { return DescribeSpans(content_); },
//                .apply = [this](const FieldEntry& entry) { return ApplySpans(content_, entry); }});
//   fields_.Show();  // once the form is built, and whenever somebody else has changed the content
//
// A typed text is entered by Enter, by leaving the control and by CommitInput, and only if it differs from what was
// shown. After an entry all fields are shown anew. A refusal is told, and the control shows its last good value again.
// A button is an entry too, unless the form has a handler of its own for it, as for one that opens a dialog.
#include <functional>
#include <map>
#include <vector>

#include "common/text/FieldState.h"

class CDataExchange;
class CWnd;

// The controls of one subject: those that `describe` names. Their entries go to `apply`.
struct BoundField {
  std::function<FieldStates()> describe;
  std::function<Refusal(const FieldEntry&)> apply = {};  // none: they only show
  bool changesContent = true;  // false for what only chooses what is looked at, such as the selected support
};

class BoundFields {
 public:
  // `changed` is called after every entry that was taken, before the fields are shown anew.
  explicit BoundFields(CWnd& form, std::function<void()> changed = {}) : form_(form), changed_(std::move(changed)) {}

  void Add(BoundField subject) { subjects_.push_back(std::move(subject)); }
  // Writes what differs from the last time. A control that the form lacks is a fault, unless it is not to be shown.
  void Show();
  // Enters what was typed and not left yet; false when something was refused. A dialog's OK begins with it.
  bool Commit();
  // What a handler of the form enters itself, as for a key; false when it was refused.
  bool Enter(const FieldEntry& entry);

 private:
  struct Bound {
    size_t subject;
    FieldState shown;
    std::string text;  // that stood in the control then
  };

  void ShowField(size_t subject, const FieldState& field);
  void Listen(CWnd& control);
  bool EnterTyped(int control);
  void Refuse(int control, const std::string& reason);

  CWnd& form_;
  std::function<void()> changed_;
  std::vector<BoundField> subjects_;
  std::map<int, Bound> bound_;
  bool busy_ = false;
  int entered_ = 0;  // the control whose entry is being taken
};

// A quantity in a dialog's DoDataExchange, with the unit behind its control. A text that is as it was shown leaves the
// value alone.
void ExchangeQuantity(CDataExchange& exchange, int control, const QuantityField& field, float& value);
