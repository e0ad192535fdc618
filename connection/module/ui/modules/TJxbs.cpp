// The module with which the US program designs purlins on a sloped girder.
#include "connection/module/ui/CBtBSlpClassFactory.h"

SUITE_MODULE_ENTRY(const char* classId, IClassFactory** factory) {
  return GetSlopedBeamFactory(SlopedBeamModule::US, classId, factory);
}
