// Tries all controls that the input forms list, so that new controls need no code here. Every control that is offered
// must change the document, and show the same value after the entry, and after saving and opening.
#include <set>

#include "memberapp/choices/InputRules.h"
#include "memberapp/document/DefaultMembers.h"
#include "platform/core/Archive.h"
#include "platform/ui/Controls.h"
#include "tests/common/text/OwnFields.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

using Bytes = std::vector<uint8_t>;

Bytes Store(MemberContent& content) {
  Bytes bytes;
  CArchive archive(bytes);
  content.Serialize(archive);
  return bytes;
}

class EveryControl : public MembrixCountryTest {
 protected:
  void ForBothForms(const std::function<void()>& test) {
    NewBeam();
    Input().Type(SpanForm::Length, IsUSA() ? "12\n10\n8\n" : "3.6\n3\n2.4\n");
    test();
    NewColumn();
    Input().Type(ColumnForm::Height, IsUSA() ? "10\n" : "3\n");
    test();
  }

  CWnd& Form() { return Doc().GetFrame()->GetInputPane(); }
  MemberInput InputOf(MemberContent& content) { return {content, app_->GetSettings(), selection_}; }
  FieldStates Describe(MemberContent& content) { return DescribeFields(InputOf(content)); }
  FieldState Field(MemberContent& content, int control) { return *FindField(Describe(content), control); }

  bool Enter(MemberContent& content, const FieldEntry& entry) {
    MemberInput input = InputOf(content);
    return !EnterField(input, entry);
  }
  void Choose(MemberContent& content, int control, size_t index) {
    const FieldState field = Field(content, control);
    if (!field.IsOffered()) return;
    const size_t line = std::min(index, field.choices->texts.size() - 1);
    ASSERT_TRUE(Enter(content, {control, field.choices->texts[line], static_cast<int>(line)}));
  }
  void ChooseSection(MemberContent& content) {
    for (const int control : {ProductForm::Species, ProductForm::Grade, ProductForm::WidthFrom, ProductForm::DepthFrom})
      Choose(content, control, 1);
  }

  // Returns entries with which a user might change the value of a control.
  std::vector<FieldEntry> ListOtherEntries(const FieldState& field) {
    std::vector<FieldEntry> entries;
    if (field.checked) return {{.control = field.control, .checked = !*field.checked}};
    if (Form().GetDlgItem<CComboBox>(field.control) && field.choices)
      for (int line = static_cast<int>(field.choices->texts.size()) - 1; line >= 0; --line)
        entries.push_back({field.control, field.choices->texts[line], line});
    if (Form().GetDlgItem<CEdit>(field.control) || field.editable.value_or(false))
      for (const char* text : {"3", "0.75", "2", "40", "300", "2000"}) entries.push_back(MakeEntry(field, text));
    std::erase_if(entries, [&](const FieldEntry& entry) { return entry.text == field.GetText(); });
    return entries;
  }

  bool IsChosenRadio(const FieldState& field) {
    return field.checked.value_or(false) && Form().GetDlgItem<CButton>(field.control)->IsRadio();
  }

  // Returns the controls that change the member. Buttons have no value to compare.
  std::vector<int> ListOffered(MemberContent& content) {
    std::vector<int> controls;
    for (const InputSubject& subject : GetInputSubjects(content.GetMember()))
      for (const FieldState& field : subject.changesContent ? subject.describe(InputOf(content)) : FieldStates())
        if (field.IsOffered() && !ListOtherEntries(field).empty() && !IsChosenRadio(field))
          controls.push_back(field.control);
    return controls;
  }

  void ExpectSameAfterOpening(MemberContent& content, const Bytes& stored) {
    MemberContent opened = content;
    opened = *blank_;
    CArchive archive{std::span<const uint8_t>(stored)};
    opened.Serialize(archive);
    const FieldStates found = Describe(opened);
    for (const FieldState& field : Describe(content)) {
      const FieldState* again = FindField(found, field.control);
      EXPECT_TRUE(again && *again == field)
          << field.control << " showed " << field.GetText() << ", now " << (again ? again->GetText() : "nothing");
    }
  }

  // Tries each control on the same member. After an entry, tries the controls that this entry has enabled, too.
  void TryControls(MemberContent& content, std::set<int>& tried) {
    const Bytes before = Store(content);
    std::vector<int> controls = ListOffered(content);
    std::erase_if(controls, [&](int control) { return !tried.insert(control).second; });
    for (const int control : controls) {
      SCOPED_TRACE(Format("control %d", control));
      MemberContent changed = content;
      const std::vector<FieldEntry> entries = ListOtherEntries(Field(content, control));
      const auto taken = std::ranges::find_if(entries, [&](const FieldEntry& entry) {
        const bool entered = Enter(changed, entry);
        EXPECT_TRUE(entered || Store(changed) == before) << "the refusal of " << entry.text << " changed the member";
        return entered;
      });
      ASSERT_NE(taken, entries.end()) << "it takes nothing";
      const Bytes after = Store(changed);
      EXPECT_TRUE(after != before) << taken->text << " changes nothing";
      const FieldStates shown = Describe(changed);
      const FieldState* own = FindField(shown, control);
      EXPECT_TRUE(own && ShowsEntry(*own, *taken))
          << "after the entry '" << taken->text << "' it shows '" << (own ? own->GetText() : "nothing") << "'";
      ExpectSameAfterOpening(changed, after);
      if (control != MemberForm::Type && control != ProductForm::Material) TryControls(changed, tried);
    }
  }

  void DoInForm(const FieldEntry& entry) {
    if (Form().GetDlgItem<CButton>(entry.control))
      Input().Click(entry.control);
    else if (entry.index >= 0)
      Input().Choose(entry.control, entry.text);
    else
      Input().Type(entry.control, entry.text + "\t");
  }

  std::map<int, std::string> ReadForm() {
    std::map<int, std::string> texts;
    for (const FieldState& field : Describe(Doc().GetContent()))
      if (field.shown && (field.checked || field.text || field.choices) &&
          !Form().GetDlgItem<CListCtrl>(field.control)) {
        texts[field.control] = field.checked ? Format("%d", Input().IsOn(field.control)) : Input().Text(field.control);
        EXPECT_EQ(texts[field.control], field.checked ? Format("%d", *field.checked) : field.GetText())
            << field.control;
      }
    return texts;
  }

  InputSelection selection_;
  std::optional<MemberContent> blank_;
};
INSTANTIATE_TEST_SUITE_P(Countries, EveryControl, BothCountries);

TEST_P(EveryControl, ChangesTheMemberAndIsStoredInItsFile) {
  ForBothForms([&] {
    blank_.emplace(Doc().GetDocumentKind(), app_->GetSettings(), app_->GetDefaultMembers());
    std::set<std::pair<MemberKind, std::string>> seen;
    for (size_t type = 0; type < Field(Doc().GetContent(), MemberForm::Type).choices->texts.size(); ++type) {
      MemberContent typed = Doc().GetContent();
      Choose(typed, MemberForm::Type, type);
      const std::vector<std::string> materials = Field(typed, ProductForm::Material).choices->texts;
      for (size_t material = 0; material < materials.size(); ++material) {
        if (!seen.insert({typed.GetMember().GetKind(), materials[material]}).second && material > 0) continue;
        SCOPED_TRACE(Field(typed, MemberForm::Type).GetText() + " of " + materials[material]);
        MemberContent content = typed;
        Choose(content, ProductForm::Material, material);
        ChooseSection(content);
        std::set<int> tried;
        TryControls(content, tried);
      }
    }
  });
}

TEST_P(EveryControl, MarksTheDocumentAndShowsItsValueInTheOpenedFile) {
  ForBothForms([&] {
    std::set<int> done{MemberForm::Type, ProductForm::Material};
    for (bool more = true; std::exchange(more, false);) {
      for (const int control : ListOffered(Doc().GetContent())) {
        if (!done.insert(control).second) continue;
        for (const FieldEntry& entry : ListOtherEntries(Field(Doc().GetContent(), control))) {
          if (MemberContent trial = Doc().GetContent(); !Enter(trial, entry)) continue;
          Doc().SetModifiedFlag(false);
          DoInForm(entry);
          EXPECT_TRUE(Doc().IsModified()) << control;
          break;
        }
        more = true;
        break;
      }
    }
    const auto entered = ReadForm();
    const std::string path = PathOf(Member().beam ? "entered.qzb" : "entered.qzc");
    Window().Run([&] { Doc().DoSave(path); });
    Start({path});
    EXPECT_EQ(ReadForm(), entered);
    EXPECT_FALSE(Doc().IsModified());
  });
}

TEST_P(EveryControl, ThatTheUserCanReachBelongsToASubjectOrHasAHandler) {
  ForBothForms([&] {
    const FieldStates fields = Describe(Doc().GetContent());
    auto& pages = Form().Control<CTabCtrl>(MemberForm::Pages);
    for (int page = 0; page < pages.GetItemCount(); ++page) {
      pages.SetCurSel(page);
      for (const int control : Input().Settle().GetTabOrder())
        EXPECT_TRUE(control == MemberForm::Pages || FindField(fields, control) ||
                    Form().Handles(control, Notify::Clicked))
            << control;
    }
  });
}

}  // namespace
