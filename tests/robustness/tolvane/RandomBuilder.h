#pragma once
// Draws random but sensible buildings with the mouse and the forms: from blocks to loads and their design. Works on a
// document's editor, with or without windows, and checks rules that apply to every entry.
#include <map>

#include "layoutapp/choices/LayoutInput.h"
#include "layoutapp/choices/framing/FramingInput.h"
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/choices/loads/LoadList.h"
#include "layoutapp/choices/openings/OpeningInput.h"
#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/editor/PlanTools.h"
#include "layoutapp/run/LayoutRun.h"
#include "tests/common/text/OwnFields.h"
#include "tests/robustness/Rounds.h"

// Returns the drawing in the form of a file, without settings and without values that a design has changed.
std::vector<uint8_t> Store(const WStructure& structure);

void ExpectSameResults(const LayoutContent& building, const LayoutContent& other, const LayoutWorkspace& workspace,
                       const std::string& how);

// Checks that undo and redo restore exactly the same building.
class DrawingStates {
 public:
  void Check(const LayoutEditor& editor, const std::string& gesture);

 private:
  std::map<int, std::vector<uint8_t>> buildings_;  // stored buildings, by the number of the drawing's state
};

class RandomBuilder {
 public:
  RandomBuilder(LayoutEditor& editor, LayoutWorkspace& workspace, Round& round);

  void Work(int gestures);

  // Generates the loads and designs the building. Checks that loads, design, report
  // and drawings contain no invalid numbers.
  void GenerateAndDesign();
  // Checks that the loads used by a design are those that would be generated now.
  void CompareLoads();
  // Saves the building and opens it again: building and results must be the same.
  void SaveAndOpen();

 private:
  struct Form {
    std::function<FieldStates(const LayoutInput&)> describe;
    std::function<Refusal(LayoutInput&, const FieldEntry&)> apply;
  };

  const LayoutContent& GetContent() const { return editor_.GetContent(); }
  const WStructure& GetStructure() const { return editor_.GetStructure(); }
  LayoutSettings GetSettings() const { return SettingsFor(workspace_.settings, GetContent().settings); }
  bool Chance(size_t percent) { return round_.Below(100) < percent; }
  float Foot() const;

  void MakeGesture();
  void CheckState(const std::string& gesture) { states_.Check(editor_, gesture); }
  bool IsOffered(int command) const;
  void GoOn();
  void Drag();
  PlanMouse PickPlace();
  void EnterInForm();
  std::vector<Form> GetForms();
  std::optional<FieldEntry> MakeEntry(const FieldStates& fields);
  FormFiles GetFormFiles() const;
  FieldStates TakeFormInputs(FieldStates fields) const;  // leaves out what the user can only read
  void EnterSite();
  void EnterSettings();
  void EnterLoad();
  void DesignFraming();
  void Look();

  LayoutEditor& editor_;
  LayoutWorkspace& workspace_;
  Round& round_;
  PlanTools tools_{editor_};
  WallFormChoices walls_;
  OpeningChoices openings_;
  GenerationChoices generation_;
  LoadListView loads_;
  FramingChoices framing_;
  DrawingStates states_;
  // The choices with which the present loads were generated.
  WLoadGenerationPreferences generatedFor_;
};
