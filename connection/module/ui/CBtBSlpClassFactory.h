#pragma once
// The entry to the module: returns the factory that makes a connector for its interface id.
#include "platform/core/Module.h"

enum class SlopedBeamModule { US, Canada };

// Creates the factory of the module. Fails unless the class id is that of the module,
// and the program is for the same country.
ModuleResult GetSlopedBeamFactory(SlopedBeamModule module, const char* classId, IClassFactory** factory);
