#pragma once
// The details panel of a group of bolts or lag screws.
#include <memory>

#include "connection/module/details/DetailsChoices.h"

class IDowel;

std::unique_ptr<DetailsChoices> MakeDowelChoices(IDowel& dowel);
