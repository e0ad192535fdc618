#pragma once
// One load, point of interest or opening as the user types it, and its conversion from and to a WLoad.
#include <array>
#include <optional>
#include <string>

#include "common/loads/LoadCodes.h"
#include "common/units/QuantityField.h"

class WLoad;
class WMember;
struct WSSettings;

// The four numbers of an entry. Their meaning depends on the shape: see LayOutEntry.
namespace EntryField {
enum : size_t { FirstValue, SecondValue, FirstLocation, SecondLocation, Count };
}
using EntryNumbers = std::array<float, EntryField::Count>;  // in stored units

struct LoadEntry {
  std::string name;  // empty: a new load gets the next free one, a modified one keeps its own
  WMemberLoadType type = WMemberLoadType::Dead;
  WLoadShape shape = WLoadShape::FullLine;
  WLoadOrientation orientation = WLoadOrientation::Transverse;
  std::array<std::string, EntryField::Count> texts;
  bool concentrated = false;  // the moving live load; `type` is then live or live storage
  bool pattern = false, exterior = false;
  bool pointAsLine = false;       // a point load on each joist, typed as the line load across all of them
  bool autoEccentricity = false;  // true: the program finds the eccentricity of an axial load
  bool fromMemberEnd = false;     // locations count from the member's physical start; false: from where the spans begin

  bool operator==(const LoadEntry&) const = default;
};

struct EntryLayout {
  struct Field {
    std::optional<QuantityField> quantity = {};  // none: loads of this shape don't have this number
    std::string caption = {};
    std::optional<std::string> fixedText = {};  // a value that is shown, but can't be typed
    bool IsTyped() const { return quantity && !fixedText; }
  };
  std::string valueHeader, locationHeader;
  std::array<Field, EntryField::Count> fields;
};
EntryLayout LayOutEntry(const WMember& member, const LoadEntry& entry);
// Returns the unit that the entry row shows for a number, for example kN/m².
std::string GetEntryUnit(const QuantityField& quantity);

EntryNumbers GetEntryNumbers(const WMember& member, const WLoad& load);
// Returns the load as the user would type it, without its name.
LoadEntry MakeLoadEntry(const WMember& member, const WLoad& load);
// Converts texts that were typed under the settings `from` to the settings `to`. Texts that are no numbers stay.
LoadEntry ConvertEntry(const WMember& member, LoadEntry entry, const WSSettings& from, const WSSettings& to);
// Writes the entry into `load`, except for its name. `numbers`: the numbers of the entry, checked before.
void WriteEntryIntoLoad(const WMember& member, const LoadEntry& entry, const EntryNumbers& numbers, WLoad& load);

float GetLocationBound(const WMember& member, const LoadEntry& entry);
// Says which locations a load can have, in the units of `field`. `bound`: the greatest one, in stored units.
std::string DescribeLocationRange(const QuantityField& field, float bound);
// True if the tributary width of area loads doesn't follow from the member itself, as for beams and columns. False for
// joists and studs, which carry a strip as wide as their spacing, and for panels, which carry the load on their own
// width.
bool HasOwnWidth(const WMember& member);
// True if tributary widths are shown in feet. False if they are shown in inches or millimetres.
bool UsesFeetForWidth(const WMember& member);
bool CanEnterPointLoadAsUdl(const WMember& member, WLoadShape shape);
bool DefaultPatternForType(const WMember& member, WMemberLoadType type);
WMemberLoadType GetStorageType();  // returns the type of live storage loads in this country

inline bool IsOpeningType(WMemberLoadType type) {
  return type >= WMemberLoadType::WebHole;
}
inline bool IsInPlaneOrientation(WLoadOrientation orientation) {
  return orientation == WLoadOrientation::InPlaneEnd || orientation == WLoadOrientation::InPlaneTop;
}
