#pragma once
// Enters into a new member what the forms of another one show, and nothing more.
#include <algorithm>
#include <cmath>

#include "common/units/UnitConversion.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/choices/loads/MemberDetails.h"
#include "memberapp/choices/supports/SupportControls.h"
#include "memberapp/document/MemberWorkspace.h"
#include "tests/robustness/RandomEntry.h"

class FormCopy {
 public:
  FormCopy(const MemberWorkspace& workspace, const MemberContent& from, MemberContent& to)
      : workspace_(workspace), from_(from), to_(to) {}

  // Enters the values in several passes. Returns the differences that remain, or an empty text.
  std::string Enter() {
    // Copies the settings, because they have a dialog of their own.
    to_.settings = from_.settings;
    constexpr int Passes = 8;
    for (int pass = 0; pass < Passes; ++pass) {
      difference_.clear();
      CopyMember();
      to_.settings = from_.settings;
      to_.GetMember().data.loads = from_.GetMember().data.loads;
      to_.GetMember().data.inPlaneLoads = from_.GetMember().data.inPlaneLoads;
      to_ = MemberContent(to_);  // makes the loads refer to the new member
      if (pass > 0) CopyLoadOptions();
      if (pass > 0) CopyDetails(HasFloorDetails(from_.GetMember()) ? FloorDetails : FireDetails);
      if (pass > 0 && difference_.empty()) break;
    }
    if (difference_.empty()) TakeHiddenDigits();
    return difference_;
  }

 private:
  // Takes the exact slope and the exact sizes of notches from the original member, if the entered ones
  // differ only by rounding. Forms show notches to 1/16 in, and a slope as a pitch. The strength at a
  // shallow notch depends on the exact size.
  void TakeHiddenDigits() {
    const auto take = [](float& value, float exact, float rounding) {
      if (std::abs(value - exact) <= rounding) value = exact;
    };
    const WMember& member = from_.GetMember();
    WMember& other = to_.GetMember();
    take(other.data.slopeAngle, member.data.slopeAngle, 0.05f);
    if (!member.beam || !other.beam || member.beam->notches.size() != other.beam->notches.size()) return;
    const float rounding = ToInternalLength(1.f / 32, Imperial, Scale::Inch);
    for (size_t i = 0; i < member.beam->notches.size(); ++i) {
      take(other.beam->notches[i].depth, member.beam->notches[i].depth, rounding);
      take(other.beam->notches[i].length, member.beam->notches[i].length, rounding);
    }
  }

  using Describe = std::function<FieldStates(MemberContent&)>;
  using Apply = std::function<Refusal(MemberContent&, const FieldEntry&)>;

  MemberInput MakeInput(MemberContent& content, InputSelection& selection) const {
    MemberInput input(content, workspace_.settings, selection);
    input.defaults = &workspace_.defaultMembers;
    return input;
  }

  void Copy(const Describe& describe, const Apply& apply, std::initializer_list<int> but = {}) {
    for (const FieldState& field : describe(from_)) {
      const bool isValue = field.text || field.choices || field.checked;
      if (!isValue || field.mixed || std::ranges::count(but, field.control) > 0) continue;
      if (!field.choices && !field.checked && GetPlainTexts().contains(field.control)) continue;
      const FieldStates fields = describe(to_);
      const FieldState* now = FindField(fields, field.control);
      // A field that isn't offered for one member may still be offered for the other, if it was changed there.
      if (!field.IsOffered() && !(now && now->IsOffered())) continue;
      if (now && now->GetText() == field.GetText() && now->checked == field.checked) continue;
      difference_ = Format("%d: '%s' %d, not '%s' %d", field.control, now ? now->GetText() : "none",
                           now && now->checked.value_or(false), field.GetText(), field.checked.value_or(false));
      TellStep("enter afresh " + difference_);
      if (!now || !now->IsOffered()) continue;
      FieldEntry entry = MakeEntry(*now, field.GetText());
      entry.checked = field.checked.value_or(false);
      if (now->choices && !now->text && entry.index < 0) continue;  // the list of this field lacks the value
      if (const Refusal refusal = apply(to_, entry)) difference_ += ": " + *refusal;
    }
  }

  void CopyMember() {
    for (int node = -1; node <= from_.GetMember().GetSpanCount(); ++node) {
      InputSelection selection;
      if (node >= 0) selection.supports.set(size_t(node));
      const auto describe = [&](MemberContent& content) { return DescribeFields(MakeInput(content, selection)); };
      const auto apply = [&](MemberContent& content, const FieldEntry& entry) {
        MemberInput input = MakeInput(content, selection);
        const Refusal refusal = EnterField(input, entry);
        CopySpans();
        return refusal;
      };
      if (from_.GetMember().IsColumnLike())
        Copy(describe, apply);
      else
        Copy(describe, apply, {SpanForm::Length, SpanForm::List, SupportForm::AppliesTo, SupportForm::NotchAppliesTo});
    }
  }

  void CopySpans() {
    if (from_.GetMember().IsColumnLike() || to_.GetMember().IsColumnLike()) return;
    const WMember &member = from_.GetMember(), &other = to_.GetMember();
    InputSelection selection;
    const auto enter = [&](int control, const std::string& text) {
      MemberInput input = MakeInput(to_, selection);
      EnterField(input, {.control = control, .text = text});
    };
    while (other.GetSpanCount() > member.GetSpanCount()) enter(SpanForm::Delete, "");
    for (int span = 0; span < member.GetSpanCount(); ++span) {
      if (span < other.GetSpanCount() && std::abs(other.GetSpanLength(span) / member.GetSpanLength(span) - 1) < 0.001f)
        continue;
      InputSelection shown;
      shown.span = span;
      const std::string length = FindField(DescribeFields(MakeInput(from_, shown)), SpanForm::Length)->GetText();
      const bool isNew = span >= other.GetSpanCount();
      selection = {};
      selection.span = isNew ? span - 1 : span;
      enter(SpanForm::Length, length);
      enter(isNew ? SpanForm::Add : SpanForm::Modify, "");
    }
  }

  void CopyLoadOptions() {
    for (const LoadSubject* subject : {&LoadOptions, &CodeLoadOptions, &ColumnLoadOptions}) {
      const auto with = [&](MemberContent& content, const auto& work) {
        InputSelection selection;
        LoadSelection loads;
        // A live load, because the form offers the importance category only for some types of load.
        LoadDraft draft{.entry = {.type = WMemberLoadType::Live}};
        LoadInput input(MakeInput(content, selection), LoadPage::Loads, loads, draft);
        return work(input);
      };
      Copy([&](MemberContent& content) { return with(content, subject->describe); },
           [&](MemberContent& content, const FieldEntry& entry) {
             return with(content, [&](LoadInput& input) { return subject->apply(input, entry); });
           });
    }
  }

  void CopyDetails(const InputSubject& subject) {
    InputSelection selection;
    Copy([&](MemberContent& content) { return subject.describe(MakeInput(content, selection)); },
         [&](MemberContent& content, const FieldEntry& entry) {
           MemberInput input = MakeInput(content, selection);
           return ApplyEntry(input, subject, entry);
         });
  }

  const MemberWorkspace& workspace_;
  MemberContent from_;
  MemberContent& to_;
  std::string difference_;
};

// Returns the value of the last digit after the decimal point; 0 for "12", which may be the number of a combination.
inline double GetLastPlace(const char* number, const char* end) {
  const char* point = std::find(number, end, '.');
  return end - point > 1 ? std::pow(10, 1 - (end - point)) : 0;
}

// True if two lines are the same except for rounding: forms show fewer digits than the member has.
inline bool IsSameLine(const std::string& line, const std::string& other) {
  const char *a = line.c_str(), *b = other.c_str();
  const auto isNumber = [](const char* at) { return *at >= '0' && *at <= '9'; };
  const auto skip = [](const char*& at) {
    while (*at == ' ' || *at == '^') ++at;
  };
  for (skip(a), skip(b); *a != 0 && *b != 0; skip(a), skip(b)) {
    if (isNumber(a) && isNumber(b)) {
      char *endOfA = nullptr, *endOfB = nullptr;
      const double x = std::strtod(a, &endOfA), y = std::strtod(b, &endOfB);
      const double rounding = std::max(0.021, 1.01 * GetLastPlace(a, endOfA));
      if (std::abs(x - y) > rounding + 0.02 * std::max(x, y)) return false;
      a = endOfA, b = endOfB;
    } else if (*a++ != *b++) {
      return false;
    }
  }
  return *a == *b;
}

// Compares the results of the checks: forces, strengths and their ratios.
inline void CompareChecks(const std::string& report, const std::string& other) {
  const auto getChecks = [](const std::string& text) {
    std::vector<std::string> lines = Split(text, '\n');
    std::erase_if(lines, [](const std::string& line) {
      return std::ranges::count(line, '=') < 3 || std::ranges::count(line, '/') == 0;
    });
    return lines;
  };
  const std::vector<std::string> lines = getChecks(report), others = getChecks(other);
  if (const auto [one, two] = std::ranges::mismatch(lines, others, IsSameLine);
      one != lines.end() || two != others.end())
    ReportFault("entered afresh it has other results: " + (one == lines.end() ? "more" : *one) +
                "\n  then: " + (two == others.end() ? "fewer" : *two));
  CountOutcome("entered afresh");
}
