#pragma once
// Connects the controls of a form with functions that describe them and take their entries. These
// functions need no window (see FieldState.h).
//
//   BoundFields fields_{*this, [this] { GetDocument()->SetModifiedFlag(); }};
//   fields_.Add({.describe = [this] { return DescribeSpans(content_); },
//                .apply = [this](const FieldEntry& entry) { return ApplySpans(content_, entry); }});
//   fields_.Show();  // once the form is built, and whenever somebody else has changed the content
//
// A typed text is entered when the user presses Enter or leaves the control, or by CommitInput, but only if it
// was changed. After an entry all fields are updated. If an entry is refused, the user is told why, and the
// control shows its last valid value. A click on a button is also an entry, unless the form has its own handler
// for this button, for example to open a dialog.
#include <functional>
#include <map>
#include <vector>

#include "common/text/FieldState.h"

class CDataExchange;
class CWnd;

// The controls of one subject, which `describe` lists. Their entries are passed to `apply`.
struct BoundField {
  std::function<FieldStates()> describe;
  std::function<Refusal(const FieldEntry&)> apply = {};  // none: the controls only show values
  // False for entries that only change what is displayed, such as the selected support.
  bool changesContent = true;
};

class BoundFields {
 public:
  // `changed`: called after every accepted entry, before the fields are updated.
  explicit BoundFields(CWnd& form, std::function<void()> changed = {}) : form_(form), changed_(std::move(changed)) {}

  void Add(BoundField subject) { subjects_.push_back(std::move(subject)); }
  // Updates the controls that have changed since the last call. A control that is missing in
  // the form is an error, unless it is hidden.
  void Show();
  // Enters texts that the user has typed in a control without leaving it. Returns false if one is refused.
  // The OK button of a dialog calls this first.
  bool Commit();
  // Enters a value as if the user had typed it. Handlers of the form call this, for example after a key was
  // pressed. Returns false if the value is refused.
  bool Enter(const FieldEntry& entry);

 private:
  struct Bound {
    size_t subject;
    FieldState shown;
    std::string text;  // content of the control after it was last updated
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
  int entered_ = 0;  // the control whose entry is being processed; 0: none
};

// Exchanges a quantity in DoDataExchange of a dialog, and shows its unit behind the control. If the user hasn't changed
// the text, the value doesn't change either.
void ExchangeQuantity(CDataExchange& exchange, int control, const QuantityField& field, float& value);
