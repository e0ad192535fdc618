#include "platform/ui/DataExchange.h"

#include <charconv>
#include <cmath>

#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"
#include "platform/ui/forms/FormBody.h"

namespace {

// Returns the shortest text that reads back as the same number, without an exponent for numbers of usual size.
std::string NumberText(double value, bool whole, bool single) {
  if (!std::isfinite(value)) return {};
  char text[400];
  const bool written = std::abs(value) < 1e15 && (value == 0 || std::abs(value) >= 1e-6);
  const auto format = written || whole ? std::chars_format::fixed : std::chars_format::general;
  const auto end = single ? std::to_chars(text, std::end(text), float(value), format)
                          : std::to_chars(text, std::end(text), value, format);
  return {text, end.ptr};
}

}  // namespace

template <class T>
T* CDataExchange::Find(int control) {
  if (T* found = window_.GetDlgItem<T>(control)) return found;
  if (skipMissing && !Has(control)) return nullptr;
  window_.MissingControl(control);
}

CWnd* CDataExchange::GetControl(int control) {
  return Find<CWnd>(control);
}

void CDataExchange::Fail(int control, const std::string& message) {
  CWnd* found = window_.GetDlgItem(control);
  if (found) found->SetFocus();
  TellUser(message);
  if (found) found->SetFocus();
  throw Failed();
}

void CDataExchange::Text(int control, std::string& value, int maxCharacters) {
  CWnd* found = Find<CWnd>(control);
  if (!found) return;
  if (!saving) {
    found->SetWindowText(value);
    if (auto* edit = dynamic_cast<CEdit*>(found); edit && maxCharacters > 0) edit->LimitText(maxCharacters);
    return;
  }
  std::string text = found->GetWindowText();
  if (maxCharacters > 0 && CharacterCount(text) > size_t(maxCharacters))
    Fail(control, Format("Enter no more than %d characters.", maxCharacters));
  value = std::move(text);
}

bool CDataExchange::Exchange(int control, double& value, bool whole, bool single, const Range& range) {
  CWnd* found = Find<CWnd>(control);
  if (!found) return false;
  if (!saving) {
    found->SetWindowText(NumberText(value, whole, single));
    return false;
  }
  const std::string text = found->GetWindowText();
  double number = 0;
  if (!ParseNumber(text, number) || !std::isfinite(number)) Fail(control, "Please enter a number.");
  if (whole && (number != std::floor(number) || std::abs(number) > 2147483647.0))
    Fail(control, "Please enter an integer.");
  if (range.lowest <= range.highest && (number < range.lowest || number > range.highest))
    Fail(control,
         Format(whole ? "Please enter an integer between %s and %s." : "Please enter a number between %s and %s.",
                NumberText(range.lowest, whole, single), NumberText(range.highest, whole, single)));
  value = number;
  return true;
}

void CDataExchange::Check(int control, bool& value) {
  int state = value;
  Check(control, state);
  value = state == 1;
}

void CDataExchange::Check(int control, int& value) {
  auto* button = Find<CButton>(control);
  if (!button) return;
  if (saving) {
    value = button->GetCheck();
  } else {
    button->SetCheck(value);
  }
}

void CDataExchange::Radio(int firstControl, int& value) {
  auto* first = Find<CButton>(firstControl);
  if (!first) return;
  const std::vector<CWnd*>* choice = window_.form_->FindChoice(first);
  if (!choice) window_.MissingControl(firstControl);
  int chosen = -1;
  for (int i = 0; i < int(choice->size()); ++i) {
    auto* button = static_cast<CButton*>((*choice)[i]);
    if (!saving) button->SetCheck(i == value);
    if (button->GetCheck()) chosen = i;
  }
  if (saving) value = chosen;
}

void CDataExchange::Index(int control, int& value) {
  CWnd* found = Find<CWnd>(control);
  const auto exchange = [&](auto* list) {
    if (!list) return false;
    if (saving) {
      value = list->GetCurSel();
    } else {
      list->SetCurSel(value);
    }
    return true;
  };
  if (found && !exchange(dynamic_cast<CComboBox*>(found)) && !exchange(dynamic_cast<CListCtrl*>(found)) &&
      !exchange(dynamic_cast<CTabCtrl*>(found)))
    window_.MissingControl(control);
}

void CDataExchange::ListText(int control, std::string& value) {
  CWnd* found = Find<CWnd>(control);
  if (auto* combo = dynamic_cast<CComboBox*>(found)) {
    if (saving) {
      value = combo->GetWindowText();
    } else if (const int exact = combo->FindStringExact(value); exact >= 0) {
      combo->SetCurSel(exact);
    } else {
      combo->SetCurSel(value.empty() ? -1 : combo->FindString(value));
    }
  } else if (found) {
    ListTextExact(control, value);
  }
}

void CDataExchange::ListTextExact(int control, std::string& value) {
  CWnd* found = Find<CWnd>(control);
  const auto exchange = [&](auto* list, auto text) {
    if (!list) return false;
    if (!saving) {
      list->SetCurSel(list->FindStringExact(value));
    } else {
      value = list->GetCurSel() < 0 ? std::string() : text(list->GetCurSel());
    }
    return true;
  };
  auto* combo = dynamic_cast<CComboBox*>(found);
  auto* list = dynamic_cast<CListCtrl*>(found);
  if (found && !exchange(combo, [&](int i) { return combo->GetLBText(i); }) &&
      !exchange(list, [&](int i) { return list->GetText(i); }))
    window_.MissingControl(control);
}

void CDataExchange::ShownText(int control, std::string& value) {
  auto* combo = Find<CComboBox>(control);
  if (!combo) return;
  if (saving) {
    value = combo->GetWindowText();
  } else {
    combo->SetWindowText(value);
  }
}
