#pragma once
#include <vector>

class Object;

// All objects that there are, assets too: for whoever looks for what is still in use.
std::vector<Object*> GetLivingObjects();
