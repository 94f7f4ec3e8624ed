/*
 * Declares the single call that registers the types of the services.
 */
#pragma once

void RegisterServiceTypes();
