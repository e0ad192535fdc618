#pragma once
// The way into the module: the factory that makes a connector for its interface id.
#include "platform/core/Module.h"

enum class SlopedBeamModule { US, Canada };

// A module answers its own class id, and only in the program of its own country.
ModuleResult GetSlopedBeamFactory(SlopedBeamModule module, const char* classId, IClassFactory** factory);
