#include "layoutapp/report/FindingTexts.h"

#include <algorithm>

#include "building/lateral/FindingCode.h"
#include "building/lateral/results/WallResults.h"
#include "building/structure/WStructure.h"
#include "common/base/SetRevert.h"
#include "common/text/NameList.h"
#include "common/text/Spelling.h"
#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"
#include "layoutapp/report/ForcesInMembrix.h"
#include "platform/core/Text.h"

namespace {

enum class Unit { Number, Whole, Length, ShortLength, Force, LineForce, Pressure };

struct FindingText {
  FindingCode code;
  const char* text;  // %1 stands for the subject, %2 and so on for the values
  Unit unit = Unit::Number;
  FindingDetail detail = FindingDetail::None;  // None: for details without a row of their own above
};

constexpr FindingText Texts[] = {
    {FindingCode::None, "%1"},  // the subject is a whole sentence
    {FindingCode::NoLoads, "There are no loads. Generate or enter loads first."},
    {FindingCode::NoWalls, "The building has no walls. Draw its walls first."},
    {FindingCode::NoPublishedValue,
     "The stiffness of this wall was not entered. Enter the capacity of the wall and its deflection at this capacity, "
     "or the rigidity of the wall (Input > Walls).",
     Unit::Number, FindingDetail::OfMaker},
    {FindingCode::NoPublishedValue,
     "The program has no published value for the shear strength of plywood with this number of plies. In this "
     "thickness, it has values for plywood with %1 plies.",
     Unit::Number, FindingDetail::StrengthOfPlies},
    {FindingCode::NoPublishedValue, "The program has no published value for the %1."},
    {FindingCode::RigidImpossible,
     "Rigid diaphragms need at least three shear lines against %1 forces, with at least one in each direction."},
    {FindingCode::NoDiaphragmChosen,
     "Neither flexible nor rigid diaphragms are ticked. Tick at least one of them (Input > Structure)."},
    {FindingCode::BothDirectionsWind,
     "The design does not include wind in both directions at the same time (%1). Check corner posts and hold-downs "
     "that belong to two walls for such wind."},

    {FindingCode::LoadFarFromLines,
     "A load of %2 is far from every shear line. The program assigned it to the nearest shear line. Check the location "
     "of the load.",
     Unit::Force},
    {FindingCode::LoadWithoutLine,
     "No shear line resists a load of %2, so the design does not include this load. Add a shear wall that resists the "
     "load, or delete the load.",
     Unit::Force},
    {FindingCode::LoadWithoutCase,
     "A load of %2 is not used, because its direction does not match its load case. Delete this load and enter it "
     "again.",
     Unit::Force},
    {FindingCode::LoadOfOtherDiaphragm,
     "A load of %2 was entered for flexible or for rigid diaphragms only, and the design does not include this kind of "
     "diaphragm. Enter the load for both kinds of diaphragm, or design for both kinds.",
     Unit::Force},
    {FindingCode::WallsBeside,
     "Shear walls are offset by %2 from the shear walls below. The joists between the offset walls have to transfer "
     "the hold-down and compression forces. The design of shear walls does not check these joists: check them for "
     "these forces.",
     Unit::Length},
    {FindingCode::WallsFarBeside,
     "Shear walls are offset by %2 from the shear walls below, which is more than the floor depth. This is an "
     "out-of-plane offset (NBC table 4.1.8.6, irregularity 5). The joists between the walls have to transfer the "
     "hold-down and compression forces, and in high seismic categories the strength of the upper walls (NBC 4.1.8.15). "
     "The design of shear walls does not check these joists: check them for these forces.",
     Unit::Length, FindingDetail::ByNbc},
    {FindingCode::WallsFarBeside,
     "Shear walls are offset by %2 from the shear walls below, which is more than the floor depth. This is an "
     "out-of-plane offset irregularity (ASCE 7 table 12.3-1, type 4). The joists between the walls have to transfer "
     "the hold-down and compression forces, and the seismic part of these forces has to include the overstrength "
     "factor (12.3.3.3). The design of shear walls does not check these joists: check them for these forces.",
     Unit::Length},
    {FindingCode::LineIsWide,
     "Parallel shear walls that are %2 apart share their force as one shear line, because the settings allow this "
     "offset. Strong walls then relieve weak ones, and the floor or roof between them has to transfer the force. Enter "
     "a smaller offset (Settings > Settings > Design), or check this floor or roof.",
     Unit::Length},
    {FindingCode::CantileverForbidden,
     "A part of the floor or roof extends %2 beyond the shear wall or the wider floor that holds it. A wood floor or "
     "roof of its width may cantilever at most %3 if the building is irregular in torsion, otherwise %4 (LTRP 4.2). "
     "With flexible diaphragms alone, the program can't find out whether it is. Design for rigid diaphragms, too "
     "(Input > Structure), or add a shear wall near the open end.",
     Unit::Length, FindingDetail::NotKnown},
    {FindingCode::CantileverForbidden,
     "A part of the floor or roof extends %2 beyond the shear wall or the wider floor that holds it. A wood floor or "
     "roof of its width may cantilever at most %3 if the building is irregular in torsion, otherwise %4 (LTRP 4.2). "
     "Without deflections, the program can't find out whether it is. Calculate deflections (Settings > Settings > "
     "Design), or add a shear wall near the open end.",
     Unit::Length, FindingDetail::BySettings},
    {FindingCode::CantileverForbidden,
     "A part of the floor or roof extends %2 beyond the shear wall or the wider floor that holds it against seismic "
     "forces. A wood floor or roof of its width may cantilever at most %3 (LTRP 4.2). Add a shear wall near its open "
     "end.",
     Unit::Length, FindingDetail::InEarthquakes},
    {FindingCode::CantileverForbidden,
     "A part of the floor or roof extends %2 beyond the shear wall or the wider floor that holds it. A wood floor or "
     "roof of its width may cantilever at most %3 (LTRP 4.2). Add a shear wall near its open end.",
     Unit::Length},
    {FindingCode::DiaphragmSlender,
     "A part of the floor or roof is %3 wide and spans %2 between the shear walls that resist seismic forces. A wood "
     "diaphragm may span at most 4 times its width (LTRP 4.2). Add a shear wall in the middle of this part, or sheathe "
     "an existing wall there with wood panels.",
     Unit::Length, FindingDetail::InEarthquakes},
    {FindingCode::DiaphragmSlender,
     "A part of the floor or roof is %3 wide and spans %2 without a shear wall in between. A wood diaphragm may span "
     "at most 4 times its width (LTRP 4.2). Add a shear wall in the middle of this part.",
     Unit::Length},
    {FindingCode::PanelEdgesLoose,
     "A part of the floor or roof is %3 wide and spans %2 without a shear wall in between. Nail its panels to blocking "
     "along all edges. Without blocking, a diaphragm may span at most 3 times its width (LTRP 4.2).",
     Unit::Length},
    {FindingCode::DiaphragmTooLong,
     "The floor or roof of this level is %2 times as long as wide. If a building is irregular in torsion, a rigid one "
     "may be at most 1.5 times as long as wide (LTRP 4.2). Without deflections the program can't find out whether this "
     "building is. Calculate deflections, or design for flexible diaphragms, too.",
     Unit::Number, FindingDetail::NotKnown},
    {FindingCode::DiaphragmTooLong,
     "The building is irregular in torsion: its largest drift is %3 times the average. Then a rigid floor or roof may "
     "be at most 1.5 times as long as wide (LTRP 4.2). The floor or roof of this level is %2 times as long as wide. "
     "The design holds if this floor or roof is flexible (LTRP 4.2.5). If it is rigid, make the walls on %1 stiffer.",
     Unit::Number, FindingDetail::FlexibleToo},
    {FindingCode::DiaphragmTooLong,
     "The building is irregular in torsion: its largest drift is %3 times the average. Then a rigid floor or roof may "
     "be at most 1.5 times as long as wide (LTRP 4.2). The floor or roof of this level is %2 times as long as wide. "
     "Make the walls stiffer on the side with the larger drift, or design for flexible diaphragms, too."},
    {FindingCode::CantileverLevers,
     "The building extends beyond its outermost shear line. With a flexible diaphragm, the cantilever increases the "
     "force on this line to %2 times the calculated force. Add a shear wall near this end of the building, or design "
     "for both flexible and rigid diaphragms."},
    {FindingCode::CantileverBends,
     "The building extends %2 beyond its outermost shear line. Design the part of the floor or roof beyond this line "
     "as a cantilever. The drift does not include the deflection of the cantilever.",
     Unit::Length},
    {FindingCode::CantileverPermitted,
     "The building extends %2 beyond its outermost shear line. With a flexible diaphragm, the program adds only the "
     "load on the cantilever to this line. The lever arm of the cantilever increases the force on the line further: "
     "check the line for this greater force. The drift does not include the deflection of the cantilever.",
     Unit::Length},
    {FindingCode::LineBeyondFace,
     "The building extends %2 beyond its outermost shear line. The program did not check whether the floor or roof may "
     "cantilever so far. With a flexible diaphragm, the program adds only the load on the cantilever to this line. The "
     "lever arm of the cantilever increases the force on the line further: check the line for this greater force.",
     Unit::Length},
    {FindingCode::LineWithoutWalls,
     "The sheathing of the shear walls on this line is not used to resist the force of up to %2 from the level above. "
     "This force has to be transferred through the floor to line %1. Drag struts on line %1 must resist up to %3 "
     "(Results, Drag Strut Forces). Check that drag struts for this force can be built, or choose wood panels (Input > "
     "Walls).",
     Unit::Force, FindingDetail::NotCounted},
    {FindingCode::LineWithoutWalls,
     "This line has shear walls on the level above, but none on this level. The force of up to %2 from above has to "
     "be transferred through the floor to line %1. Drag struts on line %1 must resist up to %3 (Results, Drag Strut "
     "Forces). Check that drag struts for this force can be built.",
     Unit::Force},
    {FindingCode::WallLeftOut,
     "The sheathing of this wall is not used to resist shear: choose blocked wood panels (Input > Walls). Otherwise a "
     "drag strut has to transfer the force on this wall, %2, to %1.",
     Unit::Force, FindingDetail::NotCounted},
    {FindingCode::WallLeftOut,
     "No segment of this wall is long enough to resist shear. A drag strut has to transfer the force on this wall, %2, "
     "to %1.",
     Unit::Force},
    {FindingCode::LineLeftOut,
     "The sheathing of this wall is not used to resist shear: choose blocked wood panels (Input > Walls). Otherwise "
     "the floor or roof has to transfer the force on this wall to %1.",
     Unit::Number, FindingDetail::NotCounted},
    {FindingCode::LineLeftOut,
     "No segment of this wall is long enough to resist shear. The floor or roof has to transfer the force on this wall "
     "to %1."},
    {FindingCode::ForceWithoutWalls,
     "No shear wall resists the %1 force of %2. Add walls in the %1 direction, or change existing walls there to shear "
     "walls (Input > Walls, Type).",
     Unit::Force, FindingDetail::OfLevel},
    {FindingCode::ForceWithoutWalls,
     "The sheathing of the shear walls on this line is not used to resist the force on the line, %2: choose blocked "
     "wood panels (Input > Walls).",
     Unit::Force, FindingDetail::NotCounted},
    {FindingCode::ForceWithoutWalls,
     "No wall on this line resists the force on the line, %2. Add a shear wall on this line.", Unit::Force},
    {FindingCode::ForcesNotBalanced,
     "This is the only shear line in its direction. The building extends %2 beyond it, and a flexible diaphragm does "
     "not resist rotation. Add a second line, or design for rigid diaphragms only, if the code permits the cantilever.",
     Unit::Length},
    {FindingCode::PartsApart,
     "This level has separate parts without a floor or roof between them, but shear lines continue through all parts. "
     "The design gives one part only %2 of the force that it has to resist alone. Model each part in a file of its "
     "own. If a block with fewer levels connects the parts, also draw this block in each file, but make its walls that "
     "run from part to part non-shearwalls.",
     Unit::Number, FindingDetail::TooLittle},
    {FindingCode::PartsApart,
     "You entered forces on this line, but no floor or roof connects it from end to end. The program distributes these "
     "forces to all walls of the line. Check the walls of each part of the building for the force on that part.",
     Unit::Number, FindingDetail::Entered},
    {FindingCode::PartsApart,
     "This level has separate parts without a floor or roof between them, but shear lines continue through all parts. "
     "Each part gets at least 95 % of the force that it has to resist alone."},
    {FindingCode::FlexibleLeftOut,
     "This line was designed for rigid diaphragms only. The design force is only about %2 times the force with a "
     "flexible diaphragm. Design for both flexible and rigid diaphragms, unless a calculation shows that your "
     "diaphragm is rigid."},
    {FindingCode::BlockRelieved,
     "The exterior walls on this side of the building are on two shear lines, up to 4 ft (1.2 m) apart. If the two "
     "lines shared their force by length of wall, this line would resist more: the design gives it only %2 of that "
     "force. Let walls with an offset of up to 4 ft (1.2 m) form one line, on a level and between levels (Settings > "
     "Settings > Design), or design for both flexible and rigid diaphragms.",
     Unit::Number, FindingDetail::Step},
    {FindingCode::BlockRelieved,
     "This line gets only %2 of the force from its own part of the building. A wall up to 4 ft (1.2 m) beside this "
     "line, in the adjoining part of the building, gets the rest of the force. Let walls with an offset of up to 4 ft "
     "(1.2 m) form one line, on a level and between levels (Settings > Settings > Design), or design for both flexible "
     "and rigid diaphragms.",
     Unit::Number, FindingDetail::Near},
    {FindingCode::BlockRelieved,
     "Even with rigid diaphragms, this line gets only %2 of the force from its own part of the building. A wall up to "
     "4 ft (1.2 m) beside this line, in the adjoining part of the building, gets the rest of the force. Let walls with "
     "an offset of up to 4 ft (1.2 m) form one line, on a level and between levels (Settings > Settings > Design).",
     Unit::Number, FindingDetail::NearButRigid},
    {FindingCode::BlockRelieved,
     "With flexible diaphragms, walls of another wing get part of this line's force, although no floor or roof "
     "connects them. The line gets only %2 of the force that it has to resist. Design for both flexible and rigid "
     "diaphragms.",
     Unit::Number, FindingDetail::NoFloor},
    {FindingCode::BlockRelieved,
     "With flexible diaphragms, walls of another wing get part of this line's force, although no floor or roof "
     "connects them. The line gets only %2 of the force that it has to resist. Check the walls of this line and their "
     "hold-downs for the full force.",
     Unit::Number, FindingDetail::NoFloorButRigid},
    {FindingCode::BlockRelieved,
     "This line gets only %2 of the force from its own part of the building. Walls further inside, in the adjoining "
     "part of the building, get the rest of the force. Provide drag struts (collectors) from this line to the walls of "
     "the adjoining part, for the drag strut forces that the report lists. Or design this part of the building once "
     "more as a separate building.",
     Unit::Number},
    {FindingCode::PieceWithoutLever,
     "A segment of %2 is too short for its hold-downs and end studs. Make the segment longer, or choose fewer end "
     "studs.",
     Unit::Length},

    {FindingCode::WallFailed,
     "The shear force of %2 exceeds the shear resistance of the wall, %3. Panels that are too thin for their nails "
     "have no shear resistance (O86 12.9.2): choose thicker panels or thinner nails (Input > Walls).",
     Unit::LineForce, FindingDetail::ThinPanels},
    {FindingCode::WallFailed,
     "The shear force of %2 exceeds the shear resistance of the wall, %3. Nails that reach less than 5 diameters into "
     "the studs have no shear resistance (O86 12.9.2): choose longer nails (Input > Walls).",
     Unit::LineForce, FindingDetail::ShortNails},
    {FindingCode::WallFailed,
     "The shear force of %2 exceeds the shear resistance of the wall, %3. Fasteners of gypsum board that reach less "
     "than 19 mm into the studs have no shear resistance: choose longer fasteners (Input > Walls).",
     Unit::LineForce, FindingDetail::ShortFasteners},
    {FindingCode::WallFailed,
     "The shear force of %2 exceeds the shear resistance of the wall, %3. The hold-downs of the level above pull on "
     "the nails of this wall, which leaves no shear resistance (Jhd is zero). Place the hold-downs of both levels one "
     "above the other, and tick \"Bolt through the floor\" for the upper ones (Input > Walls).",
     Unit::LineForce, FindingDetail::Uplift},
    {FindingCode::WallFailed,
     "The shear force of %2 exceeds the shear resistance of the wall, %3. The sheathing of this wall is not used to "
     "resist this kind of force: choose wood panels (Input > Walls).",
     Unit::LineForce, FindingDetail::NotCounted},
    {FindingCode::WallFailed, "The shear force of %2 exceeds the shear resistance of the wall, %3.", Unit::LineForce},
    {FindingCode::WallBrittle,
     "Under seismic forces, the panels buckle, or the nails fail in a brittle mode, before the nails can yield. Choose "
     "thicker panels or thinner nails (Input > Walls)."},
    {FindingCode::WallStandsFree,
     "The wall needs hold-downs: its height, strength or nail spacing is outside the limits for walls without "
     "hold-downs."},
    {FindingCode::TransferForbidden, "Force transfer around the openings of this wall is not possible: %1."},
    {FindingCode::WallUnchecked, "The strength of this wall was not checked, because only its rigidity was entered."},
    {FindingCode::CladdingFailed, "The wind pressure of %2 exceeds the resistance of the sheathing, %3.",
     Unit::Pressure},
    {FindingCode::NailsPulled, "Wind suction on a nail is %2, more than its withdrawal capacity of %3.", Unit::Force},
    {FindingCode::CladdingUnchecked,
     "Ask the manufacturer whether this wall resists an out-of-plane wind pressure of %2.", Unit::Pressure,
     FindingDetail::OfMaker},
    {FindingCode::CladdingUnchecked,
     "This wall has no exterior sheathing, so its resistance to a wind pressure of %2 was not checked.", Unit::Pressure,
     FindingDetail::NothingOutside},
    {FindingCode::CladdingUnchecked, "There is no published strength for this wall against a wind pressure of %2.",
     Unit::Pressure},
    {FindingCode::NotConverged,
     "The distribution of force to the walls did not converge, so the calculated forces are approximate. Choose walls "
     "with spare capacity."},

    {FindingCode::HolddownFailed, "The force of %2 on a hold-down exceeds the capacity of the hold-down, %3.",
     Unit::Force},
    {FindingCode::HolddownUnchecked,
     "A hold-down has a force of %2, but no capacity is entered for it on studs of S-P-F and other wood lighter than "
     "Douglas fir.",
     Unit::Force, FindingDetail::LightWood},
    {FindingCode::HolddownUnchecked,
     "A hold-down has a force of %2, but no capacity is entered for it with so few end studs.", Unit::Force,
     FindingDetail::FewStuds},
    {FindingCode::HolddownUnchecked,
     "A hold-down has a force of %2, but no capacity is entered for it on end studs of this depth.", Unit::Force,
     FindingDetail::ShallowStuds},
    {FindingCode::HolddownUnchecked, "The capacity of a hold-down is not known."},
    {FindingCode::HolddownMissing, "There is no hold-down for an uplift force of %2.", Unit::Force},
    {FindingCode::CompressionUnchecked,
     "The end studs cannot be checked for a compression of %2, because they are too slender or their grade is not "
     "known.",
     Unit::Force},
    {FindingCode::EntriesAsNew, "Program default still in use – %1."},
    {FindingCode::VeneerOnWalls,
     "The walls weigh %2, which is more than wood-frame walls weigh. Masonry veneer is part of the seismic weight, but "
     "it stands on the foundation and does not resist uplift of the walls. If this weight includes veneer, enter the "
     "weight of the walls without it (Input > Generate Loads). Enter the veneer as building masses (Input > Loads and "
     "Forces), and generate the loads again.",
     Unit::Pressure},
    {FindingCode::PostUnchecked,
     "Design a post%1 for %2 downward and up to %3 upward. The studs and nails there were not checked for tension: "
     "provide a load path to the foundation.",
     Unit::Force, FindingDetail::Pulled},
    {FindingCode::PostUnchecked,
     "A wall of the storey above ends over an opening. Design the header (lintel) for %2 downward and up to %3 "
     "upward%1.",
     Unit::Force, FindingDetail::LintelPulled},
    {FindingCode::PostUnchecked,
     "A wall of the storey above ends over an opening. Design the header (lintel) for %2 downward%1.", Unit::Force,
     FindingDetail::Lintel},
    {FindingCode::PostUnchecked, "Design a post%1 for %2 downward.", Unit::Force},
    {FindingCode::CompressionFailed,
     "The compression of %2 at the end of the wall exceeds the resistance of the bottom plate, %3.", Unit::Force},
    {FindingCode::EndStudsFailed,
     "The compression of %2 at the end of the wall exceeds the resistance of the end studs, %3.", Unit::Force},

    {FindingCode::DriftFailed,
     "The storey drift of %2 exceeds the limit of %3. Shrinkage and bolt holes at the hold-downs cause %4 of the "
     "drift. Without shrinkage and bolt holes, the drift would be within the limit.",
     Unit::ShortLength, FindingDetail::OfHolddowns},
    {FindingCode::DriftFailed,
     "The storey drift of %2 exceeds the limit of %3. A hold-down has no data for so few end studs, so a large "
     "displacement is assumed for this hold-down.",
     Unit::ShortLength, FindingDetail::FewStuds},
    {FindingCode::DriftFailed,
     "The storey drift of %2 exceeds the limit of %3. A hold-down has no capacity for studs of S-P-F and other light "
     "wood, so a large displacement is assumed for this hold-down.",
     Unit::ShortLength, FindingDetail::LightWood},
    {FindingCode::DriftFailed,
     "The storey drift of %2 exceeds the limit of %3, even if the hold-downs are tightened again when the wood is dry.",
     Unit::ShortLength, FindingDetail::OnceTightened},
    {FindingCode::DriftFailed,
     "The drift at an end of the building, beyond its shear lines, is %2, which exceeds the limit of %3.",
     Unit::ShortLength, FindingDetail::OpenEnd},
    {FindingCode::DriftFailed, "The storey drift of %2 exceeds the limit of %3.", Unit::ShortLength},
    {FindingCode::DriftUnchecked,
     "Storey drift was not checked, nor whether earthquakes make the building irregular in torsion, because "
     "deflections are switched off in the Design settings.",
     Unit::Number, FindingDetail::BySettings},
    {FindingCode::DriftUnchecked,
     "The storey drift could not be checked, because the stiffness of this wall is not known. Choose other materials "
     "for the wall (Input > Walls). If the wall is proprietary, enter its stiffness."},
    {FindingCode::DriftNearlyFails,
     "At the end of a wall, the dead load is hardly greater than the uplift. If the uplift were slightly greater, the "
     "storey drift would be %2 and exceed the limit of %3.",
     Unit::ShortLength},
    {FindingCode::DriftUntilTightened,
     "Until the hold-downs are tightened again when the wood is dry, the storey drift is %2 and exceeds the limit of "
     "%3.",
     Unit::ShortLength},
    {FindingCode::DriftOfTiltedWalls,
     "The walls below lift at one end, and so tilt the walls of this storey. With this tilt, the storey drift is %2 "
     "and exceeds the limit of %3. Use longer walls or stiffer hold-downs on the levels below.",
     Unit::ShortLength},
    {FindingCode::StoreyLeans,
     "P-delta (NBC 4.1.8.3, commentary J): seismic force and drift become about %3 times as large, and the storey "
     "fails under them. Make the storey stiffer: closer nail spacing, thicker panels or more walls.",
     Unit::Number, FindingDetail::ByNbc},
    {FindingCode::StoreyLeans,
     "P-delta (ASCE 7 12.8.7, stability coefficient %2): seismic force and drift become about %3 times as large, and "
     "the storey fails under them. Make the storey stiffer: closer nail spacing, thicker panels or more walls."},
    {FindingCode::StoreyTopples,
     "P-delta (NBC 4.1.8.3, commentary J): the stability factor of this storey is about %2; the maximum is %3. Make "
     "the storey stiffer: closer nail spacing, thicker panels or more walls.",
     Unit::Number, FindingDetail::ByNbc},
    {FindingCode::StoreyTopples,
     "P-delta (ASCE 7 12.8.7): the stability coefficient of this storey is about %2; the maximum is %3. Make the "
     "storey stiffer: closer nail spacing, thicker panels or more walls."},
    {FindingCode::LeaningUnchecked,
     "P-delta was not checked (NBC 4.1.8.3, commentary J): the seismic loads that you entered do not show the weight "
     "of the building. Check P-delta yourself.",
     Unit::Number, FindingDetail::ByNbc},
    {FindingCode::LeaningUnchecked,
     "P-delta was not checked (ASCE 7 12.8.7): the seismic loads that you entered do not show the weight of the "
     "building. Check P-delta yourself."},
    {FindingCode::GypsumShareExceeded,
     "Gypsum board resists %2 % of the shear, and at most %3 % is permitted. Add wood panels."},
    {FindingCode::IrregularityForbidden,
     "This storey is not stiff enough compared with the other storeys (NBC table 4.1.8.6, irregularity %2). This "
     "storey needs %3 times its present stiffness. Use a closer nail spacing or thicker panels, or add walls.",
     Unit::Number, FindingDetail::SoftStorey},
    {FindingCode::IrregularityForbidden,
     "This storey is much softer than the storey above, which is not permitted for this building (ASCE 7 table 12.3-2, "
     "irregularity 1b). This storey needs %3 times its present stiffness.",
     Unit::Number, FindingDetail::ExtremelySoftStorey},
    {FindingCode::IrregularityForbidden,
     "This storey is much weaker than the storey above, which is not permitted for this building (ASCE 7 table 12.3-2, "
     "irregularity %2). This storey needs %3 times its present strength.",
     Unit::Number, FindingDetail::ExtremelyWeakStorey},
    {FindingCode::IrregularityForbidden,
     "A weak storey is ticked for the site. Weak storeys are not permitted for this building (ASCE 7 table 12.3-2, "
     "irregularity %2). If the building has no weak storey, untick it. If the building has a weak storey, first "
     "make the walls of this storey stronger.",
     Unit::Number, FindingDetail::WeakStorey},
    {FindingCode::IrregularityForbidden,
     "An extreme torsional irregularity is ticked for the site (ASCE 7 table 12.3-1, irregularity %2), which is not "
     "permitted in Seismic Design Categories E and F (12.3.3.1). If the building does not have this irregularity, "
     "untick it. If the building has this irregularity, make the walls stiffer on the side with the larger drift. "
     "Floors and roofs that deflect more than twice as far as the walls are flexible (LTRP 4.2.5): if a calculation "
     "shows that, untick rigid diaphragms (Input > Structure).",
     Unit::Number, FindingDetail::ExtremeTorsion},
    {FindingCode::IrregularityForbidden,
     "The building rotates so much under seismic forces that the drift of this line is %3 times the average drift of "
     "the level. Above %4, the building is torsionally sensitive (NBC table 4.1.8.6, irregularity %2), which is not "
     "permitted for this building. Make the walls on this line stiffer: use a closer nail spacing, sheathe both sides, "
     "or add walls.",
     Unit::Number, FindingDetail::Torsion},
    {FindingCode::IrregularityForbidden,
     "This storey resists less force than the storey above, which is not permitted for this building (NBC table "
     "4.1.8.6, irregularity %2). Use closer nails or hold-downs on all segments, or add walls.",
     Unit::Number, FindingDetail::WeakerThanAbove},
    {FindingCode::IrregularityForbidden,
     "Irregularity %2 of NBC table 4.1.8.6 is not permitted for this building. The table of structural irregularities "
     "in the report gives the reason."},
    {FindingCode::OvercapacityOutOfRange,
     "The over-capacity (resistance / force) of this storey is %2 times that of the storey below. CSA O86 permits %3 "
     "to %4. If the value is too low, make the walls of this storey stronger. If the value is too high, make the walls "
     "of the storey below stronger."},
    {FindingCode::WeakStorey, "Weak storey: it has only %2 times the strength of the storey above."},

    {FindingCode::ShortPeriodLimitLost,
     "The upper limit on SDS for regular buildings was used (ASCE 7 12.8.1.3). This building is not regular: it has a "
     "re-entrant corner, a level over 1.3 times as long or wide as the next level, or shear walls that do not continue "
     "on the same line below, or are offset there by more than the floor depth. Generate the loads again.",
     Unit::Number, FindingDetail::Shape},
    {FindingCode::ShortPeriodLimitLost,
     "The upper limit on SDS was used in one direction only. ASCE 7 12.8.1.3 permits the limit on SDS for regular "
     "buildings, in both directions or in none. Generate the loads again.",
     Unit::Number, FindingDetail::OneDirection},
    {FindingCode::ShortPeriodLimitLost,
     "The upper limit on SDS for regular buildings was used (ASCE 7 12.8.1.3), but this storey has less than 0.8 times "
     "the strength of the storey above. Tick \"1b Extreme soft or 5a weak story\" for the site, and generate the loads "
     "again.",
     Unit::Number, FindingDetail::WeakStorey},
    {FindingCode::ShortPeriodLimitLost,
     "The upper limit on SDS for regular buildings was used (ASCE 7 12.8.1.3), but this storey has less than 0.7 times "
     "the stiffness of the storey above, or less than 0.8 times the average stiffness of the next three storeys. Tick "
     "\"1a Soft story, 2 weight or 3 geometric\" for the site, and generate the loads again.",
     Unit::Number, FindingDetail::SoftStorey},
    {FindingCode::ShortPeriodLimitLost,
     "The upper limit on SDS for regular buildings was used (ASCE 7 12.8.1.3), but this level weighs %2 times as much "
     "as the next level. A ratio above 1.5 is a weight irregularity. Tick \"1a Soft story, 2 weight or 3 geometric\" "
     "for the site, and generate the loads again.",
     Unit::Number, FindingDetail::HeavyStorey},
    {FindingCode::ShortPeriodLimitLost,
     "The upper limit on SDS for regular buildings was used (ASCE 7 12.8.1.3). This building is not regular: an upper "
     "shear wall ends above an opening, or beyond the end of the shear wall below (table 12.3-2, irregularity 4). "
     "Generate the loads again.",
     Unit::Number, FindingDetail::InPlaneDiscontinuity},
    {FindingCode::ShortPeriodLimitLost,
     "The upper limit on SDS for regular buildings was used (ASCE 7 12.8.1.3), but this building has a torsional "
     "irregularity or a redundancy factor above 1. For the site, untick \"Determine extreme torsional irregularity "
     "from the design\", tick \"1a Torsional\", and generate the loads again."},
    {FindingCode::ShortPeriodLimitUnused,
     "A torsional irregularity is ticked for the site, but the design did not find one. Untick it and generate the "
     "loads again: the program then uses the upper limit on SDS for regular buildings (ASCE 7 12.8.1.3)."},
    {FindingCode::RedundancyWorse,
     "The building was designed with the redundancy factor of %2 that you entered for the site. ASCE 7 12.3.4 requires "
     "a factor of %3: enter this factor for the site, and run the design again.",
     Unit::Number, FindingDetail::Entered},
    {FindingCode::RedundancyWorse,
     "The building was designed with a redundancy factor of %2, but ASCE 7 12.3.4 requires %3. Enter this factor for "
     "the site, and run the design again."},
    {FindingCode::TorsionWorse,
     "The design for torsion assumed that the largest drift is %2 times the average drift. In the results, the largest "
     "drift is %3 times the average drift, so the torsion in the design is too small. Make the walls stiffer on the "
     "side with the larger drift."},
    {FindingCode::ExtremeTorsionForbidden,
     "The building rotates so much under seismic forces that the drift of this line is %2 times the average drift of "
     "the level. Above %3, the torsional irregularity is extreme, which Seismic Design Category %1 does not permit "
     "(ASCE 7 12.3.3.1). Make the walls on this line stiffer: use a closer nail spacing, sheathe both sides, or add "
     "walls. Floors and roofs that deflect more than twice as far as the walls are flexible (LTRP 4.2.5): if a "
     "calculation shows that, untick rigid diaphragms (Input > Structure)."},

    {FindingCode::KindRefused, "The program did not generate these loads: %1."},
    {FindingCode::KindMissing, "These loads could not be generated and are missing: %1.", Unit::Number,
     FindingDetail::ReasonGiven},
    {FindingCode::KindMissing,
     "These loads could not be generated and are missing: %1. Generate the loads again to see the reason."},
    {FindingCode::MissingOnLevel, "This level has no %1, but other levels have some."},
    {FindingCode::MissingNorthSouth, "There are %1 in the E-W direction, but none in the N-S direction."},
    {FindingCode::MissingEastWest, "There are %1 in the N-S direction, but none in the E-W direction."},
    {FindingCode::MissingFromASide,
     "There are %1 from one side only. Also generate or enter the loads from the opposite side."},
    {FindingCode::LineNotReached,
     "None of the %1 that you entered acts on this line. Check whether you forgot a load."},
    {FindingCode::OnlyEnteredWind,
     "In one direction, there are only the wind loads that you entered. Generate wind loads for all directions, unless "
     "the loads that you entered are complete."},
    {FindingCode::OnlyEnteredEarthquakes,
     "In one direction, there are only the seismic loads that you entered. Generate seismic loads for both directions, "
     "unless the loads that you entered are complete."},
    {FindingCode::WindMissing, "There are no wind loads: the building was not designed for wind."},
    {FindingCode::EarthquakesMissing, "There are no seismic loads: the building was not designed for seismic forces."},
    {FindingCode::CladdingWindMissing,
     "There are no wind pressures on cladding: the sheathing and its nails were not checked for out-of-plane wind."},
    {FindingCode::CladdingWithoutWind,
     "There are no wind pressures on the cladding of some exterior walls: their sheathing and its nails were not "
     "checked for out-of-plane wind."},
    {FindingCode::CladdingWithoutSuction,
     "Some exterior walls have wind pressure, but no suction: the nails of their sheathing were not checked for "
     "suction."},
    {FindingCode::SurfacesWithoutWind,
     "Wind loads on some surfaces are missing. Generate wind loads on walls, roofs and gable ends, from all sides."},
    {FindingCode::ReentrantCorner,
     "The plan has a re-entrant corner (ASCE 7 table 12.3-1, irregularity 2), so the building is designed as "
     "irregular, even if this irregularity is not ticked for the site."},
    {FindingCode::DesignsUnlike,
     "The designs for flexible and for rigid diaphragms have different walls. Each design was checked for its own kind "
     "of diaphragm only. Build the walls that match your diaphragm, or choose one design for both (Settings > Settings "
     "> Design)."},
    {FindingCode::WindOnOneFace,
     "There are wind loads on the windward or the leeward side only. Wind acts on both sides at the same time: "
     "generate the wind loads on both sides."},
    {FindingCode::LoadsNotRenewed,
     "Outdated loads were deleted, and only some were generated again: generate all loads."},
    {FindingCode::LeewardWindNegative,
     "Wind loads that you entered on a leeward side, or on both sides, are negative and reduce the force on the "
     "building. Enter wind loads as positive values."},
    {FindingCode::EnteredUpliftWeak,
     "The wind causes a roof uplift of %2, but none was entered on the walls that support the roofs. Enter the full "
     "uplift there, unfactored. (Truss reactions usually include load factors and the weight of the roof.)",
     Unit::Force, FindingDetail::NothingEntered},
    {FindingCode::EnteredUpliftWeak,
     "The wind causes a roof uplift of %2, but only %3 was entered. Enter the full uplift, unfactored, on the walls "
     "that support the roofs. (Truss reactions usually include load factors and the weight of the roof.)",
     Unit::Force},
    {FindingCode::UpliftMissing,
     "Hold-downs must also resist the uplift of the roof. The wind at this site causes a total uplift of %2. "
     "Distribute the uplift of the roof, unfactored, over the walls that support it. (Truss reactions usually include "
     "load factors.)",
     Unit::Force, FindingDetail::AllRoofs},
    {FindingCode::UpliftMissing,
     "Hold-downs must also resist the uplift of the roof. Distribute the uplift of the roof, unfactored, over the "
     "walls that support it. (Truss reactions usually include load factors.)",
     Unit::Force, FindingDetail::NotKnown},
    {FindingCode::UpliftMissing,
     "No uplift was entered for the roof of %1. The wind at this site causes a total uplift of %2. Distribute the "
     "uplift of the roof, unfactored, over the walls that support it.",
     Unit::Force},
    {FindingCode::WallsBeyondBlocks,
     "The walls extend %2 beyond the roofs, and loads are generated for the area of the roofs only. Make the blocks as "
     "large as the building (Input > Roof), and generate the loads again.",
     Unit::Length},
    {FindingCode::RoofOverOpenGround,
     "The roof of %1 of ground without walls. If the real roof covers this area, for example over a porch, tick "
     "\"Covers open ground\" (Input > Roof). If the real roof does not cover this area, draw a separate block for the "
     "wing: wind loads and weight depend on the blocks."},
    {FindingCode::UpliftNegative,
     "Wind uplift that you entered is negative, so it acts as a downward load. Enter uplift as a positive value."},
    {FindingCode::EarthquakesNegative,
     "Seismic loads that you entered are negative and reduce the force on the building. Seismic loads act in both "
     "directions: enter each of them once, as a positive value."},
    {FindingCode::WindSpeedOfOlderCode,
     "The wind speed is as low as the service-level speeds of codes before ASCE 7-10. The design multiplies wind loads "
     "by 0.60, so wind loads from such a low speed are 40 % too small. Compare the speed with the maps of ASCE 7-16."},
    {FindingCode::DesignAccelerations,
     "Ss is only %2 times S1, a ratio that is typical of the design values SDS and SD1. If you entered SDS and SD1, "
     "enter the mapped accelerations instead, which are about 1.5 times as large, and generate the loads again."},
    {FindingCode::HazardOfOlderCode,
     "The accelerations Sa(T) of the site are those of NBC 2015. Enter the accelerations of NBC 2020 for the site "
     "class, usually 1.3 to 3 times as large, and generate the loads again."},
    {FindingCode::EnteredWindWeak,
     "The wind loads that you entered are only %2 times the force of the wind at this site. Enter wind loads without "
     "the factor 0.6 for allowable stress design: the program applies this factor."},
    {FindingCode::RoofPitchInDegrees,
     "A roof has a slope of only %2 degrees. If you meant a rise of %2 in 12, enter %2/12 and generate the loads "
     "again. With a rise of %2 in 12, the wind force may be twice the calculated force.",
     Unit::Whole},
    {FindingCode::WindSpeedOfCategory,
     "The program does not apply an importance factor to wind loads. Enter the wind speed from the map for the risk "
     "category of the building, III or IV (ASCE 7 Figure 26.5-1)."},
    {FindingCode::WindStrengthRaised,
     "The Design settings multiply the published strength of the walls under wind by %2. The published strength "
     "already includes the increase that older codes permitted: set the factor to 1."},
    {FindingCode::SeismicStrengthRaised,
     "The Design settings multiply the published strength of the walls under seismic forces by %2. The published "
     "strength already includes the increase that older codes permitted: set the factor to 1."},
    {FindingCode::NarrowBoardsCount,
     "Gypsum board resists wind in segments that are more than twice as high as long. LTRP 4.3.3 permits this for wood "
     "panels only. Tick \"Ignore other materials beside segments higher than 2 to 1\" (Settings > Settings > Design)."},
    {FindingCode::PartialWindLeftOut,
     "Partial wind loads, which cause torsion (NBC 4.1.7.9): to include their effect, design for both flexible and "
     "rigid diaphragms."},
    {FindingCode::ParapetsLeftOut, "Wind on parapets of flat roofs: enter it as loads on the sides of the building."},
    {FindingCode::RoofSways,
     "The distance to the next shear line is %2. A roof of this length deflects under seismic forces, which makes the "
     "forces on the walls higher than calculated (NBC 4.1.8.15). Add a shear wall between these lines.",
     Unit::Length},
    {FindingCode::StoreyBelowFoundation,
     "Heights for seismic loads are measured from the top of the foundation, %2 above the ground. Heights from the top "
     "of the foundation are correct only if concrete walls support the building on all sides. The program does not "
     "design wood walls below the lowest level: draw them as a separate level.",
     Unit::Length},
    {FindingCode::SoilNotMeasured,
     "Fa = %2 applies to rock whose shear wave velocity was measured. If the velocity was not measured, tick \"Site "
     "class B without measured shear wave velocity\" for the site, and generate the loads again. For rock without a "
     "measured velocity, seismic loads are 11 to 25 % larger.",
     Unit::Number, FindingDetail::Rock},
    {FindingCode::SoilNotMeasured,
     "Fa = %2 applies if a soil report gives site class D. If there is no soil report, tick \"Site class D by "
     "default\" for the site, and generate the loads again."},
    {FindingCode::SiteFactorsTooLow,
     "The Fa or Fv that you entered is lower than the value in ASCE 7 for this site class. A lower Fa or Fv is "
     "permitted only with a ground motion analysis of the site (ASCE 7 21.2). If there is no such analysis, untick "
     "\"Entered\" beside the value, and generate the loads again."},
    {FindingCode::SoftSoilNotIncreased,
     "You entered Fv for soft soil, so the seismic forces do not include the increase of ASCE 7 11.4.8, which is up to "
     "50 %. If there is no ground motion analysis of the site, untick \"Entered\" beside Fv, and generate the loads "
     "again."},
    {FindingCode::LoadsDeleted,
     "Some of the generated %1 were deleted or changed in the list of loads. Generate the loads again, unless you "
     "deleted or changed them on purpose."},
    {FindingCode::LoadsOutdated,
     "The wind loads are from an older version of the program, with service-level wind speeds (before ASCE 7-10). With "
     "the present load factor of 0.60, such wind loads are 40 % too small. Generate the wind loads again, and enter "
     "new values for the loads that you entered yourself.",
     Unit::Number, FindingDetail::AllowableStressWind},
    {FindingCode::LoadsOutdated, "The loads were generated for another %1: generate them again."},
    {FindingCode::LoadsOfOlderRules,
     "The weights or settings for the %1 have changed since these loads were generated, or the loads are from an older "
     "version of the program: generate them again."},
    {FindingCode::BuildingChanged,
     "The storeys, exterior walls, blocks or roofs have changed since the loads were generated: generate them again."},
    {FindingCode::EnteredForOtherWalls,
     "Gypsum board resists the seismic loads that you entered. Enter loads that were calculated with Rd = %2, and "
     "enter this Rd for the site. Or exclude gypsum board from the seismic design (Settings > Settings > Design).",
     Unit::Number, FindingDetail::ByNbc},
    {FindingCode::EnteredForOtherWalls,
     "Panels other than wood resist the seismic loads that you entered. Enter loads that were calculated with R = %2, "
     "and enter this R for the site. Or exclude these panels from the seismic design (Settings > Settings > Design)."},
    {FindingCode::SystemNotPermitted, "The seismic system is not permitted for this building: %1."},
    {FindingCode::OtherSystem,
     "Walls that are not made of wood are designed for seismic forces with %1 and with the weight entered for wood "
     "walls. If the code permits only a lower factor for these walls, enter the lower factor for the site. Enter the "
     "additional weight of concrete or masonry as building masses. The program does not check these walls for earth "
     "pressure, and does not design their anchorage to floors.",
     Unit::Number, FindingDetail::ByNbc},
    {FindingCode::OtherSystem,
     "Walls that are not made of wood are designed for seismic forces with %1 and with the weight entered for wood "
     "walls. If the code permits only a lower factor for these walls, enter the lower factor for the site. Enter the "
     "additional weight of concrete or masonry as building masses. If walls of concrete or masonry are higher than one "
     "storey, check whether LTRP 4.1.5 permits wood walls to resist their seismic force. The program does not check "
     "these walls for earth pressure, and does not design their anchorage to floors."},
    {FindingCode::HeightLimitExceeded, "The building height of %2 exceeds the limit of %3 for the seismic system (%1).",
     Unit::Length},
    {FindingCode::WeightMissing,
     "Building masses exist for one direction only. Generate the masses again, or enter the missing masses.",
     Unit::Number, FindingDetail::OneDirection},
    {FindingCode::WeightMissing,
     "There is no dead load from which to calculate seismic loads. Tick floors, roofs and walls in the form for load "
     "generation, and enter their weight."},
    {FindingCode::WeightLeftOut,
     "The seismic weight does not include the %1. Tick the %1 in the form for load generation, and enter their "
     "weight."},
    {FindingCode::DeadLoadLeftOut,
     "The design does not include the dead load that you entered for walls, because no loads were generated. Generate "
     "loads. If you entered all wind and seismic loads yourself, first untick wind loads and seismic loads in the form "
     "for load generation.",
     Unit::Number, FindingDetail::NothingGenerated},
    {FindingCode::DeadLoadLeftOut,
     "The loads do not include the dead load that you entered for %1, because the weight of %1 is not ticked in the "
     "form for load generation. Tick the %1, and generate the loads again."},
    {FindingCode::DeadLoadDoubtful,
     "A dead load of %2 resists uplift of the walls, but the seismic weight on these walls is only %3. Enter the dead "
     "load without live load, snow, and the load from walls above.",
     Unit::Force},
    {FindingCode::SnowLeftOut,
     "The seismic weight does not include snow. The code requires 25 % of the snow load (NBC 4.1.8.2). Tick Snow in "
     "the form for load generation, and enter the load.",
     Unit::Pressure, FindingDetail::ByNbc},
    {FindingCode::SnowLeftOut,
     "The seismic weight does not include snow. The snow load is %2. Of a snow load of %3 or more, a part belongs to "
     "the seismic weight (ASCE 7 12.7.2). Tick Snow in the form for load generation.",
     Unit::Pressure},
    {FindingCode::SeismicNotRequired,
     "The seismic hazard here is so low that the code also permits a simpler method (NBC 4.1.8.1). The seismic loads "
     "were calculated by the general method.",
     Unit::Number, FindingDetail::SimplerMethod},
    {FindingCode::SeismicNotRequired,
     "The seismic hazard here is so low that the code does not require seismic loads."},
    {FindingCode::OtherEarthquake,
     "NBC 4.1.8.23: the same walls have to pass two designs. Once they pass this design, choose Design > Accept "
     "Designed Walls: otherwise the next design can choose weaker walls. Then also generate the seismic loads of "
     "earthquakes with a probability of %1, and design the building again."},
    {FindingCode::WindTorsionMissing,
     "Buildings of more than two storeys also have to be designed for the torsional load cases of ASCE 7 Figure "
     "28.3-1, which the program does not generate. Choose the wind method for buildings of all heights."},
    {FindingCode::WindMethodDoubtful,
     "By the site data, large openings are likely to be open during storms, but the wind loads are those of an "
     "enclosed building. Internal pressure also acts on the wall opposite these openings. Add wind loads of %2 on the "
     "side with the openings, for the area of the openings.",
     Unit::Pressure, FindingDetail::OpenInStorms},
    {FindingCode::WindMethodDoubtful,
     "One side is open, but the wind loads are those of an enclosed building. Internal pressure also acts on the wall "
     "opposite the openings. Add wind loads of %2 on the open side, for the area of the openings. If glass or doors "
     "close the openings in storms, choose Enclosed for the site instead.",
     Unit::Pressure, FindingDetail::OpenSide},
    {FindingCode::WindMethodDoubtful,
     "The wind method for buildings of all heights has values for flat roofs only (NBC 4.1.7.5). Sloped roofs are "
     "treated as walls of the same height.",
     Unit::Number, FindingDetail::SlopedRoofs},
    {FindingCode::WindMethodDoubtful,
     "The wind method for buildings of all heights has values for a single rectangular block only (NBC 4.1.7.5). "
     "Check whether the values for a rectangular block are suitable for this building."},
    {FindingCode::RoofSuctionLeft,
     "Suction on the roofs reduces the wind force on the building. The codes do not permit this reduction, so the wind "
     "loads are too small. Enter the wind loads yourself, or draw simpler roofs."},
    {FindingCode::WindLimitExceeded,
     "The height of the building, or of a part of it, is %2 times its width. The wind method is valid up to a height "
     "of %3 times the width. If this is one house of a row, draw the whole row: its whole width counts. Otherwise "
     "choose the wind method for buildings of all heights (Settings > Settings > Design).",
     Unit::Number, FindingDetail::HeightToWidthOfLowRise},
    {FindingCode::WindLimitExceeded,
     "The height of the building, or of a part of it, is %2 times its width. Commentary I of NBC 2010 finds the "
     "low-rise wind method most suitable up to a height of %3 times the width. The design may stay as it is.",
     Unit::Number, FindingDetail::HalfAsHighAsWide},
    {FindingCode::WindLimitExceeded,
     "The height of the building, or of a part of it, is %2 times its width. The wind method is valid up to a height "
     "of %3 times the width.",
     Unit::Number, FindingDetail::HeightToWidth},
    {FindingCode::WindLimitExceeded,
     "The height of %2 exceeds the limit of the wind method, %3. Choose the wind method for buildings of all heights "
     "(Settings > Settings > Design).",
     Unit::Length},
    {FindingCode::ServiceWindStronger,
     "The service wind speed exceeds the design wind speed. Drift and deflections are therefore calculated for a "
     "stronger wind than the wind for which the walls are designed. Enter a lower service wind speed for the site."},
};

// True if there is a text for this kind of finding. Without a text, a finding
// would fail a design without giving a reason.
constexpr bool HasText(FindingCode code) {
  return std::ranges::any_of(
      Texts, [&](const FindingText& text) { return text.code == code && text.detail == FindingDetail::None; });
}
constexpr bool HaveAllTexts() {
  for (int code = 0; code < static_cast<int>(FindingCode::End); ++code)
    if (!HasText(static_cast<FindingCode>(code))) return false;
  return true;
}
static_assert(HaveAllTexts(), "a finding code has no text for any detail");

std::string FormatValue(Unit unit, float value) {
  const NumberStyle labelled{.label = true};
  switch (unit) {
    case Unit::Whole: return FormatInteger(static_cast<int>(std::lround(value)));
    case Unit::Length: return FormatLength(value, labelled);
    case Unit::ShortLength: {  // inches or millimetres
      const SetRevert style(Formats.ImperialLengthStyle, Scale::Inch);
      return FormatLength(
          value, {.length = 1, .precision = IsMetric() ? 1 : 2, .fractions = FRACTION_FORMAT::Decimal, .label = true});
    }
    case Unit::Force: return FormatForce(value, labelled);
    case Unit::LineForce: return FormatForcePerLength(value, labelled);
    case Unit::Pressure: return FormatAreaLoad(value, labelled);
    default: return FormatNumber(value, 2);
  }
}

// If a force exceeds a resistance, but both look the same after rounding, returns a sentence with their
// ratio. Otherwise returns an empty text. A finding on an unchecked post never gets this sentence, since
// it contains two forces and no resistance.
std::string TellRatioOfAlike(const RunFinding& finding, const std::vector<std::string>& texts) {
  const std::vector<float>& values = finding.values;
  const bool alike = finding.code != FindingCode::PostUnchecked && texts.size() >= 2 && texts[0] == texts[1] &&
                     values[1] > 0 && values[0] > values[1];
  return alike ? Format(" Their ratio is %s.", Trim(FormatRatio(values[0] / values[1]))) : "";
}

// Says how to enter the forces on a post or lintel in Membrix. If wind causes one of the two forces, both are entered
// as wind loads: this is safe, because Membrix has the smaller load factor for wind.
std::string TellHowToEnter(const RunFinding& finding, const WStructure& structure) {
  if (finding.code != FindingCode::PostUnchecked || finding.cases.IsEmpty()) return {};
  const bool ofWind =
      std::ranges::any_of(Diaphragms, [&](WDiaphragmMode mode) { return finding.cases.Has(WForceGroup::Wind, mode); });
  const std::string text =
      ExplainForcesInMembrix({.wind = ofWind, .earthquake = !ofWind}, structure.site.general.importance);
  return text.empty() ? text : " " + text;
}

// The forces on a post or lintel come from the end of the wall above. How much dead load they include depends on the
// Hold-down settings. So all of it is added to the downward force, and none is deducted from the upward force.
std::string TellOfGravityLoads(const RunFinding& finding) {
  if (finding.code != FindingCode::PostUnchecked) return {};
  const bool pulled = finding.detail == FindingDetail::Pulled || finding.detail == FindingDetail::LintelPulled;
  return std::string(" Gravity loads of floors, walls and roof come in addition to the downward force.") +
         (pulled ? " Do not deduct dead load from the upward force." : "");
}

std::string DescribePlace(const RunFinding& finding, const WStructure& structure) {
  std::string place = finding.level > 0 ? Format("Level %d", finding.level) : "";
  const auto add = [&](const char* what, const std::string& name) {
    if (!name.empty()) AppendToList(place, std::string(what) + name);
  };
  if (finding.wall >= 0 && finding.wall < structure.walls.GetSize())
    add("wall ", structure.walls.GetAt(finding.wall)->GetBaseName());
  else if (finding.line >= 0 && finding.line < std::ssize(structure.lines))
    add("line ", structure.lines[finding.line].name);
  if (finding.code == FindingCode::PostUnchecked && finding.values.size() > 2 && finding.line >= 0 &&
      finding.line < std::ssize(structure.lines)) {
    const bool northSouth = structure.lines[finding.line].GetOrientation() == WLineOrientation::ConstantX;
    std::vector<std::string> distances;
    for (size_t i = 2; i < finding.values.size(); ++i)
      distances.push_back(FormatValue(Unit::Length, finding.values[i]));
    add("", JoinInSentence(distances) + " from its " + (northSouth ? "south" : "west") + " end");
  }
  return place;
}

}  // namespace

std::string DescribeEntryAsNew(const RunFinding& finding) {
  std::vector<std::string> values;
  for (const float value : finding.values) values.push_back(FormatValue(Unit::Pressure, value));
  return FormatNumberedList(finding.subject, std::vector<FormatArgument>(values.begin(), values.end()));
}

std::string DescribeFinding(const RunFinding& finding, const WStructure& structure) {
  const auto* row = std::ranges::find_if(Texts, [&](const FindingText& text) {
    return text.code == finding.code && (text.detail == FindingDetail::None || text.detail == finding.detail);
  });
  if (row == std::end(Texts)) return finding.subject;
  const bool isAtSeveralPlaces = finding.code == FindingCode::PostUnchecked && finding.values.size() > 3;
  const std::string subject = finding.code == FindingCode::EntriesAsNew ? DescribeEntryAsNew(finding)
                              : isAtSeveralPlaces                       ? " at each of these places"
                                                                        : finding.subject;
  std::vector<FormatArgument> arguments{FormatArgument(subject)};
  std::vector<std::string> values;
  for (const float value : finding.values) values.push_back(FormatValue(row->unit, value));
  for (const std::string& value : values) arguments.emplace_back(value);
  const std::string place = DescribePlace(finding, structure);
  return (place.empty() ? "" : place + ": ") + FormatNumberedList(SpellForCountry(row->text), arguments) +
         TellRatioOfAlike(finding, values) + TellHowToEnter(finding, structure) + TellOfGravityLoads(finding);
}

std::string DescribeFindings(const RunFindings& findings, const WStructure& structure, size_t most) {
  std::vector<const RunFinding*> sorted;
  for (const RunFinding& finding : findings) sorted.push_back(&finding);
  std::ranges::stable_sort(sorted, std::greater(), &RunFinding::severity);
  std::string text;
  for (size_t i = 0; i < std::min(most, sorted.size()); ++i)
    text += (i ? "\n" : "") + DescribeFinding(*sorted[i], structure);
  if (sorted.size() > most) text += Format("\n... and %d more.", static_cast<int>(sorted.size() - most));
  return text;
}

const char* GetMissingStrength(const SideDesign& side) {
  if (side.noPublishedValue) return "no strength is published for the sheathing on these studs";
  if (side.excluded) return "the sheathing is not used to resist this force";
  if (side.thinPanel) return "the panels are too thin for their nails";
  if (!side.shortPenetration) return nullptr;
  return side.notes & Bit(SideNote::Gypsum) ? "the fasteners of gypsum wallboard reach less than 19 mm into the studs"
                                            : "the nails reach less than 5 diameters into the studs";
}
