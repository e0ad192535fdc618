#include "layoutapp/choices/products/HolddownEditor.h"

#include <algorithm>
#include <span>

#include "common/text/UnknownControl.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/products/ProductList.h"
#include "layoutapp/files/ProductRenewal.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/data/Recordset.h"

using namespace ProductForm;

namespace {

namespace Text {
enum : int {
  CompleteFirst = 20645,
  NoPosts = 20646,
  PostIncomplete = 20647,
  EqualPosts = 20648,
  NameMissing = 20649,
  NameTaken = 20650,
  LastProduct = 20651,
  SizeOf = 20674
};
}

float UsualBoltLength() {
  return Inches(5);
}
float UsualBoltDiameter() {
  return Inches(0.625f);
}

// --- the fields and check boxes, and the value of a product that each one changes ---

template <class Record>
struct NumberRow {
  int control;
  float Record::*value;
  QuantityField (*field)() = LimitedField::Measure;
};
constexpr NumberRow<WHolddown> productNumbers[] = {
    {BoltDiameter, &WHolddown::boltDiameter, ProductLimits::AnchorBolt},
    {BoltLength, &WHolddown::boltMaximumLength},
    {BoltCentreLine, &WHolddown::boltCentreLine, ProductLimits::Fastener},
    {FastenerDiameter, &WHolddown::fastenerDiameter, ProductLimits::Fastener}};
constexpr NumberRow<WHolddownDisplacement> postNumbers[] = {
    {PostDepth, &WHolddownDisplacement::studDepth},
    {PostWidth, &WHolddownDisplacement::studWidth},
    {Capacity, &WHolddownDisplacement::capacity, ProductLimits::Strength},
    {CapacitySPF, &WHolddownDisplacement::capacitySPF, ProductLimits::Strength},
    {Displacement, &WHolddownDisplacement::displacement, ProductLimits::Movement},
    {DisplacementAtStrength, &WHolddownDisplacement::displacementAtStrength, ProductLimits::Movement}};

struct SwitchRow {
  int control;
  bool WHolddown::*value;
};
constexpr SwitchRow switches[] = {{SlippageIncluded, &WHolddown::slippageIncluded},
                                  {AlwaysAtCapacity, &WHolddown::alwaysAtCapacity},
                                  {CompensatesShrinkage, &WHolddown::compensatesShrinkage}};

template <class Rows>
auto FindRow(const Rows& rows, int control) {
  const auto found = std::ranges::find_if(rows, [&](const auto& row) { return row.control == control; });
  return found == std::end(rows) ? nullptr : &*found;
}

// True for controls that choose, add or delete products and posts, or set the default. All
// others change values of the shown product.
bool IsAboutList(int control) {
  return control == Holddowns || control == Posts || control == Add || control == Delete || control == Default;
}

// A diameter of bolts or nails that the user can choose from a list. Other diameters can be typed.
struct UsualDiameter {
  float inches;
  const char* pennyweight = "";
};
std::span<const UsualDiameter> GetUsualDiameters(int control, const WHolddown& product) {
  static constexpr UsualDiameter bolts[] = {{0.25f}, {0.5f}, {0.625f}, {0.75f}, {0.875f}, {1}, {1.125f}},
                                 nails[] = {{0.113f, " (6d)"}, {0.131f, " (8d)"}, {0.148f, " (10d, 12d)"}};
  if (control == BoltDiameter || product.boltFasteners) return bolts;
  return nails;
}

FieldState ShowDiameter(int control, const WHolddown& product) {
  const float diameter = control == BoltDiameter ? product.boltDiameter : product.fastenerDiameter;
  ChoiceList list;
  for (const auto& [inches, pennyweight] : GetUsualDiameters(control, product))
    list.Add(ProductLimits::Fastener().Write(Inches(inches)) + pennyweight, AreEqual(Inches(inches), diameter));
  return ShowEditableChoices(control, std::move(list), ProductLimits::Fastener().Write(diameter))
      .WithUnit(ProductLimits::Fastener().GetUnit());
}

// True if the elongation of the product is that of the device alone. The whole
// length of the bolt then elongates in addition.
bool CoversNoBolt(const WHolddown& product) {
  return !product.slippageIncluded && AreEqual(product.boltMaximumLength, 0);
}

bool IsUsedInCountry(int control) {
  return IsUSA() || control != DisplacementAtStrength;
}

std::string WriteSize(float size) {
  return size > 0 ? LimitedField::Measure().Write(size) : "all";
}

bool IsComplete(const WHolddownDisplacement& post) {
  return post.capacity > 0 && post.displacement > 0 && (IsUSA() || post.capacitySPF > 0);
}

bool AreSame(const WHolddownDisplacement& a, const WHolddownDisplacement& b) {
  return std::ranges::all_of(postNumbers, [&](const auto& row) { return AreEqual(a.*row.value, b.*row.value); });
}

}  // namespace

HolddownEditor::HolddownEditor(ProductDatabase& file, HolddownProducts products, std::string_view first)
    : file_(file), products_(std::move(products)) {
  const WHolddown* named = products_.FindHolddown(first);
  if (products_.holddowns.empty())
    AddProduct();
  else
    Show(named ? named->id : products_.defaultHolddown);
}

void HolddownEditor::Show(int id) {
  const WHolddown* found = products_.FindHolddown(id);
  shown_ = found ? *found : products_.holddowns.front();
  post_ = 0;
  formerFasteners_ = {};
  formerBolt_.reset();
}

HolddownEditor::Post* HolddownEditor::GetPost() {
  return post_ >= 0 && post_ < std::ssize(shown_.displacements) ? &shown_.displacements[static_cast<size_t>(post_)]
                                                                : nullptr;
}

// --- describing the fields of the editor ---

std::string HolddownEditor::GetFault() const {
  const std::vector<Post>& posts = shown_.displacements;
  if (Trim(shown_.name).empty()) return LoadText(Text::NameMissing);
  if (posts.empty()) return LoadText(Text::NoPosts);
  if (!std::ranges::all_of(posts, IsComplete)) return LoadText(Text::PostIncomplete);
  for (size_t i = 0; i < posts.size(); ++i)
    for (size_t other = 0; other < i; ++other)
      if (AreSame(posts[i], posts[other])) return LoadText(Text::EqualPosts);
  return {};
}

FieldStates HolddownEditor::Describe() const {
  const bool isNew = shown_.id == UnsavedProduct, bolt = shown_.anchor == HolddownAnchor::Bolt;
  const std::string moves =
      shown_.slippageIncluded ? "displacement" : "elongation";  // without slip, only the steel elongates
  FieldStates fields{
      ShowProducts(Holddowns, products_.holddowns, shown_),
      ShowControl(Add).EnabledIf(GetFault().empty()),
      ShowControl(Delete).EnabledIf(isNew ? !products_.holddowns.empty() : products_.holddowns.size() > 1),
      ShowText(Name, shown_.name),
      ShowText(ShortName, shown_.shortName),
      ShowIsDefault(Default, shown_.id, products_.defaultHolddown),
      ShowCheck(NoBolt, !bolt),
      ShowCheck(HasBolt, bolt),
      ShowControl(Fasteners).ShownIf(IsUSA()),
      ShowCheck(Bolts, shown_.boltFasteners).EnabledIf(!shown_.slippageIncluded).ShownIf(IsUSA()),
      ShowCheck(Nails, !shown_.boltFasteners).EnabledIf(!shown_.slippageIncluded).ShownIf(IsUSA()),
      ShowText(FastenerCount, std::to_string(shown_.fastenerCount))
          .EnabledIf(!shown_.slippageIncluded)
          .ShownIf(IsUSA()),
      ShowText(Status, GetFault())};
  for (const auto& row : productNumbers) {
    const bool fastener = row.control == FastenerDiameter;
    const bool isDiameter = fastener || row.control == BoltDiameter, isLength = row.control == BoltLength;
    fields.push_back(
        (isDiameter ? ShowDiameter(row.control, shown_) : ShowQuantity(row.control, row.field(), shown_.*row.value))
            .EnabledIf(fastener   ? !shown_.slippageIncluded
                       : isLength ? bolt && !CoversNoBolt(shown_)
                                  : bolt)
            .ShownIf(!fastener || IsUSA()));
    if (isLength) fields.back().caption = "Length in the " + moves;
  }
  fields.push_back(ShowCheck(NoBoltLength, bolt && CoversNoBolt(shown_))
                       .EnabledIf(bolt && !shown_.slippageIncluded)
                       .ShownIf(IsUSA()));
  for (const SwitchRow& row : switches) {
    fields.push_back(ShowCheck(row.control, shown_.*row.value).ShownIf(IsUSA() || row.control != SlippageIncluded));
    if (row.control == AlwaysAtCapacity)
      fields.back().caption = "Always count the " + moves + " at capacity, whatever the force";
  }
  std::ranges::move(DescribePosts(), std::back_inserter(fields));
  return fields;
}

FieldStates HolddownEditor::DescribePosts() const {
  ChoiceList list;
  for (const Post& post : shown_.displacements) {
    std::string line = WriteSize(post.studDepth) + "\t" + WriteSize(post.studWidth) + "\t" +
                       ProductLimits::Strength().Write(post.capacity) + "\t" +
                       ProductLimits::Strength().Write(post.capacitySPF) + "\t" +
                       ProductLimits::Movement().Write(post.displacement);
    if (IsUSA()) line += "\t" + ProductLimits::Movement().Write(post.displacementAtStrength);
    list.Add(line, std::ssize(list.texts) == post_);
  }
  const bool any = list.selected >= 0;
  const Post post = any ? shown_.displacements[static_cast<size_t>(post_)] : Post();
  FieldStates fields{ShowChoices(Posts, std::move(list)),
                     ShowControl(AddPost).EnabledIf(std::ranges::all_of(shown_.displacements, IsComplete)),
                     ShowControl(DeletePost).EnabledIf(any), ShowText(Note, post.note).EnabledIf(any)};
  const char* moves = shown_.slippageIncluded ? "Displacement" : "Elongation";
  for (const auto& row : postNumbers) {
    FieldState field = ShowQuantity(row.control, row.field(), post.*row.value).EnabledIf(any);
    if (row.control == Displacement) field.caption = moves;
    if (row.control == DisplacementAtStrength) field.caption = std::string(moves) + " at strength level";
    fields.push_back(std::move(field).ShownIf(IsUsedInCountry(row.control)));
  }
  return fields;
}

// --- taking what the user enters, and adding and deleting products ---

Refusal HolddownEditor::Apply(const FieldEntry& entry) {
  if (!FollowFile()) return {};
  const WHolddown before = shown_;
  Refusal refusal;
  try {
    refusal = IsAboutList(entry.control) ? ApplyToList(entry) : ApplyToProduct(entry);
    if (!refusal && !IsAboutList(entry.control) && GetFault().empty() && !IsSaved()) Write();
  } catch (const SuiteError& error) {
    refusal = file_.Explain(error);
  }
  if (refusal) shown_ = before;
  return refusal;
}

// Reads the products again if another window has saved one, so that an entry here changes nothing else. A product that
// isn't complete yet keeps its entries. Returns false if the shown product was deleted: the default one is then shown.
bool HolddownEditor::FollowFile() {
  if (!file_.HasChanged()) return true;
  HolddownProducts now = file_.Read([](const std::string&) {});
  if (now.holddowns.empty()) return true;  // another program is writing the file
  products_ = std::move(now);
  if (shown_.id == UnsavedProduct) return true;
  const WHolddown* same = products_.FindHolddown(shown_.id);
  if (!same) Show(products_.defaultHolddown);
  if (same && GetFault().empty()) shown_ = *same;
  return same;
}

bool HolddownEditor::IsSaved() const {
  const WHolddown* saved = products_.FindHolddown(shown_.id);
  return saved && AreAlike({.holddowns = {*saved}}, {.holddowns = {shown_}});
}

Refusal HolddownEditor::ApplyToList(const FieldEntry& entry) {
  switch (entry.control) {
    case Posts: post_ = entry.index; break;
    case Add: AddProduct(); break;
    case Delete: return DeleteProduct();
    case Default:
      file_.SetDefaultHolddown(shown_.id);
      changed_ = true;
      products_.defaultHolddown = shown_.id;
      break;
    case Holddowns:
      if (entry.index < 0 || entry.index >= std::ssize(products_.holddowns)) break;
      if (!GetFault().empty()) return LoadText(Text::CompleteFirst);
      Show(products_.holddowns[static_cast<size_t>(entry.index)].id);
      break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

Refusal HolddownEditor::Rename(const FieldEntry& entry) {
  const auto getName = [](const WHolddown& holddown) { return holddown.name; };
  return TakeProductName(entry, products_.holddowns, shown_.id, getName, Text::NameTaken, shown_.name);
}

Refusal HolddownEditor::ApplyToProduct(const FieldEntry& entry) {
  const bool hasBolt = shown_.anchor == HolddownAnchor::Bolt;
  if (const auto* row = FindRow(productNumbers, entry.control)) {
    if (entry.index < 0) return TakeQuantity(entry, row->field(), shown_.*row->value);
    shown_.*row->value = Inches(GetUsualDiameters(entry.control, shown_)[static_cast<size_t>(entry.index)].inches);
    return {};
  }
  if (const SwitchRow* row = FindRow(switches, entry.control)) {
    shown_.*row->value = entry.checked;
    // The measured displacement of a hold-down always includes the elongation of a part of the anchor bolt. So if the
    // product has no length for this part, it gets the usual one.
    if (entry.control == SlippageIncluded && entry.checked && hasBolt && AreEqual(shown_.boltMaximumLength, 0))
      shown_.boltMaximumLength = UsualBoltLength();
    return {};
  }
  switch (entry.control) {
    case Name: return Rename(entry);
    case ShortName: return TakeText(entry, shown_.shortName, 20);
    case FastenerCount:
      return TakeQuantity(entry, {.atLeast = 0, .atMost = ProductLimits::MostFasteners}, shown_.fastenerCount);
    case Bolts:
    case Nails: ChooseFasteners(entry.control == Bolts); break;
    case NoBoltLength:
      shown_.boltMaximumLength = entry.checked ? 0 : UsualBoltLength();
      if (entry.checked) shown_.alwaysAtCapacity = false;
      break;
    case NoBolt:
    case HasBolt: {
      const bool bolt = entry.control == HasBolt;
      if (bolt == hasBolt) break;
      // A user who switches to the other kind of anchor and back finds the former values again.
      const BoltPlace now{shown_.boltMaximumLength, shown_.boltCentreLine};
      const BoltPlace next = bolt ? formerBolt_.value_or(BoltPlace{UsualBoltLength(), Inches(1)}) : BoltPlace();
      if (hasBolt) formerBolt_ = now;
      shown_.anchor = bolt ? HolddownAnchor::Bolt : HolddownAnchor::NoBolt;
      shown_.boltMaximumLength = next.length;
      shown_.boltCentreLine = next.centreLine;
      if (bolt && shown_.boltDiameter <= 0) shown_.boltDiameter = UsualBoltDiameter();
      break;
    }
    default: return ApplyToPost(entry);
  }
  return {};
}

Refusal HolddownEditor::ApplyToPost(const FieldEntry& entry) {
  if (entry.control == AddPost) {
    post_ = static_cast<int>(shown_.displacements.size());
    shown_.displacements.emplace_back();
    return {};
  }
  Post* post = GetPost();
  if (!post) return {};
  if (entry.control == DeletePost) {
    if (IsComplete(*post) && !MayDelete(Format(LoadText(Text::SizeOf), shown_.name))) return "";
    shown_.displacements.erase(shown_.displacements.begin() + post_);
    post_ = std::max(post_ - 1, 0);
    return {};
  }
  if (entry.control == Note) return TakeText(entry, post->note, 255);
  const auto* row = FindRow(postNumbers, entry.control);
  return row ? TakeQuantity(entry, row->field(), post->*row->value) : ReportUnknownControl(entry.control);
}

// Switches between bolts and nails as fasteners. The values that were last used for the chosen kind come back.
void HolddownEditor::ChooseFasteners(bool bolts) {
  if (bolts == shown_.boltFasteners) return;
  formerFasteners_[shown_.boltFasteners ? 1 : 0] = {shown_.fastenerDiameter, shown_.fastenerCount};
  const FastenerChoice& former = formerFasteners_[bolts ? 1 : 0];
  shown_.boltFasteners = bolts;
  shown_.fastenerDiameter = former.diameter > 0 ? former.diameter : Inches(bolts ? 0.25f : 0.113f);
  shown_.fastenerCount = former.count > 0 ? former.count : bolts ? 2 : 4;
}

void HolddownEditor::AddProduct() {
  shown_ = WHolddown();
  shown_.id = UnsavedProduct;
  shown_.anchor = HolddownAnchor::Bolt;
  shown_.boltFasteners = true;
  shown_.fastenerDiameter = Inches(0.25f);
  shown_.fastenerCount = 2;
  shown_.boltDiameter = UsualBoltDiameter();
  shown_.boltMaximumLength = UsualBoltLength();
  shown_.boltCentreLine = Inches(1);
  shown_.slippageIncluded = shown_.alwaysAtCapacity = true;
  post_ = 0;
  formerFasteners_ = {};
  formerBolt_.reset();
}

// Deletes the shown product. The next one is shown, and becomes the default if the deleted one was.
Refusal HolddownEditor::DeleteProduct() {
  if (shown_.id == UnsavedProduct && !products_.holddowns.empty()) {
    Show(products_.defaultHolddown);
    return {};
  }
  if (products_.holddowns.size() < 2) return LoadText(Text::LastProduct);
  const bool isDefault = shown_.id == products_.defaultHolddown;
  std::vector<WHolddown> left = products_.holddowns;
  const int id = RemoveProduct(left, shown_.id);
  if (!MayDelete(shown_, isDefault, left, id)) return "";
  file_.DeleteHolddown(shown_.id);
  changed_ = true;
  products_.holddowns = std::move(left);
  if (isDefault) file_.SetDefaultHolddown(id);
  if (isDefault) products_.defaultHolddown = id;
  Show(id);
  return {};
}

void HolddownEditor::Write() {
  const bool isNew = shown_.id == UnsavedProduct;
  shown_.id = file_.Save(shown_);
  changed_ = true;
  KeepProduct(products_.holddowns, shown_, isNew);
}
