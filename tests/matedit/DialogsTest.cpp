// Checks the dialogs for every type of material, in both countries: all texts fit, and clicking OK without
// a change keeps every digit of the values.
#include "tests/Folders.h"
#include "tests/matedit/TabwrightTest.h"

namespace {

using Strings = std::vector<std::string>;

template <class Base>
class DialogsOf : public Base {
 protected:
  struct Database {
    const char *member, *material;
  };

  void ConfirmAll(std::initializer_list<Database> databases) {
    for (const auto& [member, material] : databases) {
      name_ = std::string(material) + " " + member;
      name_.resize(name_.find(" ("));
      this->Form().Choose(252, "Standard").Choose(244, member);
      this->OpenCopy(material, name_);
      Confirm("material", false);  // leaves by Escape: OK would ask for a new name
      this->Form().Select(108, 0);
      Keeps("species", [this] { return this->View().GetSelectedSpecies()->record; });
      this->Form().Select(104, 0);
      Keeps("grade", [this] { return this->View().GetSelectedGrade()->records; });
      this->Form().Select(105, 0);
      Keeps("section", [this] { return *this->View().GetSelectedSection(); });
      EXPECT_FALSE(this->Doc().IsModified()) << name_;
    }
  }

 private:
  template <class Get>
  void Keeps(const std::string& level, Get get) {
    const auto before = get();
    Confirm(level);
    EXPECT_TRUE(get() == before) << name_ << ' ' << level;
  }

  void Confirm(const std::string& level, bool ok = true) {
    // Answers the question to which size class a timber belongs.
    ScriptedUser user{Answer::Yes};
    const std::string picture = BuildPath("tabwright ") + name_ + " " + level + ".png";
    this->Window()
        .InDialog([&](Driver& dialog) {
          dialog.Grab(picture);
          EXPECT_EQ(dialog.FindClipped(), Strings()) << picture;
          dialog.Press(ok ? "Return" : "Escape");
        })
        .Press("Ctrl+M");
    for (size_t i = 1; i < user.asked.size(); ++i) ADD_FAILURE() << picture << ": " << user.asked[i].text;
  }

  std::string name_;
};

using USDialogs = DialogsOf<TabwrightTest>;
using CanadianDialogs = DialogsOf<TabwrightCanadaTest>;

TEST_F(USDialogs, KeepValuesThatWereNotChanged) {
  ConfirmAll({{"Beams (*.oxb)", "Lumber-soft"},
              {"Beams (*.oxb)", "Timber-soft"},
              {"Beams (*.oxb)", "MSR"},
              {"Beams (*.oxb)", "Glulam"},
              {"Beams (*.oxb)", "LVL generic"},
              {"Joists (*.oxj)", "I-joists PRI"},
              {"Columns (*.oxc)", "Glulam axial"},
              {"Panels (*.oxs)", "CLT"}});
}

TEST_F(CanadianDialogs, KeepValuesThatWereNotChanged) {
  ConfirmAll({{"Beams (*.oxb)", "Lumber-soft"},
              {"Beams (*.oxb)", "MSR"},
              {"Beams (*.oxb)", "Glulam"},
              {"Columns (*.oxc)", "Glulam"},
              {"Beams (*.oxb)", "LVL generic"},
              {"Wall Panels (*.oxs)", "CLT"}});
}

}  // namespace
