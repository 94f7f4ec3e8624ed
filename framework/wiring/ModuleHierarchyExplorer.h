/*
 * Describes a step as data: find says which way to go, and the other fields narrow the choice,
 * though a given kind reads just some of them. Several steps in a list form a path, which the
 * static GetTransform follows.
 */
#pragma once
#include "engine/objects/Transform.h"

// One step of a way through the hierarchy, from an object to another.
struct ModuleHierarchyExplorer {
    enum class Find {
        Parent,
        NthParent,
        ParentByName,
        ChildByName,
        ChildByIndex,
        SiblingByName,
        SiblingByIndex
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ModuleHierarchyExplorer"};
    static void Describe(Description<ModuleHierarchyExplorer>& type);

    // Null for a null start and when nothing fits, so steps can be chained without checks between
    // them.
    Transform* GetTransform(Transform* start) const;
    static Transform* GetTransform(const Array<ModuleHierarchyExplorer>& steps, Transform* start);

    Find find = Find::Parent;
    // nth is read for NthParent, byIndex, which counts from 0, for a child or sibling by index.
    int nth = 0, byIndex = 0;
    Text byName = None;
    bool strictCompare = false;  // otherwise it is enough to contain the name, in any case
    bool recursive = false;      // all below, not only children

private:
    bool HasName(const Transform& transform) const;
    Transform* FindByName(const Transform& parent) const;
    Transform* FindByIndex(const Transform& parent) const;
};

// The numbers follow the enum's order, so a new kind must be entered in both places alike.
template <>
inline constexpr auto EnumerationOf<ModuleHierarchyExplorer::Find> =
    Enumeration({"Extensions", "Framework.Extensions.ModuleHierarchyExplorer+Find"}, {{"Parent", 0},
                                                                                      {"NthParent", 1},
                                                                                      {"ParentByName", 2},
                                                                                      {"ChildByName", 3},
                                                                                      {"ChildByIndex", 4},
                                                                                      {"SiblingByName", 5},
                                                                                      {"SiblingByIndex", 6}});
