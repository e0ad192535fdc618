#include "member/model/joist/CompositeFloor.h"

#include <algorithm>
#include <span>

#include "common/edition/CustomerOptions.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/model/EditionMembers.h"
#include "member/model/joist/DepthProfile.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/Text.h"

namespace {

using Source = CompositeFloor::Source;

constexpr int AssemblyMethod = 3;   // value of VibrationMethodIJoist: checks the whole floor assembly
constexpr int DeckProductLine = 8;  // value of CustomerOptions::productLine: the firm with glued decks

// A panel in a maker's table. The values are for one foot of its width: EI in lb.in2, EA in lb.
struct ListedPanel {
  float EI, EA;

  PanelAlongJoists InStoredUnits() const {
    const float perWidth = ToInternalForce(1, Imperial, Scale::Pound) / Inches(12);
    return {EI * perWidth * Inches(1) * Inches(1), EA * perWidth};
  }
};

// The stiffness of subfloors along the joists, from the tables of two makers of joists: EI in lb in2 and EA in lb, both
// per foot of width. The panels are 19/32, 5/8, 23/32, 3/4, 7/8 and 1 in thick, in the order of
// WSubfloor::GetStandardThicknessIndex. The second table ends at 3/4 in.
constexpr ListedPanel SixSubfloors[] = {{13000, 4.5e6f}, {13000, 4.5e6f}, {26000, 4.5e6f},
                                        {26000, 4.5e6f}, {75000, 7.3e6f}, {75000, 7.3e6f}};
constexpr ListedPanel FourSubfloors[] = {{13000, 4.5e6f}, {13000, 4.5e6f}, {57000, 4.5e6f}, {57000, 4.5e6f}};

constexpr struct {
  float inches;
  ListedPanel panel;
} Decks[] = {{0.59375f, {40500, 4.5e6f}}, {0.71875f, {80500, 4.5e6f}}};

// Returns the stiffness that the table lists for a subfloor. If the subfloor is thicker than all listed panels, it has
// the stiffness of the last one. If it is thinner, it has none.
PanelAlongJoists FindListed(std::span<const ListedPanel> table, const WSubfloor& subfloor) {
  const int index = subfloor.GetStandardThicknessIndex();
  return index < 0 ? PanelAlongJoists() : table[std::min<size_t>(index, table.size() - 1)].InStoredUnits();
}

// Returns the stiffness of a subfloor in the edition whose table has only two values: one for panels up to 5/8 in, and
// one for thicker panels. The table lists EI. The EA is calculated as that of a solid plate with the same EI.
PanelAlongJoists FindByThicknessClass(const WSubfloor& subfloor) {
  const float EI = 12 * (subfloor.IsThickerThanFiveEighths() ? 4650 : 2092.5f), t = subfloor.thickness / Inches(1);
  return t > 0 ? ListedPanel{EI, 12 * EI / (t * t)}.InStoredUnits() : PanelAlongJoists();
}

CompositeFloor OfOwnSheathing(const WSSheathing& sheathing, float share) {
  return {Source::OwnSheathing, sheathing.attachment == PanelAttachment::NailedAndGlued, share,
          WSSheathing::GetStandardThickness(sheathing.thicknessIndex), GetPanelAlongJoists(sheathing)};
}

bool IsGlued(const WFloor* floor) {
  return !floor || floor->subfloor.fastening == PanelAttachment::NailedAndGlued;
}

bool MayActWithFloor(const WMember& member) {
  using enum MaterialType;
  const MaterialType type = member.GetMaterialType();
  if (IsCanada() && HasChangingDepth(member)) return false;
  return member.joist && member.data.usage == Usage::FloorJoist &&  // a roof has no subfloor
         (type == Sawn || type == MSR || type == Glulam || type == SCL || type == IJoist);
}

// True if the edition's table lists a stiffness for the joist together with its floor. The table is for two joist
// products with flanges of SPF or MSR lumber. In one Canadian edition, a joist has to meet L/360 without the help of
// its floor. There the table only counts if the user has entered a stricter limit than L/360.
bool HasListedStiffness(const WMember& member, const WFloor* floor) {
  const ProductCode product = member.GetProductCode();
  const std::string flanges = member.GetSpecies() ? LeftCharacters(member.GetSpecies()->name, 3) : "";
  const bool stricter = member.data.liveDeflectionLimit > BareJoistLimit;
  if (IsCanada() && GetEdition().bareJoistLimit && !stricter) return false;
  return IsGlued(floor) && !member.iJoist.header &&
         (product == ProductCode::PlatedTrussEndPosts || product == ProductCode::TaperedIJoist) &&
         (EqualNoCase(flanges, "SPF") || EqualNoCase(flanges, "MSR"));
}

// Returns the deck that acts with the joist. In the US only a deck that the user ticked counts, and none on a plated
// truss. In Canada a glued floor counts as a deck too.
CompositeFloor OfDeck(const WMember& member, const WFloor* floor) {
  const int choice = member.iJoist.sheathingChoice;
  const bool chosen = choice == Deck19 || choice == Deck23;
  const ProductCode product = member.GetProductCode();
  const bool plated = product == ProductCode::PlatedTrussEndPosts || product == ProductCode::PlatedTruss;
  if (IsUSA() && plated) return {};
  if (!chosen && (IsUSA() || !floor || !IsGlued(floor))) return {};
  const auto& deck = Decks[choice == Deck23];
  return {chosen ? Source::Deck : Source::Subfloor, true, GluedShare,
          chosen ? Inches(deck.inches) : floor->subfloor.thickness, deck.panel.InStoredUnits()};
}

CompositeFloor OfAssembly(const WMember& member, const WFloor* floor) {
  const CustomerOptions& customer = GetEdition();
  const WSSheathing& sheathing = member.joist->sheathing;
  const bool glued = floor ? IsGlued(floor) : sheathing.attachment == PanelAttachment::NailedAndGlued;
  const float share = glued ? GluedShare : customer.compositeShare;
  const CompositeFloor own = OfOwnSheathing(sheathing, share);
  // An I-joist deflects alone if its floor is missing in the library.
  if (!floor) return member.GetMaterialType() == MaterialType::IJoist ? CompositeFloor() : own;

  const WSubfloor& subfloor = floor->subfloor;
  const bool glulam = IsPemroseLamJoist(member);
  CompositeFloor found{Source::Subfloor, IsGlued(floor), share, glulam ? own.thickness : subfloor.thickness};
  if (customer.subfloorsByThicknessClass)
    found.panel = FindByThicknessClass(subfloor);
  else if (customer.sixSubfloors)
    found.panel = FindListed(SixSubfloors, subfloor);
  else if (customer.fourSubfloors)
    found.panel = FindListed(FourSubfloors, subfloor);
  else if (glulam)
    return own;
  else
    found.panel = {subfloor.GetStiffness().EIAlong, subfloor.GetStiffness().EAAlong};
  if (!(found.panel.EA > 0)) found.share = 0;  // the subfloor is thinner than all listed panels
  return found;
}

// Returns how a floor of the library acts with the joist. An I-joist deflects alone if the library lacks its floor.
CompositeFloor OfLibraryFloor(const WFloor* floor) {
  if (!floor) return {};
  const LayerStiffness panel = floor->subfloor.GetStiffness();
  return {Source::Subfloor,
          IsGlued(floor),
          panel.EAAlong > 0 ? GetCompositeShare(*floor) : 0,
          floor->subfloor.thickness,
          {panel.EIAlong, panel.EAAlong}};
}

}  // namespace

bool DesignsByFloorAssembly(const WGravityDesignSettings& gravity) {
  return gravity.VibrationMethodIJoist == AssemblyMethod;
}

bool UsesLibraryFloor(const WMember& member, const WGravityDesignSettings& gravity) {
  return member.GetMaterialType() == MaterialType::IJoist && member.data.usage == Usage::FloorJoist &&
         !member.HasOwnFloor() && DesignsByFloorAssembly(gravity) &&
         gravity.GetVibrationCheck(member.data.usage, MaterialType::IJoist, member.GetProductCode());
}

// Returns 0 for panels that are only nailed: by O86 A.5.4.5.1.1 nails slip so much that only a few per cent of the
// composite action remain. With glue a third or more remains.
float GetCompositeShare(const WFloor& floor) {
  constexpr float notEntered = 1;
  if (floor.subfloor.fastening != PanelAttachment::NailedAndGlued) return 0;
  return floor.factor < notEntered ? floor.factor : GluedShare;
}

CompositeFloor GetCompositeFloor(const WMember& member, const WGravityDesignSettings& gravity) {
  if (!MayActWithFloor(member)) return {};
  const CustomerOptions& customer = GetEdition();
  const WFloor* floor = member.iJoist.GetFloor(member.HasOwnFloor());
  if (customer.compositeGainByDepth && IsUSA()) return {Source::GainByDepth, IsGlued(floor)};
  if (customer.listedCompositeStiffness)
    return HasListedStiffness(member, floor) ? CompositeFloor{Source::ListedStiffness, true} : CompositeFloor();

  const bool glulam = IsPemroseLamJoist(member);
  if (!customer.compositeAction && !glulam) return {};
  if (customer.productLine == DeckProductLine) return OfDeck(member, floor);
  if (!customer.compositeWithOwnSheathing) return OfAssembly(member, floor);
  if (UsesLibraryFloor(member, gravity)) return OfLibraryFloor(floor);
  const WSSheathing& sheathing = member.joist->sheathing;
  return OfOwnSheathing(sheathing, customer.compositeShare < 0 ? sheathing.compositeAction : customer.compositeShare);
}

const char* DescribeGluedDeck(const WMember& member) {
  return member.iJoist.sheathingChoice == Deck19 ? "5/8” Glued/Nailed Deck" : "3/4” Glued/Nailed Deck";
}

bool HasBareJoistLimit(Usage usage, MaterialType type) {
  return GetEdition().bareJoistLimit && IsCanada() && usage == Usage::FloorJoist && type == MaterialType::IJoist;
}
