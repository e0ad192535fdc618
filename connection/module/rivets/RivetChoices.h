#pragma once
// The choices in the details panel for a group of timber rivets.
#include <memory>

#include "connection/module/details/DetailsChoices.h"

class RivetMethod;

std::unique_ptr<DetailsChoices> MakeRivetChoices(RivetMethod& rivets);
