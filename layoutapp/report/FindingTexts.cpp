#include "layoutapp/report/FindingTexts.h"

#include <algorithm>

#include "building/lateral/results/WallResults.h"
#include "building/structure/WStructure.h"
#include "common/base/SetRevert.h"
#include "common/text/NameList.h"
#include "common/text/Spelling.h"
#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"
#include "platform/core/Text.h"

namespace {

enum class Unit { Number, Whole, Length, ShortLength, Force, LineForce, Pressure };

struct FindingText {
  FindingCode code;
  const char* text;  // %1 is the subject, the values follow
  Unit unit = Unit::Number;
  FindingDetail detail = FindingDetail::None;  // for it alone; None: for all that have no row above
};

constexpr FindingText Texts[] = {
    {FindingCode::None, "%1"},  // a sentence of its own
    {FindingCode::NoLoads, "There are no loads. Generate or enter them first."},
    {FindingCode::NoWalls, "There are no shear walls."},
    {FindingCode::NoPublishedValue,
     "Its stiffness was not entered: the wall form takes its capacity and the deflection at it, or its rigidity.",
     Unit::Number, FindingDetail::OfMaker},
    {FindingCode::NoPublishedValue, "There is no published value for this construction: %1."},
    {FindingCode::RigidImpossible, "Too few shear lines for rigid diaphragms (%1)."},
    {FindingCode::NoDiaphragmChosen, "Neither flexible nor rigid diaphragms are to be designed for."},
    {FindingCode::BothDirectionsWind,
     "Wind in both directions at once (%1): check corner posts and hold-downs that two walls share."},

    {FindingCode::LoadFarFromLines, "A load of %2 is far from every shear line.", Unit::Force},
    {FindingCode::LoadWithoutLine, "No shear line takes a load of %2.", Unit::Force},
    {FindingCode::LoadWithoutCase,
     "A load of %2 acts in no load case: its direction and its case contradict one another. Delete it and enter it "
     "again.",
     Unit::Force},
    {FindingCode::LoadOfOtherDiaphragm,
     "A load of %2 counts for one kind of diaphragm only, which is not analysed. Let it count for both, or analyse "
     "both.",
     Unit::Force},
    {FindingCode::WallsBeside,
     "Shear walls are offset by %2 from those below. The joists between them carry their hold-down and compression "
     "forces: they are not designed.",
     Unit::Length},
    {FindingCode::WallsFarBeside,
     "Shear walls are offset by %2 from those below, as the Design settings let them form one line. The joists between "
     "them carry their hold-down and compression forces: they are not designed. Nor does this out-of-plane offset "
     "count as an irregularity here, which the code restricts in high seismic categories.",
     Unit::Length},
    {FindingCode::CantileverForbidden,
     "The building reaches %2 beyond the outermost shear line that resists seismic forces, where a floor or roof of "
     "wood may cantilever no more than %3 (LTRP 4.2). Add a shear wall near that end.",
     Unit::Length, FindingDetail::InEarthquakes},
    {FindingCode::CantileverForbidden,
     "The building reaches %2 beyond its outermost shear line, where a floor or roof of wood may cantilever no more "
     "than %3 (LTRP 4.2). Add a shear wall near that end.",
     Unit::Length},
    {FindingCode::DiaphragmSlender,
     "It is %2 to the next shear line that resists seismic forces, and the floor or roof between them is %3 wide. A "
     "wood diaphragm may span no more than 4 times its width (LTRP 4.2): add a shear wall between them, or sheathe one "
     "there with wood panels.",
     Unit::Length, FindingDetail::InEarthquakes},
    {FindingCode::DiaphragmSlender,
     "It is %2 to the next shear line, and the floor or roof between them is %3 wide. A wood diaphragm may span no "
     "more than 4 times its width (LTRP 4.2): add a shear wall between them.",
     Unit::Length},
    {FindingCode::PanelEdgesLoose,
     "It is %2 to the next shear line, and the floor or roof between them is %3 wide. Its panels have to be nailed on "
     "blocking along all edges: otherwise it may span no more than 3 times its width (LTRP 4.2).",
     Unit::Length},
    {FindingCode::DiaphragmTooLong,
     "The building turns: its drift ratio is %3, above 1.2. If the floor or roof is rigid, it may be no more than 1.5 "
     "times as long as wide (LTRP 4.2). Here it is %2 times."},
    {FindingCode::CantileverLevers,
     "The building reaches beyond its outermost shear line. With a flexible diaphragm the cantilever raises the force "
     "on this line to %2 times the calculated one: add a shear wall near that end, or design for rigid diaphragms, "
     "too."},
    {FindingCode::CantileverBends,
     "The building reaches %2 beyond its outermost shear line. Design its floor or roof as a cantilever there: its "
     "deflection is not part of the drift.",
     Unit::Length},
    {FindingCode::CantileverPermitted,
     "The building reaches %2 beyond its outermost shear line. With a flexible diaphragm that line gets the load "
     "there, without the leverage of the cantilever: check it for that, too.",
     Unit::Length},
    {FindingCode::LineBeyondFace,
     "The building reaches %2 beyond its outermost shear line. Whether its floor or roof may cantilever so far was not "
     "checked. With a flexible diaphragm that line gets the load there, without the leverage of the cantilever: check "
     "it for that, too.",
     Unit::Length},
    {FindingCode::LineWithoutWalls,
     "No shear wall here, though there are some above. Their force of up to %2 goes through the floor to line %1. Drag "
     "struts on that line must resist up to %3 (Results, Drag Strut Forces): check that they can be built.",
     Unit::Force},
    {FindingCode::WallLeftOut,
     "No segment of this wall is long enough to count. Its force goes to %1 through a drag strut of %2.", Unit::Force},
    {FindingCode::LineLeftOut,
     "No segment of this wall is long enough to count. The floor or roof has to lead its force to %1."},
    {FindingCode::ForceWithoutWalls,
     "No shear wall resists the %1 force of %2. Add walls that run %1, or make those there shear walls (Input > Walls, "
     "Type).",
     Unit::Force, FindingDetail::OfLevel},
    {FindingCode::ForceWithoutWalls, "No wall of the line resists its force of %2.", Unit::Force},
    {FindingCode::ForcesNotBalanced,
     "This is the only shear line in its direction, and the building extends %2 beyond it: a flexible diaphragm has no "
     "resistance to rotation. Add a second line in this direction. Or design for rigid diaphragms only, if there are "
     "three lines in all and the cantilever is permitted.",
     Unit::Length},
    {FindingCode::PartsApart,
     "Parts of the level stand apart, with no floor or roof between them, but shear lines run through all of them. One "
     "part gets only %2 of the force there that it has to resist alone. Model each part in a file of its own. Include "
     "the lower blocks between the parts in both files, and make the walls that connect the parts non-shearwalls.",
     Unit::Number, FindingDetail::TooLittle},
    {FindingCode::PartsApart,
     "Forces were entered on this line, which no floor or roof joins from end to end. All its walls share them: check "
     "the walls of each part for its own force.",
     Unit::Number, FindingDetail::Entered},
    {FindingCode::PartsApart,
     "Parts of the level stand apart, with no floor or roof between them, but shear lines run through all of them."},
    {FindingCode::FlexibleLeftOut,
     "Without flexible diaphragms this line gets only about %2 of the force that such a floor or roof brings it. "
     "Design for both, unless yours was calculated to be rigid."},
    {FindingCode::BlockRelieved,
     "Walls up to 4 ft (1.2 m) beside this line take its force: the line gets only %2 of its share by length. Let "
     "walls so far apart form one line, on a level and between levels (Settings > Settings > Design), or design for "
     "rigid diaphragms, too.",
     Unit::Number, FindingDetail::Step},
    {FindingCode::BlockRelieved,
     "This line gets only %2 of the force that its own part of the building brings. A wall up to 4 ft (1.2 m) beside "
     "it, in the adjoining part, takes the rest. Let walls so far apart form one line, on a level and between levels "
     "(Settings > Settings > Design), or design for rigid diaphragms, too.",
     Unit::Number, FindingDetail::Near},
    {FindingCode::BlockRelieved,
     "This line gets only %2 of the force that its own part of the building brings, also with rigid diaphragms. A wall "
     "up to 4 ft (1.2 m) beside it, in the adjoining part, takes the rest. Let walls so far apart form one line, on a "
     "level and between levels (Settings > Settings > Design).",
     Unit::Number, FindingDetail::NearButRigid},
    {FindingCode::BlockRelieved,
     "Flexible diaphragms leave a part of this line's force to walls of another wing, though no floor or roof leads "
     "there: the line gets only %2 of the force that it has to resist. Design for rigid diaphragms, too.",
     Unit::Number, FindingDetail::NoFloor},
    {FindingCode::BlockRelieved,
     "Flexible diaphragms leave a part of this line's force to walls of another wing, though no floor or roof leads "
     "there: the line gets %2 of the force that it has to resist. Check its walls and their hold-downs for all of it.",
     Unit::Number, FindingDetail::NoFloorButRigid},
    {FindingCode::BlockRelieved,
     "This line gets only %2 of the force that its own part of the building brings. Walls further inside, in the "
     "adjoining part, take the rest. Provide drag struts (collectors) to those walls for the forces at their ends, or "
     "design this part as a separate building, too.",
     Unit::Number},
    {FindingCode::PieceWithoutLever, "A segment of %2 is too short for its hold-downs and end studs.", Unit::Length},

    {FindingCode::WallFailed,
     "The force of %2 exceeds the resistance of %3. Panels that are too thin for their nails have no shear resistance "
     "(O86 12.9.2): choose thicker panels or thinner nails (Input > Walls).",
     Unit::LineForce, FindingDetail::ThinPanels},
    {FindingCode::WallFailed,
     "The force of %2 exceeds the resistance of %3. Nails that reach less than 5 diameters into the studs have no "
     "shear resistance (O86 12.9.2): choose longer nails (Input > Walls).",
     Unit::LineForce, FindingDetail::ShortNails},
    {FindingCode::WallFailed,
     "The force of %2 exceeds the resistance of %3. Fasteners of gypsum board that reach less than 19 mm into the "
     "studs have no shear resistance: choose longer ones (Input > Walls).",
     Unit::LineForce, FindingDetail::ShortFasteners},
    {FindingCode::WallFailed,
     "The force of %2 exceeds the resistance of %3. Uplift leaves the wall no resistance without stronger hold-downs "
     "(Jhd is zero).",
     Unit::LineForce, FindingDetail::Uplift},
    {FindingCode::WallFailed,
     "The force of %2 exceeds the resistance of %3. The sheathing of the wall does not count against this force: "
     "choose wood panels (Input > Walls).",
     Unit::LineForce, FindingDetail::NotCounted},
    {FindingCode::WallFailed, "The force of %2 exceeds the resistance of %3.", Unit::LineForce},
    {FindingCode::WallBrittle,
     "Under seismic forces the panels buckle, or the nails fail in a brittle mode, before "
     "the nails can yield."},
    {FindingCode::WallStandsFree,
     "The wall needs hold-downs: its height, strength or nail spacing is outside the limits for walls without them."},
    {FindingCode::TransferForbidden, "Forces can't be transferred around its openings: %1."},
    {FindingCode::WallUnchecked, "The wall could not be checked."},
    {FindingCode::CladdingFailed, "The wind pressure of %2 exceeds the resistance of %3.", Unit::Pressure},
    {FindingCode::NailsPulled, "Wind suction on a nail is %2, more than its withdrawal capacity of %3.", Unit::Force},
    {FindingCode::CladdingUnchecked,
     "Ask the manufacturer whether the wall resists an out-of-plane wind pressure of %2.", Unit::Pressure,
     FindingDetail::OfMaker},
    {FindingCode::CladdingUnchecked,
     "It has no exterior sheathing. Its resistance to a wind pressure of %2 was not checked.", Unit::Pressure,
     FindingDetail::NothingOutside},
    {FindingCode::CladdingUnchecked, "No strength against a wind pressure of %2 is published for the wall.",
     Unit::Pressure},
    {FindingCode::NotConverged, "The distribution of force among the walls did not converge."},

    {FindingCode::HolddownFailed, "The hold-down force of %2 exceeds its capacity of %3.", Unit::Force},
    {FindingCode::HolddownUnchecked,
     "A hold-down has no capacity for studs of S-P-F and other wood that is lighter than Douglas fir. Its force is %2.",
     Unit::Force, FindingDetail::LightWood},
    {FindingCode::HolddownUnchecked, "A hold-down has no capacity for so few end studs. Its force is %2.", Unit::Force,
     FindingDetail::FewStuds},
    {FindingCode::HolddownUnchecked, "A hold-down has no capacity for end studs of this depth. Its force is %2.",
     Unit::Force, FindingDetail::ShallowStuds},
    {FindingCode::HolddownUnchecked, "The capacity of a hold-down is not known."},
    {FindingCode::HolddownMissing, "Nothing holds down an uplift of %2.", Unit::Force},
    {FindingCode::CompressionUnchecked,
     "Its end studs are too slender for a compression of %2, or of a grade that is not known.", Unit::Force},
    {FindingCode::EntriesAsNew, "Program default still in use – %1."},
    {FindingCode::VeneerOnWalls,
     "The walls weigh %2, more than wood-frame walls. Masonry veneer is part of the seismic weight, but bears on the "
     "foundation and resists no uplift, while here it counts as if it did. Under Dead loads that hold walls down "
     "(Input > Generate Loads) untick Weight of the walls, enter the dead load of each wall without the veneer (Input "
     "> Walls), and generate the loads again.",
     Unit::Pressure},
    {FindingCode::PostUnchecked,
     "Design a post for %2. Hold-downs of the wall above pull at such posts with up to %3; the studs and nails here "
     "were not checked for it: provide a load path to the foundation.",
     Unit::Force, FindingDetail::Pulled},
    {FindingCode::PostUnchecked,
     "A wall of the storey above ends over an opening. Design the header (lintel) there for %2 down and up to %3 up.",
     Unit::Force, FindingDetail::LintelPulled},
    {FindingCode::PostUnchecked,
     "A wall of the storey above ends over an opening. Design the header (lintel) there for %2.", Unit::Force,
     FindingDetail::Lintel},
    {FindingCode::PostUnchecked, "Design a post for %2.", Unit::Force},
    {FindingCode::CompressionFailed, "The compression of %2 at the end exceeds the resistance of %3.", Unit::Force},
    {FindingCode::EndStudsFailed, "The compression of %2 at the end exceeds the %3 that its studs resist.",
     Unit::Force},

    {FindingCode::DriftFailed,
     "The storey drift of %2 exceeds the limit of %3. Shrinkage and bolt holes at the hold-downs cause %4 of the "
     "drift; without them it would be within the limit.",
     Unit::ShortLength, FindingDetail::OfHolddowns},
    {FindingCode::DriftFailed,
     "The storey drift of %2 exceeds the limit of %3. A hold-down there has no data for so few end studs, and is "
     "assumed to displace far.",
     Unit::ShortLength, FindingDetail::FewStuds},
    {FindingCode::DriftFailed,
     "The storey drift of %2 exceeds the limit of %3. A hold-down there has no capacity for studs of S-P-F and other "
     "light wood, and is assumed to give way far.",
     Unit::ShortLength, FindingDetail::LightWood},
    {FindingCode::DriftFailed,
     "An end of the building, far beyond its shear lines, drifts by %2, more than the limit of %3.", Unit::ShortLength,
     FindingDetail::OpenEnd},
    {FindingCode::DriftFailed, "The storey drift of %2 exceeds the limit of %3.", Unit::ShortLength},
    {FindingCode::DriftUnchecked, "Storey drift was not checked, as the Design settings leave deflections out.",
     Unit::Number, FindingDetail::BySettings},
    {FindingCode::DriftUnchecked, "The storey drift could not be checked."},
    {FindingCode::DriftNearlyFails,
     "Dead load only just holds down the end of a wall. Once it lifts, the storey drift is %2, beyond the limit of %3.",
     Unit::ShortLength},
    {FindingCode::StoreyLeans,
     "P-delta (NBC 4.1.8.3, commentary J): seismic force and drift become about %3 times as large, and the storey "
     "fails under them. Make it stiffer: closer nails, thicker panels or more walls.",
     Unit::Number, FindingDetail::ByNbc},
    {FindingCode::StoreyLeans,
     "P-delta (ASCE 7 12.8.7, stability coefficient %2): seismic force and drift become about %3 times as large, and "
     "the storey fails under them. Make it stiffer: closer nails, thicker panels or more walls."},
    {FindingCode::StoreyTopples,
     "P-delta (NBC 4.1.8.3, commentary J): the stability factor of this storey is about %2; the maximum is %3. Make it "
     "stiffer: closer nails, thicker panels or more walls.",
     Unit::Number, FindingDetail::ByNbc},
    {FindingCode::StoreyTopples,
     "P-delta (ASCE 7 12.8.7): the stability coefficient of this storey is about %2; the maximum is %3. Make it "
     "stiffer: closer nails, thicker panels or more walls."},
    {FindingCode::GypsumShareExceeded,
     "Gypsum board takes %2 % of the shear, and up to %3 % is permitted. Add wood panels."},
    {FindingCode::IrregularityForbidden,
     "Irregularity %2 is not permitted here: the storey would have to be %3 times as stiff. Use closer nails or "
     "thicker panels, or add walls.",
     Unit::Number, FindingDetail::SoftStorey},
    {FindingCode::IrregularityForbidden,
     "It is much softer than the storey above, which is not permitted here (ASCE 7 table 12.3-2, irregularity 1b): it "
     "would have to be %3 times as stiff.",
     Unit::Number, FindingDetail::ExtremelySoftStorey},
    {FindingCode::IrregularityForbidden,
     "It is much weaker than the storey above, which is not permitted here (ASCE 7 table 12.3-2, irregularity %2): it "
     "would have to be %3 times as strong.",
     Unit::Number, FindingDetail::ExtremelyWeakStorey},
    {FindingCode::IrregularityForbidden,
     "A weak storey is ticked for the site. It is not permitted here (ASCE 7 table 12.3-2, irregularity %2).",
     Unit::Number, FindingDetail::WeakStorey},
    {FindingCode::IrregularityForbidden,
     "The site's data say that torsion is extreme (ASCE 7 table 12.3-1, irregularity %2). Seismic Design Categories E "
     "and F do not permit that (12.3.3.1). Untick it if the building turns less, or make the walls stiffer on the side "
     "that moves further. If floors and roofs are flexible, untick rigid diaphragms (Input > Structure).",
     Unit::Number, FindingDetail::ExtremeTorsion},
    {FindingCode::IrregularityForbidden,
     "The building turns so much that in earthquakes this line moves %3 times as far as the level does on average. "
     "Above %4 it is torsionally sensitive (NBC table 4.1.8.6, irregularity %2), which is not permitted here. Make the "
     "walls on this line stiffer: nail them closer, sheathe both sides, or add walls.",
     Unit::Number, FindingDetail::Torsion},
    {FindingCode::IrregularityForbidden, "Irregularity %2 is not permitted here."},
    {FindingCode::OvercapacityOutOfRange,
     "The over-capacity (resistance / force) of this storey is %2 times that of the storey below. CSA O86 permits %3 "
     "to %4."},
    {FindingCode::WeakStorey, "Weak storey: it has only %2 times the strength of the storey above."},

    {FindingCode::ShortPeriodLimitLost,
     "SDS was limited for a regular building (ASCE 7 12.8.1.3). This one has a re-entrant corner, a level over 1.3 "
     "times as long or wide as the next one, or shear walls with none below them on their line: generate the loads "
     "again.",
     Unit::Number, FindingDetail::Shape},
    {FindingCode::ShortPeriodLimitLost,
     "SDS was limited in one direction alone. ASCE 7 12.8.1.3 permits that for a regular building, in both directions "
     "or in none: generate the loads again.",
     Unit::Number, FindingDetail::OneDirection},
    {FindingCode::ShortPeriodLimitLost,
     "SDS was limited for a regular building (ASCE 7 12.8.1.3), but this storey has less than 0.8 times the strength "
     "of the one above. Tick \"1b Extreme soft or 5a weak story\" for the site, and generate the loads again.",
     Unit::Number, FindingDetail::WeakStorey},
    {FindingCode::ShortPeriodLimitLost,
     "SDS was limited for a regular building (ASCE 7 12.8.1.3), but this storey has less than 0.7 times the stiffness "
     "of the one above, or 0.8 times that of the next three. Tick \"1a Soft story, 2 weight or 3 geometric\" for the "
     "site, and generate the loads again.",
     Unit::Number, FindingDetail::SoftStorey},
    {FindingCode::ShortPeriodLimitLost,
     "SDS was limited for a regular building (ASCE 7 12.8.1.3), but this level weighs %2 times as much as the next "
     "one. "
     "Above 1.5 that is a weight irregularity. Tick \"1a Soft story, 2 weight or 3 geometric\" for the site, and "
     "generate the loads again.",
     Unit::Number, FindingDetail::HeavyStorey},
    {FindingCode::ShortPeriodLimitLost,
     "SDS was limited for a regular building (ASCE 7 12.8.1.3), but ends of upper shear walls bear on lintels or "
     "posts. Where that is an in-plane discontinuity (table 12.3-2, irregularity 4), tick it for the site and generate "
     "the loads again: they are up to 43 % larger.",
     Unit::Number, FindingDetail::InPlaneDiscontinuity},
    {FindingCode::ShortPeriodLimitLost,
     "SDS was limited for a regular building (ASCE 7 12.8.1.3), but this one has a torsional irregularity or a "
     "redundancy factor above 1. For the site untick \"Determine extreme torsional irregularity from the design\", "
     "tick \"1a Torsional\", and generate the loads again."},
    {FindingCode::ShortPeriodLimitUnused,
     "The torsional irregularity of the site's data was not found: for a regular building SDS may be limited."},
    {FindingCode::RedundancyWorse,
     "It was designed with the redundancy factor of %2 that was entered for the site. By ASCE 7 12.3.4 it needs %3.",
     Unit::Number, FindingDetail::Entered},
    {FindingCode::RedundancyWorse, "It was designed with a redundancy factor of %2, but %3 is needed."},
    {FindingCode::TorsionWorse, "It was designed for a torsion of %2, but %3 was found."},
    {FindingCode::ExtremeTorsionForbidden,
     "The building turns so much that in earthquakes this line moves %2 times as far as the level does on average. "
     "Above %3 the torsional irregularity is extreme, which Seismic Design Category %1 does not permit (ASCE 7 "
     "12.3.3.1). Make the walls on this line stiffer: nail them closer, sheathe both sides, or add walls. If floors "
     "and roofs are flexible, untick rigid diaphragms (Input > Structure)."},

    {FindingCode::KindRefused, "No loads of this kind were generated: %1."},
    {FindingCode::KindMissing,
     "The building lacks loads that could not be generated: %1. Generate them again to learn what is missing."},
    {FindingCode::MissingOnLevel, "There are no %1, while other levels have some."},
    {FindingCode::MissingNorthSouth, "There are %1 E-W, but none N-S."},
    {FindingCode::MissingEastWest, "There are %1 N-S, but none E-W."},
    {FindingCode::MissingFromASide,
     "There are %1 from one side alone: generate or enter those from the other side too."},
    {FindingCode::LineNotReached, "None of the %1 that were entered reaches it."},
    {FindingCode::OnlyEnteredWind,
     "In one direction only wind loads that were entered act. Generate them for all directions, unless that was "
     "meant."},
    {FindingCode::OnlyEnteredEarthquakes,
     "In one direction only seismic loads that were entered act. Generate them for both, unless that was meant."},
    {FindingCode::WindMissing, "There are no wind loads: the building was not designed for wind."},
    {FindingCode::EarthquakesMissing, "There are no seismic loads: the building was not designed for seismic forces."},
    {FindingCode::CladdingWindMissing,
     "There are no wind pressures on cladding: the sheathing and its nails were not checked against them."},
    {FindingCode::CladdingWithoutWind,
     "There are no wind pressures on the cladding of some exterior walls: their sheathing and its nails were not "
     "checked against them."},
    {FindingCode::CladdingWithoutSuction,
     "The wind on some exterior walls only pushes: the nails of their sheathing were not checked against suction."},
    {FindingCode::SurfacesWithoutWind,
     "The wind on some surfaces does not count: generate its loads on walls, roofs and gable ends alike, from every "
     "side."},
    {FindingCode::ReentrantCorner,
     "The plan has a re-entrant corner (ASCE 7 table 12.3-1, irregularity 2): it counts as irregular, whatever "
     "the site's data say."},
    {FindingCode::DesignsUnlike,
     "Flexible and rigid diaphragms gave different walls, each checked for its own diaphragm only. Build the set that "
     "matches your diaphragm, or choose one design for both (Settings > Settings > Design)."},
    {FindingCode::WindOnOneFace,
     "Wind acts on the windward or the leeward face alone: generate the loads on both, as it does so at once."},
    {FindingCode::LoadsNotRenewed,
     "Outdated loads were deleted, and only some were generated again: generate all of them."},
    {FindingCode::LeewardWindNegative,
     "Wind that was entered for a leeward side, or for both, is negative and relieves the building: enter it without a "
     "minus."},
    {FindingCode::EnteredUpliftWeak,
     "Roof uplift is %2, of which %3 was entered. Enter all of it, unfactored, on the walls that support the roofs. "
     "(Truss reactions usually include load factors and the roof's weight.)",
     Unit::Force},
    {FindingCode::UpliftMissing,
     "Roof uplift. Hold-downs must resist it too: enter it, unfactored, on every wall that supports the roof. (Truss "
     "reactions usually include load factors.)",
     Unit::Number, FindingDetail::AllRoofs},
    {FindingCode::UpliftMissing,
     "No uplift is entered here for the roof of %1, which the wind at the site lifts with %2 in all: enter it, "
     "unfactored, on each wall that supports the roof.",
     Unit::Force},
    {FindingCode::WallsBeyondBlocks,
     "The walls reach %2 beyond the roofs, for which loads are made. Make the blocks under Roof as large as the "
     "building, and generate the loads again.",
     Unit::Length},
    {FindingCode::RoofOverOpenGround,
     "The roof of %1 without walls. If the real roof covers that ground, as over a porch, tick \"Covers open ground\" "
     "(Input > Roof). If not, draw a separate block for the wing: wind and weight depend on it."},
    {FindingCode::UpliftNegative,
     "Wind uplift that was entered is negative and holds walls down: enter it without a minus."},
    {FindingCode::EarthquakesNegative,
     "Seismic loads that were entered are negative and relieve the building. They act both ways: enter them once, "
     "without a minus."},
    {FindingCode::WindSpeedOfOlderCode,
     "The wind speed is as low as those of before ASCE 7-10, for allowable stress design. With such a speed the wind "
     "loads, which count with a factor of 0.60, are 40 % too small: compare it with the maps of ASCE 7-16."},
    {FindingCode::DesignAccelerations,
     "Ss is only %2 times S1, as the design values SDS and SD1 are. If it is these that were entered, enter the "
     "accelerations of the maps, which are about 1.5 times as large, and generate the loads again."},
    {FindingCode::HazardOfOlderCode,
     "The accelerations Sa(T) of the site are those of NBC 2015. Enter those of NBC 2020 for its site class, usually "
     "1.3 to 3 times as large, and generate the loads again."},
    {FindingCode::EnteredWindWeak,
     "The wind loads that were entered have only %2 times the force of the wind at this site. Enter them without the "
     "factor 0.6 of allowable stress design, which the design adds."},
    {FindingCode::RoofPitchInDegrees,
     "A roof slopes by only %2 degrees. If it rises by %2 in 12, enter %2/12 and generate the loads again: the wind "
     "may have twice the force.",
     Unit::Whole},
    {FindingCode::WindSpeedOfCategory,
     "No importance factor raises the wind: the speed of the site has to be that of the map for risk category III or "
     "IV, whichever the building has (ASCE 7 Figure 26.5-1)."},
    {FindingCode::WindStrengthRaised,
     "For wind the walls count with %2 times their published strength, by the Design settings. It already includes the "
     "increase that older codes permitted: leave the factor at 1."},
    {FindingCode::SeismicStrengthRaised,
     "For seismic forces the walls count with %2 times their published strength, by the Design settings. It already "
     "includes the increase that older codes permitted: leave the factor at 1."},
    {FindingCode::PartialWindLeftOut,
     "Partial wind, which causes torsion (NBC 4.1.7.9): design for flexible diaphragms, too."},
    {FindingCode::ParapetsLeftOut, "Wind on parapets of flat roofs: enter it as loads on the faces of the building."},
    {FindingCode::RoofSways,
     "It is %2 to the next shear line. A roof of this length deflects under seismic forces and brings the walls more "
     "than calculated (NBC 4.1.8.15): add a shear wall between them.",
     Unit::Length},
    {FindingCode::StoreyBelowFoundation,
     "Seismic height is measured from the foundation, %2 above the ground, as with concrete walls on all sides. Wood "
     "walls below it are not designed: draw them as a level of their own.",
     Unit::Length},
    {FindingCode::SoilNotMeasured,
     "Fa = %2 is for rock whose shear wave velocity was measured. Unless it was, tick \"Site class B without measured "
     "shear wave velocity\" for the site, and generate the loads again: seismic loads are 11 to 25 % larger.",
     Unit::Number, FindingDetail::Rock},
    {FindingCode::SoilNotMeasured,
     "Fa = %2 is for soil that was measured as class D. Without a soil report tick \"Site class D by default\" for the "
     "site, and generate the loads again."},
    {FindingCode::SiteFactorsTooLow,
     "Fa or Fv was entered lower than ASCE 7 has it for soil of this class. Only a ground motion analysis of the site "
     "allows that (ASCE 7 21.2): untick \"Entered\" beside them unless there is one, and generate the loads again."},
    {FindingCode::SoftSoilNotIncreased,
     "Fv of soft soil was entered, so that its seismic forces lack the increase of ASCE 7 11.4.8, which is up to a "
     "half. Untick \"Entered\" beside it unless there is a ground motion analysis of the site, and generate the loads "
     "again."},
    {FindingCode::LoadsDeleted,
     "Some of its generated %1 were deleted or changed in the list of loads. Generate them again, unless that was "
     "meant."},
    {FindingCode::LoadsOutdated,
     "Wind loads of an older version are for allowable stress design (before ASCE 7-10). With today's load factor of "
     "0.60 they are 40 % too small: generate them again, and type new values for those that were entered.",
     Unit::Number, FindingDetail::AllowableStressWind},
    {FindingCode::LoadsOutdated, "The loads were generated for another %1: generate them again."},
    {FindingCode::LoadsOfOlderRules,
     "The %1 come from other weights or choices, or from an older version of the program: generate them again."},
    {FindingCode::BuildingChanged,
     "The storeys, exterior walls, blocks or roofs have changed since the loads were generated: generate them again."},
    {FindingCode::EnteredForOtherWalls,
     "Gypsum board resists the seismic loads that were entered. Enter loads made with Rd = %2, and that Rd for the "
     "site, or leave this board out (Settings > Settings > Design).",
     Unit::Number, FindingDetail::ByNbc},
    {FindingCode::EnteredForOtherWalls,
     "Panels other than wood resist the seismic loads that were entered. Enter loads made with R = %2, and that R for "
     "the site, or leave these panels out (Settings > Settings > Design)."},
    {FindingCode::SystemNotPermitted, "The seismic system is not permitted here: %1."},
    {FindingCode::OtherSystem,
     "Walls that are not wood are designed for seismic forces with %1 and with the weight entered for wood walls. If "
     "their own value is lower, enter that for the site. Enter the additional weight of concrete or masonry as "
     "building masses. Earth pressure and anchorage to floors are not designed for.",
     Unit::Number, FindingDetail::ByNbc},
    {FindingCode::OtherSystem,
     "Walls that are not wood are designed for seismic forces with %1 and with the weight entered for wood walls. If "
     "their own value is lower, enter that for the site. Enter the additional weight of concrete or masonry as "
     "building masses (above one storey: LTRP 4.1.5). Earth pressure and anchorage to floors are not designed for."},
    {FindingCode::HeightLimitExceeded, "The height of %2 exceeds the limit of %3 for its seismic system (%1).",
     Unit::Length},
    {FindingCode::WeightMissing,
     "The building masses act in one direction only: generate the masses again, or enter the others.", Unit::Number,
     FindingDetail::OneDirection},
    {FindingCode::WeightMissing, "There is no dead load to make seismic loads from."},
    {FindingCode::WeightLeftOut,
     "The seismic weight lacks the %1: tick them in the form for load generation, with their weight."},
    {FindingCode::DeadLoadDoubtful,
     "Dead load of %2 holds its walls down, but the seismic weight on them is only %3. Enter dead load without live "
     "load, snow, and the load from walls above.",
     Unit::Force},
    {FindingCode::SnowLeftOut,
     "The seismic weight lacks the snow, of which 25 % counts (NBC 4.1.8.2): tick Snow in the form for load "
     "generation, with its load.",
     Unit::Pressure, FindingDetail::ByNbc},
    {FindingCode::SnowLeftOut,
     "The seismic weight lacks the snow. From %3 on a part of it counts (ASCE 7 12.7.2), and here it is %2: tick Snow "
     "in the form for load generation.",
     Unit::Pressure},
    {FindingCode::SeismicNotRequired,
     "The seismic hazard here is so low that the code also permits a simpler method (NBC 4.1.8.1). These loads are by "
     "the general one.",
     Unit::Number, FindingDetail::SimplerMethod},
    {FindingCode::SeismicNotRequired, "The code asks for no seismic loads at a hazard as low as here."},
    {FindingCode::OtherEarthquake,
     "NBC 4.1.8.23: the building must be designed for earthquakes of %1 too. Choose them when you generate loads."},
    {FindingCode::WindTorsionMissing,
     "A building of more than two storeys also needs the load cases with torsion of ASCE 7 Figure 28.3-1, for which it "
     "is not designed. Choose the wind method for buildings of all heights."},
    {FindingCode::WindMethodDoubtful,
     "Large openings may be open during storms, but the wind loads are those of an enclosed building. Internal "
     "pressure acts on the wall behind them, too: enter %2 more for the area of the openings, as wind loads on their "
     "face.",
     Unit::Pressure, FindingDetail::OpenInStorms},
    {FindingCode::WindMethodDoubtful,
     "One side is open, but the wind loads are those of an enclosed building. Internal pressure acts on the wall "
     "behind it, too: enter %2 more for the area of the openings, as wind loads on their face. If glass or doors close "
     "them in storms, choose Enclosed for the site instead.",
     Unit::Pressure, FindingDetail::OpenSide},
    {FindingCode::WindMethodDoubtful,
     "The wind method for buildings of all heights has values for flat roofs alone (NBC 4.1.7.5). Sloped ones count as "
     "walls of their height.",
     Unit::Number, FindingDetail::SlopedRoofs},
    {FindingCode::WindMethodDoubtful,
     "The wind method for buildings of all heights has values for one block alone (NBC 4.1.7.5). Check whether they "
     "fit this building."},
    {FindingCode::RoofSuctionLeft,
     "Suction on the roofs still reduces the wind force on the building, which the codes do not permit: the wind loads "
     "are too small. Enter them, or draw simpler roofs."},
    {FindingCode::WindLimitExceeded,
     "The building, or a part of it, is %2 times as high as wide. The wind method is valid up to %3: beyond it, choose "
     "the one for buildings of all heights (Settings > Settings > Design).",
     Unit::Number, FindingDetail::HeightToWidthOfLowRise},
    {FindingCode::WindLimitExceeded,
     "The building, or a part of it, is %2 times as high as wide. The wind method is valid up to %3.", Unit::Number,
     FindingDetail::HeightToWidth},
    {FindingCode::WindLimitExceeded,
     "The height of %2 exceeds the limit of the wind method, %3: choose the one for buildings of all heights (Settings "
     "> Settings > Design).",
     Unit::Length},
    {FindingCode::ServiceWindStronger,
     "The service wind speed exceeds the design wind speed: deflections and drift under wind count with more wind than "
     "strength does. Enter a lower one for the site."},
};

// A code without a text would fail a design and not say why.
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

// A force that is hardly more than the resistance reads as if both were alike. What presses and pulls at a post may be.
std::string TellRatioOfAlike(const RunFinding& finding, const std::vector<std::string>& texts) {
  const std::vector<float>& values = finding.values;
  const bool alike = finding.code != FindingCode::PostUnchecked && texts.size() >= 2 && texts[0] == texts[1] &&
                     values[1] > 0 && values[0] > values[1];
  return alike ? Format(" Their ratio is %s.", Trim(FormatRatio(values[0] / values[1]))) : "";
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
  const std::string subject = finding.code == FindingCode::EntriesAsNew ? DescribeEntryAsNew(finding) : finding.subject;
  std::vector<FormatArgument> arguments{FormatArgument(subject)};
  std::vector<std::string> values;
  for (const float value : finding.values) values.push_back(FormatValue(row->unit, value));
  for (const std::string& value : values) arguments.emplace_back(value);
  const std::string place = DescribePlace(finding, structure);
  return (place.empty() ? "" : place + ": ") + FormatNumberedList(SpellForCountry(row->text), arguments) +
         TellRatioOfAlike(finding, values);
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
  if (side.excluded) return "the sheathing does not count against this force";
  if (side.thinPanel) return "the panels are too thin for their nails";
  if (!side.shortPenetration) return nullptr;
  return side.notes & Bit(SideNote::Gypsum) ? "the fasteners of gypsum wallboard reach less than 19 mm into the studs"
                                            : "the nails reach less than 5 diameters into the studs";
}
