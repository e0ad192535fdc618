#pragma once
// The details of a connector as the user edits them: face plates and side plates, which share thickness and steel.
#include <memory>

#include "connection/module/details/DetailsChoices.h"
#include "connection/module/plates/IPlate.h"

class IConnector;

class DetailsEditor {
 public:
  explicit DetailsEditor(IConnector& connector);

  // All lines are disabled while the connector has no joint.
  std::vector<DetailsLine> Describe(PlateRole role) const;
  void Choose(PlateRole role, DetailsField field, int choice);
  // An empty text and "(unknown)" make the value unknown. A text that is no value changes nothing,
  // and is told by false.
  bool Type(PlateRole role, DetailsField field, std::string_view text);
  bool FitToJoint();  // true when a value that was given had to change

 private:
  DetailsChoices& GetChoices(PlateRole role) const { return role == PlateRole::Face ? *face_ : *side_; }
  std::optional<DetailsLine> FindEnabledLine(PlateRole role, DetailsField field) const;
  void Set(PlateRole role, DetailsField field, float value, bool typed);

  IConnector& connector_;
  std::unique_ptr<DetailsChoices> face_, side_;
};
