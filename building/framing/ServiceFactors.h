#pragma once
// What moisture and heat take from the strength and stiffness of walls and what holds them down.

struct LayoutDesignSettings;

// O86 table 12.1, TQR table 11.3.3.
enum class NailStrength { Lateral, Withdrawal };
float GetNailServiceFactor(bool dryService, bool dryFabrication, NailStrength strength);
float GetTemperatureFactor(bool dryService, int temperatureRange);
// On the slip of a nail; `load`: row 0 to 2 of how long it acts.
float GetSlipMoistureFactor(bool dryFabrication, bool dryService, int load);

// For the nails of US walls, loaded across their length. TQR 11.3.3 and 11.3.4.
float GetServiceFactorOfWalls(const LayoutDesignSettings& settings);
// For hold-downs, whose manufacturers publish strengths for wood that is dry when it is built in, and stays so.
// O86 12.2.1 in Canada.
float GetServiceFactorOfHolddowns(const LayoutDesignSettings& settings);

// For plates under studs and rods. Framing that is wet when it is built in counts as wet.
struct BearingFactors {
  float moisture = 1, temperature = 1;
};
BearingFactors GetBearingFactors(const LayoutDesignSettings& settings);

struct ServiceStiffness {
  float studs = 1, panels = 1;
};
ServiceStiffness GetServiceStiffness(const LayoutDesignSettings& settings);
