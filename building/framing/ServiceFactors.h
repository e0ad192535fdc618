#pragma once
// Factors for moisture and temperature on the strength and stiffness of walls, and of their hold-downs and plates.

struct LayoutDesignSettings;

// The kinds of nail strength that a service factor reduces. Factors: O86 table 12.1, TQR table 11.3.3.
enum class NailStrength { Lateral, Withdrawal };
float GetNailServiceFactor(bool dryService, bool dryFabrication, NailStrength strength);
float GetTemperatureFactor(bool dryService, int temperatureRange);
// Returns the factor on the slip of a nail. `load`: 0 to 2, from short to long duration of the load.
float GetSlipMoistureFactor(bool dryFabrication, bool dryService, int load);

// Returns the factor on the lateral strength of nails in US walls, TQR 11.3.3 and 11.3.4.
float GetServiceFactorOfWalls(const LayoutDesignSettings& settings);
// Returns the factor on the strength of hold-downs: the published strengths hold for wood that is dry at
// fabrication and in service. Canada: O86 12.2.1.
float GetServiceFactorOfHolddowns(const LayoutDesignSettings& settings);

// Factors on the bearing strength of plates under studs and tie-down rods. A plate
// that is wet at fabrication counts as wet.
struct BearingFactors {
  float moisture = 1, temperature = 1;
};
BearingFactors GetBearingFactors(const LayoutDesignSettings& settings);

struct ServiceStiffness {
  float studs = 1, panels = 1;
};
ServiceStiffness GetServiceStiffness(const LayoutDesignSettings& settings);
