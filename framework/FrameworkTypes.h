#pragma once

// Makes the framework's types known, after those of the engine; once, at start.
void RegisterFrameworkTypes();

// Parts of it, by folder.
void RegisterActionTypes();
void RegisterWiringTypes();
void RegisterEffectTypes();
void RegisterItemTypes();
void RegisterCharacterTypes();
void RegisterMenuTypes();
void RegisterWorldTypes();
