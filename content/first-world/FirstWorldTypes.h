/*
 * Declares the one call that registers the first world's saved types.
 */
#pragma once

void RegisterFirstWorldTypes();
