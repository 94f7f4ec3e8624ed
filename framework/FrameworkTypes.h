#pragma once

// Makes the framework's types known, after those of the engine; once, at start.
void RegisterFrameworkTypes();

// Parts of it.
void RegisterSavedTypes();      // those whose objects have records in saves
void RegisterItemWords();       // with which rules ask about items
void RegisterCharacterWords();  // and about people
