#pragma once
// Edits the details of a connector, for its face plates and its side plates. Both have the same thickness and steel.
#include <memory>

#include "connection/module/details/DetailsChoices.h"
#include "connection/module/plates/IPlate.h"

class IConnector;

class DetailsEditor {
 public:
  explicit DetailsEditor(IConnector& connector);

  // Returns the lines of the details panel, in which the user sets the fasteners of the face plates or of the side
  // plates. All lines are disabled while the connector has no joint.
  std::vector<DetailsLine> Describe(PlateRole role) const;
  void Choose(PlateRole role, DetailsField field, int choice);
  // Takes a text that the user typed. An empty text or "(unknown)" clears the value. Returns false, and changes
  // nothing, if the text isn't a valid value.
  bool Type(PlateRole role, DetailsField field, std::string_view text);
  // All details of both plates. If the user types on, they are first set back to those before he began.
  std::vector<float> GetValues() const;
  void SetValues(const std::vector<float>& values);
  bool FitToJoint();  // adjusts the details; true: a value that the user had given was changed

 private:
  DetailsChoices& GetChoices(PlateRole role) const { return role == PlateRole::Face ? *face_ : *side_; }
  std::optional<DetailsLine> FindEnabledLine(PlateRole role, DetailsField field) const;
  void Set(PlateRole role, DetailsField field, float value, bool typed);

  IConnector& connector_;
  std::unique_ptr<DetailsChoices> face_, side_;
};
