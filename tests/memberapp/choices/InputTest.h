#pragma once
// A new document and its input form, without a window:
//
//   Set(ProductForm::Material, "Glulam");
//   EXPECT_EQ(Refused(SpanForm::Slope, "81"), "Absolute value of beam slope must be less than 80°.");
#include "memberapp/choices/InputRules.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/document/MemberContent.h"
#include "tests/member/Country.h"

class InputTest : public testing::Test {
 protected:
  using Texts = std::vector<std::string>;

  explicit InputTest(REGION region = REGION::USA, DocumentKind kind = DocumentKind::Beam)
      : country_(region), content_(kind, application_, defaults_) {}

  WMember& Member() { return content_.GetMember(); }
  WMemberData& Data() { return Member().data; }
  MemberInput Input() {
    MemberInput input(content_, application_, selection_);
    input.defaults = &defaults_;
    return input;
  }

  FieldState Field(int control) { return *FindField(DescribeFields(Input()), control); }
  std::string Text(int control) { return Field(control).GetText(); }
  Texts Lines(int control) { return Field(control).choices->texts; }

  Refusal Enter(const FieldEntry& entry) {
    EXPECT_TRUE(Field(entry.control).IsOffered()) << entry.control;
    MemberInput input = Input();
    const Refusal refusal = EnterField(input, entry);
    notices_ = input.notices;
    return refusal;
  }
  std::string Refused(int control, const std::string& text) {
    return Enter(MakeEntry(Field(control), text)).value_or("");
  }
  void Set(int control, const std::string& text) { EXPECT_EQ(Refused(control, text), "") << control << ": " << text; }
  void Press(int control, bool checked = true) {
    EXPECT_EQ(Enter({.control = control, .checked = checked}), Refusal());
  }

  void AddSpans(const Texts& lengths) {
    for (const std::string& length : lengths) Set(SpanForm::Length, length), Press(SpanForm::Add);
  }
  // Sets material, species, grade, width and depth, in this order. The last ones may be left out.
  void SetProduct(const Texts& names) {
    using namespace ProductForm;
    constexpr int controls[] = {Material, Species, Grade, WidthFrom, DepthFrom};
    for (size_t i = 0; i < names.size(); ++i)
      if (Text(controls[i]) != names[i]) Set(controls[i], names[i]);
  }
  WLoad& AddLoad(WMemberLoadType type, WDistribution distribution, float magnitude) {
    WLoad& load = *Member().AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetMemberLoadType(type);
    load.SetDistribution(distribution);
    load.SetFullLength(distribution != WDistribution::Point);
    load.SetMagnitudes(magnitude);
    return load;
  }

  const Country country_;
  WSSettings application_;
  const AppliedSettings applied_{application_};
  WDefaultMembers defaults_;
  MemberContent content_;
  InputSelection selection_;
  Texts notices_;  // messages to the user after the last entry
};
