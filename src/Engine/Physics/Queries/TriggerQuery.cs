namespace Engine.Physics;

/// <summary>Whether a query finds triggers.</summary>
public enum TriggerQuery
{
    /// <summary>As <see cref="PhysicsWorld.QueriesHitTriggers"/> says.</summary>
    Global,
    Ignore,
    Collide,
}
