/*
 * Declares the one call that registers the second world's component types.
 */
#pragma once

void RegisterSecondWorldTypes();
