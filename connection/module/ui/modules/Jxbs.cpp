// The module with which the Canadian program designs purlins on a sloped girder.
#include "connection/module/ui/CBtBSlpClassFactory.h"

SUITE_MODULE_ENTRY(const char* classId, IClassFactory** factory) {
  return GetSlopedBeamFactory(SlopedBeamModule::Canada, classId, factory);
}
