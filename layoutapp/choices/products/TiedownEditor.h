#pragma once
// Edits the user's tie-downs, and the devices, rods and plates that they consist of, without a window. Each of
// them is saved as soon as it is complete.
#include "common/text/FieldState.h"
#include "layoutapp/files/ProductDatabase.h"

namespace TiedownForm {
enum : int {
  Form = 21267,
  Tiedowns = 21860,
  Name = 21861,
  ShortName = 21068,
  Add = 1467,
  Delete = 1470,
  Default = 50090,
  Device = 21862,
  Rod = 21863,
  Plate = 21059,
  Status = 21760,
  // For each kind of component: its list, its buttons, and the first of the fields for the chosen component
  Devices = 21048,
  AddDevice = 1469,
  DeleteDevice = 1474,
  FirstOfDevice = 21100,
  ChecksPlates = 21115,
  Rods = 21049,
  AddRod = 1471,
  DeleteRod = 1472,
  FirstOfRod = 21120,
  Plates = 21047,
  AddPlate = 1473,
  DeletePlate = 1468,
  FirstOfPlate = 21140,
  ToModel = 10,  // from the first of these fields to that for the model
};
}

class TiedownEditor {
 public:
  TiedownEditor(ProductDatabase& file, HolddownProducts products);

  FieldStates Describe() const;
  Refusal Apply(const FieldEntry& entry);

  HolddownProducts GetProducts() const;  // returns the products in the file
  // Returns what the shown tie-down lacks; empty if it is complete. The user can't leave an incomplete one.
  std::string GetFault() const;

 private:
  struct Parts {
    int device = -1, rod = -1, plate = -1;  // numbers of the components; -1: not chosen yet
  };

  bool HasParts() const { return parts_.device >= 0 && parts_.rod >= 0 && parts_.plate >= 0; }
  void Show(int id);
  Refusal ApplyToTiedown(const FieldEntry& entry);
  Refusal DeleteTiedown();
  void TakeParts();
  void Write();
  std::string GetWarning() const;
  // The functions for the list and the fields of one kind of component: devices, rods or plates.
  template <class Component>
  Refusal ApplyToComponent(const FieldEntry& entry);
  template <class Component>
  FieldStates DescribeComponents() const;
  template <class Component>
  bool IsUsed(int id) const;
  template <class Component>
  std::vector<NumberedComponent<Component>>& GetComponents();
  template <class Component>
  const std::vector<NumberedComponent<Component>>& GetComponents() const;
  template <class Component>
  int GetPlace() const;

  ProductDatabase& file_;
  HolddownProducts products_;
  WTiedownComponents shown_;
  Parts parts_;
  std::array<int, 3> places_{};  // the chosen row in each list of components
};
