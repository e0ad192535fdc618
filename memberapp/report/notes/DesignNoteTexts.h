#pragma once
// The texts of the design notes in the string table.
#include "common/text/EditionText.h"

namespace DesignNote {

// Text numbers of notes on loads and on the basis of the design.
inline constexpr int CanadianBasis = 897, SteelBeamBasis = 931, SteelColumnBasis = 7546, AllowableStressBasis = 1071,
                     LoadFactorBasis = 1737, VerifyDefaultLimits = 703, VerifyLimits = 887, VerifyLimitsPemrose = 718,
                     ConcentratedLoadBorne = 818, NoConcentratedLoad = 64927, LoadOfCarsUS = 64963,
                     LoadOfCarsCanada = 64964, JoistsEndHere = 64928, StorageLoads = 64929, StorageLoadsASD = 64987,
                     WeightOfTopping = 64978, CantileverDeflectionIgnored = 799, Cambered = 1761, CamberToOrder = 64985,
                     SupplementValues = 1091, CustomValues = 1092, ProductValues = 64955, BeamGradesOfPosts = 64910,
                     SnowAtStrengthLevel = 64922, HalfLiveLoad = 64957, WindAtStrengthLevel = 64923,
                     EarthquakeAsEnteredUS = 64924, EarthquakeAsEnteredCanada = 64925, ImpactAsBlow = 64980,
                     ImpactOnWetWood = 65080, ImpactOnWetWoodLRFD = 65081;
inline constexpr EditionText O86Update{1144, 1392, 0};

// Text numbers of notes on glulam.
inline constexpr int ShearIncreased = 797, SoftwoodGlulam = 849, HardwoodGlulam = 850, GlulamActualSize = 706,
                     GlulamNominalSize = 709, PemroseNominalSize = 870, BalancedLayup = 702, EXGrades = 708,
                     GlulamLateralSupport = 740, GlulamBearing = 4127;
inline constexpr EditionText LaterallyLoadedGlulam{7111, 7221, 7221};
inline constexpr int LaminationLumber = 64920;

// Text numbers of notes on columns and walls.
inline constexpr int BuiltUpColumnUS = 760, BuiltUpColumnCanada = 753, FastenerDistances = 761, NailSpacing = 762,
                     NailPenetration = 763, NailRows = 764, BoltDiameter = 765, BoltSpacing = 766, BoltRows = 767,
                     BoltHoles = 64995, SplitRingSize = 768, SplitRingSpacing = 769, FivePliesUS = 1012,
                     WallSystemFactor = 750, SheathedStuds = 64977, BaseNotChecked = 64975, FixedBaseHolds = 64981,
                     TopHeldSideways = 64983, EarthAsDeadLoad = 64991, WholeSectionInTension = 64984,
                     StudsWithoutWind = 64974, WallSheathing = 1006, EccentricityOneWay = 1132,
                     EccentricityOtherWay = 64960, SlenderInConstruction = 64875, SlenderSuggestions = 64878,
                     EccentricitySide = 64901, StudsHeldOnBothSides = 7650, PostHeldOnBothSides = 65082;
inline constexpr int WallWithoutWind = 64604;
inline constexpr EditionText FivePliesCanada{1011, 1388, 1696};

// Text numbers of notes on beams and joists.
inline constexpr int ContinuousGradingUS = 701, ContinuousGradingCanada = 707, GradedForOneSpan = 64965,
                     LumberLateralSupport = 741, JoistBracing = 721, SheathedJoists = 64926, JoistBracingA = 1726,
                     SCLSystem = 1087, FieldAssembledPlies = 1088, FieldAssembledPliesUS = 64961,
                     RepetitiveSystem = 1096, SteelRestraint = 1163, SteelWeb = 64873, SteelTorsion = 64624,
                     ShearOfLoadsOnTop = 64986, PliesFastened = 752, RestrainedAtEndsOnly = 1452, PliesJoined = 748,
                     PliesContinuous = 1427, PliesTopLoaded = 749, HangerResistances = 1537, NotchedHanger = 1538,
                     GenericHangers = 64302, NotchedGenericHanger = 64303, HeadersUnknown = 64305,
                     SupportsAsNew = 64973, SlopedBearing = 704, LoadsOnSlope = 64979, RafterThrust = 64952,
                     CutStringers = 64990, WindAcrossSlope = 64953, UpliftNeedsMinus = 64992, Ponding = 64999,
                     TopUnderPointLoads = 64998, ObliqueCanada = 1539, ObliqueUS = 7227;
inline constexpr int RoofWithoutWind = 64603, OnePersonOnRoof = 64605, SnowOnEaves = 64606, SCLLateralSupport = 64607,
                     IJoistLateralSupport = 64608, PullNotIncluded = 64610, PullNotIncludedSteel = 64623,
                     PullIncluded = 64620;
inline constexpr EditionText KLCalculated{732, 1384, 1384}, JoistBracingAB{722, 1396, 1697},
    JoistBracingC{723, 1395, 1698}, JoistTensionEdge{724, 1397, 1699}, JoistBridging{725, 1398, 1703},
    LumberSystem{1085, 1390, 1390}, GlulamSystem{1086, 1391, 1704}, GlulamRestraint{1164, 1404, 1404},
    RestraintByDepth{751, 1544, 1694}, BeamRestraint{742, 1393, 1705}, BothEdgesHeld{787, 1406, 1706},
    EdgesHeldOrBridging{786, 1405, 1707}, CompressionEdgeFastened{744, 932, 1708}, PurlinsAndTieRods{743, 1394, 1709};

// Text numbers of notes on supports.
inline constexpr int BeamBelowAsWide = 64601, PostsAsWide = 64602, PlateBelowAsWide = 64611, WoodBesideBearing = 64609,
                     PlatesOnPosts = 65073, PostsOfPlies = 65083, WoodBelowAsNew = 64615, HolesOverConnection = 64630;

// Text numbers of notes on I-joists.
inline constexpr int OpeningLocation = 775, WebHoleSource = 1794, CompositeGoverns = 858, BareJoistGoverns = 859,
                     ThinSubfloor = 658, WebsUnderPointLoads = 64951, ReinforcementLeftOut = 64956,
                     BevelledPlates = 64621, ReinforcementNails = 64622;

// Text numbers of notes on rules of an edition that change the design of ordinary joists.
inline constexpr int OnlyTrussesShareLoad = 65152, NailedFloorStiffens = 65153;

// Text numbers of notes on fire design.
inline constexpr int SCLNotRated = 756, ShortColumnRating = 759, FireByNBC = 1453, FireASD = 1098, FireLRFD = 1118,
                     FireSlabASD = 1117, FireSlabLRFD = 1738, GypsumFastening = 1139, FirePanelAnnexB = 1519,
                     FirePanelHandbook = 1119, FireSlabAnnexB = 1124, FireSlabNBC = 1123, FireAnnexB = 1128,
                     FireNBC = 1127, FireLayupCanada = 1099, FireLayup2018 = 1103, FireLayup2024 = 6064,
                     FireAtOpenings = 1743, AdditiveWall = 1541, AdditiveFloor = 1542, IJoistsBehindOneBoard = 64921,
                     LopsidedChar = 64871, PliesBurnAsOne = 64950, FireLayup = 64876, UncheckedInFire = 64877,
                     ProtectionOfBoards = 64954;

// Text numbers of notes on vibration and on panels.
inline constexpr int VibrationO86 = 1669, VibrationCCMC = 1670, VibrationNBC = 1671, PanelNonStructural = 1560,
                     PanelSpanIncreased = 1499, PanelSpanDecreased = 7556, PanelSpanUnchanged = 7557,
                     WallPanelBasis = 7558, RoofPanelBasis = 7559, FloorPanelBasis = 7560;

// Text numbers of notes on structural composite lumber.
inline constexpr int SCLAssumptions = 754, SCLNotched = 64982, SCLBuiltUp = 746, TrueModulus = 1727,
                     ApparentModulus = 1540;

// Text numbers of notes on firms' editions and products. A number without a text adds no note.
inline constexpr int FieldCutHoles = 408, ReinforcementNailsUS = 409, ReinforcementNailsCanada = 410,
                     ZelterraLVLListing = 411, ZelterraJoistListing = 1039, TechnicalDocumentation = 1038,
                     ZelterraJoistSupport = 1043, ComponentOnly = 1044, ZelterraResponsibility = 1045,
                     CentrelineSpans = 412, FullBearingWidth = 418, InteriorNotches = 877, TarnfeldListing = 419,
                     TarnfeldComponentOnly = 421, TessalinePlies = 711, TessalineListingUS = 1741,
                     TessalineListingCanada = 1742, TessalineAssumptions = 874, DravonneEdgeSupport = 623,
                     DravonneBearingSupport = 624, DravonneTwoPlies = 625, DravonneSpans = 626,
                     DravonneBearingLengths = 627, DravonneCreep = 628, DravonneDrainage = 629,
                     DravonneDryService = 630, DravonneConnections = 631, DrumlettRestraint = 1018,
                     DrumlettAssumptions = 1019, DrumlettBuiltUp = 1028, OstrevinJoist = 813, UlvenarTruss = 808,
                     OstrevinTaperedJoist = 825, OstrevinTruss = 819, TopChordBraced = 812, CompositeDeflection = 815,
                     BareDeflection = 816, RepetitiveMoment = 817, DeepEnds = 823, CantileverBracing = 893,
                     OstrevinNotReviewed = 890, UlvenarNotReviewed = 888, VibrationCriteria = 844, JoistStandard = 845,
                     ReinforcementAdhesive = 848, PemroseDocumentation = 719, LVLActualSize = 413,
                     PemroseActualSize = 712, PemroseRestraintUS = 714, PemroseReinforcement = 717,
                     JoistOpenings = 1216, BeamOpenings = 1473, LargeBeamOpenings = 1471, OpeningCorners = 1497,
                     OpeningsInFire = 1743, LargeHoles = 1649, SmallHoles = 1650, EccentricityAcrossWall = 1231,
                     PemroseJoistSupport = 852, LVLListingCanada = 414, LVLListingUS = 415, PemroseListingCanada = 886,
                     PemroseListingUS = 853, PemrosePanels = 940, PemrosePanelReportUS = 1579,
                     PemrosePanelReportCanada = 1581, BeamVibrationCanada = 1460, BeamVibrationUS = 1461,
                     PemroseDryService = 878, PemroseBuiltUp = 879, PernholmListingCanada = 7205,
                     PernholmListingUS = 7206, PernholmGuide = 7207, PernholmColumns = 7208, PernholmAssumptions = 7209,
                     PanelListing = 7243, LSLListing = 1338, LVLListing = 1339;
inline constexpr EditionText PemroseRestraintCanada{713, 1403, 1403}, GlulamPointLoads{1334, 1386, 1386},
    LumberPointLoads{417, 1385, 1710};

}  // namespace DesignNote
