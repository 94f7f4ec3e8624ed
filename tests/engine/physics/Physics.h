#pragma once
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CapsuleCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/physics/EdgeCollider2D.h"
#include "engine/physics/Physics2D.h"
#include "engine/physics/PolygonCollider2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "tests/Game.h"

class PhysicsScene : public Game {
protected:
    template <class Shape = BoxCollider2D>
    static Shape& Put(Vector2 position, bool isTrigger = false) {
        Shape& shape = GameObject::Make("thing").AddComponent<Shape>();
        shape.GetTransform().SetPosition(position);
        shape.SetTrigger(isTrigger);
        return shape;
    }
    static BoxCollider2D& PutBox(Vector2 position, Vector2 size, bool isTrigger = false) {
        BoxCollider2D& box = Put(position, isTrigger);
        box.SetSize(size);
        return box;
    }
    static Rigidbody2D& GiveBody(Component& component, BodyType type = BodyType::Dynamic) {
        Rigidbody2D& body = component.GetGameObject().AddComponent<Rigidbody2D>();
        body.SetBodyType(type);
        return body;
    }
    static float Height(const Component& component) { return component.GetTransform().GetPosition().y; }
};
