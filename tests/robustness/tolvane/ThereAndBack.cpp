#include "tests/robustness/tolvane/ThereAndBack.h"

#include <cstring>

#include "building/lateral/GeneratedLoads.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/choices/site/SiteDraft.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/document/ApplySettings.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Text.h"
#include "tests/robustness/RandomEntry.h"
#include "tests/robustness/tolvane/RandomBuilder.h"

namespace {

// Returns the radio buttons, which can only be switched off by choosing another one.
const std::set<int>& GetRadioButtons() {
  static const std::set<int> buttons = [] {
    std::set<int> found;
    for (const char* form : {"openings", "settings", "site", "structure", "walls"})
      for (const std::string& line : ReadTextLines(FindResource(Format("tolvane/forms/%s.form", form))))
        if (const size_t place = line.find("radio "); place != line.npos)
          found.insert(atoi(&line[place + strlen("radio ")]));
    return found;
  }();
  return buttons;
}

bool IsEntry(const FieldState& field) {
  return field.IsOffered() && !field.mixed && (field.text || field.choices || field.checked);
}
std::string Show(const FieldState& field) {
  return field.checked ? (*field.checked ? "on" : "off") : field.GetText();
}

struct Form {
  std::string name;
  std::function<FieldStates()> describe;
  std::function<Refusal(const FieldEntry&)> enter;

  std::string ShowNow(int control) const {
    const FieldStates fields = describe();
    const FieldState* now = FindField(fields, control);
    return now ? Show(*now) : "";
  }
  // Enters what was shown before. True if the form then shows all of it again.
  bool Restore(const FieldStates& first) const {
    for (const FieldState& field : first) {
      const bool isRadio = field.checked && GetRadioButtons().contains(field.control);
      if (!IsEntry(field) || (isRadio && !*field.checked)) continue;
      const FieldStates fields = describe();
      const FieldState* now = FindField(fields, field.control);
      if (!now || !now->IsOffered() || Show(*now) == Show(field)) continue;
      FieldEntry entry = MakeEntry(*now, field.GetText());
      entry.checked = field.checked.value_or(false);
      TellStep(Format("back to '%s' in %d, which shows '%s'", Show(field), field.control, Show(*now)));
      enter(entry);
    }
    return std::ranges::all_of(first, [&](const FieldState& field) { return ShowNow(field.control) == Show(field); });
  }
};

class ThereAndBack {
 public:
  ThereAndBack(LayoutContent building, LayoutWorkspace& workspace, Round& round)
      : content_(std::move(building)), workspace_(workspace), round_(round) {
    editor_.onNotice = [this](const std::string&) { told_ = true; };
    editor_.getWallModels = [this] { return workspace_.MakeWallModels(content_); };
    walls_.library = &workspace.standardWalls;
    walls_.products = openings_.products = &workspace.GetProducts();
  }

  void Enter() {
    Form form = ChooseForm();
    const std::string file = form.name == "wall"                              ? "walls"
                             : form.name == "opening"                         ? "openings"
                             : form.name == "generation"                      ? "loads"
                             : form.name == "site" || form.name == "settings" ? form.name
                                                                              : "structure";
    form.describe = [describe = form.describe, file] { return TakeInputs(describe(), {"tolvane/forms/" + file}); };
    FieldStates fields = form.describe();
    // Skips fields that can't be changed back. A standard wall also sets the side that isn't shown, and sides that were
    // made equal stay equal. Choosing another roof only selects it.
    const std::set<int> skipped = form.name == "wall"   ? std::set<int>{WallForm::StandardWall, WallForm::Side}
                                  : form.name == "roof" ? std::set<int>{RoofForm::Block}
                                                        : std::set<int>();
    std::erase_if(fields, [&](const FieldState& field) { return !IsEntry(field) || skipped.contains(field.control); });
    if (fields.empty()) return;
    const FieldState field = round_.Pick(fields);
    const FieldStates first = form.describe();
    const LayoutContent before = content_;
    told_ = false;
    const bool byProgram = before.structure.site.seismic.torsionByProgram;
    const auto other = PickEntry({field}, round_);
    if (!other || form.enter(*other)) return CountOutcome("refused");
    bool same = false;
    for (int pass = 0; pass < 6 && !same; ++pass) same = form.Restore(first);
    if (told_ || !same) {  // something else changed, such as an opening that no longer fits
      content_ = before;
      return CountOutcome(told_ ? "told" : "shows something else");
    }
    const std::string how = Format("%s: %d changed and back", form.name, field.control);
    if (CountFaults(content_) > CountFaults(before)) ReportFault(how + ", its loads no longer fit");
    CountOutcome("there and back");
    // Changing the diaphragms from rigid and back removes the engineer's choice on torsion, and the program makes this
    // choice instead. So the results may differ.
    if (field.control == BlockForm::Rigid && !byProgram) return;
    if (Store(before.structure) == Store(content_.structure) && before.settings == content_.settings) return;
    ExpectSameResults(before, content_, workspace_, how);
    CountOutcome("designed again");
  }

 private:
  static size_t CountFaults(const LayoutContent& content) {
    return CheckGeneratedLoads(content.structure, content.settings.design).size();
  }

  template <class Work>
  auto InForm(const Work& work) {
    const LayoutSettings settings = SettingsFor(workspace_.settings, content_.settings);
    const AppliedSettings applied(settings);
    LayoutInput input{editor_, settings, GetLayoutFeatures()};
    return work(input);
  }
  template <class Describe, class Apply>
  Form MakeForm(const char* name, LayoutAction action, LayoutSelection selection, Describe describe, Apply apply) {
    editor_.SetAction(action);
    editor_.Select(std::move(selection));
    return {name, [=, this] { return InForm([&](LayoutInput& input) -> FieldStates { return describe(input); }); },
            [=, this](const FieldEntry& entry) {
              return InForm([&](LayoutInput& input) -> Refusal { return apply(input, entry); });
            }};
  }

  // Returns the form of a dialog for the site. Each entry opens the dialog, changes
  // one value and closes it, as a user would.
  Form MakeSiteForm(SiteRows (*rows)()) {
    return {"site",
            [=, this] {
              return InForm([&](LayoutInput& input) {
                return DescribeSite(rows(), SiteDraft(content_.structure, input.settings));
              });
            },
            [=, this](const FieldEntry& entry) {
              return InForm([&](LayoutInput& input) -> Refusal {
                SiteDraft draft(content_.structure, input.settings);
                if (const Refusal refusal = ApplySite(rows(), draft, entry)) return refusal;
                return input.Change([&](LayoutContent& content) -> Refusal {
                  content.structure.site = draft.GetResult();
                  return {};
                });
              });
            }};
  }
  Form MakeSettingsForm(SettingRows (*rows)()) {
    return {"settings",
            [=, this] {
              return InForm([&](LayoutInput& input) {
                return Describe(rows(), {.settings = input.settings, .structure = &content_.structure});
              });
            },
            [=, this](const FieldEntry& entry) {
              return InForm([&](LayoutInput& input) -> Refusal {
                LayoutSettingsDraft draft{.settings = input.settings, .structure = &content_.structure};
                if (const Refusal refusal = Apply(rows(), draft, entry)) return refusal;
                return editor_.Change(LayoutHint::SettingsChanged, [&](LayoutContent& content) -> Refusal {
                  ApplySettings(content, draft.settings.GetSaved(), [this](const std::string&) { told_ = true; });
                  return {};
                });
              });
            }};
  }

  Form ChooseForm() {
    const WStructure& structure = content_.structure;
    const auto pick = [&](const auto& list) { return list.IsEmpty() ? -1 : int(round_.Below(size_t(list.GetSize()))); };
    const LayoutSelection block{.block = pick(structure.blocks)};
    const int wall = pick(structure.walls);
    const auto onBlock = [&](const char* name, LayoutAction action, const LayoutSubject& subject) {
      return MakeForm(name, action, block, subject.describe, subject.apply);
    };
    switch (round_.Below(12)) {
      case 0: return onBlock("block", LayoutAction::Blocks, BlockInput);
      case 1: return onBlock("levels", LayoutAction::Blocks, LevelInput);
      case 2: return onBlock("diaphragms", LayoutAction::Blocks, DiaphragmInput);
      case 3: return onBlock("roof", LayoutAction::Roofs, RoofInput);
      case 4:
      case 5:
        walls_.side = round_.Pick(std::array{WallSideShown::Exterior, WallSideShown::Interior});
        return MakeForm(
            "wall", LayoutAction::Walls, {.walls = wall < 0 ? std::vector<int>() : std::vector{wall}},
            [this](const LayoutInput& input) { return DescribeWalls(input, walls_); },
            [this](LayoutInput& input, const FieldEntry& entry) { return ApplyWalls(input, walls_, entry); });
      case 6: {
        const size_t openings = wall < 0 ? 0 : structure.walls[wall]->openings.size();
        return MakeForm(
            "opening", LayoutAction::Openings,
            {.walls = {std::max(wall, 0)}, .opening = openings > 0 ? int(round_.Below(openings)) : -1},
            [this](const LayoutInput& input) { return DescribeOpenings(input, openings_); },
            [this](LayoutInput& input, const FieldEntry& entry) { return ApplyOpenings(input, openings_, entry); });
      }
      case 7:
        return MakeForm(
            "generation", LayoutAction::Generation, {}, DescribeGeneration,
            [this](LayoutInput& input, const FieldEntry& entry) { return ApplyGeneration(input, generation_, entry); });
      case 8: return MakeSiteForm(GetWindRows);
      case 9: return MakeSiteForm(GetSeismicRows);
      case 10: return MakeSettingsForm(GetDesignRows);
      default: return MakeSettingsForm(round_.Below(2) == 0 ? GetHolddownRows : GetDefaultsRows);
    }
  }

  LayoutContent content_;
  LayoutWorkspace& workspace_;
  Round& round_;
  LayoutEditor editor_{content_};
  WallFormChoices walls_;
  OpeningChoices openings_;
  GenerationChoices generation_;
  bool told_ = false;  // true: the program said that an entry also changed something else
};

}  // namespace

void EnterThereAndBack(const LayoutContent& building, LayoutWorkspace& workspace, Round& round, int entries) {
  ThereAndBack user(building, workspace, round);
  for (; entries > 0; --entries) user.Enter();
}
