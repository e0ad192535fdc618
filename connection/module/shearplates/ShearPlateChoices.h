#pragma once
// The details panel of face plates with shear plates.
#include <memory>

#include "connection/module/details/DetailsChoices.h"

class IShearPlateBtBSloped;

std::unique_ptr<DetailsChoices> MakeShearPlateChoices(IShearPlateBtBSloped& method);
