#pragma once
// Describes the controls in the details panel for face plates with shear plates.
#include <memory>

#include "connection/module/details/DetailsChoices.h"

class IShearPlateBtBSloped;

std::unique_ptr<DetailsChoices> MakeShearPlateChoices(IShearPlateBtBSloped& method);
