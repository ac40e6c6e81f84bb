/*
 * Keeps health out of the way: damage is refused and death never comes, while a test sets IsDown,
 * which IsOnGround passes on.
 */
using Engine;
using Game.Match.Health;

namespace Game.Tests.Match.Inventory;

/// <summary>A health that only the test changes.</summary>
public sealed partial class Vitals : HealthController
{
    public bool IsDown { get; set; }

    public override bool IsOnGround => IsDown;

    public override bool IsDead() => false;

    public override bool TakeDamage(int damage, SceneObject? attackerObj, ChangeHealthOrigin origin, bool bypassInvincibility, bool isCritical) => false;
}
