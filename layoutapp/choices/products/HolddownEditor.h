#pragma once
// Edits the user's hold-downs, without a window. A product is saved as soon as it is complete, and after each change
// that leaves it complete. The user can't leave an incomplete product.
#include <array>

#include "common/text/FieldState.h"
#include "layoutapp/files/ProductDatabase.h"

namespace ProductForm {
enum : int {
  Form = 20218,
  Holddowns = 21704,
  Add = 21743,
  Delete = 21744,
  Name = 21701,
  ShortName = 21063,
  Default = 21576,
  NoBolt = 21695,
  HasBolt = 21720,
  BoltDiameter = 21708,
  BoltLength = 21061,
  NoBoltLength = 21810,
  BoltCentreLine = 21062,
  Fasteners = 21793,
  Bolts = 21702,
  Nails = 21703,
  FastenerDiameter = 21705,
  FastenerCount = 21758,
  SlippageIncluded = 21585,
  AlwaysAtCapacity = 21813,
  CompensatesShrinkage = 21707,
  Posts = 21047,
  AddPost = 21589,
  DeletePost = 21590,
  PostDepth = 21591,
  PostWidth = 21592,
  Capacity = 21593,
  CapacitySPF = 21594,
  Displacement = 21595,
  DisplacementAtStrength = 21596,
  Note = 21759,
  Status = 21760
};
}

class HolddownEditor {
 public:
  // Starts with the product named `first`, or with the default one if there is no such product.
  HolddownEditor(ProductDatabase& file, HolddownProducts products, std::string_view first = {});

  FieldStates Describe() const;
  Refusal Apply(const FieldEntry& entry);

  const HolddownProducts& GetProducts() const { return products_; }  // returns the products in the file
  bool HasChanged() const { return changed_; }                       // true if a product was saved or deleted
  // Returns what the shown product lacks; empty if it is complete.
  std::string GetFault() const;

 private:
  using Post = WHolddownDisplacement;

  Refusal ApplyToList(const FieldEntry& entry);
  Refusal ApplyToProduct(const FieldEntry& entry);
  Refusal ApplyToPost(const FieldEntry& entry);
  Refusal Rename(const FieldEntry& entry);
  void Show(int id);
  void ChooseFasteners(bool bolts);
  void AddProduct();
  Refusal DeleteProduct();
  bool FollowFile();
  bool IsSaved() const;
  void Write();
  Post* GetPost();
  FieldStates DescribePosts() const;

  ProductDatabase& file_;
  HolddownProducts products_;
  WHolddown shown_;
  int post_ = 0;
  bool changed_ = false;
  struct FastenerChoice {
    float diameter = 0;
    int count = 0;
  };
  // The nails and the bolts that the shown product had before the user switched to the other kind of fastener.
  std::array<FastenerChoice, 2> formerFasteners_;
  struct BoltPlace {
    float length = 0, centreLine = 0;
  };
  // The anchor bolt that the shown product had before the user switched to an anchor without a bolt.
  std::optional<BoltPlace> formerBolt_;
};
