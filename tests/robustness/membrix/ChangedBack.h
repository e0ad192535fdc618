#pragma once
// Changes each field of each form and changes it back. If the forms then show the same as
// before, the design must be the same, too.
#include "tests/robustness/membrix/FormCopy.h"
#include "tests/robustness/membrix/SameResults.h"

class ChangedBack {
 public:
  ChangedBack(const MemberWorkspace& workspace, const MemberContent& content, Round& round)
      : workspace_(workspace), content_(content), round_(round) {}

  void TryAll() {
    if (!CanRun(content_) || IsTable(GetRunKind(content_))) return;
    for (size_t form = 0; form < ListForms(content_).size(); ++form) {
      if (ListForms(content_)[form].name.empty()) continue;
      const FieldStates fields = ListForms(content_)[form].describe(content_);
      for (const FieldState& field : fields) {
        const bool isValue = field.text || field.choices || field.checked;
        if (isValue && !field.mixed && field.IsOffered() && !IsNoInput(field)) Try(form, field.control);
      }
    }
  }

 private:
  struct Form {
    std::string name;  // name of the form; empty: its fields aren't changed
    std::function<FieldStates(MemberContent&)> describe;
    std::function<Refusal(MemberContent&, const FieldEntry&)> apply;
  };

  static bool IsNoInput(const FieldState& field) {
    const int selections[] = {SpanForm::Length, SpanForm::List, SupportForm::AppliesTo, SupportForm::NotchAppliesTo,
                              DetailsForm::Note};
    return std::ranges::count(selections, field.control) > 0 ||
           (!field.choices && !field.checked && GetPlainTexts().contains(field.control));
  }

  MemberInput MakeInput(MemberContent& content) const {
    MemberInput input(content, workspace_.settings, selection_);
    input.defaults = &workspace_.defaultMembers;
    return input;
  }

  // Returns the form of the member, once with all supports selected and once with each support. Then follow the forms
  // of the load options, and of the details of the member's floor or fire design.
  std::vector<Form> ListForms(const MemberContent& content) const {
    std::vector<Form> forms;
    for (int node = -1; node <= content.GetMember().GetSpanCount(); ++node) {
      const auto select = [=, this] {
        selection_.supports.reset();
        if (node >= 0) selection_.supports.set(size_t(node));
      };
      forms.push_back({Format("member %d", node),
                       [=, this](MemberContent& shown) {
                         select();
                         return DescribeFields(MakeInput(shown));
                       },
                       [=, this](MemberContent& changed, const FieldEntry& entry) {
                         select();
                         MemberInput input = MakeInput(changed);
                         return EnterField(input, entry);
                       }});
    }
    for (const LoadSubject* subject : {&LoadOptions, &CodeLoadOptions, &ColumnLoadOptions, &LoadList}) {
      const auto with = [this](MemberContent& of, const auto& work) {
        LoadInput input(MakeInput(of), LoadPage::Loads, loads_, draft_);
        return work(input);
      };
      forms.push_back({subject == &LoadList ? "" : "loads",
                       [=](MemberContent& shown) { return with(shown, subject->describe); },
                       [=](MemberContent& changed, const FieldEntry& entry) {
                         return with(changed, [&](LoadInput& input) { return subject->apply(input, entry); });
                       }});
    }
    const InputSubject& details = HasFloorDetails(content.GetMember()) ? FloorDetails : FireDetails;
    forms.push_back({"details", [&, this](MemberContent& shown) { return details.describe(MakeInput(shown)); },
                     [&, this](MemberContent& changed, const FieldEntry& entry) {
                       MemberInput input = MakeInput(changed);
                       return ApplyEntry(input, details, entry);
                     }});
    return forms;
  }

  FieldStates DescribeAll(MemberContent content) const {
    FieldStates all;
    for (const Form& form : ListForms(content))
      for (FieldState& field : form.describe(content)) all.push_back(std::move(field));
    return all;
  }

  // Returns an entry that differs from the value shown: another entry of the list, the
  // other state of a box, or another number.
  std::optional<FieldEntry> MakeOther(const FieldState& field) const {
    FieldEntry entry{.control = field.control};
    const size_t lines = field.choices ? field.choices->texts.size() : 0;
    if (lines > 1) {
      entry.index = int(round_.Below(lines));
      entry.text = field.choices->texts[size_t(entry.index)];
      return entry.text == field.GetText() ? std::nullopt : std::optional(entry);
    }
    if (field.checked) {
      entry.checked = !*field.checked;
      return entry;
    }
    if (!field.text) return {};
    const double number = std::strtod(field.GetText().c_str(), nullptr);
    return MakeEntry(field, number > 0 ? Format("%.4g", number * 1.25) : "3");
  }

  static bool ChangeTo(const Form& form, MemberContent& content, const FieldState& now, const FieldState& wanted) {
    FieldEntry entry = MakeEntry(now, wanted.GetText());
    entry.checked = wanted.checked.value_or(false);
    const bool isListed = !now.choices || now.text || entry.index >= 0;
    return isListed && now.IsOffered() && !form.apply(content, entry);
  }

  void Try(size_t index, int control) {
    selection_ = {}, loads_ = {}, draft_ = {.entry = {.type = WMemberLoadType::Live}};
    MemberContent content = content_;
    const Form form = ListForms(content)[index];
    const auto find = [&](MemberContent& of) -> std::optional<FieldState> {
      const FieldStates fields = form.describe(of);
      const FieldState* field = FindField(fields, control);
      return field ? std::optional(*field) : std::nullopt;
    };
    const FieldState first = *find(content);
    const std::optional<FieldEntry> other = MakeOther(first);
    if (!other) return;
    const std::string step = Format("%s: changed %d from '%s' to '%s' (%d) and back", form.name, control,
                                    first.GetText(), other->text, other->checked);
    TellStep(step);
    // Enters the shown value first, since the member may have more digits than the form shows.
    if (first.text && !first.choices && !ChangeTo(form, content, first, first)) return;
    const MemberContent before = content;
    if (form.apply(content, *other)) return CountOutcome("refused");
    if (ListForms(content).size() <= index) return CountOutcome("no way back");
    const std::optional<FieldState> now = find(content);
    if (!now || !ChangeTo(form, content, *now, first)) return CountOutcome("no way back");
    const FieldStates shown = DescribeAll(before), shownAgain = DescribeAll(content);
    if (const auto [one, two] = std::ranges::mismatch(shown, shownAgain); one != shown.end()) {
      if (getenv("ROBUSTNESS_LEFT"))
        fprintf(stderr, "LEFT: %d changes %d from '%s' to '%s'\n", control, one->control, one->GetText().c_str(),
                two == shownAgain.end() ? "" : two->GetText().c_str());
      return CountOutcome("left others changed");
    }
    CompareResults(before, content, workspace_.settings, step);
  }

  const MemberWorkspace& workspace_;
  MemberContent content_;
  Round& round_;
  // What is selected in the forms while they are open.
  mutable InputSelection selection_;
  mutable LoadSelection loads_;
  mutable LoadDraft draft_;
};
